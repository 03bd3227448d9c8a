// The one driver of all tweens, and the wrappers for transforms.
#include "engine/animation/tween.h"

#include <numbers>

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scene/transform.h"
#include "engine/time.h"

namespace engine {

// Runs tweens: a TweenState holds what a tween does and how far it is, and Tween handles share it.
// TweenShare builds a state and Restart puts it into the one list of running tweens, which
// RunTweens walks in the Tweens phase. Advance waits out the delay, calls begin once to read the
// starting value, then applies the eased share at each step; at the end it calls onComplete and
// starts the next tween. States that no longer play leave the list after the walk, and a handle
// can list them again.
struct TweenState {
  std::weak_ptr<const Managed> owner;
  bool hasOwner = false;
  std::function<void()> begin;
  std::function<void(float)> apply;
  float seconds = 0;
  Ease ease = Ease::Default;
  float delay = 0;
  int loops = 1;
  Tween::Loop loop = Tween::Loop::Restart;
  bool isRealTime = false;
  Delegate<void()> onStart;
  Delegate<void()> onStep;
  Delegate<void()> onComplete;
  Tween next;

  float time = 0;  // since the start, delay included
  bool isPlaying = true;
  bool isListed = false;
  bool hasBegun = false;
  int64_t pass = 0;  // the one in which it was started

  bool OwnerIsGone() const {
    if (!hasOwner) {
      return false;
    }
    // Others may still hold an owner that was destroyed, so a pointer that locks is not enough.
    const auto held = owner.lock();
    return !held || !held->IsAlive();
  }

  /// The share of the way after this many loops; 1 is the end of the first.
  float ShareAt(float progress) const {
    const float whole = std::floor(progress);
    // Past the end, the last loop is held at its end instead of a new one starting. With 2 loops
    // and progress 2.3, round is 1 and inRound 1: Restart gives 1, Yoyo 0 and Incremental 2.
    const bool isAtEnd = loops >= 0 && progress >= static_cast<float>(loops);
    const float round = isAtEnd ? static_cast<float>(loops) - 1 : whole;
    const float inRound = isAtEnd ? 1 : progress - whole;
    switch (loop) {
      case Tween::Loop::Restart:
        return Evaluate(ease, inRound);
      case Tween::Loop::Yoyo:
        return Evaluate(ease, static_cast<int64_t>(round) % 2 == 0 ? inRound : 1 - inRound);
      case Tween::Loop::Incremental:
        return round + Evaluate(ease, inRound);
    }
    return 1;
  }

