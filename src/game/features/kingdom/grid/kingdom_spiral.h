// HelixArrayCalaculater: kingdoms lie side by side on a grid of zones, in a square spiral around kingdom 1.
#pragma once

#include "util/coordinate.h"

namespace HelixArrayCalaculater {

/// The kingdom of a zone.
int32_t GetIndex(int32_t x, int32_t y);
/// The zone of a kingdom; (0, 0) for ids below 1.
WorldCoordinate GetCoordinate(int32_t index);
/// The ring of a kingdom; kingdom 1 alone is ring 0.
int32_t GetLoopIndex(int32_t index);
constexpr int32_t GetEdgeCount(int32_t loopIndex) {
  return 2 * loopIndex + 1;
}
/// The last id of a ring.
constexpr int32_t GetLoopSum(int32_t loopIndex) {
  return GetEdgeCount(loopIndex) * GetEdgeCount(loopIndex);
}
constexpr int32_t GetLoopCount(int32_t loopIndex) {
  return loopIndex == 0 ? 1 : 8 * loopIndex;
}
/// The zone of a kingdom that lies in that ring, which is not ring 0.
WorldCoordinate GetResult(int32_t index, int32_t loopIndex);

}  // namespace HelixArrayCalaculater
