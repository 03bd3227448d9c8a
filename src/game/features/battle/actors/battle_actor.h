// BattleActor: one soldier of a troop. When he is hit, he asks the battle's controller whether he dies.
#pragma once

#include "game/features/battle/actors/actor_animation.h"
#include "game/features/battle/actors/actor_buff.h"
#include "game/features/battle/actors/actor_locomotion.h"
#include "game/features/battle/actors/actor_renderer.h"
#include "game/features/battle/ai/group_ai.h"

// Joins a soldier's movement, animation, drawing, AI and buffs into one actor. The engine's
// callbacks create, start and update the parts, and Release() lets them go. Hits and deaths
// without an attack share one question to the controller and one red flash.
class BattleActor : public BaseActor {
 public:
  // Needs the AI component, so it may be called only between OnAwake() and Release().
  BaseAI& baseAI() const override { return *_AI; }
  void OnAttack(engine::Vector3 pos, const SkillData& skillData, const ActorData& actorData) override;
  void OnGodKill(bool isSoldierKill) override;
  void Release() override;

  void OnAwake() override;
  void OnBegin() override;
  void OnFrame() override;
  void OnDestroy() override { Release(); }

 private:
  void OnRotationChanged() override;
  bool IsKilled(bool isSoldierAttack) const;
  void Flash() const;

  Ref<ActorLocomotion> _locomotion;
  Ref<ActorAnimation> _animation;
  Ref<ActorRenderer> _renderer;
  Ref<GroupAI> _AI;
  Ref<ActorBuff> _buff;
};
