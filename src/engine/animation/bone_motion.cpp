// Poses between keys.
#include "engine/animation/bone_motion.h"

namespace engine {

namespace {

// Samples a bone's keys at a time and blends whole poses. ValueAt finds the keys on either side of
// the time for position, rotation and scale alike, and both it and Mix leave the blending to the
// Between overloads.
Vector3 Between(const Vector3& from, const Vector3& to, float share) {
  return from + (to - from) * share;
}

/// Along the shorter arc. Neighbouring keys are near enough for a straight line to do.
Quaternion Between(const Quaternion& from, const Quaternion& to, float share) {
  // q and -q are the same rotation, so a negative dot product flips the second share.
  return glm::normalize(from * (1 - share) + to * (glm::dot(from, to) < 0 ? -share : share));
}

template <class T>
T ValueAt(const BoneKeys<T>& keys, float time, const T& rest) {
  if (keys.times.empty()) {
    return rest;
  }
  // The first key later than time. With keys at 0, 1 and 2, time 1 gives next 2 and last 1, so the
  // divisor below is never zero.
  const size_t next = std::upper_bound(keys.times.begin(), keys.times.end(), time) - keys.times.begin();
  if (next == 0) {
    return keys.values.front();
  }
  const size_t last = next - 1;
  if (next == keys.times.size() || keys.isStepped) {
    return keys.values[last];
  }
  return Between(keys.values[last], keys.values[next],
                 (time - keys.times[last]) / (keys.times[next] - keys.times[last]));
}

}  // namespace

Pose BoneMotion::At(float time, const Pose& rest) const {
  return {ValueAt(position, time, rest.position), ValueAt(rotation, time, rest.rotation),
          ValueAt(scale, time, rest.scale)};
}

Pose Mix(const Pose& from, const Pose& to, float share) {
  return {Between(from.position, to.position, share), Between(from.rotation, to.rotation, share),
          Between(from.scale, to.scale, share)};
}

}  // namespace engine
