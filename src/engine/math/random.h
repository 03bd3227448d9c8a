// The seeded random source. The same seed gives the same numbers on every device and with every compiler.
#pragma once

#include <cstdint>

#include "engine/math/vector.h"

namespace engine {

/// A generator of its own; engine::SharedRandom() is the one that game code shares.
class Random {
 public:
  /// Everything that decides the next numbers.
  struct State {
    uint64_t position = 0;
    bool operator==(const State&) const = default;
  };

  Random() { Seed(0); }
  explicit Random(int32_t seed) { Seed(seed); }

  void Seed(int32_t seed);
  State GetState() const { return _state; }
  void SetState(State state) { _state = state; }

  /// An integer in [min, max); min when both are equal. Turned borders are put right.
  int32_t Range(int32_t min, int32_t max);
  /// A number in [min, max], both borders included.
  float Range(float min, float max);
  /// A number in [0, 1], both borders included.
  float Value() { return Range(0.0f, 1.0f); }
  /// A point in the ball of radius 1 around the origin.
  Vector3 InsideUnitSphere();

 private:
  uint32_t Next();

  State _state;
};

/// The source that all of the game draws from. Main thread only.
Random& SharedRandom();

}  // namespace engine
