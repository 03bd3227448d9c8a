/*
 * Builds the unit square once for the ground and once for the upright plane, and finds the corner
 * that faces a direction.
 */
#include "game/features/march/units/march_target_data.h"

#include "game/features/battle/scene/debug_draw.h"

using engine::Vector3;

MarchTargetData::MarchTargetData() {
  constexpr engine::Vector2 corners[] = {{-0.5F, -0.5F}, {0.5F, -0.5F}, {0.5F, 0.5F}, {-0.5F, 0.5F}};
  for (size_t side = 0; side < 4; ++side) {
    const engine::Vector2 from = corners[side];
    const engine::Vector2 to = corners[(side + 1) % 4];
    // Side i starts at corner i and ends at the next, so neighbouring sides share a corner.
    _lines[side] = {{from.x, 0, from.y}, {to.x, 0, to.y}};
    _2DLines[side] = {Vector3(from, 0), Vector3(to, 0)};
  }
}

MarchTargetData::Corner MarchTargetData::GetTwoLine(Vector3 direction, bool is2DMode) const {
  const Square& square = is2DMode ? _2DLines : _lines;
  size_t best = 0;
  for (size_t side = 1; side < 4; ++side) {
    if (glm::dot(direction, square[side].left) > glm::dot(direction, square[best].left)) {
      best = side;
    }
  }
  // The side before the best one ends at the same corner. For a direction of (1, 1) side 2 starts
  // at (0.5, 0.5), and (2 + 3) % 4 gives side 1, which ends there.
  return {square[(best + 3) % 4], square[best]};
}

void MarchTargetData::Draw(const Square& square, Vector3 middle) {
  constexpr engine::Color colors[] = {{1, 1, 1, 1}, {0, 0, 1, 1}, {1, 0, 0, 1}, {1, 1, 0, 1}};
  for (size_t side = 0; side < 4; ++side) {
    DebugDraw::SetColor(colors[side]);
    DebugDraw::DrawLine(middle + square[side].left * Side, middle + square[side].right * Side);
  }
}
