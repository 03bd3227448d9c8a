// Everything that a building shows follows from the player's row of its slot and the player's jobs.
#include "game/features/city/views/building_tile_view.h"

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "engine/scene/transform.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/menus/circle_menu_creator.h"
#include "game/features/city/overlays/city_timerbar.h"
#include "game/features/city/touch_circle_window.h"
#include "game/features/city/views/city_level_board.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/job/job_module.h"
#include "game/ui/toast_module.h"
#include "net/requests/city.h"
#include "util/localization/i18n.h"

namespace {

constexpr const char* buildComplete = "build_complete";

/// Whether an answer or push is about a slot.
bool IsAbout(const BaseServiceResponse& response, int32_t i_slot) {
  return response.payload.Has("i_slot") && response.payload["i_slot"].AsInt() == i_slot;
}

}  // namespace

const std::shared_ptr<CityTileDatabaseCell>& BuildingTileView::TileData() const {
  if (!_tileData || _tileData->uid == 0) {
    _tileData = DBRefer::CityTileDatabase().GetBySlotId(SlotId());
  }
  return _tileData;
}

bool BuildingTileView::IsShown() const {
  return _tile && _tile->DisplayState() == CityTile::Status::Show;
}

std::string BuildingTileView::GetTilePrafab() const {
  if (displayMode == DisplayMode::Preview) {
    return previewBuilding ? previewBuilding->PrefabName() : "";
  }
  const int32_t buildingId = TileData() ? TileData()->i_building : 0;
  const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(buildingId);
  if (building == nullptr) {
    NLogger::Error("找不到建筑的配置{0}", buildingId);
    return "";
  }
  return building->PrefabName();
}

engine::Transform* BuildingTileView::GetTileParent() const {
  const CityScene* city = SceneRefer::CityScene();
  return city && city->BuildingsRoot ? &city->BuildingsRoot->Place() : nullptr;
}

engine::Vector3 BuildingTileView::GetPosition() const {
  const engine::SceneObject* slot = GetAttachRoot();
  return slot ? slot->Place().LocalPosition() : engine::Vector3(0);
}

void BuildingTileView::OnCreate() {
  ServiceManager& services = ServiceManager::Instance();
  services.AddResponseCallback(buildComplete, To<&BuildingTileView::OnCityBuildingComplete>(this));
  services.AddResponseCallback(CityUnlockBuildParameter::SERVICE_EVENT_NAME,
                               To<&BuildingTileView::OnBuildingUnlock>(this));
}

void BuildingTileView::OnDestory() {
  ServiceManager& services = ServiceManager::Instance();
  services.RemoveResponseCallback(buildComplete, To<&BuildingTileView::OnCityBuildingComplete>(this));
  services.RemoveResponseCallback(CityUnlockBuildParameter::SERVICE_EVENT_NAME,
                                  To<&BuildingTileView::OnBuildingUnlock>(this));
}

void BuildingTileView::Release() {
  ClearDisplay();
  CityTileView::Release();
}

void BuildingTileView::OnAssetLoaded(engine::SceneObject* go, const std::any& userData) {
  CityTileView::OnAssetLoaded(go, userData);
  if (TileData()) {
    UpdateDisplay();
  }
}

void BuildingTileView::UpdateDisplay() {
  if (displayMode != DisplayMode::Normal) {
    return;
  }
  TryAddHeadIcon();
  TryAddConstructionAnimation();
  TryAddBeast();
  TryAddTimebar();
  TryAddLevelBoard();
  TryAddLockStatus();
  ShowIdleStatus();
}

void BuildingTileView::ClearDisplay() {
  _helper.CancelAllCreate();
  TryRemoveLevelBoard();
  TryRemoveLockStatus();
  TryRemoveConstructionAnimation();
  TryRemoveBeast();
  TryRemoveHeadIcon();
  TryRemoveTimebar();
}

BuildingTileView::LockStatus BuildingTileView::GetLockStatus() const {
  const auto& row = TileData();
  if (!row) {
    return LockStatus::None;
  }
  if (!row->IsLocked()) {
    return LockStatus::Unlocked;
  }
  return row->CanUnlock() ? LockStatus::CanUnlock : LockStatus::Locked;
}

bool BuildingTileView::IsBuildingUnlock() const {
  return TileData() && !TileData()->IsLocked();
}

