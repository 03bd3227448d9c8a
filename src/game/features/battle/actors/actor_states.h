// What an actor does at its AI's word: stand, attack, die, cheer or hang its head. Walking is the
// locomotion's.
#pragma once

#include "game/features/battle/actors/base_actor.h"

class AnimState;

class ActorState : public AIState {
 public:
  bool IsFinished() const override { return _isFinished; }

 protected:
  const AnimState& Play(const std::string& animation) const;
  engine::Vector3 TargetPosition() const;
  /// Unless it stands on the target.
  void FaceTarget() const;

  bool _isFinished = false;
};

class ActorIdle : public ActorState {
 public:
  void Enter() override;
};

/// Plays the skill that the parameter "skillId" names, or one that the skill system chooses.
class ActorAttack : public ActorState {
 public:
  void Enter() override;
  void Tick(float delta) override;
};

/// Is thrown back if the blow was hard enough, falls, fades and is destroyed.
class ActorDeath : public ActorState {
 public:
  static constexpr float FlySpeed = 32;
  static constexpr float G = -9.8f;
  static constexpr float FadeSeconds = 3;

  void Enter() override;
  void Tick(float delta) override;

 private:
  const AnimState* curState = nullptr;
  bool fading = false;
  engine::Vector3 _flyDirection{0};
  float _flyTime = 0;
  float _verticalSpeed = 0;
};

class ActorVictory : public ActorState {
 public:
  void Enter() override { Play("action_win"); }
};

class ActorDefeat : public ActorState {
 public:
  void Enter() override { Play("action_fail"); }
};
