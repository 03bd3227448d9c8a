// The seeded random source: a permuted congruential generator with distributions written out by hand, because
// those of the standard library differ from one library to the next.
#include "engine/math/random.h"

#include <chrono>
#include <utility>

namespace engine {

void Random::Seed(int32_t seed) {
  _state.position = 0;
  Next();
  _state.position += static_cast<uint32_t>(seed);
  Next();
}

uint32_t Random::Next() {
  const uint64_t old = _state.position;
  _state.position = old * 6364136223846793005u + 1442695040888963407u;
  const auto shifted = static_cast<uint32_t>(((old >> 18) ^ old) >> 27);
  const auto turn = static_cast<uint32_t>(old >> 59);
  return (shifted >> turn) | (shifted << ((32 - turn) & 31));
}

int32_t Random::Range(int32_t min, int32_t max) {
  if (max < min) {
    std::swap(min, max);
  }
  const auto span = static_cast<uint32_t>(max) - static_cast<uint32_t>(min);
  if (span == 0) {
    return min;
  }
  const auto offset = static_cast<uint32_t>((uint64_t{Next()} * span) >> 32);
  return static_cast<int32_t>(static_cast<uint32_t>(min) + offset);
}

float Random::Range(float min, float max) {
  // 24 bits times a float fit into a double exactly, so a fused multiply-add gives the same result.
  const double share = static_cast<double>(Next() >> 8) / 0xFFFFFF;
  const auto shareOf24Bits = static_cast<double>(static_cast<float>(share));
  return static_cast<float>(min + (static_cast<double>(max) - min) * shareOf24Bits);
}

Vector3 Random::InsideUnitSphere() {
  while (true) {
    const double x = Range(-1.0f, 1.0f);
    const double y = Range(-1.0f, 1.0f);
    const double z = Range(-1.0f, 1.0f);
    if (x * x + y * y + z * z <= 1) {
      return {x, y, z};
    }
  }
}

Random& SharedRandom() {
  // Starts anywhere: only code that seeds it expects the same numbers again.
  static Random shared(static_cast<int32_t>(std::chrono::steady_clock::now().time_since_epoch().count()));
  return shared;
}

}  // namespace engine
