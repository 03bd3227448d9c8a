// PointerListener: for components that want to know of touches on the collider of their own object.
//
// The order for one touch: press; hold in every frame; tap, only when it is released over the same collider
// and was meant for it (QuickTaps); release. Fingers that move the view together tap nothing. One that only
// rests on the screen disturbs no other, and taps nothing when it leaves. Hover comes in every frame in which
// the pointer is over the collider. Widgets don't shield colliders: who minds asks whether the finger is over
// one. A camera's tapLayers switch all this off.
#pragma once

#include "engine/math/vector.h"

namespace engine {

class Collider;

class PointerListener {
 public:
  virtual ~PointerListener() = default;
  /// The nearest collider that the topmost camera with one under a point of the screen sees; null for none.
  static Collider* ColliderAt(Vector2 point);

  /// `finger`: where it is on the screen.
  virtual void OnPointerPress(Vector2 /*finger*/) {}
  virtual void OnPointerHold(Vector2 /*finger*/) {}
  virtual void OnPointerTap(Vector2 /*finger*/) {}
  virtual void OnPointerRelease() {}
  virtual void OnPointerHover() {}
  /// Whoever puts a second finger here wants to move the view, and not to tap.
  virtual bool IsGround() const { return false; }
};

}  // namespace engine
