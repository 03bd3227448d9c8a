// A sound, decoded from an .ogg or .wav file.
#pragma once

#include <memory>
#include <string_view>

#include "engine/assets/asset.h"

struct Mix_Chunk;

namespace engine {

class AudioClip : public Asset {
 public:
  /// Throws std::runtime_error for bytes that are no sound.
  explicit AudioClip(std::string_view file);
  ~AudioClip() override;

  float Seconds() const { return _seconds; }
  Mix_Chunk* Samples() const { return _samples; }

 private:
  Mix_Chunk* _samples = nullptr;
  float _seconds = 0;
};

}  // namespace engine
