// A troop's decisions.
#include "game/features/battle/ai/troop_states.h"

namespace {

// Shares of the target troop that still stand.
constexpr float GivingWay = 0.9f;
// Lower than GivingWay, so a melee block is already creeping forward by the time its range is
// widened.
constexpr float Scattered = 0.3f;

}  // namespace

bool TroopAIState::Take(const TroopStep& step) {
  if (step.delta.IsZero()) {
    return false;
  }
  // Goes first, because it moves the troop's object, and the next line sends the soldiers to that
  // object's new position.
  _troopAI.SetCurrentCoord(_troopAI.CurrentCoord() + step.delta);
  OwnTroop().Move(OwnTroop().Position());
  return true;
}

float TroopAIState::SecondsForStep() const {
  constexpr float Lead = 0.02f;  // the next command comes just before the soldiers arrive
  // A cell of 1 and a speed of 2 give 0.5 - 0.02 = 0.48 seconds.
  return GridSystem::CellSize / OwnTroop().SoldierData().moveSpeed - Lead;
}

// Call it only with the contact of a step that went nowhere. A free contact then means that the
// target is in range, so it starts combat just as an enemy in the way does, but without changing
// the target.
bool TroopAIState::Confront(const TroopContact& contact) {
  if (contact.state == TroopContactState::otherCamp) {
    _troopAI.TargetTroop = &contact.contactTroop->AI();
  }
  if (contact.state != TroopContactState::sameCamp) {
    _stateMachine->ChangeState(Machine::TroopAIStateCombat);
    return true;
  }
  const auto aside = _troopAI.NeedAvoid() ? _troopAI.GetAvoidCoord(*contact.contactTroop) : std::nullopt;
  if (aside) {
    // The avoid state reads both values as it is entered, so they are stored before the change.
    _stateMachine->StateParams().SetInt(Machine::TroopAIAvoidTargetX, aside->coordX);
    _stateMachine->StateParams().SetInt(Machine::TroopAIAvoidTargetY, aside->coordY);
    _stateMachine->ChangeState(Machine::TroopAIStateAvoid);
  }
  return aside.has_value();
}

void TroopAIIdle::Enter() {
  if (_stateMachine->StateParams().GetBool(Machine::ForceIdle)) {
    _stateMachine->StateParams().SetBool(Machine::ForceIdle, false);
  } else {
    ProcessTarget();
  }
}

void TroopAIIdle::Tick(float delta) {
  constexpr float SecondsBetweenSearches = 0.2f;
  passTime += delta;
  if (passTime > SecondsBetweenSearches) {
    // Keeps the remainder, so that late frames don't stretch the interval: 0.25 leaves 0.05 for
    // the next search.
    passTime -= SecondsBetweenSearches;
    ProcessTarget();
  }
}

void TroopAIIdle::ProcessTarget() {
  _troopAI.FindTargetTroop();
  if (!_troopAI.TargetTroop) {
    OwnTroop().Idle();
  } else if (const TroopStep step = _troopAI.GetTargetMoveWithTroopCollide(); !step.delta.IsZero()) {
    _stateMachine->ChangeState(Machine::TroopAIStateMove);
  } else if (!Confront(step.contact)) {
    OwnTroop().Idle();
  }
}

void TroopAIMove::Enter() {
  passTime = 0;
  const TroopStep step = _troopAI.GetTargetMoveWithTroopCollide();
  // The order matters: Confront would read the free contact of a successful step as a reason to
  // fight.
  if (!Take(step) && !Confront(step.contact)) {
    _stateMachine->ChangeState(Machine::TroopAIStateIdle);
  }
}

void TroopAIMove::Tick(float delta) {
  passTime += delta;
  if (passTime > SecondsForStep()) {
    // Entering the idle state searches again at once, so a march alternates between the two
    // states, and the target is chosen anew for each cell.
    _stateMachine->ChangeState(Machine::TroopAIStateIdle);
  }
}

void TroopAIAvoid::Enter() {
  const FSM::StateParamDic& parameters = _stateMachine->StateParams();
  avoidCoord = {parameters.GetInt(Machine::TroopAIAvoidTargetX),
                parameters.GetInt(Machine::TroopAIAvoidTargetY)};
  passTime = 0;
  StepAside(true);
}

void TroopAIAvoid::Tick(float delta) {
  passTime += delta;
  if (passTime <= SecondsForStep()) {
    return;
  }
  passTime = 0;
  // Only a free row ends the detour. A step that is merely sideways would leave the troop still
  // stuck behind its friend.
  if (_troopAI.TargetTroop && _troopAI.GetTargetMoveWithTroopCollide().delta.coordY != 0) {
    _stateMachine->ChangeState(Machine::TroopAIStateMove);
  } else {
    StepAside(false);
  }
}

void TroopAIAvoid::StepAside(bool isFirstStep) {
  const TroopStep step = _troopAI.GetTargetMoveWithTroopCollide(avoidCoord);
  if (Take(step)) {
    return;
  }
  // No step and nobody in the way means that the troop has reached avoidCoord.
  if (step.contact.IsFree()) {
    _stateMachine->ChangeState(Machine::TroopAIStateMove);
  } else if (step.contact.state == TroopContactState::otherCamp) {
    Confront(step.contact);
  } else {
    // A search right after the first step would lead here again, for ever.
    _stateMachine->StateParams().SetBool(Machine::ForceIdle, isFirstStep);
    _stateMachine->ChangeState(Machine::TroopAIStateIdle);
  }
}

void TroopAIMeleeCombat::Tick(float delta) {
  const float left = EnemiesLeft();
  if (left < GivingWay) {
    Creep(delta);
  }
  // The exchange lets AddRange run once in a fight, though the share stays below the limit on
  // later ticks.
  if (left < Scattered && std::exchange(useNormalRange, false)) {
    OwnTroop().AddRange();
  }
  if (left == 0) {
    // The same state object serves the next fight, so its flag has to be set back here.
    useNormalRange = true;
    OwnTroop().NormalRange();
    _stateMachine->ChangeState(Machine::TroopAIStateIdle);
  }
}

/// The block follows its fighting soldiers, who get no command for it.
void TroopAIMeleeCombat::Creep(float delta) {
  constexpr float SecondsForCell = 0.3f;
  passTime += delta;
  if (passTime <= SecondsForCell) {
    return;
  }
  passTime = 0;
  const AICoordinate next = _troopAI.CurrentCoord() + _troopAI.GetTargetMove();
  // GetTargetMove takes no notice of other troops, so the cell is checked here; if it is taken,
  // the block tries again after another 0.3 seconds.
  if (_troopAI.CheckCoordCanMove(next).IsFree()) {
    _troopAI.SetCurrentCoord(next);
  }
}

void TroopAIRangedCombat::Tick(float) {
  const float left = EnemiesLeft();
  // The exchange returns the old value, so aim mode is opened once in a fight.
  if (left < Scattered && !std::exchange(useAimMode, true)) {
    OwnTroop().OpenAimMode();
  }
  if (left == 0) {
    useAimMode = false;
    OwnTroop().CloseAimMode();
    _stateMachine->ChangeState(Machine::TroopAIStateIdle);
  }
}
