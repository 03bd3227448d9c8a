// Camera inertia, a weighted pick and bit helpers.
#include "util/format/math_utils.h"

#include <numeric>
#include <random>

namespace MathUtils {

// Offers free functions for gliding motion, weighted choice, rounding and bits, which share no
// state; only RandomByWeight keeps any, its random generator.
glm::vec3 Dampen(glm::vec3& velocity, float damping, float strength, float dt) {
  constexpr float Step = 1.0f / 60;
  // Rounds to whole sixtieths, at least one: a dt of 1/30 gives two steps.
  const int steps = std::max(1, static_cast<int>(dt / Step + 0.5f));
  const float decay = std::pow(damping, strength * dt);
  glm::vec3 way(0);
  for (int i = 0; i < steps; ++i) {
    way += velocity * Step;
    velocity *= decay;
  }
  return way;
}

int RandomByWeight(const std::vector<int>& weights) {
  static std::mt19937_64 rand(std::random_device{}());
  // Summed in 64 bits, so that large weights don't overflow an int.
  const int64_t total = std::accumulate(weights.begin(), weights.end(), int64_t{0});
  if (total <= 0) {
    return 0;
  }
  const int64_t drawn = std::uniform_int_distribution<int64_t>(0, total - 1)(rand);
  int64_t sum = 0;
  for (size_t i = 0; i < weights.size(); ++i) {
    sum += weights[i];
    // With weights 2, 0, 3 a draw of 0 or 1 gives index 0, and 2 to 4 gives index 2; a weight of 0
    // is never chosen.
    if (drawn < sum) {
      return static_cast<int>(i);
    }
  }
  return 0;
}

int64_t FloorToLong(double v) {
  constexpr double Limit = 9223372036854775808.0;  // 2^63, where the conversion would leave the range
  // Written as a negation so that NaN ends here as well.
  if (!(v > -Limit)) {
    return std::numeric_limits<int64_t>::min();
  }
  return v >= Limit ? std::numeric_limits<int64_t>::max() : static_cast<int64_t>(std::floor(v));
}

int SetBitWithPos(int num, int pos, bool v) {
  // The unsigned cast maps a negative position into 0 to 31: -1 becomes 31.
  return SetBitWithPosValue(num, static_cast<int>(1u << (static_cast<uint32_t>(pos) % 32)), v);
}

int SetBitWithPosValue(int num, int posValue, bool v) {
  return v ? num | posValue : num & ~posValue;
}

}  // namespace MathUtils
