// AnimationTriggerEmulator: calls out the named triggers of a timed list, as if a clip had reached them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"

namespace Brimwork {

struct AnimationTrigger {
  int frame = 0;
  std::string functionName;  // what the receiver should do
  int flag = 0;
};

struct AnimationTriggerClip {
  float fps = 30;
  bool loop = false;
  float startTime = 0;  // seconds
  float endTime = 0;
  std::vector<AnimationTrigger> triggers;
};

class AnimationTriggerEmulator {
 public:
  Delegate<void(const AnimationTrigger&)> onTrigger;

  void SetTriggerClip(std::shared_ptr<const AnimationTriggerClip> clip, bool rewind);
  const std::shared_ptr<const AnimationTriggerClip>& GetTriggerClip() const { return _clip; }
  void Play() { _playing = true; }
  bool Playing() const { return _playing; }
  /// Back to the start.
  void Stop();
  void Update(float dt);
  float NormalizedTime() const;
  void TiggerEvent(const AnimationTrigger& trigger) const { onTrigger(trigger); }

 private:
  void UpdateFrame();

  std::shared_ptr<const AnimationTriggerClip> _clip;
  float _currentTime = 0;
  float _deltaTime = 0;
  bool _playing = false;
  int _lastFrame = -1;
  int _currentFrame = 0;
  int _finalFrame = 0;
};

}  // namespace Brimwork
