/*
 * Keeps the root object of a march on the map: its place, its figures, the area that takes taps,
 * and the menu. Initialize must come first, as it makes the root and finds the touch area. After
 * that Update fills or empties the root by the distance to the view, while SetPosition and ReachTo
 * move the root and the touch area. The filling itself is left to the derived classes, through one
 * pair of virtual methods that SetFilled calls.
 */
#include "game/features/march/units/march_formation.h"

#include "engine/physics/collider.h"
#include "framework/assets/game_object_create_helper.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/kingdom_touch_circle.h"
#include "game/features/march/map/march.h"
#include "game/features/march/map/march_system.h"
#include "game/startup/performance_module.h"

class MarchFormation::Menu : public KingdomTouchCircleParameter {};

namespace {

void FollowWithCamera(engine::Transform* target) {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  if (KingdomCamera* camera = scene ? scene->KingdomCamera() : nullptr) {
    camera->SetFollowTarget(target);
  }
}

}  // namespace

// Without the template there is no root, and the methods that move, show or fill it then do
// nothing. A fighting march gets its figures here, wherever the camera is, because Update belongs
// to a walk.
void MarchFormation::Initialize(March& march) {
  _march = &march;
  _rootNode =
      GameObjectCreateHelper::CreateTemplateGameObject(PrefabPathConstant::TEMPLATE_MARCH_FORMATION, nullptr);
  if (!_rootNode) {
    return;
  }
  auto* trigger = _rootNode->GetInChildren<MapEventTrigger>();
  trigger->SetReceiver(this);
  _touch = &trigger->Place();
  Attach(march.MarchSystem().Parent());
  SetFilled(march.IsFighting());
  // This fills a root that is already filled, without ReleaseFigures in between, so each
  // OnMarchFormationRootCreated must bear a second call.
  _listeners.On(ModuleRefer::PerformanceModule().OnLowFPS, [this] {
    if (_isFilled) {
      OnMarchFormationRootCreated();
    }
  });
}

void MarchFormation::Update() {
  SetFilled(_rootNode && IsNearView());
}

void MarchFormation::SetFilled(bool isFilled) {
  // The flag changes before the call, so a SetPosition made while the figures are created already
  // uses the fine threshold.
  if (std::exchange(_isFilled, isFilled) != isFilled) {
    isFilled ? OnMarchFormationRootCreated() : ReleaseFigures();
  }
}

bool MarchFormation::IsNearView() const {
  constexpr float LongestArmy = 35;  // its rows reach so far from the root
  const engine::Camera* camera = _march->MarchSystem().Camera();
  if (camera == nullptr) {
    return false;
  }
  // It leaves later than it comes, or an army at the edge would be made again and again.
  const float margin = _isFilled ? 1.3F * LongestArmy : LongestArmy;
  const engine::Matrix& view = camera->Place().LocalToWorld();  // without a scale, so easily turned round
  // A vector times a matrix takes the dot product with each column, which turns the offset into
  // the camera's own axes: x to the side, y up. The depth in z isn't looked at.
  const engine::Vector3 offset =
      glm::abs((GetPosition() - engine::Vector3(view[3])) * glm::mat3(view));
  const float halfHeight = camera->orthographicSize;
  // With a half height of 20 and an aspect of 2, an empty formation is filled within 75 to the
  // side and 37.5 up or down; a filled one is kept until 85.5 or 42.75.
  return offset.x < halfHeight * camera->Aspect() + margin && offset.y < halfHeight + margin / 2;
}

void MarchFormation::Release() {
  _listeners.End();
  SetFilled(false);  // first, or the figures would go with the root
  if (_runtimeId != 0) {
    UIManager::Instance().Close(_runtimeId);
  }
  // The exchange empties the reference first, so a second Release finds no root to destroy.
  if (const auto root = std::exchange(_rootNode, {})) {
    _touch->Object().Get<MapEventTrigger>()->Release();
    GameObjectCreateHelper::DestoryGameObject(root.Get());
  }
}

// An id of 0 means that no menu is open. The first tap opens one and makes the camera follow the
// touch area; the next closes it, and onClose clears the id and lets the camera go.
void MarchFormation::OnTap() {
  if (_runtimeId != 0) {
    return UIManager::Instance().Close(_runtimeId);
  }
  TouchCircleUtils::CloseKingdomTouchCircle();
  _touchCircleParam = std::make_shared<Menu>();
  _touchCircleParam->circleMode = decltype(Menu::circleMode)::TROOP;
  _touchCircleParam->marchData = _march->MarchCell();
  _touchCircleParam->mountPoint = GetMiddle();
  _touchCircleParam->buttonDataList = GetButtonList(_march->MarchCell());
  _touchCircleParam->onClose = Weakly(this, [this] {
    _runtimeId = 0;
    _touchCircleParam = nullptr;
    FollowWithCamera(nullptr);
  });
  _runtimeId = UIManager::Instance().Open(UINameConstant::KingdomTouchCircleUIMediator, _touchCircleParam);
  if (_runtimeId != 0) {
    FollowWithCamera(_touch.Get());
  }
}

void MarchFormation::Attach(engine::Transform* parent) {
  if (_rootNode) {
    _rootNode->Place().SetParent(parent);
  }
}

void MarchFormation::SetShown(bool isShown) {
  if (_rootNode) {
    _rootNode->SetActive(isShown);
  }
}

void MarchFormation::SetPosition(engine::Vector3 position) {
  // The root may lag behind: by a tenth of a pixel, or farther without figures.
  const float farthestUnseen = _isFilled ? 0.01F : 10;
  _position = position;
  // The distance is measured from where the root was last put, so small steps add up. Without
  // figures, steps of 4 leave the root in place twice, and the third, at 12, moves it.
  if (_rootNode && glm::distance(_rootPosition, position) > farthestUnseen) {
    _rootNode->Place().SetPosition(position);
    _rootPosition = position;
  }
  if (_touchCircleParam) {
    _touchCircleParam->mountPoint = GetMiddle();
  }
}

void MarchFormation::ReachTo(engine::Vector3 end) {
  const engine::Vector3 way = end - _position;
  _middle = way / 2.0F;
  if (_touch) {
    _touch->SetLocalPosition(_middle);
    _touch->SetLocalRotation(engine::LookRotation(way));
    auto& room = _touch->Object().Get<engine::BoxCollider>()->size;
    // The width stays as it is, so repeated calls don't let the box grow. With a width of 4 and a
    // way of 10 it is 14 long, 2 beyond either end.
    room.z = room.x + glm::length(way);  // for a finger, all round
  }
}
