// Reveals cells and the corners that they share.
#include "game/features/dungeon/fog/fog_of_war.h"

#include <algorithm>

#include "game/features/battle/scene/debug_draw.h"

// Keeps a mask of seen corners for each cell, and a grid of the corners themselves, one wider and
// higher than the cells. SetVisible reveals a cell's four corners, and each new corner adds its
// bit to the cells around it. The changed cells gather until EndUpdateCells signals them together.
// Initialize drops all listeners through Release, so they have to be added after it.
void FogOfWar::Initialize(int32_t width, int32_t height) {
  Release();
  _width = width;
  _height = height;
  const auto cells = static_cast<size_t>(width * height);
  _tiles.assign(cells, InitialValue);
  _visibles.assign(cells, 0);
  _corners.assign(static_cast<size_t>((width + 1) * (height + 1)), false);
}

void FogOfWar::Release() {
  OnFogOfWarChanged.Clear();
  _width = _height = 0;
  _tiles.clear();
  _visibles.clear();
  _corners.clear();
}

bool FogOfWar::SetCell(int32_t x, int32_t y, int32_t value) {
  return IsInside(x, y) && std::exchange(_tiles[Index(x, y)], value) != value;
}

bool FogOfWar::Covers(int32_t x, int32_t y, int32_t width, int32_t height) const {
  for (int32_t row = y; row < y + height; ++row) {
    for (int32_t column = x; column < x + width; ++column) {
      if (GetCell(column, row) != InitialValue) return false;
    }
  }
  return true;
}

void FogOfWar::SetVisible(int32_t x, int32_t y) {
  if (!IsInside(x, y)) {
    return;
  }
  _visibles[Index(x, y)] = 1;
  RevealCorner(x, y + 1);
  RevealCorner(x + 1, y + 1);
  RevealCorner(x, y);
  RevealCorner(x + 1, y);
}

void FogOfWar::RevealCorner(int32_t x, int32_t y) {
  // For a vector of bool this is a proxy, not a copy: the assignment below writes into _corners.
  auto corner = _corners[static_cast<size_t>(x + y * (_width + 1))];
  if (corner) {
    return;
  }
  corner = true;
  struct Part {
    int32_t x, y, bit;
  };
  // Corner (3, 2) adds 1 to cell (2, 2), 2 to (3, 2), 4 to (2, 1) and 8 to (3, 1). Adding works
  // like setting a bit because each corner gets here only once. Cells outside the maze are
  // skipped, as SetCell returns false for them.
  for (const Part& part : {Part{x - 1, y, 1}, {x, y, 2}, {x - 1, y - 1, 4}, {x, y - 1, 8}}) {
    if (SetCell(part.x, part.y, std::min(GetCell(part.x, part.y) + part.bit, AlwaysVisible))) {
      _updatedCells.emplace(part.x, part.y);
    }
  }
}

void FogOfWar::EndUpdateCells() {
  if (!_updatedCells.empty()) {
    OnFogOfWarChanged(_updatedCells);
  }
}

void FogOfWar::DrawDebugInfo(float cellSize) const {
  const engine::Color color = DebugDraw::GetColor();
  DebugDraw::SetColor(engine::Color::White());
  for (int32_t y = 0; y < _height; ++y) {
    for (int32_t x = 0; x < _width; ++x) {
      DebugDraw::DrawLabel({static_cast<float>(x) * cellSize, 0, static_cast<float>(y) * cellSize},
                           std::to_string(GetCell(x, y)));
    }
  }
  DebugDraw::SetColor(color);
}
