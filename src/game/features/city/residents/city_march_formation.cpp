/*
 * Stages an army's walk to a monster area and its fight there. MarchOut runs the steps in order:
 * the target, the soldiers, then the walk with the camera gliding to the target. Arrival starts a
 * timed fight, and when that ends EndScene clears everything and the action given to WhenOver
 * runs. The runtime ID of the opened mediator doubles as the mark that a scene is running. Since a
 * new march ends a running one, and its action with it, WhenOver belongs after MarchOut.
 */
#include "game/features/city/residents/city_march_formation.h"

#include "data/config/rural.h"
#include "game/base/battle_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/residents/city_unit_controller.h"
#include "game/features/march/parameters.h"
#include "game/shell/client_config_module.h"
#include "util/pathfinding/way_point_graph.h"

REGISTER_COMPONENT(CityMarchFormation);

using engine::Vector3;

namespace {

float CityBattleSeconds() {
  return ModuleRefer::ClientConfigModule().GetFloatValue(2, 10);
}

float CityBattleZoom() {
  return ModuleRefer::ClientConfigModule().GetFloatValue(1, 310);
}

// Null also when the scene has a camera whose engine camera is missing, so callers need only one
// check.
CityCamera* CameraOfCity() {
  const CityScene* scene = SceneRefer::CityScene();
  CityCamera* camera = scene ? scene->CityCamera() : nullptr;
  return camera && camera->EngineCamera() ? camera : nullptr;
}

void GlideTo(CityCamera& camera, Vector3 position, float size, bool isFree) {
  // How near to the city's edge the camera may go depends on the size that it is about to have.
  const float sizeNow = camera.Size();
  camera.SetSize(size);
  position = camera.GetCorrectPos(position);
  // The old size must be back before the tween below reads Size() as its start; otherwise the zoom
  // would jump.
  camera.SetSize(sizeNow);
  camera.SetInteractiveState(isFree);
  camera.SetEnablePinch(isFree);
  engine::TweenPosition(camera.EngineCamera()->Place(), position, camera.focusTime)
      .SetEase(engine::Ease::OutExpo);
  engine::TweenValue(&camera, camera.Size(), size, camera.focusTime, To<&CityCamera::SetSize>(&camera))
      .SetEase(engine::Ease::OutExpo);
}

}  // namespace

void CityMarchFormation::Describe(engine::ComponentDescription<CityMarchFormation>& type) {
  type.Base<CityFormation>();
  type.Field("useGraph", &CityMarchFormation::_useGraph);
}

// The group's Id names a child of the slot groups' root, and the formation is searched below that
// child.
CityMarchFormation* CityMarchFormation::OfSlotGroup(int32_t i_slot_group) {
  const CityScene* scene = SceneRefer::CityScene();
  const auto* group = ConfigRefer::RuralSlotGroupConfig().Find(i_slot_group);
  const auto* area = group && scene && scene->CitySlotGroupsRoot
                         ? scene->CitySlotGroupsRoot->Place().Find(group->Id)
                         : nullptr;
  return area ? area->Object().GetInChildren<CityMarchFormation>(true) : nullptr;
}

// Adds up the graph's lines and the gap from its last point to the area. With lines of 100 and
// 150, a gap of 50 and a speed of 50 the walk counts 6 seconds, and the fight comes on top.
// Without a speed only the fight counts.
float CityMarchFormation::Duration() const {
  float length = 0;
  for (const auto& line : _useGraph->lines) {
    length += glm::distance(line->p1->Place().Position(), line->p2->Place().Position());
  }
  if (_useGraph->points.size() > 1) {
    length += glm::distance(AreaPosition(), _useGraph->points.back()->Place().Position());
  }
  return CityBattleSeconds() + (MoveSpeed() > 0 ? length / MoveSpeed() : 0);
}

