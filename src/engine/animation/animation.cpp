// Runs single clips.
#include "engine/animation/animation.h"

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/time.h"

namespace engine {

// Plays one clip at a time on its object. Play chooses the clip and its starting point, OnFrame
// moves the AnimationPlayback on by the frame's time and then sends the events that came due.
// Changes of clip or time go through Begin, which replaces the whole playback.
REGISTER_COMPONENT(Animation);

void Animation::Describe(ComponentDescription<Animation>& type) {
  type.Field("clips", &Animation::clips);
  type.Field("playAutomatically", &Animation::playAutomatically);
  type.Field("speed", &Animation::speed);
}

std::shared_ptr<AnimationClip> Animation::Find(std::string_view clip) const {
  for (const auto& candidate : clips) {
    if (candidate && (clip.empty() || candidate->Name() == clip)) {
      return candidate;
    }
  }
  return nullptr;
}

void Animation::OnEnable() {
  if (playAutomatically) {
    Play();
  }
}

/// Runs that start anew also call the events at their start.
void Animation::Begin(std::shared_ptr<const AnimationClip> clip, float time) {
  // The clip is taken by value because callers pass _playback.clip itself, which this line
  // empties.
  _playback = {};
  _playback.clip = std::move(clip);
  _playback.time = time;
}

void Animation::Play(std::string_view name) {
  std::shared_ptr<const AnimationClip> clip = Find(name);
  if (!clip) {
    const bool isPresent = _playback.clip && _playback.clip->Name() == name;
    clip = isPresent ? _playback.clip : AnimationClip::Default(std::string(name));
  }
  if (_playback.clip != clip) {
    Begin(clip, speed < 0 ? clip->length : 0);
  }
  _playback.speed = speed;
  // Checked after the speed is set, as the direction decides which end counts: at speed -1 a
  // finished clip of 0.6 s starts again from 0.6.
  if (_playback.IsAtEnd()) {
    Begin(clip, speed < 0 ? clip->length : 0);
  }
  _isPlaying = true;
  _playback.Apply(Object());
}

void Animation::Stop() {
  _isPlaying = false;
  Begin(_playback.clip, 0);
}

void Animation::SetTime(float seconds) {
  Begin(_playback.clip ? _playback.clip : Find({}), seconds);
  if (_playback.clip && _isPlaying) {
    _playback.Apply(Object());
  }
}

float Animation::Length(std::string_view name) const {
  const auto clip = Find(name);
  return clip ? clip->length : 0;
}

void Animation::OnFrame() {
  if (!_isPlaying) {
    return;
  }
  _playback.speed = speed;
  const auto events = _playback.Advance(Object(), Time::Delta());
  // Settled before the events go out, so that a receiver's Play or Stop isn't overwritten.
  _isPlaying = !_playback.IsAtEnd();
  const Ref<Animation> alive(this);
  for (const AnimationEvent& event : events) {
    if (alive) {
      Object().Send(event.call, event.argument);
    }
  }
}

}  // namespace engine
