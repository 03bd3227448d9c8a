// What a fighter has in mind: whom it goes for, and with which skill.
#pragma once

#include "game/features/dungeon_run/squad/base_dungeon_actor.h"
#include "game/features/dungeon_run/squad/dungeon_ai_state_machine.h"

class BaseSquadSkill;

class BaseDungeonActorAI : public IObject {
 public:
  bool IsChaos = false;  // it takes its friends for enemies

  explicit BaseDungeonActorAI(BaseDungeonActor& owner) : _owner(owner) {}

  void Initialize();
  void Release() override;
  virtual void OnTick(float delta);

  virtual int32_t GetCamp() const = 0;
  DungeonActorPtr FindNeareastEnemy() const;
  /// The fighter itself when it is the last of its side.
  DungeonActorPtr FindNearestFriend() const;
  DungeonActorList FindAllFriends() const;
  DungeonActorList FindAllEnemies() const;
  /// Null for a fighter without any skill.
  virtual std::shared_ptr<BaseSquadSkill> ChooseSkill() = 0;
  // What the player has chosen; monsters don't care.
  virtual void ForceSetTarget(const DungeonActorPtr&) {}
  virtual void ForceChooseSkill(int32_t /*skillId*/) {}

  /// Null after Release.
  DungeonAIStateMachine* AIFSM() const { return _aiFSM.get(); }
  const DungeonActorPtr& TargetActor() const { return _targetActor; }
  void SetTarget(DungeonActorPtr target) { _targetActor = std::move(target); }

  /// Of fighters at one distance the first.
  static DungeonActorPtr FindNeareast(const BaseDungeonActor& self, const DungeonActorList& list);
  bool IsInRange(const BaseDungeonActor& target, float atkRange) const;
  static bool AliveFilter(const DungeonActorPtr& actor) { return actor->IsAlive(); }

 protected:
  virtual const DungeonActorList& Friends() const = 0;
  virtual const DungeonActorList& Enemies() const = 0;

  std::unique_ptr<DungeonAIStateMachine> _aiFSM;
  BaseDungeonActor& _owner;
  DungeonActorPtr _targetActor;
};

class DragonAI final : public BaseDungeonActorAI {
 public:
  using BaseDungeonActorAI::BaseDungeonActorAI;

  int32_t GetCamp() const override;
  std::shared_ptr<BaseSquadSkill> ChooseSkill() override;
  void ForceSetTarget(const DungeonActorPtr& actor) override { SetTarget(actor); }
  void ForceChooseSkill(int32_t skillId) override;
  /// A skill that the player has chosen waits until it has been fired.
  bool HasAssginedSkill() const;

 private:
  const DungeonActorList& Friends() const override;
  const DungeonActorList& Enemies() const override;

  std::shared_ptr<BaseSquadSkill> _assignedSkill;  // the last one that the player has chosen
};

class MonsterAI final : public BaseDungeonActorAI {
 public:
  using BaseDungeonActorAI::BaseDungeonActorAI;

  int32_t GetCamp() const override;
  std::shared_ptr<BaseSquadSkill> ChooseSkill() override;

 private:
  const DungeonActorList& Friends() const override;
  const DungeonActorList& Enemies() const override;
};
