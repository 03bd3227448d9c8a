// DragGlide: how a view glides on after a drag, slower and slower, until it rests. A view that a mouse has
// held still before it was let go stays there, and one that glides on stops as soon as a mouse's button is
// down.
#pragma once

#include <optional>

#include "engine/math/vector.h"

namespace engine {
class Camera;
}

class DragGlide {
 public:
  float slidingTolerance = 0.5f;  // the glide ends below this squared speed
  float damping = 0.1f;
  float strength = 5;
  float smoothing = 30;  // from the last step of a drag to the speed of the glide

  /// The drag has just moved the view by that way.
  void FollowDrag(engine::Vector3 way);
  void SetGlideVelocity(engine::Vector3 velocity);
  void StopGlide() { SetGlideVelocity(engine::Vector3(0)); }
  /// The way of one frame; none when the view has come to rest. `middle` is what lies in the middle of the
  /// screen, for CatchGlide.
  std::optional<engine::Vector3> Glide(float seconds, engine::Vector3 middle = engine::Vector3(0));
  /// The scene was pressed. With a mouse, the press that stops a gliding view clicks nothing. Where a tap
  /// counts also on a gliding view, as on the small map, nobody calls it.
  void CatchGlide(const engine::Camera* view) const;

  template <class Description>
  static void DescribeGlide(Description& type) {
    type.Field("slidingTolerance", &DragGlide::slidingTolerance);
    type.Field("damping", &DragGlide::damping);
    type.Field("strength", &DragGlide::strength);
    type.Field("smoothing", &DragGlide::smoothing);
  }

 private:
  engine::Vector3 _velocity{0};
  std::optional<double> _lastStep;  // of a mouse that drags
  struct {
    int64_t frame = -1;
    float seconds = 0;
    engine::Vector3 middle{0};  // before it
  } _lastGlide;
};
