// Tweens: a value that runs from here to there in a given time.
//
//   TweenLocalPosition(button, target, 0.3f).SetEase(Ease::OutBack).SetDelay(0.05f).OnComplete([...] {...});
//
// Tweens advance once a frame, after OnFrame and before OnLateFrame. One whose owner was destroyed ends
// silently; one that is stopped doesn't call OnComplete.
#pragma once

#include <functional>
#include <memory>

#include "base/delegate.h"
#include "base/ref.h"
#include "engine/animation/easing.h"
#include "engine/math/vector.h"

namespace engine {

class RectTransform;
class Transform;
struct TweenState;

/// A handle to a tween; copies are handles to the same one. An empty handle ignores everything.
class Tween {
 public:
  enum class Loop {
    Restart,     // from the start again
    Yoyo,        // back and forth
    Incremental  // on from where it has ended
  };

  Tween() = default;
  explicit Tween(std::shared_ptr<TweenState> state) : _state(std::move(state)) {}

  Tween& SetEase(Ease ease);
  Tween& SetDelay(float seconds);
  /// How often it runs; -1 is for ever.
  Tween& SetLoops(int count, Loop loop = Loop::Restart);
  /// Goes on while game time stands still.
  Tween& SetRealTime(bool isRealTime = true);
  Tween& OnStart(Delegate<void()> callback);  // after the delay
  Tween& OnStep(Delegate<void()> callback);   // after every change
  Tween& OnComplete(Delegate<void()> callback);
  /// Starts another one when this one is complete; until then that one waits.
  Tween& Then(Tween next);

  void Stop();
  /// Jumps to the end, OnComplete included.
  void Complete();
  /// Runs again with its delay, from where the value stands now.
  void Restart();
  bool IsPlaying() const;

 private:
  std::shared_ptr<TweenState> _state;
};

/// The driver under all others: after the delay calls `begin`, then `apply` with the eased share of the way.
Tween TweenShare(const Tracked* owner, std::function<void()> begin, std::function<void(float)> apply,
                 float seconds);

/// Any value that can be read and written; it starts from what `read` gives after the delay.
template <class T, class Read, class Write>
Tween TweenTo(const Tracked* owner, Read read, Write write, T to, float seconds) {
  auto from = std::make_shared<T>(to);
  return TweenShare(
      owner, [from, read] { *from = read(); },
      [from, to, write](float share) { write(*from + (to - *from) * share); }, seconds);
}

/// A number that is only handed out; `owner` may be null.
Tween TweenValue(const Tracked* owner, float from, float to, float seconds, Delegate<void(float)> step);
/// Calls back once after some time.
Tween DelayedCall(const Tracked* owner, float seconds, Delegate<void()> callback);

Tween TweenPosition(Transform& target, Vector3 to, float seconds);
Tween TweenLocalPosition(Transform& target, Vector3 to, float seconds);
Tween TweenLocalAxis(Transform& target, int axis, float to, float seconds);  // 0 x, 1 y, 2 z
Tween TweenAnchoredPosition(RectTransform& target, Vector2 to, float seconds);
Tween TweenScale(Transform& target, Vector3 to, float seconds);
Tween TweenScaleAxis(Transform& target, int axis, float to, float seconds);
/// Shakes the scale: out by `strength`, then back and forth around where it was. An elasticity of 0 never
/// swings to the other side.
Tween PunchScale(Transform& target, Vector3 strength, float seconds, int vibrato = 10, float elasticity = 1);
/// Turns the short way to these angles.
Tween TweenLocalRotation(Transform& target, Vector3 degrees, float seconds);
/// Turns on by these angles, also by more than a whole turn.
Tween TweenLocalRotationBy(Transform& target, Vector3 degrees, float seconds);

/// The alpha of anything with GetColor and SetColor.
template <class T>
Tween TweenAlpha(T& target, float to, float seconds) {
  Ref<T> ref(&target);
  return TweenTo(
      &target, [ref] { return ref->GetColor().a; },
      [ref](float alpha) {
        auto color = ref->GetColor();
        color.a = alpha;
        ref->SetColor(color);
      },
      to, seconds);
}

}  // namespace engine
