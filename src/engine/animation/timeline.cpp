// Playing several clips together.
#include "engine/animation/timeline.h"

#include "engine/assets/asset_kind.h"
#include "engine/assets/resources.h"
#include "engine/scene/scene_object.h"
#include "engine/time.h"

namespace engine {

// Loads timelines from their JSON tracks and plays them through a director. Play makes a playback
// for each track; OnFrame advances each one on the object bound at the same index and sends that
// object the clip's events. When the longest clip's time is up, the director stops and raises
// onEnded.
REGISTER_COMPONENT(TimelineDirector);

namespace {

const AssetKind timelines({".timeline"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  return Timeline::Read(file.name, ReadJson(file));
});

}  // namespace

std::shared_ptr<Timeline> Timeline::Read(const std::string& name, const Json& description) {
  auto timeline = std::make_shared<Timeline>();
  timeline->SetName(name);
  for (const Json& from : description["tracks"].Items()) {
    Track track;
    track.name = from["name"].AsText();
    track.clip = from.Has("clip") ? FindAsset<AnimationClip>(from["clip"].AsText())
                                  : AnimationClip::Read(track.name, from);
    // Length reads each clip without a check, so no track may be left without one.
    if (!track.clip) {
      track.clip = AnimationClip::Default(track.name);
    }
    timeline->tracks.push_back(std::move(track));
  }
  return timeline;
}

float Timeline::Length() const {
  float length = 0;
  for (const Track& track : tracks) {
    length = std::max(length, track.clip->length);
  }
  return length;
}

void TimelineDirector::Describe(ComponentDescription<TimelineDirector>& type) {
  type.Field("timeline", &TimelineDirector::timeline);
  type.Field("playAutomatically", &TimelineDirector::playAutomatically);
  type.Field("bindings", &TimelineDirector::_bindings);
}

void TimelineDirector::Bind(size_t track, Ref<SceneObject> object) {
  // Only ever grows, so tracks can be bound in any order; OnFrame passes over those without an
  // object.
  _bindings.resize(std::max(_bindings.size(), track + 1));
  _bindings[track] = object;
}

Ref<SceneObject> TimelineDirector::Binding(size_t track) const {
  return track < _bindings.size() ? _bindings[track] : nullptr;
}

void TimelineDirector::Play() {
  if (!timeline || _isPlaying) {
    return;
  }
  // Pause keeps the playbacks, so finding some here means going on from the old _time.
  if (_playbacks.empty()) {
    _time = 0;
    for (const Timeline::Track& track : timeline->tracks) {
      _playbacks.emplace_back().clip = track.clip;
    }
  }
  _isPlaying = true;
}

void TimelineDirector::Stop() {
  _isPlaying = false;
  _playbacks.clear();
}

void TimelineDirector::OnEnable() {
  if (playAutomatically) {
    Play();
  }
}

void TimelineDirector::OnFrame() {
  if (!_isPlaying) {
    return;
  }
  _time += Time::Delta();
  for (size_t i = 0; i < _playbacks.size(); ++i) {
    if (const Ref<SceneObject> object = Binding(i)) {
      for (const AnimationEvent& event : _playbacks[i].Advance(*object, Time::Delta())) {
        // An earlier event of this frame may have destroyed the object.
        if (object) {
          object->Send(event.call, event.argument);
        }
      }
    }
  }
  if (_time >= timeline->Length()) {
    // Stopping first lets a handler of onEnded call Play and start from the beginning.
    Stop();
    onEnded();
  }
}

}  // namespace engine
