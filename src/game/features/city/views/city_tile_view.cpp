// Loads and shows the templates of slots.
#include "game/features/city/views/city_tile_view.h"

#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "framework/core/event_manager.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/common_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/window_parameters.h"
#include "util/sprites/sprite_manager.h"

REGISTER_COMPONENT(CityTileViewPreload);

namespace {

GameObjectPool& CityPool() {
  return GameObjectPoolManager::Instance().GetPool(PoolUsage::CITY);
}

void Cancel(std::shared_ptr<GameObjectRequest>& request) {
  if (request) {
    request->cancel = true;
    request = nullptr;
  }
}

}  // namespace

void CityTileView::SetTile(ITile* tile) {
  _tile = dynamic_cast<CityTile*>(tile);
}
ITile* CityTileView::GetTile() const {
  return _tile;
}
engine::SceneObject* CityTileView::GetAttachRoot() const {
  return _tile ? _tile->GetAttachRoot() : nullptr;
}
int32_t CityTileView::SlotId() const {
  return _tile ? _tile->GetSlotId() : 0;
}

void CityTileView::Create() {
  if (isCreating || _request || _instance) {
    return;
  }
  isCreating = true;
  GenerateOnDemand();
  OnCreate();
}

void CityTileView::GenerateOnDemand() {
  const std::string prefab = GetTilePrafab();
  _request = Request(prefab, false);
  if (SpriteManager::Instance().NeedSync(prefab)) {
    _preRequest = Request(GetDefaultTilePrefab(), true);
  }
}

std::shared_ptr<GameObjectRequest> CityTileView::Request(const std::string& prefab, bool isPlaceholder) {
  const auto onLoaded = [this, isPlaceholder](engine::SceneObject* go, const std::any& userData) {
    (isPlaceholder ? _preRequest : _request) = nullptr;
    OnAssetLoaded(go, userData);
  };
  return CityPool().Create(prefab, GetTileParent(), GameObjectRequestCallback::While(this, onLoaded), {},
                           CaculateLoadPriority(), false);
}

void CityTileView::OnAssetLoaded(engine::SceneObject* go, const std::any&) {
  isCreating = false;
  if (go == nullptr) {
    return;
  }
  go->Place().SetLocalPosition(GetPosition());
  CityUtils::UpdateZOrder(go->Place());
  if (auto* trigger = go->GetInChildren<InteractiveTrigger>(true)) {
    trigger->SetReceiver(*this);
  }
  if (_instance) {
    if (_instance->Get<CityTileViewPreload>() == nullptr) {
      CityPool().Destroy(go);  // a placeholder that comes after the real one
      return;
    }
    CityPool().Destroy(_instance.Get());
  }
  _instance = go;
  if (displayMode == DisplayMode::NotReady) {
    displayMode = DisplayMode::Normal;
  }
  Show();
}

void CityTileView::Show() {
  if (!isVisible && _instance) {
    _instance->SetActive(true);
    isVisible = true;
    OnShow();
  }
}

void CityTileView::Hide() {
  if (_instance) {
    _instance->SetActive(false);
    isVisible = false;
    OnHide();
  }
}

void CityTileView::Release() {
  CityPool().Destroy(_instance.Get());
  _instance = nullptr;
  Cancel(_request);
  Cancel(_preRequest);
  isCreating = false;
  OnHide();
  OnDestory();
}

void CityTileView::Reset() {
  Release();
  Create();
}

std::string BlankTileView::GetTilePrafab() const {
  if (displayMode == DisplayMode::Preview && previewBuilding != nullptr) {
    return previewBuilding->PrefabName();
  }
  const RuralSlotTypeConfigCell* type = _tile && _tile->Slot() ? _tile->Slot()->SlotType2Cell() : nullptr;
  return type ? type->Id : "";
}

engine::Transform* BlankTileView::GetTileParent() const {
  CityScene& city = *SceneRefer::CityScene();
  if (displayMode == DisplayMode::Preview) {
    return city.BuildingsRoot ? &city.BuildingsRoot->Place() : nullptr;
  }
  if (engine::SceneObject* slot = GetAttachRoot()) {
    return &slot->Place();
  }
  return city.TilesRoot ? &city.TilesRoot->Place() : nullptr;
}

engine::Vector3 BlankTileView::GetPosition() const {
  const engine::SceneObject* slot = GetAttachRoot();
  return displayMode == DisplayMode::Preview && slot ? slot->Place().LocalPosition() : engine::Vector3(0);
}

void BlankTileView::OnClick(engine::SceneObject&) {
  EventManager::Instance().TriggerEvent(BlankSlotClickEvent(SlotId()));
  const auto parameter = std::make_shared<BuildingSelectParameter>();
  parameter->i_slot_id = SlotId();
  parameter->targetSlot = GetAttachRoot();
  parameter->isTransform = false;
  UIManager::Instance().Open(UINameConstant::BuildingSelectUIMediator, parameter);
  SoundManager::Instance().PlayUI("sfx_city_click_space");
}
