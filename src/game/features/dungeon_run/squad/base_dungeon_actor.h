// The fighters of a dungeon room. An actor ties a figure to the parts that let it fight: data, skills, buffs,
// movement, what its model plays (ActorFsm) and what it has in mind (AI).
//
// The fight's lists own the actors. A skill, a buff or a projectile may outlast its fighter in them, so
// whoever refers to another fighter holds it, too; Release ends those references.
#pragma once

#include <memory>
#include <vector>

#include "data/db/beast_dungeon.h"
#include "framework/assets/game_object_create_helper.h"
#include "game/features/dungeon/exploration/dungeon_avatar.h"
#include "game/features/dungeon_run/squad/dungeon_data_system.h"

class BaseDungeonActor;
class BaseDungeonActorAI;
class DungeonAIStateMachine;
class DungeonBuffSystem;
class DungeonLocomotionSystem;
class RoundPlayerHud;
class SquadSkillSystem;

using DungeonActorPtr = std::shared_ptr<BaseDungeonActor>;
/// Summons join a list, and the dead leave it, while others walk it: walk it by index.
using DungeonActorList = std::vector<DungeonActorPtr>;

class BaseDungeonActor : public IObject, public std::enable_shared_from_this<BaseDungeonActor> {
 public:
  ~BaseDungeonActor() override;

  bool IsReady = false;     // stands in its place and faces an enemy
  bool NeedRemove = false;  // the controller is to drop it
  bool Inited = false;
  bool IsSummon = false;
  float LeftTime = 0;   // seconds that a summoned unit has left; 0 and below are for ever
  float LifeTimer = 0;  // seconds in the fight; skills count their cool-downs by it

  void Initialize();
  /// Sends the actor to its place.
  void OnBattleStart(engine::Vector3 initPos);
  void OnDie(bool deathImmediately);
  virtual void OnTick(float delta);
  /// Ends all parts but the data. The model stays.
  void Release() override;

  bool IsAlive() const { return _isAlive; }
  void SetIsAlive(bool isAlive);

  // The squad shares its hit points; each monster has its own.
  virtual int64_t GetHp() const = 0;
  virtual void SetHp(int64_t hp) = 0;
  virtual int64_t GetMaxHp() const = 0;
  int64_t GetSelfMaxHp() const { return _dataSystem.MaxHp(); }
  virtual int32_t GetCamp() const = 0;
  virtual double GetBaseAttack() const = 0;
  virtual double GetEquipmentAttackPercent() const = 0;
  virtual double GetEquipmentDefensePercent() const = 0;

  DungeonDataSystem& DataSystem() { return _dataSystem; }
  const DungeonDataSystem& DataSystem() const { return _dataSystem; }
  const std::string& Name() const { return _dataSystem.GetActorName(); }
  // These exist from Initialize to Release.
  DungeonAIStateMachine* ActorFsm() const { return _actorFsm.get(); }
  SquadSkillSystem* SkillSystem() const { return _skillSystem.get(); }
  DungeonBuffSystem* BuffSystem() const { return _buffSystem.get(); }
  DungeonLocomotionSystem* LocomotionSystem() const { return _locomotionSystem.get(); }
  BaseDungeonActorAI* AI() const { return _ai.get(); }
  /// None once the model is destroyed.
  const Ref<DungeonAvatar>& Avatar() const { return _avatar; }
  /// None until the bar has come.
  const Ref<RoundPlayerHud>& PlayerHud() const { return _playerHud; }

 protected:
  BaseDungeonActor(DungeonAvatar& avatar, DungeonActorData data);

  virtual std::unique_ptr<BaseDungeonActorAI> CreateAI() = 0;
  /// The bar over the model has come.
  virtual void OnHudLoad(engine::SceneObject* go);

 private:
  DungeonDataSystem _dataSystem;
  std::unique_ptr<DungeonAIStateMachine> _actorFsm;
  std::shared_ptr<SquadSkillSystem> _skillSystem;
  std::unique_ptr<DungeonBuffSystem> _buffSystem;
  std::unique_ptr<DungeonLocomotionSystem> _locomotionSystem;
  Ref<DungeonAvatar> _avatar;
  std::unique_ptr<BaseDungeonActorAI> _ai;
  Ref<RoundPlayerHud> _playerHud;
  GameObjectCreateHelper _helper;
  bool _isAlive = true;
  float deadTimer = 0;
};

/// A beast of the squad.
class DragonActor final : public BaseDungeonActor {
 public:
  DragonActor(DungeonAvatar& avatar, DungeonActorData data) : BaseDungeonActor(avatar, std::move(data)) {}

  int64_t GetHp() const override;
  void SetHp(int64_t hp) override;
  int64_t GetMaxHp() const override;
  int32_t GetCamp() const override;
  double GetBaseAttack() const override;
  double GetEquipmentAttackPercent() const override;
  double GetEquipmentDefensePercent() const override;

 private:
  std::unique_ptr<BaseDungeonActorAI> CreateAI() override;
  void OnHudLoad(engine::SceneObject* go) override;
};

/// A monster of the room, or a summoned unit.
class MonsterActor final : public BaseDungeonActor {
 public:
  MonsterActor(DungeonAvatar& avatar, DungeonActorData data) : BaseDungeonActor(avatar, std::move(data)) {}

  int64_t GetHp() const override { return DataSystem().HP; }
  void SetHp(int64_t hp) override { DataSystem().HP = hp; }
  int64_t GetMaxHp() const override { return DataSystem().MaxHp(); }
  int32_t GetCamp() const override;
  double GetBaseAttack() const override { return DataSystem().GetActorData().attack; }
  double GetEquipmentAttackPercent() const override { return 0; }
  double GetEquipmentDefensePercent() const override { return 0; }

 private:
  std::unique_ptr<BaseDungeonActorAI> CreateAI() override;
  void OnHudLoad(engine::SceneObject* go) override;
};
