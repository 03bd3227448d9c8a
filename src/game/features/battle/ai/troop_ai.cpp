// A troop's target, its steps and its contacts with other troops.
#include "game/features/battle/ai/troop_ai.h"

#include <algorithm>
#include <cstdlib>

#include "game/features/battle/ai/troop_states.h"
#include "game/features/battle/timeline/battle_controller.h"

// Steers a troop over the grid: it picks a target, tells whether that is in range and works out
// which cell can be entered next. OnAwake fills the state machine and OnFrame ticks it, and the
// states call back into the queries here. StepAlong builds a step out of cells that
// CheckCoordCanMove finds free and reports who blocked it; GetAvoidCoord takes such a blocking
// friend and looks for a cell beside it.
void BaseTroopAI::OnAwake() {
  _troop = Get<Troop>();
  SetCurrentCoord(_troop->InScene->GetGrid()->GetCoordinate(_troop->Position()));
  _stateMachine.AddState(std::make_shared<TroopAIIdle>(*this));
  _stateMachine.AddState(std::make_shared<TroopAIMove>(*this));
  _stateMachine.AddState(MakeCombatState());
  _stateMachine.AddState(std::make_shared<TroopAIAvoid>(*this));
  _stateMachine.AddState(std::make_shared<TroopAIEscape>(*this));
  _stateMachine.AddState(std::make_shared<TroopAIVictory>(*this));
}

std::shared_ptr<State> MeleeTroopAI::MakeCombatState() {
  return std::make_shared<TroopAIMeleeCombat>(*this);
}

std::shared_ptr<State> RangedTroopAI::MakeCombatState() {
  return std::make_shared<TroopAIRangedCombat>(*this);
}

void BaseTroopAI::OnBegin() {
  // Must come before the change of state, because the idle state reads and clears the flag as it
  // is entered.
  _stateMachine.StateParams().SetBool(TroopAIStateMachine::ForceIdle, true);
  _stateMachine.ChangeState(TroopAIStateMachine::TroopAIStateIdle);
}

void BaseTroopAI::OnFrame() {
  BaseScene& scene = *_troop->InScene;
  if (scene.IsReady()) {
    _stateMachine.Tick(scene.DeltaTime());
  }
  if (scene.IsEnd()) {
    // Also true for a defender when the attacker has lost, since both sides of the comparison are
    // then false.
    const bool hasWon = scene.GetController()->IsAttackerWin() == _troop->IsAttacker();
    _stateMachine.ChangeState(hasWon ? TroopAIStateMachine::TroopAIStateVictory
                                     : TroopAIStateMachine::TroopAIStateEscape);
  }
}

void BaseTroopAI::SetCurrentCoord(AICoordinate coord) {
  _currentCoord = coord;
  Place().SetPosition(_troop->GetPostionByCoord(coord));
  _troop->UpdateAABB();
}

void BaseTroopAI::FindTargetTroop() {
  const std::vector<Troop*> enemies = _troop->InScene->ForemostEnemiesOf(_troop->Camp());
  const auto nearest = std::ranges::min_element(enemies, {}, [this](const Troop* enemy) {
    return (enemy->AI().CurrentCoord() - _currentCoord).AbsDistance();
  });
  TargetTroop = nearest == enemies.end() ? nullptr : &(*nearest)->AI();
}

bool BaseTroopAI::ShouldAttack() const {
  const Troop& own = *_troop;
  const Troop& enemy = TargetTroop->InTroop();
  const AICoordinate way = WayToTarget();
  const int32_t range = own.SoldierData().attackRange;
  // Row offsets of 2 and 3 and a range of 10 let a ranged troop attack from a distance of 15.
  if (!own.SoldierData().IsMelee()) {
    return way.AbsDistance() <= own.GetRowOffset() + enemy.GetRowOffset() + range;
  }
  const int32_t depth =
      enemy.GetRowOffset() * enemy.SoldierDistance + own.GetRowOffset() * own.SoldierDistance;
  // With row offsets of 2, soldier distances of 3 and a range of 1, depth is 12 and the blocks may
  // be 15 rows apart. The column test is strict: offsets of 3 and 2 allow 4 columns, not 5.
  return std::abs(way.coordY) <= depth + range + 2 &&
         std::abs(way.coordX) < own.GetColumnOffset() + enemy.GetColumnOffset();
}

