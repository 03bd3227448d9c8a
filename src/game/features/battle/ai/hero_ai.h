// A beast's mind: which troop it goes for, and what its skills do when they land.
#pragma once

#include <optional>

#include "framework/core/animation/animation_trigger.h"
#include "game/features/battle/ai/base_ai.h"

class BaseHeroAI : public BaseAI {
 public:
  Ref<Troop> TargetTroop;
  Ref<BaseAI> Target;  // the soldier of that troop whom it is after

  bool IsValid() const override { return true; }
  int32_t Camp() const override { return camp; }
  void SetCamp(int32_t value) override { camp = value; }
  bool IsAttacker() const override;
  AICoordinate GetCurrentCoord() const override {
    return Scene().GetGrid()->GetCoordinate(actor().Position());
  }
  void OnBattleEvent(BattleEvent evt, const std::any& usedata) override;

  /// In the scene's units.
  float AttackRange() const { return static_cast<float>(actor().Data->attackRange) * GridSystem::CellSize; }
  float SqrAttackRange() const { return AttackRange() * AttackRange(); }
  float GetSqrAttackRangeWithThreshhold() const { return (AttackRange() + 0.1f) * (AttackRange() + 0.1f); }

  /// The nearest troop of the class that is attacked first.
  void FindTargetTroop();
  /// Where its Target stands. When he has fallen, the troop's nearest man takes his place.
  engine::Vector3 ProcessAttackTargetPos();
  /// The blow of its current skill lands.
  void AttackTarget();

  void OnInit() override;
  void OnUpdate() override;
  void Release() override;
  static void Describe(engine::ComponentDescription<BaseHeroAI>& type);

 protected:
  virtual void AddCombatState(AIStateMachine& /*machine*/) const {}

 private:
  /// The value of a skill's attackPriorityConfigIndex that means every enemy troop.
  static constexpr int32_t AllTroops = 3;

  void OnAnimatonEvent(const AnimationTrigger& trigger);
  void ProcessBeforehandSkill(const SkillData& skill);
  void ProcessSpecialSkill(const SkillData& skill);
  void ProcessSingleTarget(const SkillData& skill);
  engine::Routine AttackAll();
  void ProcessSkill();
  BaseAI* ValidTarget() const { return Target && Target->IsValid() ? Target.Get() : nullptr; }

  std::optional<AIStateMachine> aiState;
  int32_t camp = 0;
};

class FlyHeroAI : public BaseHeroAI {
  void AddCombatState(AIStateMachine& machine) const override;
};

class GroundHeroAI : public BaseHeroAI {
  void AddCombatState(AIStateMachine& machine) const override;
};
