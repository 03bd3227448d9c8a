/*
 * Turns an order into figures in the scene: it computes a layout, borrows a figure from the pool
 * for each place, and finishes each figure in a callback once it is there. The callbacks read
 * `_order` and `_layout`, so both stay as they are until Release. The order's `component`
 * separates two uses: with it each figure of the layout gets an extension that knows its place and
 * the bands; without it the soldiers are handed to a SquadRenderer on the parent, and the beast is
 * remembered for ShowBeast.
 */
#include "game/features/march/units/formation_generator.h"

#include "data/config/beast.h"
#include "engine/animation/animator.h"
#include "engine/model/round_shadow.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/base/module_refer.h"
#include "game/features/battle/actor_type_data.h"
#include "game/features/beast/parts/beast_bubble_2d.h"
#include "game/features/march/units/squad_renderer.h"
#include "game/features/march/units/unit_controller.h"
#include "game/startup/performance_module.h"

using engine::SceneObject;
using engine::Vector3;

void FormationGenerator::Generate(Order order) {
  // Has to come before the new order is stored, since it finds the old SquadRenderer through the
  // old parent.
  Release();
  _order = std::move(order);
  const auto* beastRow = _order.beastID != 0 ? ConfigRefer::BeastConfig().Find(_order.beastID) : nullptr;
  const std::string beast = beastRow ? beastRow->Id : "";
  const bool hasModel = ModuleRefer::PerformanceModule().FPS() > PerformanceModule::LOW_FPS_THRESHOLD;
  // At a low frame rate the layout isn't given the beast, so the rows leave no gap for it; the
  // bubble is borrowed separately below.
  _layout = FormationLayout(_order.troops, hasModel ? beast : "");
  for (const FigurePlace& place : _layout.Figures()) {
    if (const ActorData* actor = ActorTypeData::Instance().GetActorData(place.id)) {
      // The callback keeps a reference to a place inside `_layout`, so the layout may be replaced
      // only after Release has dropped the requests still open.
      _figures.Borrow(actor->prefab, _order.parent.Get(),
                      [this, &place](SceneObject& figure) { OnUnitCreated(figure, place); });
    }
  }
  if (beastRow && !hasModel) {
    // The name is copied into the callback, because the local string is gone if the bubble arrives
    // later.
    _figures.Borrow("BeastBubble2D", _order.parent.Get(),
                    [this, beast](SceneObject& bubble) { OnBeast2DCreated(bubble, beast); });
  }
}

void FormationGenerator::ShowBeast() const {
  if (_beast) {
    // A negative distance means behind the wall, so the beast is hidden at -1 and shown at 0.
    // Without a wall it is shown at once. The result holds for the present position only, so this
    // has to be called again as the beast moves.
    _beast->SetActive(!_order.wall || _order.wall->DistanceTo(_beast->Place().Position()) >= 0);
  }
}

void FormationGenerator::Release() {
  if (auto* squad = _order.parent ? _order.parent->Object().Get<SquadRenderer>() : nullptr) {
    // The squad lets go of the soldiers before they return to the pool.
    squad->Dismiss();
  }
  for (const auto& figure : GetAllSoldier()) {
    if (auto* extension = figure ? figure->Get<MarchUnitExtension>() : nullptr) {
      extension->Release();
      // The figure may be borrowed again in this frame.
      engine::DestroyNow(Ref<engine::Component>(extension));
    }
  }
  _beast = nullptr;
  _figures.Release();
}

void FormationGenerator::SendMessageToSoldier(std::string_view message, const std::any& param) const {
  for (const auto& figure : GetAllSoldier()) {
    if (figure) {
      figure->Send(message, param);
    }
  }
}

