// What a fighter's model plays. Changing to the state that it is in already plays nothing new.
#pragma once

#include <memory>

#include "game/features/dungeon_run/squad/dungeon_ai_state_machine.h"

class BaseSquadSkill;
struct GameSkill;

class DungeonActorState : public DungeonAIState {
 public:
  bool IsFinished() const override { return _isFinished; }

 protected:
  void Play(std::shared_ptr<const GameSkill> action, const void* userData = nullptr) const;

  bool _isFinished = false;
};

class DungeonActorIdle : public DungeonActorState {
 public:
  void Enter() override;
};

class DungeonActorRun : public DungeonActorState {
 public:
  void Enter() override;
};

/// Plays the action of the current skill.
class DungeonActorAttack : public DungeonActorState {
 public:
  void Enter() override;

 private:
  std::shared_ptr<BaseSquadSkill> _currentSKill;
};

class DungeonActorDeath : public DungeonActorState {
 public:
  void Enter() override;
};

class DungeonActorDizzy : public DungeonActorState {
 public:
  void Enter() override;
};

class DungeonActorVictory : public DungeonActorState {};