  void Advance(float delta);
};

namespace {

// Passes count from 1, so a tween started between them, marked 0, moves in the very next one.
int64_t currentPass = 0;  // 0 between the passes

std::vector<std::shared_ptr<TweenState>>& RunningTweens() {
  static std::vector<std::shared_ptr<TweenState>> all;
  return all;
}

}  // namespace

void TweenState::Advance(float delta) {
  time += delta;
  if (time < delay) {
    return;
  }
  if (!hasBegun) {
    hasBegun = true;
    if (begin) {
      begin();
    }
    onStart();
  }
  const float running = time - delay;
  // Without a length, all loops count as run, so a tween with a finite number of them is done at
  // its first step after the delay.
  const float progress = seconds > 0 ? running / seconds : static_cast<float>(std::max(loops, 1));
  const bool isDone = loops >= 0 && progress >= static_cast<float>(loops);
  if (apply) {
    apply(ShareAt(progress));
  }
  onStep();
  // A callback above may have stopped the tween, and then neither onComplete nor the next tween
  // runs.
  if (isDone && isPlaying) {
    // Cleared before onComplete, so that the callback can restart this tween.
    isPlaying = false;
    onComplete();
    next.Restart();
  }
}

namespace {

void RunTweens() {
  static int64_t lastPass = 0;
  currentPass = ++lastPass;
  auto& all = RunningTweens();
  for (size_t i = 0; i < all.size(); ++i) {
    // Callbacks may start tweens and so make the list reallocate; hence the index and a pointer of
    // our own.
    const std::shared_ptr<TweenState> state = all[i];
    if (state->pass == currentPass) {
      continue;  // started by a callback: moves from the next frame on
    }
    if (state->isPlaying && state->OwnerIsGone()) {
      state->isPlaying = false;
    }
    if (state->isPlaying && !Guarded("tween", [&] {
          state->Advance(state->isRealTime ? Time::UnscaledDelta() : Time::Delta());
        })) {
      state->isPlaying = false;
    }
  }
  // Removal waits for the end of the walk, so that indexes hold during it. isListed is kept in
  // step, or Restart would not list a finished tween again.
  std::erase_if(all, [](const auto& state) {
    state->isListed = state->isPlaying;
    return !state->isPlaying;
  });
  currentPass = 0;
}

const FrameTask task(Phase::Tweens, &RunTweens);

}  // namespace

Tween& Tween::SetEase(Ease ease) {
  if (_state) {
    _state->ease = ease;
  }
  return *this;
}

Tween& Tween::SetDelay(float seconds) {
  if (_state) {
    _state->delay = seconds;
  }
  return *this;
}

Tween& Tween::SetLoops(int count, Loop loop) {
  if (_state) {
    _state->loops = count;
    _state->loop = loop;
  }
  return *this;
}

Tween& Tween::SetRealTime(bool isRealTime) {
  if (_state) {
    _state->isRealTime = isRealTime;
  }
  return *this;
}

Tween& Tween::OnStart(Delegate<void()> callback) {
  if (_state) {
    _state->onStart = std::move(callback);
  }
  return *this;
}

Tween& Tween::OnStep(Delegate<void()> callback) {
  if (_state) {
    _state->onStep = std::move(callback);
  }
  return *this;
}

Tween& Tween::OnComplete(Delegate<void()> callback) {
  if (_state) {
    _state->onComplete = std::move(callback);
  }
  return *this;
}

Tween& Tween::Then(Tween next) {
  if (_state) {
    // Tweens play from their creation, so this one is halted until completion restarts it.
    next.Stop();
    _state->next = std::move(next);
  }
  return *this;
}

void Tween::Stop() {
  if (_state) {
    _state->isPlaying = false;
  }
}

void Tween::Complete() {
  if (IsPlaying()) {
    // Keeps the state alive even if a callback replaces this handle.
    const auto state = _state;
    // An endless tween has no end to jump to, so it gets a single loop.
    state->loops = std::max(state->loops, 1);
    Guarded("tween", [&] {
      // Lands a second past the end, so rounding can't leave it short: delay 0.5, 3 loops of 2
      // seconds and time 1 give a step of 6.5, to 7.5 where the end is 6.5.
      state->Advance(state->delay + state->seconds * static_cast<float>(state->loops) - state->time + 1);
    });
    state->isPlaying = false;
  }
}

void Tween::Restart() {
  if (_state) {
    _state->time = 0;
    _state->hasBegun = false;
    _state->isPlaying = true;
    _state->pass = currentPass;
    // Listed twice, it would advance twice a frame.
    if (!std::exchange(_state->isListed, true)) {
      RunningTweens().push_back(_state);
    }
  }
}

bool Tween::IsPlaying() const {
  return _state && _state->isPlaying && !_state->OwnerIsGone();
}

Tween TweenShare(const Tracked* owner, std::function<void()> begin, std::function<void(float)> apply,
                 float seconds) {
  const auto state = std::make_shared<TweenState>();
  if (owner != nullptr) {
    state->owner = owner->weak_from_this();
    state->hasOwner = true;
  }
  state->begin = std::move(begin);
  state->apply = std::move(apply);
  state->seconds = seconds;
  Tween tween(state);
  // Nothing moves before the driver's next pass, so setters chained to the returned handle still
  // count from the first step.
  tween.Restart();
  return tween;
}

Tween TweenValue(const Tracked* owner, float from, float to, float seconds, Delegate<void(float)> step) {
  return TweenShare(
      owner, nullptr, [=](float share) { step(from + (to - from) * share); }, seconds);
}

Tween DelayedCall(const Tracked* owner, float seconds, Delegate<void()> callback) {
  // The whole wait is the delay; the tween of no length completes in the first frame that reaches
  // it.
  return TweenShare(owner, nullptr, nullptr, 0).SetDelay(seconds).OnComplete(std::move(callback));
}

Tween TweenPosition(Transform& target, Vector3 to, float seconds) {
  Transform* t = &target;  // the driver lets go of it when it is destroyed
  return TweenTo(
      t, [t] { return t->Position(); }, [t](Vector3 value) { t->SetPosition(value); }, to, seconds);
}

Tween TweenLocalPosition(Transform& target, Vector3 to, float seconds) {
  Transform* t = &target;
  return TweenTo(
      t, [t] { return Vector3(t->LocalPosition()); }, [t](Vector3 value) { t->SetLocalPosition(value); }, to,
      seconds);
}

Tween TweenLocalAxis(Transform& target, int axis, float to, float seconds) {
  Transform* t = &target;
  return TweenTo(
      t, [t, axis] { return t->LocalPosition()[axis]; },
      [t, axis](float value) {
        // Read afresh at each step, so that other axes can move meanwhile.
        Vector3 position = t->LocalPosition();
        position[axis] = value;
        t->SetLocalPosition(position);
      },
      to, seconds);
}

Tween TweenAnchoredPosition(RectTransform& target, Vector2 to, float seconds) {
  RectTransform* t = &target;
  return TweenTo(
      t, [t] { return Vector2(t->AnchoredPosition()); },
      [t](Vector2 value) { t->SetAnchoredPosition(value); }, to, seconds);
}

Tween TweenScale(Transform& target, Vector3 to, float seconds) {
  Transform* t = &target;
  return TweenTo(
      t, [t] { return Vector3(t->LocalScale()); }, [t](Vector3 value) { t->SetLocalScale(value); }, to,
      seconds);
}

Tween TweenScaleAxis(Transform& target, int axis, float to, float seconds) {
  Transform* t = &target;
  return TweenTo(
      t, [t, axis] { return t->LocalScale()[axis]; },
      [t, axis](float value) {
        Vector3 scale = t->LocalScale();
        scale[axis] = value;
        t->SetLocalScale(scale);
      },
      to, seconds);
}

Tween PunchScale(Transform& target, Vector3 strength, float seconds, int vibrato, float elasticity) {
  Transform* t = &target;
  auto rest = std::make_shared<Vector3>(1);
  // A whole number, so the sine ends at zero: vibrato 10 over 0.3 seconds makes 3 half swings. At
  // least 2 give one swing to each side.
  const float halfSwings = std::max(2.0f, std::round(static_cast<float>(vibrato) * seconds));
  return TweenShare(
             t, [t, rest] { *rest = t->LocalScale(); },
             [=](float time) {
               float swing = std::sin(time * halfSwings * std::numbers::pi_v<float>) * (1 - time);
               if (swing < 0) {
                 swing *= elasticity;
               }
               t->SetLocalScale(time >= 1 ? *rest : *rest + strength * swing);
             },
             seconds)
      .SetEase(Ease::Linear);
}

Tween TweenLocalRotation(Transform& target, Vector3 degrees, float seconds) {
  Transform* t = &target;
  auto from = std::make_shared<Quaternion>(noRotation);
  // One quaternion keeps no whole turns: 370 degrees ends up as 10.
  const Quaternion to = Euler(degrees);
  return TweenShare(
      t, [t, from] { *from = t->LocalRotation(); },
      [=](float share) { t->SetLocalRotation(glm::normalize(glm::slerp(*from, to, share))); }, seconds);
}

Tween TweenLocalRotationBy(Transform& target, Vector3 degrees, float seconds) {
  Transform* t = &target;
  auto from = std::make_shared<Quaternion>(noRotation);
  // The angles are scaled before they become a quaternion, so 720 degrees is a full turn at half
  // way rather than no turn at all. Multiplying on the right turns about the axes of the starting
  // rotation.
  return TweenShare(
      t, [t, from] { *from = t->LocalRotation(); },
      [=](float share) { t->SetLocalRotation(*from * Euler(degrees * share)); }, seconds);
}

}  // namespace engine
