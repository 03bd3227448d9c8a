// Animation: plays single clips on an object, forwards or backwards, without states.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/scene/component.h"

namespace engine {

class Animation final : public Component {
 public:
  /// The first one is played when none is named.
  std::vector<std::shared_ptr<AnimationClip>> clips;
  bool playAutomatically = false;
  float speed = 1;  // -1 runs backwards

  /// Plays on from where the clip stands, or from its other end when it has come to one. Clips that the
  /// object doesn't have are played too, with AnimationClip::Default.
  void Play(std::string_view clip = {});
  void Stop();
  /// Back to the start.
  void Rewind() { SetTime(0); }
  bool IsPlaying() const { return _isPlaying; }
  float GetTime() const { return static_cast<float>(_playback.time); }
  void SetTime(float seconds);
  /// The length of a clip in seconds, 0 when the object doesn't have it.
  float Length(std::string_view clip = {}) const;

  void OnEnable() override;
  void OnFrame() override;
  static void Describe(ComponentDescription<Animation>& type);

 private:
  std::shared_ptr<AnimationClip> Find(std::string_view clip) const;
  void Begin(std::shared_ptr<const AnimationClip> clip, float time);

  AnimationPlayback _playback;
  bool _isPlaying = false;
};

}  // namespace engine