void FormationGenerator::StandUp(SceneObject& figure, const engine::Camera* camera, Vector3 direction,
                                 int action) {
  constexpr float CameraYaw = 45;
  if (camera != nullptr) {
    figure.Place().SetRotation(camera->Place().Rotation());
  }
  if (auto* actor = figure.Get<SpriteActor>()) {
    actor->space = SpriteActorSpace::Space3D;  // the city may have had this figure last
    actor->SetAction(action);
    actor->SetEnabled(true);
    // Takes the 45 degrees of the camera out of the direction, so that the flip-book gets it as
    // seen on the screen: (1, 0, 1) becomes about (0, 0, 1.41), straight ahead.
    actor->SetDirection(engine::Euler({0, -CameraYaw, 0}) * direction);
    actor->Play();
  }
}

/// An army turns back on the ground that it covers: its rows end at the parent then, and begin there before.
Vector3 FormationGenerator::PlaceInRows(Vector3 offset) const {
  // Rows have offsets from 0 down to minus the depth. With a depth of 6 they reach from 0 to -6 on
  // the way out, and from 6 to 0 on the way back.
  const Vector3 lead(0, 0, _order.isReturning ? _layout.Depth() : 0);
  return engine::LookRotation(_order.direction) * (offset + lead);
}

void FormationGenerator::OnUnitCreated(SceneObject& figure, const FigurePlace& place) {
  const engine::Quaternion heading = engine::LookRotation(_order.direction);
  figure.SetLayer(_order.parent->Object().Layer(), true);
  figure.Place().SetLocalPosition(PlaceInRows(place.localOffset));
  // Measured in the scene, so the local position must be set first. Without a wall it is 0, which
  // also keeps the branch below from reading a missing wall.
  const float outside = _order.wall ? _order.wall->DistanceTo(figure.Place().Position()) : 0;
  if (_order.component != nullptr && outside < 0) {  // beside their city, the rear joins the fight out of it
    // At a distance of -2 this moves the figure 2 along the normal, just onto the plane of the
    // wall.
    figure.Place().SetPosition(figure.Place().Position() - _order.wall->normal * outside);
  }
  figure.Place().SetLocalScale(Vector3(place.localScale));
  AddExtension(figure, place);
  if (!place.isBeast) {
    StandUp(figure, _order.camera.Get(), _order.direction, _order.action);
    if (auto* soldier = figure.Get<SpriteActor>(); soldier && _order.component == nullptr) {
      auto& squad = _order.parent->Object().GetOrAdd<SquadRenderer>();
      squad.wall = _order.wall;
      squad.Add(place.id, *soldier);
    }
    return;
  }
  figure.Place().SetLocalRotation(heading);
  if (auto* animator = figure.GetInChildren<engine::Animator>()) {
    animator->SetEnabled(true);
    animator->Play("action_run");
  }
  if (auto* shadow = figure.GetInChildren<engine::RoundShadow>()) {
    shadow->sortingOrder = -1;  // below all soldiers, who are then drawn at once
  }
  if (_order.component == nullptr) {
    _beast = &figure;
    ShowBeast();
  }
}

void FormationGenerator::OnBeast2DCreated(SceneObject& bubble, const std::string& id) {
  bubble.SetLayer(_order.parent->Object().Layer(), true);
  // The bubble stands 1 behind the front of the rows; for a returning army of depth 6 that is 5
  // ahead of the parent.
  bubble.Place().SetLocalPosition(PlaceInRows({0, 0, -1}));
  if (auto* picture = bubble.Get<BeastBubble2D>()) {
    picture->SetData(id);
  }
  if (_order.component == nullptr) {
    _beast = &bubble;
    ShowBeast();
  }
}

void FormationGenerator::AddExtension(SceneObject& figure, const FigurePlace& place) const {
  if (_order.component == nullptr) {
    return;
  }
  // The cast throws std::bad_cast if the ordered component isn't a MarchUnitExtension.
  auto& extension = dynamic_cast<MarchUnitExtension&>(figure.Add(*_order.component));
  extension.SetUnitInfo(place, _order.startPosition, _order.direction);
  extension.SetFormationInfo(_layout.Bands());
}
