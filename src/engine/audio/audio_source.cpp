// Playing sounds.
#include "engine/audio/audio_source.h"

#include "engine/audio/audio_device.h"
#include "engine/time.h"

namespace engine {

// Plays a clip by the engine's real-time clock rather than by the card's progress. PlayDelayed
// sets the start time, OnFrame takes a channel once that time has come and gives it back through
// Stop when the clip's length has passed. With no free channel the source still counts as playing,
// only unheard.
REGISTER_COMPONENT(AudioSource);
REGISTER_COMPONENT(AudioListener);

void AudioSource::Describe(ComponentDescription<AudioSource>& type) {
  type.Property("clip", &AudioSource::Clip, &AudioSource::SetClip);
  type.Property("volume", &AudioSource::Volume, &AudioSource::SetVolume);
  type.Field("loop", &AudioSource::loop);
}

AudioSource::AudioSource() {
  AudioDevice::Open();  // here, because clips are decoded beside the main thread
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  // Must come before the swap: IsPlaying reads the clip without a null check while a start time is
  // set.
  Stop();
  _clip = std::move(clip);
}

void AudioSource::SetVolume(float volume) {
  _volume = volume;
  AudioDevice::SetVolume(_channel, volume);
}

void AudioSource::PlayDelayed(float seconds) {
  Stop();
  if (_clip) {
    _startTime = Time::RealSinceStartup() + static_cast<double>(seconds);
    OnFrame();
  }
}

void AudioSource::Stop() {
  AudioDevice::Stop(_channel);
  _channel = -1;
  _isStarted = false;
  _startTime = -1;
}

bool AudioSource::IsPlaying() const {
  return _startTime >= 0 &&
         (loop || Time::RealSinceStartup() < _startTime + static_cast<double>(_clip->Seconds()));
}

void AudioSource::OnFrame() {
  if (_startTime < 0 || Time::RealSinceStartup() < _startTime) {
    return;
  }
  if (!IsPlaying()) {
    Stop();
  } else if (!_isStarted && IsActiveAndEnabled()) {
    // Set whatever Play returns: after a -1 the sound isn't tried again.
    _isStarted = true;
    _channel = AudioDevice::Play(_clip->Chunk(), loop, _volume);
  }
}

void AudioSource::OnDisable() {
  Stop();
}

}  // namespace engine
