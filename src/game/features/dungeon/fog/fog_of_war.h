// FogOfWar: which cells of a maze the squad has seen.
//
// Besides the cells themselves it keeps which of their corners are seen: cells beside seen ones are so in
// part, and the fog's edge can run softly between cells.
#pragma once

#include <unordered_set>
#include <vector>

#include "base/delegate.h"
#include "util/coordinate.h"

class FogOfWar : public Managed {
 public:
  static constexpr int32_t AlwaysVisible = 15;
  static constexpr int32_t InitialValue = 0;
  using Cells = std::unordered_set<WorldCoordinate>;

  /// With the cells whose mask has changed.
  Signal<const Cells&> OnFogOfWarChanged;

  void Initialize(int32_t width, int32_t height);
  void Release();

  int32_t Width() const { return _width; }
  int32_t Height() const { return _height; }
  /// Writes a cell's mask without telling anybody; true when it was another one.
  bool SetCell(int32_t x, int32_t y, int32_t value);
  /// The seen corners: 1 lower right, 2 lower left, 4 upper right, 8 upper left.
  int32_t GetCell(int32_t x, int32_t y) const { return IsInside(x, y) ? _tiles[Index(x, y)] : InitialValue; }
  /// Whether no corner of these cells has been seen.
  bool Covers(int32_t x, int32_t y, int32_t width, int32_t height) const;
  /// 1 when the cell itself has been seen, else 0.
  uint8_t GetVisible(int32_t x, int32_t y) const { return IsInside(x, y) ? _visibles[Index(x, y)] : 0; }

  // Cells are revealed between these two; the second tells of all changes at once.
  void BeginUpdateCells() { _updatedCells.clear(); }
  void SetVisible(int32_t x, int32_t y);
  void EndUpdateCells();

  void DrawDebugInfo(float cellSize) const;

 private:
  bool IsInside(int32_t x, int32_t y) const { return x >= 0 && y >= 0 && x < _width && y < _height; }
  size_t Index(int32_t x, int32_t y) const { return static_cast<size_t>(x + y * _width); }
  void RevealCorner(int32_t x, int32_t y);

  int32_t _width = 0;
  int32_t _height = 0;
  std::vector<int32_t> _tiles;
  std::vector<uint8_t> _visibles;
  std::vector<bool> _corners;
  Cells _updatedCells;
};
