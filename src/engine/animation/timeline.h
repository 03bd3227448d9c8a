// Timeline: several clips that run together, each on an object of its own, as cut scenes need it.
//
// A file (.timeline) lists the tracks: {"tracks": [{"name": "hero", "clip": "hero_enters"}, {"name":
// "camera", ...}]}. What stands in a track besides its name is a clip's description, or the name of one.
// Which object a track moves is said to the director that plays it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "engine/animation/animation_clip.h"
#include "engine/scene/component.h"

namespace engine {

class Timeline : public Asset {
 public:
  struct Track {
    std::string name;
    std::shared_ptr<const AnimationClip> clip;
  };

  static std::shared_ptr<Timeline> Read(const std::string& name, const Json& description);
  /// Until the last track has ended.
  float Length() const;

  std::vector<Track> tracks;
};

class TimelineDirector final : public Component {
 public:
  std::shared_ptr<Timeline> timeline;
  bool playAutomatically = false;
  Signal<> onEnded;

  /// The object that a track moves.
  void Bind(size_t track, Ref<SceneObject> object);
  Ref<SceneObject> Binding(size_t track) const;

  /// From the beginning, or from where it was paused.
  void Play();
  void Pause() { _isPlaying = false; }
  void Stop();
  bool IsPlaying() const { return _isPlaying; }
  float GetTime() const { return _time; }

  void OnEnable() override;
  void OnFrame() override;
  static void Describe(ComponentDescription<TimelineDirector>& type);

 private:
  std::vector<Ref<SceneObject>> _bindings;
  std::vector<AnimationPlayback> _playbacks;
  float _time = 0;
  bool _isPlaying = false;
};

}  // namespace engine
