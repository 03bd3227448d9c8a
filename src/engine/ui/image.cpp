// Triangles of pictures.
#include "engine/ui/image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/component_type.h"

namespace engine {

// Turns a sprite or a texture into quads and triangles and tells the layout how large a sprite
// would like to be. The setters of Image compare before they store and mark the graphic dirty only
// on a change; FillMesh then picks one of the fillers by the image type. Sprite sizes are in
// pixels and pass through UnitsPerPixel before they are compared with the rectangle, which is in
// canvas units. RawImage has none of this: one quad, the whole texture.
REGISTER_COMPONENT(Image);
REGISTER_COMPONENT(RawImage);

namespace {

/// Sprites are drawn for 100 pixels per unit of the world, which is one unit of a canvas for each pixel.
constexpr float ReferencePixelsPerUnit = 100;
/// More repetitions than this look the same and would only fill the memory.
constexpr int MaxTiles = 64;

/// Places of the four lines between the parts of a sliced side. Borders that leave too little of the
/// middle shrink with it: drawn from few of its pixels, it would smear over the edges.
std::array<float, 4> Lines(float min, float max, float low, float middle, float high) {
  const float room = max - min;
  // The middle counts with three quarters of its size, so the borders begin to shrink once it
  // would fall below that. With borders of 20 and a middle of 40, least is 70; a room of 35 gives
  // a shrink of 0.5 and lines at 0, 10, 25 and 35.
  const float least = low + 0.75f * middle + high;
  const float shrink = least > room && least > 0 ? room / least : 1;
  return {min, min + low * shrink, max - high * shrink, max};
}

void AddPart(MeshBuilder& mesh, Vector2 min, Vector2 max, Color32 color, Vector2 uvMin, Vector2 uvMax) {
  // Parts without an area are dropped here, so callers may pass empty borders or a fill amount of
  // 0 unchecked.
  if (max.x > min.x && max.y > min.y) {
    mesh.AddQuad(min, max, color, uvMin, uvMax);
  }
}

}  // namespace

void Image::SetSprite(std::shared_ptr<Sprite> sprite) {
  if (_sprite != sprite) {
    _sprite = std::move(sprite);
    // Another sprite can bring another texture and size as well as other triangles, so more is
    // marked than in the setters below.
    SetAllDirty();
  }
}

void Image::SetImageType(ImageType type) {
  if (_type != type) {
    _type = type;
    SetVerticesDirty();
  }
}

void Image::SetPreserveAspect(bool isKept) {
  if (_preserveAspect != isKept) {
    _preserveAspect = isKept;
    SetVerticesDirty();
  }
}

void Image::SetFillAmount(float amount) {
  // Clamped before the comparison: 1.5 on an image that is already full changes nothing and
  // rebuilds nothing.
  amount = std::clamp(amount, 0.f, 1.f);
  if (_fillAmount != amount) {
    _fillAmount = amount;
    SetVerticesDirty();
  }
}

void Image::SetFillMethod(FillMethod method) {
  if (_fillMethod != method) {
    _fillMethod = method;
    SetVerticesDirty();
  }
}

float Image::UnitsPerPixel() const {
  // A sprite made for 50 pixels per unit gives 2, so each of its pixels covers two canvas units.
  return _sprite ? ReferencePixelsPerUnit / _sprite->PixelsPerUnit() : 1;
}

void Image::SetNativeSize() {
  if (_sprite) {
    // Both anchors go to one point first, so that the size set next is the whole size and not an
    // addition to a stretched span.
    Rectangle().SetAnchors(Rectangle().AnchorMin(), Rectangle().AnchorMin());
    Rectangle().SetSizeDelta(_sprite->Size() * UnitsPerPixel());
  }
}

std::shared_ptr<Texture> Image::MainTexture() const {
  return _sprite ? _sprite->GetTexture() : nullptr;
}

float Image::PreferredSize(int axis) const {
  if (!_sprite) {
    return 0;
  }
  const Border border = _sprite->GetBorder();
  // These two can fill any size by stretching or repeating, so they ask only for their borders:
  // 200 pixels with borders of 10 left and right want a width of 20 at a scale of 1.
  const bool isStretched = _type == ImageType::Sliced || _type == ImageType::Tiled;
  const float pixels = !isStretched ? _sprite->Size()[axis]
                       : axis == 0  ? border.left + border.right
                                    : border.bottom + border.top;
  return pixels * UnitsPerPixel();
}

Rect Image::DrawRect() const {
  Rect rect = Rectangle().GetRect();
  // Both heights are divisors below, so an empty rectangle or sprite must leave here.
  if (!_preserveAspect || !_sprite || rect.height <= 0 || _sprite->Size().y <= 0) {
    return rect;
  }
  const float wanted = _sprite->Size().x / _sprite->Size().y;
  const Vector2 center = rect.Center();
  // The side that is too long is cut and the centre stays. A square sprite in 200 by 100 has a
  // ratio of 1 against 2, so the width becomes 100, with 50 left free on either side.
  if (wanted > rect.width / rect.height) {
    rect.height = rect.width / wanted;
  } else {
    rect.width = rect.height * wanted;
  }
  return {center.x - rect.width / 2, center.y - rect.height / 2, rect.width, rect.height};
}

void Image::FillMesh(MeshBuilder& mesh) {
  // The other fillers use the sprite unchecked, so this must come before the switch. Filled goes
  // on without one, because FillPart can also show a part of a plain rectangle.
  if (!_sprite && _type != ImageType::Filled) {
    Graphic::FillMesh(mesh);
    return;
  }
  switch (_type) {
    case ImageType::Sliced:
      FillSliced(mesh);
      break;
    case ImageType::Tiled:
      FillTiled(mesh);
      break;
    case ImageType::Filled:
      FillPart(mesh);
      break;
    case ImageType::Simple: {
      const Rect rect = DrawRect();
      const Rect uv = _sprite->OuterUv();
      mesh.AddQuad(rect.Min(), rect.Max(), GetColor(), uv.Min(), uv.Max());
      break;
    }
  }
}

void Image::FillSliced(MeshBuilder& mesh) const {
  const Border border = _sprite->GetBorder();
  const bool hasBorder = border.left + border.right + border.bottom + border.top > 0;
  const Rect rect = hasBorder ? Rectangle().GetRect() : DrawRect();  // without one it is a simple image
  const float scale = UnitsPerPixel();
  const Rect outer = _sprite->OuterUv();
  const Rect inner = _sprite->InnerUv();
  const Vector2 middle = _sprite->Size() - Vector2(border.left + border.right, border.bottom + border.top);
  // Places and texture coordinates form two matching sets of four lines; part i, j lies between
  // lines i and i + 1, j and j + 1 of both.
  const auto x = Lines(rect.XMin(), rect.XMax(), border.left * scale, middle.x * scale, border.right * scale);
  const auto y = Lines(rect.YMin(), rect.YMax(), border.bottom * scale, middle.y * scale, border.top * scale);
  const std::array<float, 4> u{outer.XMin(), inner.XMin(), inner.XMax(), outer.XMax()};
  const std::array<float, 4> v{outer.YMin(), inner.YMin(), inner.YMax(), outer.YMax()};
  // Nine quads of four corners. With all borders at zero the outer lines fall together, AddPart
  // drops eight parts and the middle one is the whole image.
  mesh.Reserve(hasBorder ? 9 * 4 : 4);
  for (size_t i = 0; i < 3; ++i) {
    for (size_t j = 0; j < 3; ++j) {
      AddPart(mesh, {x[i], y[j]}, {x[i + 1], y[j + 1]}, GetColor(), {u[i], v[j]}, {u[i + 1], v[j + 1]});
    }
  }
}

void Image::FillTiled(MeshBuilder& mesh) const {
  const Rect rect = Rectangle().GetRect();
  const Rect uv = _sprite->OuterUv();
  const Vector2 tile = _sprite->Size() * UnitsPerPixel();
  if (tile.x <= 0 || tile.y <= 0) {
    return;
  }
  // Small tiles are enlarged to keep the count down: 10 units in a width of 1000 become 1000 / 64
  // = 15.625.
  const Vector2 step = glm::max(tile, rect.Size() / static_cast<float>(MaxTiles));
  for (float x = rect.XMin(); x < rect.XMax(); x += step.x) {
    for (float y = rect.YMin(); y < rect.YMax(); y += step.y) {
      const Vector2 min(x, y);
      const Vector2 max = glm::min(min + step, rect.Max());
      // A tile cut off by the rectangle shows the same share of the sprite. In a width of 100 with
      // steps of 40, the third begins at 80, is 20 wide and shows the left half.
      AddPart(mesh, min, max, GetColor(), uv.Min(), uv.Min() + uv.Size() * (max - min) / step);
    }
  }
}

void Image::FillPart(MeshBuilder& mesh) const {
  const Rect rect = DrawRect();
  const Rect uv = _sprite ? _sprite->OuterUv() : Rect{0, 0, 1, 1};
  if (_fillMethod != FillMethod::Radial360) {
    const Vector2 part =
        _fillMethod == FillMethod::Horizontal ? Vector2(_fillAmount, 1) : Vector2(1, _fillAmount);
    // The same factors cut the rectangle and the texture, so the picture is uncovered and not
    // squeezed.
    AddPart(mesh, rect.Min(), rect.Min() + rect.Size() * part, GetColor(), uv.Min(),
            uv.Min() + uv.Size() * part);
    return;
  }
  // A fan around the centre, with a corner wherever the turning line passes one.
  const auto add = [&](Vector2 at) {
    mesh.AddVertex(Vector3(rect.Min() + rect.Size() * at, 0), GetColor(), uv.Min() + uv.Size() * at);
  };
  const auto onEdge = [](float turn) {
    const float angle = turn * 2 * std::numbers::pi_v<float>;
    const Vector2 direction(std::sin(angle), std::cos(angle));
    // Dividing by the longer component pushes the point from the circle out to the edge of the
    // unit square. A turn of 0 gives (0.5, 1), the middle of the top; 0.125 gives the corner (1,
    // 1).
    return Vector2(0.5f) + direction * 0.5f / std::max(std::abs(direction.x), std::abs(direction.y));
  };
  add({0.5f, 0.5f});
  add(onEdge(0));
  for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
    // For an amount of 0.5 the fan passes 0.125 and 0.375, then ends at 0.5 instead of 0.625:
    // three triangles.
    add(onEdge(std::min(corner, _fillAmount)));
    // Index 0 is the centre only if the mesh was empty when the filling began.
    mesh.AddTriangle(0, mesh.VertexCount() - 2, mesh.VertexCount() - 1);
    if (_fillAmount <= corner) {
      break;
    }
  }
}

