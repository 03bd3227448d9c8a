// A fighting soldier's choices.
#include "game/features/battle/ai/group_combat.h"

#include "engine/math/random.h"
#include "game/features/battle/actors/actor_states.h"
#include "game/features/battle/ai/troop_ai.h"

// Soldiers in a fight pick their next step here: strike, walk or wait. Choose weighs the options
// and asks for an attack or a move, and the matching Begin method gives the actor its order. The
// enemy in question travels in the soldier's Target, which the search methods of GroupAI set or
// clear as they go, while the cell to walk to travels in StepParameters. Melee soldiers look for
// an enemy before they attack; ranged ones attack first and may find while aiming that they must
// walk instead.
float GroupCombatState::PauseAfterAttack() const {
  return baseActor().Data->attackDelta * engine::SharedRandom().Range(0.5f, 1.5f);
}

bool GroupCombatState::ReadCommand() {
  const GroupCommand* next = _groupAI->PeekCommand();
  if (next == nullptr) {
    return false;
  }
  if (Obey(next->command)) {
    _groupAI->UseCommand();
  } else {
    // The refused command stays in the queue, so that GroupAIIdle can read it on entering: a move
    // met in mid-fight leads on to GroupAIFollow.
    _stateMachine->ChangeState<GroupAIIdle>();
  }
  return true;
}

void GroupCombatState::WalkTo(AICoordinate cell) {
  _groupAI->UnLockCurrentGrid();
  _groupAI->LockCoord(cell, GridSystem::LockLevel_Combat);
  // BeginMove rebuilds the cell from these two numbers, so they must be set before Move().
  StepParameters().SetInt(AIParamName::TargetCoordX, cell.coordX);
  StepParameters().SetInt(AIParamName::TargetCoordY, cell.coordY);
  Move();
}

void GroupCombatState::BeginMove() {
  const AICoordinate cell{StepParameters().GetInt(AIParamName::TargetCoordX),
                          StepParameters().GetInt(AIParamName::TargetCoordY)};
  baseActor().GotoPosition(_groupAI->GetPositionByCoord(cell) + _groupAI->RandomOffset());
}

bool GroupAICombat::Obey(GroupCommandType command) {
  if (command != GroupCommandType::addRange && command != GroupCommandType::normalRange) {
    return false;
  }
  // Six steps after addRange, four after normalRange. Before either has come he already looks six
  // steps far.
  findRange = command == GroupCommandType::addRange ? findRangeLong : findRangeShort;
  return true;
}

void GroupAICombat::BeginIdle() {
  BaseActor& actor = baseActor();
  if (const BaseAI* target = _groupAI->Target.Get()) {
    actor.Act<ActorIdle>(target->GetPositionByCoord(target->GetCurrentCoord()));
  } else if (_groupAI->GetTargetTroop() != nullptr) {
    actor.Act<ActorIdle>(actor.Position() +
                         _groupAI->InTroop->AI().GetDirWithTargetTroop() * GridSystem::CellSize);
  } else {
    actor.Idle();
  }
}

// Takes the enemy at hand, else one within findRange, else the nearest one anywhere if 1 to 9 are
// left, else a step forward. With 9 left he seeks them out, with 10 he marches on. If the few have
// no free cell beside the nearest, he chooses nothing this time.
void GroupAICombat::Choose() {
  constexpr int32_t FewEnemies = 9;  // so few are sought out wherever they stand
  GroupAI& soldier = *_groupAI;
  const AICoordinate own = soldier.GetCurrentCoord();
  const Troop* enemies = soldier.GetTargetTroop();
  if (soldier.CanAttackTarget()) {
    Attack();
  } else if (const auto near = soldier.FindTarget(1 - soldier.Camp(), own, findRange)) {
    Engage(*near);
  } else if (enemies == nullptr) {
    return;
  } else if (enemies->GetMemberCount() > 0 && enemies->GetMemberCount() <= FewEnemies) {
    if (const auto far = soldier.FindTargetFull(own)) {
      Engage(*far);
    }
  } else if (const auto ahead = soldier.GetForwardBlank()) {
    WalkTo(*ahead);
  }
}

