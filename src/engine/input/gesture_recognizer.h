// GestureRecognizer: tells taps, swipes and pinches from the touches of each frame.
//
// The wheel of a mouse pinches at the pointer's place, by notches in place of a way.
#pragma once

#include <functional>

#include "base/delegate.h"
#include "engine/input/input.h"
#include "engine/scene/component.h"

namespace engine {

struct Gesture {
  int touchCount = 1;
  Vector2 position{0};  // pixels; between the fingers when there are several
  Vector2 deltaPosition{0};
  float deltaPinch = 0;  // how much the fingers have moved apart, in pixels
  float wheel = 0;       // notches away from the user; quick ones, as a touchpad sends them, count half
};

class GestureRecognizer final : public Component {
 public:
  /// The master switch.
  bool enable = true;
  /// A finger that goes down where this holds is not ours: a widget is there. May be empty.
  std::function<bool(Vector2)> isCovered;

  Signal<const Gesture&> onTouchDown;
  Signal<const Gesture&> onTouchUp;
  Signal<const Gesture&> onSimpleTap;  // short, and without moving
  Signal<const Gesture&> onPinch;
  Signal<const Gesture&> onSwipeStart;
  Signal<const Gesture&> onSwipe;
  Signal<const Gesture&> onSwipeEnd;

  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Finger {
    int id;
    double startTime;
    bool isTap;       // it may still become one
    Vector2 rest{0};  // where it was when the last finger came down
  };

  static void RunAll();
  friend struct GestureFrames;

  void Recognize();
  void LetGo();
  void TakeNewFingers();
  void DropEndedFingers();
  void Move();
  void EndSwipe();
  Gesture Describe() const;

  std::vector<Finger> _fingers;
  bool _isSwiping = false;
  int _swipeCount = 0;
  Vector2 _lastCenter{0};
  float _lastSpread = 0;
  float _lastScroll = 0;  // in the frame before
};

}  // namespace engine
