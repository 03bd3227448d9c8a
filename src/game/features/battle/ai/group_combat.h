// How a soldier fights: hand to hand, or from afar.
#pragma once

#include "game/features/battle/ai/combat_cycle.h"
#include "game/features/battle/ai/group_states.h"

class GroupCombatState : public GroupAIState<CombatCycle> {
 public:
  std::string GetName() const override { return AIParamName::GroupAIStateCombat; }

 protected:
  /// Whether the command is one that changes his way of fighting. Any other ends the fight.
  virtual bool Obey(GroupCommandType command) = 0;
  /// He goes there even if the grid refuses him the cell.
  void WalkTo(AICoordinate cell);

 private:
  float PauseAfterAttack() const override;
  bool ReadCommand() override;
  void BeginMove() override;
};

class GroupAICombat : public GroupCombatState {
 public:
  static constexpr int32_t findRangeLong = 6;
  static constexpr int32_t findRangeShort = 4;

 private:
  bool Obey(GroupCommandType command) override;
  void BeginIdle() override;
  void Choose() override;
  void BeginAttack() override;
  /// The cell from which to strike, or a step towards one.
  void Engage(AICoordinate cell);

  int32_t findRange = findRangeLong;
};

class GroupAIRangedCombat : public GroupCombatState {
  bool Obey(GroupCommandType command) override;
  float FirstPause() const override;
  void BeginIdle() override { baseActor().Idle(); }
  void Choose() override;
  void BeginAttack() override;
  /// The cell to shoot at. Leaves the soldier without a Target when nobody is in range.
  AICoordinate Aim();
  void FindBetterPlace();

  bool aimMode = false;
};
