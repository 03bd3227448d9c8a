// SceneSoundPlayer: plays the rows of the sound table, so thinned out that a hundred swords stay bearable.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "framework/core/sound_manager.h"

struct SoundData;

class SceneSoundPlayer {
 public:
  void PlaySound(int32_t soundId);

 private:
  struct SoundList {
    const SoundData* data = nullptr;
    std::vector<Ref<ISoundEffect>> allSoundInst;
    float lastPlayTime = 0;
    float currentDelta = 0;  // the gap before the next one
  };

  SoundList& ListOf(int32_t soundId);

  std::unordered_map<int32_t, SoundList> allSoundList;
};
