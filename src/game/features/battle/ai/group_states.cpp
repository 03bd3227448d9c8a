// Waiting, following, fleeing and cheering.
#include "game/features/battle/ai/group_states.h"

#include "game/features/battle/actors/actor_states.h"
#include "game/features/battle/scene/troop.h"

// A soldier outside the fight waits, follows his troop, flees or cheers. GroupAIIdle is the hub:
// it takes commands from the soldier's queue and turns them into state changes, and GroupAIFollow
// comes back to it once the run is over or its cell was refused. GroupAIEscape ends with the actor
// destroyed.
void GroupAIIdle::Enter() {
  if (!ProcessCommand()) {
    baseActor().Idle();
  }
}

void GroupAIIdle::Tick(float delta) {
  constexpr float SecondsBetweenCommands = 0.2f;
  passTime += delta;
  if (passTime > SecondsBetweenCommands) {
    // Subtracting keeps the surplus: 0.25 seconds leave 0.05 towards the next look.
    passTime -= SecondsBetweenCommands;
    ProcessCommand();
  }
}

bool GroupAIIdle::ProcessCommand() {
  const GroupCommand* next = _groupAI->PeekCommand();
  if (next == nullptr) {
    return false;
  }
  // The place is copied here because UseCommand() removes the command that next points to. The
  // parameter is set before the change of state, so the new state can read it on entering.
  const auto obey = [this, place = next->Targetpos](const std::string& state) {
    _groupAI->UseCommand();
    _stateMachine->StateParams().SetVector3(AIParamName::TargetGroupPosition, place);
    _stateMachine->ChangeState(state);
    return true;
  };
  switch (next->command) {
    case GroupCommandType::meleeAttack:
    case GroupCommandType::rangedAttack:
      return obey(AIParamName::GroupAIStateCombat);
    case GroupCommandType::move:
      return obey(TypeName<GroupAIFollow>());
    case GroupCommandType::escape:
      return obey(TypeName<GroupAIEscape>());
    case GroupCommandType::victory:
      return obey(TypeName<GroupAIVictory>());
    case GroupCommandType::idle:
      _groupAI->UseCommand();
      // False lets Enter() put the actor to rest.
      return false;
    default:  // these are for the fight to read
      return false;
  }
}

void GroupAIFollow::Enter() {
  const AICoordinate place = _groupAI->GetActorTroopPosition();
  const AICoordinate old = _groupAI->GetCurrentCoord();
  _groupAI->UnLockCurrentGrid();
  _needToIdle = !_groupAI->LockCoord(place, GridSystem::LockLevel_TroopFollw);
  if (_needToIdle) {
    // The new cell was refused, so he takes back the one just given up and goes idle at the next
    // Tick.
    _groupAI->LockCoord(old, GridSystem::LockLevel_TroopFollw);
  } else {
    baseActor().GotoPosition(_groupAI->GetPositionByCoord(place) + _groupAI->RandomOffset());
  }
}

void GroupAIFollow::Tick(float) {
  if (_needToIdle) {
    _stateMachine->ChangeState<GroupAIIdle>();
  }
  if (const GroupCommand* next = _groupAI->PeekCommand(); next && next->command == GroupCommandType::move) {
    _groupAI->UseCommand();
    // A further move starts the run afresh, with his place worked out and locked again.
    Enter();
  }
  // Idling may have led on to a state that must not be left, such as the escape.
  if (_stateMachine->IsIn<GroupAIFollow>() && baseActor().ActorFSM().IsCurrentStateFinished()) {
    _stateMachine->ChangeState<GroupAIIdle>();
  }
}

void GroupAIEscape::Enter() {
  constexpr float Distance = 100;
  // Straight back from the way his troop faces, not from the way he faces himself.
  const engine::Vector3 back = _groupAI->InTroop->Place().Rotation() * -engine::forward;
  baseActor().GotoPosition(_groupAI->Scene().GetGrid()->Snap(baseActor().Position() + back * Distance));
}

void GroupAIEscape::Tick(float) {
  if (BaseActor& actor = baseActor(); actor.ActorFSM().IsCurrentStateFinished()) {
    // Sent before DestroyActor, while the actor is still there to send it.
    actor.Object().Send(ActorEvent::ActorDead);
    actor.InScene->DestroyActor(actor);
  }
}

void GroupAIVictory::Enter() {
  baseActor().ActorFSM().ChangeState<ActorVictory>();
}
