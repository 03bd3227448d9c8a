#include "game/features/kingdom/grid/kingdom_spiral.h"

#include <algorithm>
#include <cmath>

int32_t HelixArrayCalaculater::GetIndex(int32_t x, int32_t y) {
  const int32_t ring = std::max(std::abs(x), std::abs(y));
  const int32_t last = GetLoopSum(ring);
  // The ring runs down the right side, along the lower one, up the left one and along the upper one to the
  // corner.
  if (y == ring) return last - ring + x;
  if (x == -ring) return last - 3 * ring + y;
  if (y == -ring) return last - 5 * ring - x;
  return last - 7 * ring - y;
}

WorldCoordinate HelixArrayCalaculater::GetCoordinate(int32_t index) {
  const int32_t ring = GetLoopIndex(index);
  return ring == 0 ? WorldCoordinate() : GetResult(index, ring);
}

int32_t HelixArrayCalaculater::GetLoopIndex(int32_t index) {
  if (index < 1) return 0;
  return static_cast<int32_t>(std::ceil((std::sqrt(static_cast<float>(index)) - 1.0f) * 0.5f));
}

WorldCoordinate HelixArrayCalaculater::GetResult(int32_t index, int32_t loopIndex) {
  const int32_t way = index - GetLoopSum(loopIndex - 1);  // steps taken in the ring
  const int32_t step = way % (2 * loopIndex);
  switch (4 * way / GetLoopCount(loopIndex)) {
    case 0:
    case 4:
      return {loopIndex, loopIndex - step};
    case 1:
      return {loopIndex - step, -loopIndex};
    case 2:
      return {-loopIndex, step - loopIndex};
    case 3:
      return {step - loopIndex, loopIndex};
    default:
      return {};
  }
}
