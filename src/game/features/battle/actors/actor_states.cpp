// The actions of actors.
#include "game/features/battle/actors/actor_states.h"

#include "game/features/battle/actors/actor_animation.h"
#include "game/features/battle/actors/actor_renderer.h"

// Carries out the actions that an actor's state machine switches between. Callers put the target
// point, the skill or the throw into the machine's parameters first, and Enter() reads them there.
// An attack then polls the skill system until its skill has ended, while a death runs by itself
// through flight, animation and fading until the scene destroys the actor.
const AnimState& ActorState::Play(const std::string& animation) const {
  return baseActor().Get<ActorAnimation>()->PlayAnimation(animation);
}

engine::Vector3 ActorState::TargetPosition() const {
  return _stateMachine->StateParams().GetVector3(AIParamName::TargetPosition);
}

void ActorState::FaceTarget() const {
  const engine::Vector3 way = engine::Flat(TargetPosition() - baseActor().Position());
  // The length is squared, so 0.01 means a distance of 0.1; any nearer, the old facing stays.
  if (engine::SqrLength(way) > 0.01f) {
    baseActor().SetForward(engine::Normalized(way));
  }
}

void ActorIdle::Enter() {
  Play("action_idle");
  FaceTarget();
}

void ActorAttack::Enter() {
  FSM::StateParamDic& parameters = _stateMachine->StateParams();
  BaseSkillSystem& skills = baseActor().SkillSystem();
  const int32_t asked = parameters.GetInt(AIParamName::UseSkillID);
  // A request holds for one attack: once cleared, the next attack falls back on ChooseSkill().
  parameters.SetInt(AIParamName::UseSkillID, BaseSkillSystem::NoSkill);
  if (const int32_t skill = skills.HasSkill(asked) ? asked : skills.ChooseSkill();
      skill != BaseSkillSystem::NoSkill) {
    skills.StartSkill(skill);
  }
  // The state object serves every attack, so the end of the last one must not count for this one.
  _isFinished = false;
  FaceTarget();
}

void ActorAttack::Tick(float) {
  _isFinished = baseActor().SkillSystem().IsSkillEnd();
}

void ActorDeath::Enter() {
  const FSM::StateParamDic& parameters = _stateMachine->StateParams();
  _flyDirection = parameters.GetVector3(AIParamName::FlyDirection);
  if (const float distance = parameters.GetFloat(AIParamName::FlyDistance); distance > 0) {
    baseActor().SetForward(-_flyDirection);
    _flyTime = distance / FlySpeed;
    // Rising at half the speed that gravity takes away in flight, the body lands at about its old
    // height: a distance of 16 lasts 0.5 s and starts at 2.45 upwards.
    _verticalSpeed = _flyTime * -G / 2;
  }
  baseActor().Object().Send(ActorEvent::ActorDead);
  curState = &Play("action_dead");
}

void ActorDeath::Tick(float delta) {
  BaseActor& actor = baseActor();
  if (_flyTime > 0) {
    _flyTime -= delta;
    _verticalSpeed += delta * G;
    actor.SetPosition(actor.Position() +
                      (engine::Flat(_flyDirection) * FlySpeed + engine::up * _verticalSpeed) * delta);
  } else if (fading) {
    if (actor.Get<ActorRenderer>()->FadeOutComplete()) {
      actor.InScene->DestroyActor(actor);
    }
  } else if (!curState->IsPlaying()) {
    actor.Get<ActorRenderer>()->FadeOut(FadeSeconds);
    fading = true;
  }
}