AICoordinate BaseTroopAI::GetTargetMove() const {
  const bool isInRange = std::abs(WayToTarget().coordY) <= _troop->SoldierData().attackRange;
  return {GetTargetDir().coordX, isInRange ? 0 : GetTargetDir().coordY};
}

AICoordinate MeleeTroopAI::GetTargetMove() const {
  if (targetlocation == TroopLocation::forward || targetlocation == TroopLocation::back) {
    return BaseTroopAI::GetTargetMove();
  }
  if (targetlocation == TroopLocation::left || targetlocation == TroopLocation::right) {
    const bool isInRange = std::abs(WayToTarget().coordX) <= InTroop().SoldierData().attackRange;
    return {isInRange ? 0 : GetTargetDir().coordX, GetTargetDir().coordY};
  }
  return {};
}

engine::Vector3 BaseTroopAI::GetDirWithTargetTroop() const {
  return engine::Normalized(TargetTroop->Place().Position() - Place().Position());
}

TroopContact BaseTroopAI::CheckCoordCanMove(AICoordinate coord) const {
  const engine::Bounds box{_troop->GetPostionByCoord(coord), _troop->AABB().extents};
  const auto rowsAway = [this](const Troop& troop) {
    return std::abs(troop.AI().CurrentCoord().coordY - _currentCoord.coordY);
  };
  TroopContact contact;
  for (const Ref<Troop>& other : _troop->InScene->GetAllTroops()) {
    if (other == _troop || !other->Alive() || other->SoldierData().collide == 0 ||
        other->GetMemberRatio() <= ignoreCollideRatio || !other->AABB().Intersects(box)) {
      continue;
    }
    // An enemy ends the search at once, so it outranks friends that were found earlier.
    if (other->Camp() != _troop->Camp()) {
      return {TroopContactState::otherCamp, other.Get()};
    }
    // Of several friends, the one most rows away from the troop's present cell is kept; on a tie
    // the first stays.
    if (contact.IsFree() || rowsAway(*other) > rowsAway(*contact.contactTroop)) {
      contact = {TroopContactState::sameCamp, other.Get()};
    }
  }
  return contact;
}

TroopStep BaseTroopAI::GetTargetMoveWithTroopCollide() const {
  const AICoordinate way = WayToTarget();
  // In range the step is empty and its contact free, which Confront takes as the sign to fight.
  // Sideways steps need more columns than rows to go: a way of {5, 3} allows them, {4, 4} doesn't.
  return ShouldAttack() ? TroopStep() : StepAlong(way, std::abs(way.coordX) > std::abs(way.coordY));
}

TroopStep BaseTroopAI::StepAlong(AICoordinate way, bool mayGoSideways) const {
  TroopStep step;
  const auto tryToAdd = [&](AICoordinate part) {
    if (!part.IsZero()) {
      // The second part is tried from the cell that the first one reached. If the row is blocked
      // but the column is free, the step goes sideways only and its contact is free.
      step.contact = CheckCoordCanMove(_currentCoord + step.delta + part);
      step.delta = step.contact.IsFree() ? step.delta + part : step.delta;
    }
  };
  tryToAdd({0, way.Signs().coordY});
  if (mayGoSideways) {
    tryToAdd({way.Signs().coordX, 0});
  }
  return step;
}

std::optional<AICoordinate> BaseTroopAI::GetAvoidCoord(const Troop& collideTroop) const {
  if (WayToTarget().coordY == 0) {
    return std::nullopt;
  }
  // Half of both widths and one cell more: 6 and 4 columns at a soldier distance of 2 give (12 +
  // 8) / 2 + 1 = 11.
  const int32_t width =
      (collideTroop.Column * collideTroop.SoldierDistance + _troop->Column * _troop->SoldierDistance) / 2 + 1;
  const AICoordinate away{collideTroop.AI().CurrentCoord().coordX <= _currentCoord.coordX ? width : -width,
                          0};
  // The side on which the troop already stands of its friend is tried first, then the opposite
  // one.
  for (const AICoordinate cell : {_currentCoord + away, _currentCoord - away}) {
    if (CheckCoordCanMove(cell).IsFree()) {
      return cell;
    }
  }
  return std::nullopt;
}
