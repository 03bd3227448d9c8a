// DungeonActionLoader: the records of animations by the names of their text assets, and those that every
// figure has.
#pragma once

#include <string>
#include <unordered_map>

#include "framework/core/singleton.h"
#include "game/features/dungeon_run/actions/game_skill.h"

class DungeonActionLoader : public Singleton<DungeonActionLoader> {
 public:
  using Record = std::shared_ptr<const GameSkill>;

  DungeonActionLoader();

  const Record& GetIdle() const { return _skillIdle; }
  const Record& GetRun() const { return _skillRun; }
  const Record& GetDeath() const { return _skillDeath; }
  const Record& GetHit() const { return _hit; }
  const Record& GetDizzy() const { return _dizzy; }
  /// Null, with an error in the log, for a name without a readable record.
  Record LoadGameSkill(const std::string& action_json);

 private:
  std::unordered_map<std::string, Record> _gameSkillCache;
  Record _skillIdle;
  Record _skillRun;
  Record _skillDeath;
  Record _hit;
  Record _dizzy;
};
