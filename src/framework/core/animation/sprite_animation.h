// SpriteAnimation: a flip-book of sprites. SpriteAnimationEmulator runs one by time.
#pragma once

#include <memory>
#include <vector>

#include "base/delegate.h"
#include "engine/render/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/field.h"

namespace Brimwork {

struct SpriteKeyFrame {
  float time = 0;  // seconds
  std::shared_ptr<engine::Sprite> sprite;

  static constexpr auto Fields() {
    return std::tuple(engine::RecordField("time", &SpriteKeyFrame::time),
                      engine::RecordField("sprite", &SpriteKeyFrame::sprite));
  }
};

/// Only holds the data; it comes with the templates of the figures.
class SpriteAnimation : public engine::Component {
 public:
  bool loop = false;
  float fps = 10;
  std::vector<SpriteKeyFrame> frames;  // by time

  const SpriteKeyFrame* GetKeyframe(int index) const;
  float StartTime() const { return frames.empty() ? 0 : frames.front().time; }
  float EndTime() const { return frames.empty() ? 0 : frames.back().time; }

  static void Describe(engine::ComponentDescription<SpriteAnimation>& type);
};

class SpriteAnimationEmulator {
 public:
  Delegate<void(const std::shared_ptr<engine::Sprite>&)> onSpriteChanged;

  /// Rewinds, or goes on at the same time in the other sequence.
  void SetAnimation(Ref<SpriteAnimation> animation, bool rewind);
  SpriteAnimation* GetAnimation() const { return _animation.Get(); }
  void Play() { _playing = true; }
  bool Playing() const { return _playing; }
  /// Back to the start.
  void Stop();
  void Update(float dt);
  /// 0 at the first frame, 1 at the last one.
  float NormalizedTime() const;
  void SetSprite(const std::shared_ptr<engine::Sprite>& sprite) const { onSpriteChanged(sprite); }

 private:
  void UpdateFrame();

  Ref<SpriteAnimation> _animation;
  int _currentFrameIndex = 0;
  int _lastFrameIndex = -1;
  float _currentTime = 0;
  float _deltaTime = 0;      // the length of one frame
  float _nextFrameTime = 0;  // until then there is nothing to do; 0 when that isn't known
  bool _playing = false;
};

}  // namespace Brimwork
