// What a fighter does, and when it turns to something else.
#pragma once

#include "game/features/dungeon_run/squad/base_dungeon_actor.h"
#include "game/features/dungeon_run/squad/dungeon_ai_state_machine.h"

class BaseDungeonActorAI;
class BaseSquadSkill;

class DungeonActorAIState : public DungeonAIState {
 protected:
  BaseDungeonActorAI& AI() const;
  /// Has the model play another state.
  template <class ActorState>
  void Show() const {
    Owner().ActorFsm()->ChangeState<ActorState>();
  }
  /// Turns to another state of the AI.
  template <class AIState>
  void Turn() const {
    GetStateMachine()->ChangeState<AIState>();
  }
  /// In range the fighter uses the skill, otherwise it takes a step towards the target. Tells whether it did
  /// use it.
  bool FireOrApproach(const std::shared_ptr<BaseSquadSkill>& skill, const BaseDungeonActor& target,
                      float delta) const;
};

/// Walks to its place and waits for the others.
class DungeonActorAIEnter : public DungeonActorAIState {
 public:
  void Enter() override;
  void Tick(float delta) override;
  bool IsFinished() const override { return _isFinished; }

 private:
  void FaceEnemy();

  engine::Vector3 _targetPos{0};
  bool _isFinished = false;
};

/// Looks for a target, and then for a skill.
class DungeonActorAIIdle : public DungeonActorAIState {
 public:
  void Enter() override;
  void Tick(float delta) override;
  bool IsFinished() const override { return _isFinished; }

 private:
  float timer = 0;  // it goes on from one visit to the next
  bool _isFinished = false;
};

class DungeonActorAIUseSkill : public DungeonActorAIState {
 public:
  void Enter() override;
  void Tick(float delta) override;

 private:
  std::shared_ptr<BaseSquadSkill> _currentSkill;
};

/// Uses each passive skill once, when the fight begins.
class DungeonActorAIUsePassiveSkill : public DungeonActorAIState {
 public:
  void Initialize() override { _skillIndex = 0; }
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;

 private:
  size_t _skillIndex = 0;
  DungeonActorPtr _nearestTarget;
};

class DungeonActorAIStun : public DungeonActorAIState {
 public:
  void Enter() override;
};

class DungeonActorAIDeath : public DungeonActorAIState {
 public:
  void Enter() override;
  void Tick(float delta) override;

 private:
  float timer = 0;
  bool immediately = false;
};

class DungeonActorAIVictory : public DungeonActorAIState {};

/// No fighter runs away yet.
class DragonAIEscape : public DungeonActorAIState {};