void CityMarchFormation::MarchOut(const CityMarchParameter& march) {
  SetParam(march);
  // Has to come before GenerateFormation, which hands the target to the generator. StartMove in
  // turn needs the points and the direction that GenerateFormation leaves behind.
  SetTargetPosition(AreaPosition());
  GenerateFormation(march.troops, march.beastID, CityUnitController::Scale());
  StartMove();
}

void CityMarchFormation::GenerateFormation(const Troops& troops, int32_t beastID, float scale) {
  EndScene();
  Place().SetLocalScale(Vector3(scale));
  _movePoints.clear();
  for (const auto& point : _useGraph->points) {
    _movePoints.push_back(point->Place().Position());
  }
  // The first leg of the way sets the facing. With fewer than two points the soldiers are still
  // made, but face up.
  if (_movePoints.size() > 1) {
    _forward = _movePoints[1] - _movePoints[0];
  } else {
    NLogger::Error("get a wrong way");
  }
  const CityCamera* camera = CameraOfCity();
  _generator.Generate({.troops = troops,
                       .beastID = beastID,
                       .camera = camera ? camera->EngineCamera() : nullptr,
                       .parent = &Place(),
                       .startPosition = _targetPosition,
                       .direction = _movePoints.size() > 1 ? _forward : engine::up,
                       .action = SoldierActionConstant::Run,
                       .component = &engine::ComponentTypeOf<CityUnitController>()});
}

void CityMarchFormation::StartMove() {
  _cityMarchMediatorRuntimeID = Open<HudCityMarchMediator>();
  Place().SetRotation(engine::LookRotation(_forward));
  StartMoving(_movePoints, To<&CityMarchFormation::OnMoveEnd>(this));
  if (CityCamera* camera = CameraOfCity()) {
    // Remembered before the glide starts, because EndScene brings the camera back to exactly this
    // place and zoom.
    _lastCameraPosition = camera->EngineCamera()->Place().Position();
    _lastCameraZoom = camera->Size();
    // How far the middle of the view is from the target. With the middle at (300, 200) and the
    // target at (500, 260) it is (-200, -60), so the camera moves by (200, 60) and keeps its
    // depth.
    const engine::Vector2 offset(camera->EngineCamera()->ViewportToWorld({0.5F, 0.5F, 0}) - _targetPosition);
    GlideTo(*camera, _lastCameraPosition - Vector3(offset, 0), CityBattleZoom(), false);
  }
}

void CityMarchFormation::UpdateTroopDirection() {
  for (const auto& soldier : _generator.GetAllSoldier()) {
    if (auto* controller = soldier ? soldier->Get<UnitController>() : nullptr) {
      controller->SetForward(MoveDirection());
    }
  }
}

void CityMarchFormation::OnMoveEnd() {
  // A walk that ends after the scene was cleared must not start a fight.
  if (IsMarching()) {
    _generator.SendMessageToSoldier("BeginAttackDirection",
                                    engine::Normalized(_targetPosition - Place().Position()));
    _battle = engine::DelayedCall(this, CityBattleSeconds(), To<&CityMarchFormation::OnBattleEnd>(this));
  }
}

void CityMarchFormation::OnBattleEnd() {
  // Copied first because EndScene empties _whenOver. The action runs last, when IsMarching is
  // already false again.
  const auto action = _whenOver;
  EndScene();
  action();
}

/// The player must get his camera back also when the city is left meanwhile.
void CityMarchFormation::OnDisable() {
  EndScene();
  CityFormation::OnDisable();
}

void CityMarchFormation::EndScene() {
  if (!IsMarching()) {
    return;
  }
  _whenOver = nullptr;
  // Otherwise the timer of a scene that was cut short would still call OnBattleEnd.
  _battle.Stop();
  StopMoving();
  _generator.Release();
  if (CityCamera* camera = CameraOfCity()) {
    GlideTo(*camera, _lastCameraPosition, _lastCameraZoom, true);
  }
  // The ID is 0 before Close is called, so a further EndScene returns at once.
  UIManager::Instance().Close(std::exchange(_cityMarchMediatorRuntimeID, 0));
}
