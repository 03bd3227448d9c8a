// Keeps the gaps and the limits of each sound.
#include "game/features/battle/effects/scene_sound_player.h"

#include "engine/math/random.h"
#include "engine/time.h"
#include "game/features/battle/effects/effect_data.h"

// Plays the sounds of the table, with a random gap and a limit for each id. ListOf makes the entry
// at the first request and keeps its row, even a null one, so the table is asked once for each id.
// PlaySound then checks the gap since the last start, forgets the sounds that have ended, checks
// the limit, and draws the next gap.
SceneSoundPlayer::SoundList& SceneSoundPlayer::ListOf(int32_t soundId) {
  const auto [entry, isNew] = allSoundList.try_emplace(soundId);
  SoundList& list = entry->second;
  if (isNew) {
    list.data = ActorSoundData::Instance().GetData(soundId);
    if (list.data != nullptr && list.data->minDelta > 0) {
      list.currentDelta = engine::SharedRandom().Range(0.0f, list.data->minDelta);
    }
  }
  return list;
}

void SceneSoundPlayer::PlaySound(int32_t soundId) {
  SoundList& list = ListOf(soundId);
  const SoundData* row = list.data;
  if (row == nullptr || (row->minDelta > 0 && engine::Time::Now() - list.lastPlayTime < list.currentDelta)) {
    return;
  }
  std::erase_if(list.allSoundInst, [](const auto& sound) { return !sound || !sound->IsPlaying(); });
  // The new sound is not yet counted: with a max of 2, a third may start while two are playing,
  // but a fourth may not.
  if (row->max > 0 && std::ssize(list.allSoundInst) > row->max) {
    return;
  }
  list.allSoundInst.push_back(SoundManager::Instance().Create(row->sound, nullptr));
  list.lastPlayTime = engine::Time::Now();
  list.currentDelta = engine::SharedRandom().Range(0.01f, row->minDelta);
}