void GroupAICombat::Engage(AICoordinate cell) {
  // FindTarget returns his own cell when an enemy stands in one of the eight around it, so equal
  // cells mean that he need not walk.
  if (cell == _groupAI->GetCurrentCoord()) {
    Attack();
  } else {
    WalkTo(cell);
  }
}

void GroupAICombat::BeginAttack() {
  const AICoordinate cell = _groupAI->Target->GetCurrentCoord();
  // Needs a Target. If both hold the same cell, its position would give him no direction, so the
  // attack starts without one.
  if (cell != _groupAI->GetCurrentCoord()) {
    baseActor().Act<ActorAttack>(_groupAI->GetPositionByCoord(cell));
  } else {
    baseActor().ActorFSM().ChangeState<ActorAttack>();
  }
}

bool GroupAIRangedCombat::Obey(GroupCommandType command) {
  if (command != GroupCommandType::aimMode && command != GroupCommandType::normalMode) {
    return false;
  }
  aimMode = command == GroupCommandType::aimMode;
  return true;
}

float GroupAIRangedCombat::FirstPause() const {
  return engine::SharedRandom().Range(0.0f, baseActor().Data->attackDelta2);
}

void GroupAIRangedCombat::Choose() {
  if (const Troop* enemies = _groupAI->GetTargetTroop(); enemies && enemies->Alive()) {
    Attack();
  }
}

void GroupAIRangedCombat::BeginAttack() {
  const AICoordinate cell = Aim();
  // Tested only after Aim(), which may have replaced or cleared the Target. Without one, the
  // attack turns into a walk or a pause.
  if (_groupAI->Target) {
    _groupAI->TargetCoord = cell;
    baseActor().Act<ActorAttack>(_groupAI->GetPositionByCoord(cell));
  } else {
    FindBetterPlace();
  }
}

AICoordinate GroupAIRangedCombat::Aim() {
  GroupAI& soldier = *_groupAI;
  const AICoordinate opposite = soldier.GetTargetSameCoord();
  if (aimMode) {
    // This also makes the man his Target. The shot is scattered around that man's cell, and
    // attackRange isn't checked in this mode.
    const BaseAI* enemy = soldier.GetRandomTarget();
    engine::Random& random = engine::SharedRandom();
    return enemy ? enemy->GetCurrentCoord() + AICoordinate{random.Range(-2, 2), random.Range(-2, 2)}
                 : opposite;
  }
  if (soldier.HasTarget(soldier.GetTargetTroop()->Camp(), opposite)) {
    return opposite;
  }
  const BaseAI* enemy = soldier.GetNearestTarget(soldier.GetCurrentCoord());
  if (enemy != nullptr && soldier.DistanceToGrid(enemy->GetCurrentCoord()) <= baseActor().Data->attackRange) {
    return enemy->GetCurrentCoord();
  }
  // GetNearestTarget has set a Target even if he is out of range; clearing it tells BeginAttack
  // not to shoot.
  soldier.Target = nullptr;
  return opposite;
}

void GroupAIRangedCombat::FindBetterPlace() {
  constexpr int32_t StrayDistance = 11;  // from so far he goes back to the formation
  const GroupAI& soldier = *_groupAI;
  if (const auto ahead = soldier.GetForwardBlank()) {
    WalkTo(*ahead);
    return;
  }
  const AICoordinate place = soldier.GetActorTroopPosition();
  // His place also counts as taken when he holds it himself. Then a cell beside it is found, one
  // step away, which is far below StrayDistance, and he pauses.
  const auto home = soldier.CheckGridBlank(place) ? place : soldier.GetBlankCoord(place);
  if (home && soldier.DistanceToGrid(*home) >= StrayDistance) {
    WalkTo(*home);
  } else {
    Pause(engine::SharedRandom().Range(0.0f, 1.5f));
  }
}
