// Decoding sounds.
#include "engine/audio/audio_clip.h"

#include <SDL_mixer.h>

#include <stdexcept>

#include "engine/assets/asset_kind.h"
#include "engine/audio/audio_device.h"

namespace engine {

namespace {

const AssetKind sound({".ogg", ".wav", ".mp3"}, [](const AssetFile& file) {
  return std::shared_ptr<Asset>(std::make_shared<AudioClip>(file.bytes));
});

}  // namespace

AudioClip::AudioClip(std::string_view file) {
  AudioDevice::Open();
  _samples = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
  if (_samples == nullptr) {
    throw std::runtime_error(std::string("no sound: ") + Mix_GetError());
  }
  _seconds = AudioDevice::SecondsOf(_samples->alen);
}

AudioClip::~AudioClip() {
  Mix_FreeChunk(_samples);
}

}  // namespace engine
