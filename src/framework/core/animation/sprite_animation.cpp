// Finds the frame of a flip-book that belongs to a time.
#include "framework/core/animation/sprite_animation.h"

#include "engine/scene/component_type.h"

namespace Brimwork {

// Turns elapsed time into a frame index and reports a frame's sprite when that index changes.
// SpriteAnimation is plain data whose frames must be sorted by time, since the search only walks
// forward. SpriteAnimationEmulator adds up time in Update and calls UpdateFrame once
// _nextFrameTime is reached; UpdateFrame moves the index, sets the next such time and calls the
// listener.
REGISTER_COMPONENT(SpriteAnimation);

void SpriteAnimation::Describe(engine::ComponentDescription<SpriteAnimation>& type) {
  type.Field("loop", &SpriteAnimation::loop);
  type.Field("fps", &SpriteAnimation::fps);
  type.Field("frames", &SpriteAnimation::frames);
}

const SpriteKeyFrame* SpriteAnimation::GetKeyframe(int index) const {
  return index >= 0 && static_cast<size_t>(index) < frames.size() ? &frames[static_cast<size_t>(index)]
                                                                  : nullptr;
}

void SpriteAnimationEmulator::SetAnimation(Ref<SpriteAnimation> animation, bool rewind) {
  // With -1 as the last index, the new sequence's sprite is sent even when its index equals the
  // old one.
  _lastFrameIndex = -1;
  _currentFrameIndex = 0;
  _animation = animation;
  if (animation) {
    if (rewind) {
      _currentTime = animation->StartTime();
    }
    _deltaTime = 1 / animation->fps;
  }
  UpdateFrame();
}

void SpriteAnimationEmulator::Stop() {
  _playing = false;
  SetAnimation(_animation, true);
}

void SpriteAnimationEmulator::Update(float dt) {
  if (_playing) {
    _currentTime += dt;
    if (_currentTime >= _nextFrameTime) {
      UpdateFrame();
    }
  }
}

float SpriteAnimationEmulator::NormalizedTime() const {
  if (!_animation) {
    return 0;
  }
  // While a looping sequence holds its last frame, the result goes above 1: frames from 0 to 0.2 s
  // give 1.25 at time 0.25.
  const float length = _animation->EndTime() - _animation->StartTime();
  // A single frame is over at once.
  return length > 0 ? (_currentTime - _animation->StartTime()) / length : 1;
}

void SpriteAnimationEmulator::UpdateFrame() {
  const SpriteAnimation* animation = _animation.Get();
  _nextFrameTime = 0;
  if (animation == nullptr || animation->EndTime() - animation->StartTime() <= 0) {
    return;
  }
  const int last = static_cast<int>(animation->frames.size()) - 1;
  // With frames at 0, 0.1 and 0.2 s and 10 fps, a new round starts once the time exceeds 0.3 s;
  // the surplus is dropped.
  if (_currentTime > animation->EndTime() + _deltaTime && animation->loop) {
    _currentTime = animation->StartTime();
    _currentFrameIndex = 0;
  }
  if (_currentTime > animation->EndTime()) {  // the last frame lasts as long as the others before a new round
    _currentFrameIndex = last;
    if (!animation->loop) {
      _currentTime = animation->EndTime();
    }
  }
  // A long step can pass several frames; only the last one reached is sent.
  while (_currentFrameIndex < last && _currentTime >= animation->GetKeyframe(_currentFrameIndex + 1)->time) {
    ++_currentFrameIndex;
  }
  if (_currentFrameIndex < last) {
    _nextFrameTime = animation->GetKeyframe(_currentFrameIndex + 1)->time;
  } else if (animation->loop) {
    _nextFrameTime = animation->EndTime() + _deltaTime;
  }
  if (std::exchange(_lastFrameIndex, _currentFrameIndex) != _currentFrameIndex) {
    SetSprite(animation->GetKeyframe(_currentFrameIndex)->sprite);
  }
}

}  // namespace Brimwork
