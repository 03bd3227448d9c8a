// How one bone moves in a clip: keys of its position, rotation and scale.
#pragma once

#include <vector>

#include "engine/scene/transform.h"

namespace engine {

template <class T>
struct BoneKeys {
  std::vector<float> times;  // ascending; the first and the last value hold outside
  std::vector<T> values;     // one for each time
  bool isStepped = false;    // a value holds until the next one
};

struct BoneMotion {
  BoneKeys<Vector3> position;
  BoneKeys<Quaternion> rotation;
  BoneKeys<Vector3> scale;

  bool IsEmpty() const { return position.times.empty() && rotation.times.empty() && scale.times.empty(); }
  /// What has no keys stays as it is at rest.
  Pose At(float time, const Pose& rest) const;
};

Pose Mix(const Pose& from, const Pose& to, float share);

}  // namespace engine
