// BaseAI: the component that decides where an actor goes and whom it strikes. Who dies is never its decision.
#pragma once

#include <any>

#include "game/features/battle/actors/base_actor.h"
#include "game/features/battle/scene/grid_system.h"

enum class BattleEvent : int32_t { none = 0, preSkill = 1, start = 2 };

class BaseAI : public ActorComponent {
 public:
  engine::Vector3 TargetPosition{0};  // what a common attack is aimed at, where an AI keeps that

  /// Whether it can still be aimed at and struck.
  virtual bool IsValid() const = 0;
  /// 0 is the viewing player's side, 1 the other.
  virtual int32_t Camp() const = 0;
  virtual void SetCamp(int32_t /*camp*/) {}
  virtual bool IsAttacker() const = 0;
  virtual AICoordinate GetCurrentCoord() const = 0;
  virtual void OnBattleEvent(BattleEvent /*evt*/, const std::any& /*usedata*/) {}

  /// The cell's middle, at the actor's height.
  engine::Vector3 GetPositionByCoord(AICoordinate coord) const;

  // The parts of the current skill. Each does nothing for a skill that lacks it.
  void ProcessLineEffect(engine::Vector3 targetPos) const;
  void ProcessTargetEffect(engine::SceneObject& target) const;
  /// Shoots at the place, or else hits the target and its surroundings; then gives the buff.
  void ProcessDamage(engine::Vector3 targetPos, BaseAI* target) const;
  void ProcessSound() const;

  /// Hits the enemies of `camp` who have one of these entries within the skill's range of a cell.
  static void StrikeArea(const GridSystem& grid, AICoordinate center,
                         GridSystem::Entries GridSystem::GridInfo::*entries, int32_t camp,
                         const SkillData& skill, const ActorData& attacker);

 protected:
  /// Both effects and the damage.
  void Strike(BaseAI& target) const;
  void ShootAt(engine::Vector3 targetPos) const;
  void BuffTroops(int32_t buffId, bool ofOwnCamp) const;
};
