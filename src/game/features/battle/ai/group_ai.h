// GroupAI: one soldier's mind. It carries out his troop's commands in the order in which they came.
#pragma once

#include <deque>
#include <optional>

#include "framework/core/animation/animation_trigger.h"
#include "game/features/battle/ai/base_ai.h"

enum class GroupCommandType : int32_t {
  none,
  idle,
  meleeAttack,
  rangedAttack,
  addRange,  // look farther for enemies
  normalRange,
  aimMode,  // shoot at the last few, wherever they are
  normalMode,
  move,
  moveStop,
  escape,
  victory,
};

struct GroupCommand {
  GroupCommandType command = GroupCommandType::none;
  engine::Vector3 Targetpos{0};
};

enum class GroupEventType : int32_t { none, memberDead };

struct GroupEvent {
  GroupEventType eventType = GroupEventType::none;
  int32_t GroupID = 0;
};

class GroupAI : public BaseAI {
 public:
  Ref<Troop> InTroop;
  int32_t GroupID = 0;  // his place in the formation: row * columns + column
  Ref<BaseAI> Target;
  AICoordinate TargetCoord;  // where his shot goes

  bool IsValid() const override { return isValid; }
  int32_t Camp() const override;
  bool IsAttacker() const override;
  /// The cell that he has reserved.
  AICoordinate GetCurrentCoord() const override { return currentCoord; }
  /// Keeps a moving block from looking rigid.
  engine::Vector3 RandomOffset() const { return randomOffset; }

  void HandleGroupCommand(GroupCommand command) { cachedCommands.push_back(command); }
  /// The oldest one; null when none waits.
  const GroupCommand* PeekCommand() const {
    return cachedCommands.empty() ? nullptr : &cachedCommands.front();
  }
  void UseCommand() { cachedCommands.pop_front(); }
  void HandleGroupEvent(GroupEvent evt);

  /// When the grid grants it, the cell is his current one.
  bool LockCoord(AICoordinate coord, int32_t lockLevel);
  void UnLockCurrentGrid();
  /// The cell of his place in the formation.
  AICoordinate GetActorTroopPosition() const;
  /// The troop that his own is after; null without one.
  Troop* GetTargetTroop() const;

  // Searches (group_search.cpp). Those that find an enemy make him the Target.

  /// An enemy within so many steps; gives the cell to strike him from.
  std::optional<AICoordinate> FindTarget(int32_t camp, AICoordinate inCoord, int32_t findSize);
  /// The same for the nearest one of the target troop, however far.
  std::optional<AICoordinate> FindTargetFull(AICoordinate inCoord);
  BaseAI* GetNearestTarget(AICoordinate coord);
  BaseAI* GetRandomTarget();
  bool CanAttackTarget() const;
  /// Whether somebody who is not of that camp has reserved the cell.
  bool HasTarget(int32_t camp, AICoordinate inCoord) const;
  static BaseAI* GetTargetByCamp(const GridSystem::GridInfo* info, int32_t camp);
  bool CheckGridBlank(AICoordinate coord) const;
  /// A free cell beside this one, the near side first.
  std::optional<AICoordinate> GetBlankCoord(AICoordinate inCoord) const;
  /// A free cell one step towards the enemy that doesn't lead him too far from his troop.
  std::optional<AICoordinate> GetForwardBlank() const;
  /// The cell that is to the target troop what his own is to his.
  AICoordinate GetTargetSameCoord() const;
  int32_t DistanceToGrid(AICoordinate coord) const { return (currentCoord - coord).AbsDistance(); }
  int32_t DistanceToTroopHeadOnYAxis(int32_t coordY, int32_t troopHeadY) const;

  /// The blow of his current skill lands.
  void AttackTarget();

  void OnInit() override;
  void OnUpdate() override;
  void Release() override { isValid = false; }
  static void Describe(engine::ComponentDescription<GroupAI>& type);

 protected:
  virtual void AddStates(AIStateMachine& machine) const;

 private:
  void OnAnimatonEvent(const AnimationTrigger& trigger);
  void ActorDead();
  void HandleMemberDead(GroupEvent evt);
  void RenewRandomOffset();
  void ProcessSpecialSkill(const SkillData& skill);
  void ProcessSkill(const SkillData& skill);
  GridSystem& Grid() const { return *Scene().GetGrid(); }

  std::optional<AIStateMachine> aiFSM;
  std::deque<GroupCommand> cachedCommands;
  AICoordinate currentCoord;
  engine::Vector3 randomOffset{0};
  float passTime = 0;
  bool isValid = true;
  bool enableAI = true;
  bool _holdsLock = false;
};

/// A marksman who neither flees nor cheers.
class GroupAIRanged : public GroupAI {
  void AddStates(AIStateMachine& machine) const override;
};
