// Finds the triggers that lie between two moments of a clip.
#include "framework/core/animation/animation_trigger.h"

#include <algorithm>
#include <cmath>

namespace Brimwork {

namespace {

/// To the nearest integer, halves to the even one.
int ToFrame(float time, float fps) {
  return static_cast<int>(std::nearbyint(time * fps));
}

}  // namespace

void AnimationTriggerEmulator::SetTriggerClip(std::shared_ptr<const AnimationTriggerClip> clip, bool rewind) {
  // -1 lies before frame 0, so a trigger on frame 0 counts as newly reached. The UpdateFrame below
  // calls it within this very call, playing or not.
  _lastFrame = -1;
  _currentFrame = 0;
  _clip = std::move(clip);
  if (_clip) {
    if (rewind) {
      _currentTime = _clip->startTime;
    }
    _deltaTime = 1 / _clip->fps;
    _finalFrame = ToFrame(_clip->endTime, _clip->fps);
  }
  UpdateFrame();
}

void AnimationTriggerEmulator::Stop() {
  _playing = false;
  SetTriggerClip(_clip, true);
}

void AnimationTriggerEmulator::Update(float dt) {
  if (_playing) {
    _currentTime += dt;
    UpdateFrame();
  }
}

float AnimationTriggerEmulator::NormalizedTime() const {
  if (!_clip) {
    return 0;
  }
  const float length = _clip->endTime - _clip->startTime;
  return length > 0 ? (_currentTime - _clip->startTime) / length : 1;
}

void AnimationTriggerEmulator::UpdateFrame() {
  if (!_clip || _clip->endTime - _clip->startTime <= 0) {
    return;
  }
  if (_currentTime > _clip->endTime) {
    if (!_clip->loop) {
      _currentTime = _clip->endTime;
    } else if (_currentTime > _clip->endTime + _deltaTime) {
      // The last frame is held for one frame's length before the loop restarts: at 30 fps with
      // endTime 1, a time of 1.02 stays and 1.04 goes back to startTime. The overshoot is dropped.
      _currentTime = _clip->startTime;
    }
  }
  // The upper bound is kept at 0 or more because std::clamp needs its bounds in order.
  _currentFrame = std::clamp(ToFrame(_currentTime, _clip->fps), 0, std::max(_finalFrame, 0));
  const int from = std::exchange(_lastFrame, _currentFrame);
  const int to = _currentFrame;
  if (from >= to) {
    return;
  }
  const auto clip = _clip;  // a trigger may change it
  for (const AnimationTrigger& trigger : clip->triggers) {
    // The frame left behind is excluded and the new one included: a step from 3 to 6 calls 4, 5
    // and 6, so a long frame skips none.
    if (from < trigger.frame && trigger.frame <= to) {
      TiggerEvent(trigger);
    }
  }
}

}  // namespace Brimwork
