// A beast's components.
#include "game/features/battle/actors/heroes.h"

#include "engine/model/round_shadow.h"
#include "game/features/battle/scene/debug_draw.h"

// Builds a beast from its components and drives them each frame, with the AI left to the subclass.
// Unlike a soldier's, its object turns with its facing. A flying beast is lifted after the common
// start, and when its renderer reports completion its shadow is replaced by one on the ground.
void BaseHero::OnAwake() {
  locomotion = CreateComponent<ActorLocomotion>();
  animation = CreateComponent<Actor3DAnimation>();
  renderer = CreateComponent<Actor3DRenderer>();
  AI = CreateAI();
  _skillSystem = std::make_unique<HeroSkillSystem>(*this);
}

void BaseHero::OnBegin() {
  if (!IsSceneRunning()) {
    return;
  }
  animation->OnInit();
  locomotion->OnInit();
  renderer->OnInit();
  StartActions<ActorIdle, ActorMoveTargetPos, ActorAttack, ActorDeath, ActorVictory, ActorDefeat>();
  AI->OnInit();
}

void BaseHero::OnFrame() {
  if (!IsSceneRunning()) {
    return;
  }
  animation->OnUpdate();
  locomotion->OnUpdate();
  renderer->OnUpdate();
  _FSM.Tick(InScene->DeltaTime());
  AI->OnUpdate();
  DebugDraw::DrawLine(Position(), Position() + Forward());
}

void BaseHero::Release() {
  ReleaseComponents(locomotion, animation, renderer, AI);
  _FSM.Release();
}

void BaseHero::OnRotationChanged() {
  // This also runs at the start, when StartActions() sets the first facing.
  Place().SetRotation(engine::LookRotation(Forward()));
}

void FlyingHero::Describe(engine::ComponentDescription<FlyingHero>& type) {
  type.Message(ActorEvent::RendererComplete, &FlyingHero::CastShadowOnGround);
}

void FlyingHero::OnBegin() {
  BaseHero::OnBegin();
  // The height lasts while it moves between cells, because GetPositionByCoord() keeps the actor's
  // own height.
  SetPosition(Position() + engine::up * Altitude);
}

/// A model's own shadow lies at its feet, which here are in the air.
void FlyingHero::CastShadowOnGround() {
  auto* own = Object().GetInChildren<engine::RoundShadow>();
  if (own == nullptr) {
    return;
  }
  // Only switched off, as its radius is still read below.
  own->SetEnabled(false);
  engine::SceneObject& spot = engine::SceneObject::Create("shadow");
  spot.Place().SetParent(&Place(), false);
  // Cancels the lift of OnBegin(), and as a child the spot follows the beast.
  spot.Place().SetLocalPosition(-engine::up * Altitude);
  // The actor's scale is multiplied in by hand: a radius of 1.5 at scale 2 gives 3.
  spot.Add<engine::RoundShadow>().radius = own->radius * Data->scale;
}