void BuildingTileView::CreateEffect(const char* name, bool belowGroups,
                                    Delegate<void(engine::SceneObject&)> onCreated) {
  const auto onLoaded = [this, belowGroups, onCreated](engine::SceneObject* effect) {
    const CityScene& city = *SceneRefer::CityScene();
    const Ref<engine::SceneObject>& root = belowGroups ? city.CitySlotGroupsRoot : city.BuildingsRoot;
    if (effect != nullptr && root) {
      effect->Place().SetParent(&root->Place());
      effect->Place().SetLocalPosition(GetPosition());
      onCreated(*effect);
    }
  };
  _helper.CreateGameObject(name, Delegate<void(engine::SceneObject*)>::While(this, onLoaded));
}

void BuildingTileView::TryAddLockStatus() {
  const LockStatus status = GetLockStatus();
  if (status == _lockStatus) {
    return;
  }
  TryRemoveLockStatus();
  _lockStatus = status;
  if (status == LockStatus::Locked || status == LockStatus::CanUnlock) {
    CreateEffect(status == LockStatus::Locked ? "vfx_scene_build_unlock_1" : "vfx_scene_build_unlock_2", true,
                 [this](engine::SceneObject& effect) { _lockGo = &effect; });
  }
}

void BuildingTileView::TryRemoveLockStatus() {
  GameObjectCreateHelper::DestoryGameObject(_lockGo.Get());
  _lockGo = nullptr;
  _lockStatus = LockStatus::None;
}

void BuildingTileView::TryAddConstructionAnimation() {
  TryRemoveConstructionAnimation();
  const RuralSlotTypeConfigCell* type = _tile && _tile->Slot() ? _tile->Slot()->SlotType2Cell() : nullptr;
  if (!IsBuildingUnlock() || displayMode == DisplayMode::Preview || type == nullptr ||
      !ModuleRefer::JobModule().GetUserJob(TileData()->job_id)) {
    return;
  }
  const auto onLoaded = [this](engine::SceneObject* scaffold) {
    if (scaffold != nullptr && _instance) {
      _constructionGo = scaffold;
      scaffold->Place().SetParent(&_instance->Place());
      scaffold->Place().SetLocalPosition(engine::Vector3(0));
    } else {
      GameObjectCreateHelper::DestoryGameObject(scaffold);
    }
  };
  _constructHelper.CreateGameObject(type->PrefabPath(),
                                    Delegate<void(engine::SceneObject*)>::While(this, onLoaded));
}

void BuildingTileView::TryRemoveConstructionAnimation() {
  _constructHelper.CancelAllCreate();
  GameObjectCreateHelper::DestoryGameObject(_constructionGo.Get());
  _constructionGo = nullptr;
}

int64_t BuildingTileView::GetJobId() const {
  const auto& row = TileData();
  if (!row) {
    return 0;
  }
  return row->job_id != 0 ? row->job_id : row->task_job_id != 0 ? row->task_job_id : row->GetExtraJob();
}

void BuildingTileView::TryAddTimebar() {
  TryRemoveTimebar();
  if (!IsShown() || !IsBuildingUnlock() || displayMode == DisplayMode::Preview ||
      GetAttachRoot() == nullptr) {
    return;
  }
  const auto job = ModuleRefer::JobModule().GetUserJob(GetJobId());
  if (!job) {
    return;
  }
  const auto parameter = std::make_shared<CityTimerbarParameter>();
  parameter->mountPoint = GetAttachRoot()->Place().Position();
  parameter->jobData = job;
  parameter->tipImageName = CityModule::GetCityTimebarImageName(job->JobType());
  parameter->onFreeHelpClose = To<&BuildingTileView::TryAddHeadIcon>(this);
  parameter->onFreeHelpShow = To<&BuildingTileView::TryRemoveHeadIcon>(this);
  _timerbarRuntimeID = UIManager::Instance().Open(UINameConstant::CityTimerbarUIMediator, parameter);
}

void BuildingTileView::TryRemoveTimebar() {
  if (_timerbarRuntimeID != 0) {
    UIManager::Instance().Close(std::exchange(_timerbarRuntimeID, 0));
  }
}

void BuildingTileView::TryAddHeadIcon() {
  TryRemoveHeadIcon();
  if (IsShown()) {
    DoAddHeadIcon();
  }
}

void BuildingTileView::TryRemoveHeadIcon() {
  if (_headUIRuntimeID != 0) {
    UIManager::Instance().Close(std::exchange(_headUIRuntimeID, 0));
  }
}

void BuildingTileView::TryAddLevelBoard() {
  if (CityLevelBoard* board = GetCityLevelBoard()) {
    board->UpdateUI();
    return;
  }
  const RuralSlotTypeConfigCell* type = _tile && _tile->Slot() ? _tile->Slot()->SlotType2Cell() : nullptr;
  if (type == nullptr || type->CityBanner.empty()) {
    return;
  }
  const auto onLoaded = [this](engine::SceneObject& board) {
    board.Place().SetLocalPosition(GetPosition());
    if (auto* plate = board.Get<CityLevelBoard>()) {
      plate->SetData(TileData());
    }
  };
  _bannerLoader->Load(type->CityBanner, GetTileParent(),
                      Delegate<void(engine::SceneObject&)>::While(this, onLoaded));
}

