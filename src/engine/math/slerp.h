// Turning a direction towards another one.
#pragma once

#include "engine/math/vector.h"

namespace engine {

/// Goes a share of the angle between two directions, and of the difference of their lengths. `share` is held
/// to 0..1. Of opposite directions the way leads around the vertical.
Vector3 Slerp(Vector3 from, Vector3 to, float share);

}  // namespace engine
