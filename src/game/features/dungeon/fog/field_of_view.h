// FieldOfView: the cells that can be seen from one of them.
#pragma once

#include <deque>
#include <unordered_set>

#include "game/features/dungeon/fog/fog_of_war_map.h"

class FieldOfView {
 public:
  using Cells = std::unordered_set<WorldCoordinate>;

  /// The map must outlive it.
  FieldOfView(const IFogOfWarMap& map, int32_t radius);

  /// All cells of a disc that are joined to its middle by cells which the middle can see. The next call
  /// reuses the set.
  const Cells& CalculateFieldOfView(WorldCoordinate center);
  const Cells& GetVisibleSet() const { return _visible; }
  bool PredictBlindSpot(WorldCoordinate coordinate) const { return _map.IsBlindSpot(coordinate); }

 private:
  bool IsSeen(WorldCoordinate cell, WorldCoordinate center) const;

  const IFogOfWarMap& _map;
  int32_t _radius;
  std::deque<WorldCoordinate> _queue;
  Cells _arrive;
  Cells _visible;
  Cells _circle;
};

namespace FieldOfViewUtils {

/// Adds the cells of a disc.
void FillCircleByBresenham(int32_t x, int32_t y, int32_t r, FieldOfView::Cells& circle);

}  // namespace FieldOfViewUtils
