// Sprites and their texture coordinates.
#include "engine/render/sprite.h"

namespace engine {

namespace {

// Clips a pixel rectangle to its texture and, once in the constructor, derives the quad that shows
// it. Corners and texture coordinates are stored in the same order, lower left, upper left, upper
// right, lower right, and the triangles index into that order. The two Uv methods divide pixels by
// the texture's size.
Rect Whole(const Texture& texture) {
  return {0, 0, static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
}

Rect ToUv(const Rect& pixels, const Texture& texture) {
  const auto width = static_cast<float>(texture.Width());
  const auto height = static_cast<float>(texture.Height());
  return {pixels.x / width, pixels.y / height, pixels.width / width, pixels.height / height};
}

}  // namespace

Sprite::Sprite(std::shared_ptr<Texture> texture) : Sprite(texture, Whole(*texture)) {}

// The base reads the name before `texture` is moved from, and `_rect` reads `_texture`, so the
// order of the members matters.
Sprite::Sprite(std::shared_ptr<Texture> texture, Rect rect, glm::vec2 pivot, float pixelsPerUnit,
               Border border)
    : Asset(texture->Name()),
      _texture(std::move(texture)),
      _rect(rect.Intersection(Whole(*_texture))),
      _pivot(pivot),
      _pixelsPerUnit(pixelsPerUnit > 0 ? pixelsPerUnit : 100),
      _border(border),
      _triangles{0, 1, 2, 0, 2, 3} {
  // 200 by 100 pixels at 100 per unit with a centred pivot give size (2, 1), low (-1, -0.5) and
  // high (1, 0.5).
  const glm::vec2 size = _rect.Size() / _pixelsPerUnit;
  const glm::vec2 low = -_pivot * size;
  const glm::vec2 high = low + size;
  const Rect uv = OuterUv();
  _vertices = {low, {low.x, high.y}, high, {high.x, low.y}};
  _uvs = {uv.Min(), {uv.XMin(), uv.YMax()}, uv.Max(), {uv.XMax(), uv.YMin()}};
}

Rect Sprite::OuterUv() const {
  return ToUv(_rect, *_texture);
}

Rect Sprite::InnerUv() const {
  return ToUv(Rect::MinMax(_rect.XMin() + _border.left, _rect.YMin() + _border.bottom,
                           _rect.XMax() - _border.right, _rect.YMax() - _border.top),
              *_texture);
}

}  // namespace engine
