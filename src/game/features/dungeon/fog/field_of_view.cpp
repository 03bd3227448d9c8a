// Walks outwards from a cell as far as the eye reaches.
#include "game/features/dungeon/fog/field_of_view.h"

#include "game/features/dungeon/exploration/path_finder.h"

// Floods from a centre over the four neighbours of each seen cell, within a disc filled
// beforehand. A cell counts as seen when it is on the map, blocks no sight and has a clear line to
// the centre. Every call refills the same sets, so a returned reference shows only the latest
// result.
FieldOfView::FieldOfView(const IFogOfWarMap& map, int32_t radius) : _map(map), _radius(radius) {
  const auto cells = static_cast<size_t>(radius * radius);
  _arrive.reserve(cells);
  _visible.reserve(cells);
}

const FieldOfView::Cells& FieldOfView::CalculateFieldOfView(WorldCoordinate center) {
  _queue.assign(1, center);
  _arrive.clear();
  _visible.clear();
  _circle.clear();
  FieldOfViewUtils::FillCircleByBresenham(center.X, center.Y, _radius, _circle);
  while (!_queue.empty()) {
    const WorldCoordinate cell = _queue.front();
    _queue.pop_front();
    // Marked as reached before the test, so a cell met from several sides is tested once and the
    // flood ends.
    if (_arrive.insert(cell).second && IsSeen(cell, center)) {
      _visible.insert(cell);
      for (const WorldCoordinate step : {WorldCoordinate(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
        _queue.push_back(cell + step);
      }
    }
  }
  return _visible;
}

bool FieldOfView::IsSeen(WorldCoordinate cell, WorldCoordinate center) const {
  const auto isBlind = [this](WorldCoordinate at) { return PredictBlindSpot(at); };
  // The bounds come first, so the map isn't asked about cells outside it. A blind centre gives an
  // empty result.
  return cell.X >= 0 && cell.Y >= 0 && cell.X < _map.GetWidth() && cell.Y < _map.GetHeight() &&
         _circle.contains(cell) && !isBlind(cell) &&
         !PathFinderUtils::HasBarrierBetween(cell, center, isBlind);
}

// Radius 2 gives rows of 3, 5, 5, 5 and 3 cells, 21 in all; radius 0 just the middle.
void FieldOfViewUtils::FillCircleByBresenham(int32_t x, int32_t y, int32_t r, FieldOfView::Cells& circle) {
  const auto addRows = [&](int32_t distance, int32_t halfWidth) {
    for (int32_t column = x - halfWidth; column <= x + halfWidth; ++column) {
      circle.emplace(column, y - distance);
      circle.emplace(column, y + distance);
    }
  };
  int32_t i = 0;
  int32_t j = r;
  for (int32_t d = 3 - 2 * r; i < j; ++i) {
    addRows(i, j);
    if (d < 0) {
      d += 4 * i + 6;
    } else {
      addRows(j, i);
      d += 4 * (i - j) + 10;
      --j;
    }
  }
  if (i == j) {
    addRows(i, i);
  }
}
