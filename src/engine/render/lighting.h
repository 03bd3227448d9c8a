// The light on solids: one sun, and a sky that is brighter than the ground. Colours are linear.
#pragma once

#include "engine/math/vector.h"

namespace engine {

struct Lighting {
  Vector3 towardsSun{-0.45f, 0.75f, -0.5f};  // high on the left, behind a viewer who looks along z
  Vector3 sun{0.85f, 0.78f, 0.62f};
  Vector3 sky{0.5f, 0.55f, 0.65f};     // on what faces upwards
  Vector3 ground{0.2f, 0.17f, 0.16f};  // on what faces downwards
};

}  // namespace engine
