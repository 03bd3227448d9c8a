// Cutting sprites into cells.
#include "engine/render/sprite_mesh.h"

namespace engine {

namespace {

/// The four grid lines along one axis, in the rectangle and in the texture.
struct Lines {
  // Lines n and n + 1 bound cell n, so four lines make three cells: border, middle, border.
  std::array<float, 4> place;
  std::array<float, 4> uv;
};

Lines Cut(float low, float high, float lowBorder, float highBorder, float uvLow, float uvHigh,
          float uvInnerLow, float uvInnerHigh) {
  const float borders = lowBorder + highBorder;
  // Borders of 30 and 10 on a side of 20 get the share 0.5 and become 15 and 5, so the two inner
  // lines meet. Only the places shrink; the texture coordinates stay, and the whole border is
  // still shown, squeezed. The second condition prevents a division by zero when the rectangle has
  // a negative side and there are no borders.
  if (borders > high - low && borders > 0) {
    const float share = (high - low) / borders;
    lowBorder *= share;
    highBorder *= share;
  }
  return {{low, low + lowBorder, high - highBorder, high}, {uvLow, uvInnerLow, uvInnerHigh, uvHigh}};
}

// Gives the columns first and the rows second, which is the order in which the callers unpack
// them.
std::pair<Lines, Lines> Grid(const Sprite& sprite, const Rect& rect, float pixelSize) {
  const Border border = sprite.GetBorder();
  const Rect outer = sprite.OuterUv();
  const Rect inner = sprite.InnerUv();
  return {Cut(rect.XMin(), rect.XMax(), border.left * pixelSize, border.right * pixelSize, outer.XMin(),
              outer.XMax(), inner.XMin(), inner.XMax()),
          Cut(rect.YMin(), rect.YMax(), border.bottom * pixelSize, border.top * pixelSize, outer.YMin(),
              outer.YMax(), inner.YMin(), inner.YMax())};
}

void AddCell(MeshBuilder& mesh, const Lines& columns, const Lines& rows, size_t column, size_t row,
             Color32 color) {
  const glm::vec2 low(columns.place[column], rows.place[row]);
  const glm::vec2 high(columns.place[column + 1], rows.place[row + 1]);
  // A border of zero width puts two lines on the same place; such cells add no quad.
  if (high.x > low.x && high.y > low.y) {
    mesh.AddQuad(low, high, color, {columns.uv[column], rows.uv[row]},
                 {columns.uv[column + 1], rows.uv[row + 1]});
  }
}

}  // namespace

// Without `fillsCenter` the middle cell is left out, which lets AddTiled draw the frame here and
// fill the middle itself.
void AddSliced(MeshBuilder& mesh, const Sprite& sprite, const Rect& rect, Color32 color, float pixelSize,
               bool fillsCenter) {
  const auto [columns, rows] = Grid(sprite, rect, pixelSize);
  for (size_t row = 0; row < 3; ++row) {
    for (size_t column = 0; column < 3; ++column) {
      if (fillsCenter || row != 1 || column != 1) {
        AddCell(mesh, columns, rows, column, row, color);
      }
    }
  }
}

void AddTiled(MeshBuilder& mesh, const Sprite& sprite, const Rect& rect, Color32 color, float pixelSize) {
  Texture& texture = *sprite.GetTexture();
  const bool isWholeTexture = sprite.Size() == glm::vec2(texture.Width(), texture.Height());
  if (isWholeTexture && sprite.GetBorder().IsEmpty()) {
    // The setting belongs to the texture and not to this mesh, so it holds for everything that is
    // drawn with it.
    texture.wrap = TextureWrap::Repeat;  // then one quad shows all tiles, without seams
    // Coordinates count tiles here: a sprite 64 pixels wide at a pixel size of 0.01 is 0.64 wide,
    // so a rectangle of 1.6 runs from 0 to 2.5.
    mesh.AddQuad(rect.Min(), rect.Max(), color, {0, 0}, rect.Size() / (sprite.Size() * pixelSize));
    return;
  }
  constexpr float MostTiles = 64;  // along one side; larger areas get larger tiles
  const auto [columns, rows] = Grid(sprite, rect, pixelSize);
  const Border border = sprite.GetBorder();
  const glm::vec2 inner(sprite.Size().x - border.left - border.right,
                        sprite.Size().y - border.bottom - border.top);
  // An inner part of one pixel at 0.01 would need 640 tiles for a width of 6.4; the limit raises
  // the tile to 0.1, which makes 64. With both sides limited, the area takes about 4096 quads at
  // most.
  const float tileWidth = std::max(inner.x * pixelSize, (columns.place[2] - columns.place[1]) / MostTiles);
  const float tileHeight = std::max(inner.y * pixelSize, (rows.place[2] - rows.place[1]) / MostTiles);
  if (!border.IsEmpty()) {
    AddSliced(mesh, sprite, rect, color, pixelSize, false);
  }
  // With a step of zero the loops below would not advance. The borders have been added by now, so
  // they are shown even when there is no middle to fill.
  if (tileWidth <= 0 || tileHeight <= 0) {
    return;
  }
  for (float y = rows.place[1]; y < rows.place[2]; y += tileHeight) {
    const float shownHeight = std::min(tileHeight, rows.place[2] - y);
    for (float x = columns.place[1]; x < columns.place[2]; x += tileWidth) {
      const float shownWidth = std::min(tileWidth, columns.place[2] - x);
      const glm::vec2 uvLow(columns.uv[1], rows.uv[1]);
      const glm::vec2 uvSize(columns.uv[2] - columns.uv[1], rows.uv[2] - rows.uv[1]);
      // The last tile of a row or column is cut, not squeezed: if a quarter of its width fits, it
      // shows a quarter of the picture's width.
      mesh.AddQuad({x, y}, {x + shownWidth, y + shownHeight}, color, uvLow,
                   uvLow + uvSize * glm::vec2(shownWidth / tileWidth, shownHeight / tileHeight));
    }
  }
}

}  // namespace engine
