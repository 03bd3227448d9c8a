// Camera inertia, clamping, a weighted pick and bit helpers.
#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

namespace MathUtils {

/// The way that something gliding with `velocity` moves within `dt` seconds; the velocity decays.
glm::vec3 Dampen(glm::vec3& velocity, float damping, float strength, float dt);

/// `val` limited to [`min`, `max`]; what is not a number counts as below every number.
template <class T>
T Clamp(T val, T min, T max) {
  if (!(val >= min)) {
    return min;
  }
  return val > max ? max : val;
}

/// A random index, chosen with a probability proportional to its weight; 0 when there is no weight at all.
int RandomByWeight(const std::vector<int>& weights);

/// The largest whole number not above `v`.
int64_t FloorToLong(double v);

/// `num` with bit `pos` (modulo 32) set or cleared.
int SetBitWithPos(int num, int pos, bool v);

/// `num` with all bits of the mask `posValue` set or cleared.
int SetBitWithPosValue(int num, int posValue, bool v);

}  // namespace MathUtils
