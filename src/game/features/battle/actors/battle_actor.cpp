// A soldier's components, and his death.
#include "game/features/battle/actors/battle_actor.h"

#include "game/features/battle/scene/troop.h"
#include "game/features/battle/timeline/battle_controller.h"

// Builds a soldier from his components, drives them each frame and handles the hits he takes.
// OnAwake() creates the parts, OnBegin() starts them once the scene runs, and OnFrame() updates
// them in a fixed order. A hit goes from OnAttack() to the battle's controller, and only its yes
// leads on to ActorDeath.
void BattleActor::OnAwake() {
  _locomotion = CreateComponent<ActorLocomotion>();
  _animation = CreateComponent<Actor2DAnimation>();
  _renderer = CreateComponent<Actor2DRenderer>();
  _AI = CreateComponent<GroupAI>();
  _buff = CreateComponent<ActorBuff>();
  _skillSystem = std::make_unique<SoldierSkillSystem>(*this);
}

void BattleActor::OnBegin() {
  if (!IsSceneRunning()) {
    return;
  }
  _animation->OnInit();
  _locomotion->OnInit();
  _renderer->OnInit();
  _buff->OnInit();
  // Comes after the parts are started, since it plays the idle animation and sets the facing,
  // which is passed on to the animation and the renderer.
  StartActions<ActorIdle, ActorMoveTargetPos, ActorAttack, ActorDeath, ActorVictory>();
  _AI->OnInit();
}

void BattleActor::OnFrame() {
  if (!IsSceneRunning()) {
    return;
  }
  _animation->OnUpdate();  // his locomotion and his renderer have nothing to update
  // The actions tick before the AI, which can thus see in the same frame that one has ended.
  _FSM.Tick(InScene->DeltaTime());
  _AI->OnUpdate();
  _buff->OnUpdate();
}

void BattleActor::Release() {
  ReleaseComponents(_locomotion, _animation, _renderer, _AI, _buff);
  _FSM.Release();
}

void BattleActor::OnRotationChanged() {
  _animation->OnRotationChanged();
  _renderer->OnRotationChanged();
}

void BattleActor::OnAttack(engine::Vector3 pos, const SkillData& skillData, const ActorData& actorData) {
  Flash();
  const bool isSoldierAttack = actorData.actorType == ActorType::commonSoldier;
  if (!IsKilled(isSoldierAttack)) {
    return;
  }
  if (isSoldierAttack) {
    // Set before the change of state, whose ActorDead message leads to the troop's OnMemberDead().
    _AI->InTroop->HasKilledBySoldier = true;
  }
  const engine::Vector3 away = engine::Flat(Position() - pos);
  // He flies away from the blow, or backwards if it came from his own spot, where no direction can
  // be had. ActorDeath reads both parameters on entering, so they are set first.
  _FSM.StateParams().SetVector3(AIParamName::FlyDirection,
                                engine::SqrLength(away) > 0.0001f ? engine::Normalized(away) : -Forward());
  _FSM.StateParams().SetFloat(AIParamName::FlyDistance, skillData.hitFly);
  _FSM.ChangeState<ActorDeath>();
}

void BattleActor::OnGodKill(bool isSoldierKill) {
  if (IsKilled(isSoldierKill)) {
    Flash();
    _FSM.ChangeState<ActorDeath>();
  }
}

bool BattleActor::IsKilled(bool isSoldierAttack) const {
  // The question names the troop's kind of soldier and its side, not this one man.
  return InScene->GetController()->AttackSoldier(_AI->InTroop->SoldierID(), _AI->IsAttacker(),
                                                 isSoldierAttack);
}

void BattleActor::Flash() const {
  _renderer->FlashColor({1, 0, 0}, 0.1f);
}
