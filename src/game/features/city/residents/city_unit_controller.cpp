/*
 * Adapts a march unit to the flat view of the city. OnBegin raises its drawing order, lays out its
 * place and turns it. Sprites then take a direction as it is, while 3D figures are rotated to fit
 * the tilted view. Release undoes the raised order.
 */
#include "game/features/city/residents/city_unit_controller.h"

#include "engine/render/scene_renderer.h"
#include "game/base/module_refer.h"
#include "game/features/march/units/march_target_data.h"
#include "game/shell/client_config_module.h"

REGISTER_COMPONENT(CityUnitController);

using engine::Vector3;

void CityUnitController::Describe(engine::ComponentDescription<CityUnitController>& type) {
  type.Message("BeginAttack", &CityUnitController::BeginAttack);
  type.Message("BeginAttackDirection", &CityUnitController::BeginAttackDirection);
}

float CityUnitController::Scale() {
  return ModuleRefer::ClientConfigModule().GetFloatValue(5, 9);
}

// Shifts by the difference to the last lift, so the parts keep their order among themselves.
// Orders 1 and 3 become 8 and 10 at height 7, and Lift(0) restores them.
void CityUnitController::Lift(int height) {
  for (auto* renderer : Object().GetAllInChildren<engine::SceneRenderer>(true)) {
    renderer->sortingOrder += height - _lift;
  }
  _lift = height;
}

void CityUnitController::Release() {
  Lift(0);  // the map may borrow the figure next
  UnitController::Release();
}

void CityUnitController::OnBegin() {
  constexpr int AboveClouds = 7;
  CityKingdomScale = Scale();
  Prepare();
  Lift(AboveClouds);
  if (_spriteActor) {
    _spriteActor->space = SpriteActorSpace::Space2D;
    Place().SetRotation(engine::noRotation);  // the formation has turned since the figure was made
  }
  const Vector3 place = Place().LocalPosition();
  // Turns ground offsets into the city's plane: (3, 0, 5) becomes (0, 5, 3).
  Place().SetLocalPosition({0, place.z, place.x});
  SetForward(_direction);
}

void CityUnitController::BeginAttackDirection(Vector3 direction) {
  _direction = direction;
  BeginAttack();
}

void CityUnitController::SetForward(Vector3 forward) {
  if (_spriteActor) {
    _spriteActor->SetDirection(forward);
  }
  if (_animator) {
    Rotate3DGameObject(forward, &_animator->Object());
  }
}

void CityUnitController::OnDrawGizmos() const {
  MarchTargetData::Instance().OnDebugDraw2D(_targetPos);
}

void CityUnitController::Rotate3DGameObject(Vector3 dir, engine::SceneObject* object) {
  if (object != nullptr) {
    // This is about (0, 0.87, -0.5). A direction of (0, 1, 0) becomes (0, 1, 1.73) below, which is
    // at right angles to it.
    const Vector3 upwards = engine::Euler({-30, 0, 0}) * engine::up;
    // Moving along the line of sight leads from the city's plane to the tilted ground.
    dir.z -= glm::dot(dir, upwards) / upwards.z;
    object->Place().SetRotation(engine::LookRotation(dir, upwards));
  }
}
