/*
 * Fills the root of a formation with an army or with one borrowed figure. An army hands its
 * generator an order, made anew from the march's row at each filling, and in each Update stretches
 * the touch area over its rows. A single figure is borrowed by its template's name and dressed in
 * OnAssetLoad once it arrives, which may be at once or later.
 */
#include "game/features/march/units/march_formation_kinds.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/features/march/map/march.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/units/march_battle_scene.h"
#include "game/features/march/units/unit_controller.h"

void MoveMarchFormation::Update() {
  MarchFormation::Update();
  _formationGenerator.ShowBeast();
  constexpr float FingerRoom = 7;  // that its ends take beyond them: not from their city
  const float outside = std::max(glm::distance(GetPosition(), Home()) - FingerRoom, 0.0F);
  // The touch area runs from the head back towards home, as long as the army is deep, but stops 7
  // short of home. At 20 from home, an army 18 deep gets 13.
  ReachTo(engine::MoveTowards(GetPosition(), Home(), std::min(_formationGenerator.Depth(), outside)));
}

// The wall goes through home, and its normal points away from home on both ways, hence the changed
// sign for a return. What lies behind it is still inside.
FormationGenerator::Order MoveMarchFormation::MakeOrder() const {
  const MarchDatabaseCell& row = *_march->MarchCell();
  const engine::Vector3 way = _way.Direction();
  return {.troops = row.CurrentTroops(),
          .beastID = row.GetBeastToShow(),
          .camera = _march->MarchSystem().Camera(),
          .parent = RootTransform(),
          .startPosition = _way.endPosition,
          .direction = way,
          .wall = engine::Plane(_isReturning ? -way : way, Home()),
          .isReturning = _isReturning,
          .action = _action};
}

void AttackMarchFormation::OnMarchFormationRootCreated() {
  SetPosition(_march->View().GetAttackPos());  // the figures are placed by where it is
  FormationGenerator::Order order = MakeOrder();
  order.component = &engine::ComponentTypeOf<UnitController>();
  _formationGenerator.Generate(std::move(order));
  // A drop of the frame rate runs this again, so a scene that is already there is kept.
  RootTransform()->Object().GetOrAdd<MarchBattleScene>();
}

void SoloMarchFormation::OnMarchFormationRootCreated() {
  // A second call while the figure is here or on its way would borrow another one.
  if (_figure.IsWaitingOrFilled() || _name.empty()) {
    return;
  }
  _figure.Borrow(_name, RootTransform(), [this](engine::SceneObject& figure) {
    figure.SetLayer(RootTransform()->Object().Layer(), true);
    OnAssetLoad(figure);
  });
}

void SoloMarchFormation2D::OnAssetLoad(engine::SceneObject& figure) {
  figure.Place().SetLocalScale(engine::Vector3(5));
  FormationGenerator::StandUp(figure, _march->MarchSystem().Camera(), _direction, _action);
  _actor = figure.Get<SpriteActor>();
  if (_loop) {
    _listeners.EveryFrame(&SoloMarchFormation2D::Tick);
  }
}

void SoloMarchFormation2D::Tick() {
  // ReleaseFigures doesn't clear _actor, so the figure may already be back in the pool. The check
  // of its parent keeps this from playing a figure that no longer stands under this root.
  if (_actor && _actor->Place().Parent() == RootTransform() && _actor->NormalizedTime() >= 1) {
    _actor->SetAction(_action);
    _actor->Play();
  }
}

void SoloMarchFormation3D::OnAssetLoad(engine::SceneObject& figure) {
  figure.Place().SetLocalRotation(engine::LookRotation(_direction));
  figure.Place().SetLocalScale(engine::Vector3(2));
  // A model without an animator just stands there.
  if (auto* animator = figure.GetInChildren<engine::Animator>()) {
    animator->SetTrigger(_trigger);
  }
}
