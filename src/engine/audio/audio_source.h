// AudioSource plays one sound at a time. AudioListener marks where the player hears from.
#pragma once

#include <memory>

#include "engine/audio/audio_clip.h"
#include "engine/scene/component.h"

namespace engine {

class AudioSource : public Component {
 public:
  AudioSource();

  std::shared_ptr<AudioClip> Clip() const { return _clip; }
  void SetClip(std::shared_ptr<AudioClip> clip);

  bool loop = false;

  float Volume() const { return _volume; }
  void SetVolume(float volume);

  /// Starts the clip from its beginning after so many seconds of real time.
  void PlayDelayed(float seconds);
  void Play() { PlayDelayed(0); }
  void Stop();

  /// True from Play on, during the delay, too, until the end of the clip.
  bool IsPlaying() const;

  void OnFrame() override;
  void OnDisable() override;
  static void Describe(ComponentDescription<AudioSource>& type);

 private:
  // The engine's clock says whether a sound plays; the sound card only makes it heard. So it is the same
  // without one.
  std::shared_ptr<AudioClip> _clip;
  float _volume = 1;
  double _startTime = -1;  // none
  int _channel = -1;
  bool _isStarted = false;
};

class AudioListener : public Component {};

}  // namespace engine
