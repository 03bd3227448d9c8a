// A sound, decoded from an .ogg or .wav file.
#pragma once

#include <memory>
#include <string_view>

#include "engine/assets/asset.h"

struct Mix_Chunk;

namespace engine {

class AudioClip : public Asset {
 public:
  using Samples = std::shared_ptr<Mix_Chunk>;
  /// Any thread may call it. Throws std::runtime_error for bytes that are no sound.
  static Samples Decode(std::string_view file);

  explicit AudioClip(Samples samples);
  explicit AudioClip(std::string_view file) : AudioClip(Decode(file)) {}

  float Seconds() const { return _seconds; }
  Mix_Chunk* Chunk() const { return _samples.get(); }

 private:
  Samples _samples;
  float _seconds;
};

}  // namespace engine