void Image::Describe(ComponentDescription<Image>& type) {
  type.Base<Graphic>();
  // Bound to the setters and not to the fields, so values that arrive this way are clamped and
  // mark the graphic dirty too.
  type.Property("sprite", &Image::GetSprite, &Image::SetSprite);
  type.Property("type", &Image::GetImageType, &Image::SetImageType);
  type.Property("preserveAspect", &Image::PreserveAspect, &Image::SetPreserveAspect);
  type.Property("fillAmount", &Image::FillAmount, &Image::SetFillAmount);
  type.Property("fillMethod", &Image::GetFillMethod, &Image::SetFillMethod);
}

void RawImage::SetNativeSize() {
  if (_texture) {
    Rectangle().SetAnchors(Rectangle().AnchorMin(), Rectangle().AnchorMin());
    // One canvas unit for each pixel, as a bare texture has no pixels per unit of its own.
    Rectangle().SetSizeDelta(Vector2(_texture->Width(), _texture->Height()));
  }
}

void RawImage::FillMesh(MeshBuilder& mesh) {
  const Rect rect = Rectangle().GetRect();
  mesh.AddQuad(rect.Min(), rect.Max(), GetColor(), Vector2(0), Vector2(1));
}

void RawImage::Describe(ComponentDescription<RawImage>& type) {
  type.Base<Graphic>();
  type.Property("texture", &RawImage::GetTexture, &RawImage::SetTexture);
}

}  // namespace engine
