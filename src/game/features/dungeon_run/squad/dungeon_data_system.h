// DungeonDataSystem: what a fighter is and looks like, and the one place where damage and healing reach it.
#pragma once

#include <string>

#include "data/db/beast_dungeon.h"
#include "game/features/dungeon_run/actions/local_dungeon_data.h"

class BaseDungeonActor;

class DungeonDataSystem {
 public:
  int64_t HP = 0;  // of a monster; the squad's are with the controller

  DungeonDataSystem(BaseDungeonActor& owner, DungeonActorData data);

  /// Looks up how a fighter of that name looks.
  void Initialize();

  BaseDungeonActor& Owner() const { return _owner; }
  /// The Id of its row of monsters, otherwise of beasts.
  const std::string& GetActorName() const { return _actorName; }
  int32_t GetActorID() const { return _data.actorId; }
  const DungeonActorData& GetActorData() const { return _data; }
  int64_t MaxHp() const { return _data.max_hp; }
  float BodyRadius() const { return _localBeast.scale * 0.5f; }
  const std::string& DeathSfx() const { return _localBeast.death_sfx; }
  // How its skills and effects look; null for those that show nothing.
  const LocalDungeonTargetData* GetTargetData(const std::string& targetId) const {
    return _localTargetCache.Find(targetId);
  }
  const LocalDungeonEffectData* GetEffectData(const std::string& effectId) const {
    return _localEffectCache.Find(effectId);
  }

  /// A shield takes its part first; at 0 the fighter dies.
  void DecreaseHp(int64_t damage, bool isNormal);
  void AddHp(int64_t drain);

 private:
  void ShowLoss(int64_t number, engine::Color color, bool isNormal) const;
  void ShowHp() const;

  BaseDungeonActor& _owner;
  DungeonActorData _data;
  LocalDungeonBeastData _localBeast;
  OrderedMap<std::string, LocalDungeonTargetData> _localTargetCache;
  OrderedMap<std::string, LocalDungeonEffectData> _localEffectCache;
  std::string _actorName;
};
