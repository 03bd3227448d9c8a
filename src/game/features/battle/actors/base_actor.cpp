// An actor's place and facing.
#include "game/features/battle/actors/base_actor.h"

#include "game/features/battle/actors/actor_locomotion.h"
#include "game/features/battle/actors/actor_states.h"
#include "game/features/battle/ai/base_ai.h"

// Keeps an actor's place and facing, and calls the subclass's hooks only when a value really
// changes. The facing is stored apart from the object's rotation, so SetForward() alone turns
// nothing unless a hook does.
REGISTER_COMPONENT(ActorConfig);

void BaseActor::SetPosition(engine::Vector3 position) {
  const bool isNew = position != Position();
  Place().SetPosition(position);
  if (isNew) {
    OnPositionChanged();
  }
}

void BaseActor::SetRotation(engine::Quaternion rotation) {
  if (rotation != Rotation()) {
    OnRotationChanged();
  }
  // Set after the hook, because a beast's hook turns the object to Forward() and would otherwise
  // undo this rotation.
  Place().SetRotation(rotation);
}

void BaseActor::SetForward(engine::Vector3 forward) {
  if (std::exchange(_forward, forward) != forward) {
    OnRotationChanged();
  }
}

void BaseActor::GotoPosition(engine::Vector3 pos) {
  Act<ActorMoveTargetPos>(pos);
}

void BaseActor::Idle() {
  _FSM.ChangeState<ActorIdle>();
}

bool BaseActor::HasBeforehandSkill() const {
  return !ActorSkillData::Instance().SkillsOf(*Data, SkillType::beforehand).empty();
}

int32_t BaseActor::FocusPriority() const {
  // With a CameraPriority of 3, camp 0 gets 10300 and camp 1 gets 300. A skill must have been
  // started before.
  return (1 - baseAI().Camp()) * 10000 + CurrentSkill()->CameraPriority * 100;
}

void ActorConfig::Describe(engine::ComponentDescription<ActorConfig>& type) {
  type.Field("modelName", &ActorConfig::modelName);
  type.Field("moveSpeed", &ActorConfig::moveSpeed);
}
