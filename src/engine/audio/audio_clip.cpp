// Decoding sounds.
#include "engine/audio/audio_clip.h"

#include <SDL_mixer.h>

#include <stdexcept>

#include "engine/assets/asset_kind.h"
#include "engine/audio/audio_device.h"

namespace engine {

namespace {

const AssetKind sound({".ogg", ".wav", ".mp3"}, [](const AssetFile& file) -> AssetMaker {
  return [samples = AudioClip::Decode(file.bytes)] { return std::make_shared<AudioClip>(samples); };
});

}  // namespace

AudioClip::Samples AudioClip::Decode(std::string_view file) {
  const std::lock_guard lock(AudioDevice::Decoding());  // the mixer opens decoders when they are first needed
  AudioDevice::Open();
  Samples samples(Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1),
                  &Mix_FreeChunk);
  if (!samples) {
    throw std::runtime_error(std::string("no sound: ") + Mix_GetError());
  }
  return samples;
}

AudioClip::AudioClip(Samples samples)
    : _samples(std::move(samples)), _seconds(AudioDevice::SecondsOf(_samples->alen)) {}

}  // namespace engine