CityLevelBoard* BuildingTileView::GetCityLevelBoard() const {
  return _bannerLoader->Asset() ? _bannerLoader->Asset()->Get<CityLevelBoard>() : nullptr;
}

bool BuildingTileView::IsWorkingState() const {
  return IsBuildingUnlock() && TileData()->task_job_id != 0;
}

bool BuildingTileView::IsIdleState() const {
  return IsBuildingUnlock() && TileData()->task_job_id == 0 && TileData()->job_id == 0;
}

void BuildingTileView::ShowIdleStatus() {
  if (IsWorkingState()) {
    TryShowAnimationMesh();
  } else {
    ShowStaticMesh();
  }
}

void BuildingTileView::TryShowAnimationMesh() {
  engine::Transform* still = _instance ? _instance->Place().Find("mesh") : nullptr;
  engine::Transform* moving = _instance ? _instance->Place().Find("mesh_animation") : nullptr;
  if (still == nullptr || moving == nullptr) {
    ShowStaticMesh();
    return;
  }
  moving->Object().SetActive(true);
  still->Object().SetActive(false);
}

void BuildingTileView::ShowStaticMesh() {
  engine::Transform* still = _instance ? _instance->Place().Find("mesh") : nullptr;
  if (still == nullptr) {
    return;
  }
  still->Object().SetActive(true);
  if (engine::Transform* moving = _instance->Place().Find("mesh_animation")) {
    moving->Object().SetActive(false);
  }
}

void BuildingTileView::OnClick(engine::SceneObject&) {
  _tileData = DBRefer::CityTileDatabase().GetBySlotId(SlotId());
  if (!_tileData) {
    return;
  }
  if (_tileData->IsLocked()) {
    if (_tileData->CanUnlock()) {
      ModuleRefer::CityModule().SendBuildingUnlock(SlotId());
    } else {
      const int32_t level = ConfigRefer::PresetsConfig().GetBuildingUnlockLevel(SlotId());
      ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("id_stronghold_level_unlock", "1", level));
    }
    return;
  }
  BuildingsModule& buildings = ModuleRefer::BuildingsModule();
  if (buildings.IsBuildingSending(SlotId())) {
    return;
  }
  if (ModuleRefer::JobModule().CanFreeSpeedup(_tileData->job_id)) {
    buildings.SendSpeedUpFree(_tileData->job_id, {});
    return;
  }
  OpenCircleMenu();
}

void BuildingTileView::OpenCircleMenu() {
  const auto creator = CircleMenuFactory::Instance().GetCircleMenuCreator(_tile);
  if (!creator || GetAttachRoot() == nullptr) {
    return;
  }
  const auto parameter = std::make_shared<CityTouchCircleParameter>();
  parameter->mountPoint = GetAttachRoot()->Place().Position();
  parameter->buttonDataList = creator->GetMenuButtons();
  parameter->title = creator->GetTitle();
  TouchCircleUtils::OpenCityTouchCircle(parameter);
  TileViewHelper::PlayClickSound(_tileData->i_building_type);
}

void BuildingTileView::OnCityBuildingComplete(bool success, const BaseServiceResponse& response) {
  if (success && IsAbout(response, SlotId())) {
    SoundManager::Instance().Create("sfx_building_complete", nullptr);
    HandleBuildingComplete();
    TryRemoveConstructionAnimation();
  }
}

void BuildingTileView::PlayBuildingCompleteVfx() {
  CreateEffect("vfx_scene_build_leveup", false, nullptr);
}

void BuildingTileView::OnBuildingUnlock(bool success, const BaseServiceResponse& response) {
  if (success && IsAbout(response, SlotId())) {
    HandleBuildingUnlock();
  }
}

void BuildingTileView::HandleBuildingUnlock() {
  ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_building_unlocked_success"));
  TryRemoveLockStatus();
  PlayBuildingUnlockVfx();
}

void BuildingTileView::PlayBuildingUnlockVfx() {
  CreateEffect("vfx_scene_build_unlock_3", true, [this](engine::SceneObject& effect) {
    SoundManager::Instance().Create("sfx_city_building_unlock", nullptr);
    effect.Place().SetLocalScale(engine::Vector3(TileData() && TileData()->IsStrongHold() ? 1.5f : 1.0f));
  });
}
