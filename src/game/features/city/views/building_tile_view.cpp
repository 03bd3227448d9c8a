// Everything that a building shows follows from the player's row of its slot and the player's jobs.
#include "game/features/city/views/building_tile_view.h"

#include "data/config/buildings.h"
#include "data/config/city_buff.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "engine/scene/transform.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/push_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/menus/circle_menu_factory.h"
#include "game/features/city/overlays/city_timerbar.h"
#include "game/features/city/views/city_level_board.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/messages.h"
#include "game/ui/scene/touch_circle_window.h"
#include "net/requests/city.h"
#include "util/localization/i18n.h"

namespace {

/// Whether an answer or push is about a slot.
bool IsAbout(const BaseServiceResponse& response, int32_t i_slot) {
  // Payloads without a slot are turned down before the value is read.
  return response.payload.Has("i_slot") && response.payload["i_slot"].AsInt() == i_slot;
}

}  // namespace

std::shared_ptr<CityTileDatabaseCell> BuildingTileView::TileData() const {
  return DBRefer::CityTileDatabase().GetBySlotId(SlotId());
}

int32_t BuildingTileView::BuildingType() const {
  const auto row = TileData();
  // Type 0 stands for a slot without a row, so callers need no check of their own.
  return row ? row->i_building_type : 0;
}

bool BuildingTileView::IsShown() const {
  // All three must hold: the view is visible, it is no preview, and the tile itself is in the Show
  // state. Head icons and timer bars depend on this.
  return isVisible && displayMode == DisplayMode::Normal && _tile->DisplayState() == CityTile::Status::Show;
}

engine::Transform* BuildingTileView::FindChild(const char* name) const {
  return _instance ? _instance->Place().Find(name) : nullptr;
}

void BuildingTileView::ShowChild(const char* name, bool isShown) const {
  if (engine::Transform* child = FindChild(name)) {
    child->Object().SetActive(isShown);
  }
}

std::string BuildingTileView::GetTilePrafab() const {
  if (displayMode == DisplayMode::Preview) {
    return previewBuilding ? previewBuilding->PrefabName() : "";
  }
  // Without a row the id is 0, which goes through the same lookup and error path as an unknown
  // building.
  const int32_t buildingId = TileData() ? TileData()->i_building : 0;
  const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(buildingId);
  if (building == nullptr) {
    NLogger::Error("找不到建筑的配置{0}", buildingId);  // no row for this building
    return "";
  }
  return building->PrefabName();
}

engine::Transform* BuildingTileView::GetTileParent() const {
  const CityScene* city = SceneRefer::CityScene();
  return city && city->BuildingsRoot ? &city->BuildingsRoot->Place() : nullptr;
}

engine::Vector3 BuildingTileView::GetPosition() const {
  return AttachPlace() ? AttachPlace()->LocalPosition() : engine::Vector3(0);
}

void BuildingTileView::OnCreate() {
  _whileCreated.Answer(PushConstant::BUILDING_COMPLETE, &BuildingTileView::OnCityBuildingComplete);
  _whileCreated.Answer<CityUnlockBuildParameter>(&BuildingTileView::OnBuildingUnlock);
  // Derived views share the base's listener list, so the single End in OnDestory ends theirs too.
  ListenWhileCreated(_whileCreated);
}
void BuildingTileView::OnDestory() {
  _whileCreated.End();
}

void BuildingTileView::OnShow() {
  // A preview neither fills its display nor listens, so changes to the player's data do not touch
  // it.
  if (displayMode == DisplayMode::Normal) {
    UpdateDisplay();
    ListenWhileShown(_whileShown);
  }
}

void BuildingTileView::OnHide() {
  ClearDisplay();
  _whileShown.End();
}

void BuildingTileView::Release() {
  CloseOutdatedMenu();  // a finished building gets another view
  ClearDisplay();
  CityTileView::Release();
}

void BuildingTileView::OnAssetLoaded(engine::SceneObject* go, const std::any& userData) {
  CityTileView::OnAssetLoaded(go, userData);
  // What hangs on the model, such as the scaffolding and the two meshes, could not be placed
  // before the model was there, so the display is filled once more.
  if (TileData()) {
    UpdateDisplay();
  }
}

void BuildingTileView::UpdateDisplay() {
  if (displayMode != DisplayMode::Normal) {
    return;
  }
  // The icon comes before the timer bar because the bar may take it away through onFreeHelpShow.
  // In the other order the icon would come back beside the bar's button.
  TryAddHeadIcon();
  TryAddConstructionAnimation();
  TryAddBeast();
  TryAddTimebar();
  CloseOutdatedMenu();
  TryAddLevelBoard();
  TryAddLockStatus();
  ShowIdleStatus();
}

void BuildingTileView::ClearDisplay() {
  // Effects still on their way are cancelled first, so none arrives over a cleared building.
  _helper.CancelAllCreate();
  TryRemoveLevelBoard();
  TryRemoveLockStatus();
  TryRemoveConstructionAnimation();
  TryRemoveBeast();
  TryRemoveHeadIcon();
  TryRemoveTimebar();
}

BuildingTileView::LockStatus BuildingTileView::GetLockStatus() const {
  const auto row = TileData();
  if (!row) {
    // None means that there is no row, which is not the same as Unlocked. IsBuildingUnlock is
    // therefore false without a row, and code behind that check may use TileData() directly.
    return LockStatus::None;
  }
  if (!row->IsLocked()) {
    return LockStatus::Unlocked;
  }
  return row->CanUnlock() ? LockStatus::CanUnlock : LockStatus::Locked;
}

bool BuildingTileView::IsBuildingUnlock() const {
  return GetLockStatus() == LockStatus::Unlocked;
}

void BuildingTileView::CreateEffect(GameObjectCreateHelper& helper, const char* name,
                                    Ref<engine::SceneObject> root,
                                    Delegate<void(engine::SceneObject&)> onCreated) {
  // The position is taken when the effect is asked for, but the root is checked when it arrives.
  // If the root is gone by then, the effect is destroyed and onCreated does not run.
  const auto onLoaded = [position = GetPosition(), root, onCreated](engine::SceneObject* effect) {
    if (effect == nullptr || !root) {
      GameObjectCreateHelper::DestoryGameObject(effect);
      return;
    }
    effect->Place().SetParent(&root->Place());
    effect->Place().SetLocalPosition(position);
    onCreated(*effect);
  };
  helper.CreateGameObject(name, onLoaded);
}

void BuildingTileView::TryAddLockStatus() {
  const LockStatus status = GetLockStatus();
  // UpdateDisplay comes here on each change of the row, and an unchanged status keeps the effect
  // that is there. Going from Locked to CanUnlock swaps the first effect for the second.
  if (status == _lockStatus) {
    return;
  }
  TryRemoveLockStatus();
  // The status is stored after the removal, which sets it back to None.
  _lockStatus = status;
  if (status == LockStatus::Locked || status == LockStatus::CanUnlock) {
    CreateEffect(_lockHelper,
                 status == LockStatus::Locked ? PrefabPathConstant::VFX_SCENE_BUILD_UNLOCK_1
                                              : PrefabPathConstant::VFX_SCENE_BUILD_UNLOCK_2,
                 SceneRefer::CityScene()->CitySlotGroupsRoot,
                 [this](engine::SceneObject& effect) { _lockGo = &effect; });
  }
}

void BuildingTileView::TryRemoveLockStatus() {
  // Cancelling comes first, so an effect still loading cannot turn up after the lock has been
  // taken away.
  _lockHelper.CancelAllCreate();
  GameObjectCreateHelper::DestoryGameObject(_lockGo.Get());
  _lockGo = nullptr;
  _lockStatus = LockStatus::None;
}

void BuildingTileView::TryAddConstructionAnimation() {
  TryRemoveConstructionAnimation();
  const RuralSlotTypeConfigCell* type = SlotType();
  // The unlock check stands first because it guarantees the row that is read for job_id below.
  // Only the building's own job brings scaffolding; work under task_job_id does not.
  if (!IsBuildingUnlock() || displayMode == DisplayMode::Preview || type == nullptr ||
      !ModuleRefer::JobModule().GetUserJob(TileData()->job_id)) {
    return;
  }
  const auto onLoaded = [this](engine::SceneObject* scaffold) {
    // The model may have gone while the scaffolding was loading. With nothing to hang it on, it is
    // destroyed at once.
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
  const auto row = TileData();
  if (!row) {
    return 0;
  }
  // The building's own job goes before its work, and the extra job comes last. With job_id 5 and
  // task_job_id 7 the answer is 5; with 0 and 7 it is 7; with both 0 it is whatever GetExtraJob
  // gives.
  return row->job_id != 0 ? row->job_id : row->task_job_id != 0 ? row->task_job_id : row->GetExtraJob();
}

void BuildingTileView::TryAddTimebar() {
  // The old bar is closed before the checks, so a building whose job has ended, or that is no
  // longer shown, is left without one.
  TryRemoveTimebar();
  if (!IsShown() || !IsBuildingUnlock()) {
    return;
  }
  const auto job = ModuleRefer::JobModule().GetUserJob(GetJobId());
  if (!job) {
    return;
  }
  CityTimerbarUIParameter parameter;
  parameter.mountPoint = AttachPlace()->Position();
  parameter.jobData = job;
  parameter.tipImageName = CityModule::GetCityTimebarImageName(job->JobType());
  // Derived views can change the parameter here, so this must come before the bar is opened with
  // it.
  ShareRoomWithTimebar(parameter);
  _timerbarRuntimeID = Open<CityTimerbarUIMediator>(parameter);
}

void BuildingTileView::ShareRoomWithTimebar(CityTimerbarUIParameter& bar) {
  // When the help button closes, TryAddHeadIcon decides afresh whether an icon is due instead of
  // restoring the old one.
  bar.onFreeHelpClose = To<&BuildingTileView::TryAddHeadIcon>(this);
  bar.onFreeHelpShow = To<&BuildingTileView::TryRemoveHeadIcon>(this);
}

/// An open menu still offers to speed up a job that has ended meanwhile.
void BuildingTileView::CloseOutdatedMenu() {
  // A menu opened during job 12 is closed once GetJobId gives 0 or another job; one opened with no
  // job stays while there is still none. The exchange sets the id to 0, so it is closed once.
  if (_menuRuntimeID != 0 && _menuJobId != GetJobId()) {
    UIManager::Instance().Close(std::exchange(_menuRuntimeID, 0));
  }
}

void BuildingTileView::TryRemoveTimebar() {
  if (_timerbarRuntimeID != 0) {
    UIManager::Instance().Close(std::exchange(_timerbarRuntimeID, 0));
  }
}

void BuildingTileView::TryAddHeadIcon() {
  // Removing first means that DoAddHeadIcon may simply return when it has nothing to show.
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
  // A plate that is there only gets the new row. While one is still loading, GetCityLevelBoard
  // gives null and the code goes on to Load, which ignores the repeated request.
  if (CityLevelBoard* board = GetCityLevelBoard()) {
    board->SetData(TileData());
    return;
  }
  const RuralSlotTypeConfigCell* type = SlotType();
  if (type == nullptr || type->CityBanner.empty()) {
    return;
  }
  const auto onLoaded = [this](engine::SceneObject& board) {
    board.Place().SetLocalPosition(GetPosition());
    if (auto* plate = board.Get<CityLevelBoard>()) {
      // The row is read on arrival, not when the load began, so changes made in between are shown.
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
  // A building under construction is neither idle nor working: with job_id 5 and task_job_id 0,
  // both this and IsWorkingState are false.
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
  const bool canMove = FindChild("mesh_animation") != nullptr;
  ShowChild("mesh_animation", true);
  // A template without a moving model keeps its still one, so a building at work does not vanish.
  ShowChild("mesh", !canMove);
}

void BuildingTileView::ShowStaticMesh() {
  ShowChild("mesh", true);
  ShowChild("mesh_animation", false);
}

void BuildingTileView::OnClick(engine::SceneObject&) {
  const auto row = TileData();
  if (!row) {
    return;
  }
  // A locked building takes the tap for unlocking and never reaches the menu or the job checks
  // below.
  if (row->IsLocked()) {
    ClickLocked(*row);
    return;
  }
  BuildingsModule& buildings = ModuleRefer::BuildingsModule();
  if (buildings.IsBuildingSending(SlotId())) {
    return;
  }
  // When the job can be finished for free, the tap does that at once and no menu opens.
  if (ModuleRefer::JobModule().CanFreeSpeedup(row->job_id)) {
    buildings.SendSpeedUpFree(row->job_id, {});
  } else {
    OpenCircleMenu();
  }
}

void BuildingTileView::ClickLocked(const CityTileDatabaseCell& row) const {
  if (row.CanUnlock()) {
    ModuleRefer::CityModule().SendBuildingUnlock(SlotId());
  } else {
    // The row cannot be unlocked yet, so the player is told the stronghold level that this slot
    // needs.
    const int32_t level = ConfigRefer::PresetsConfig().GetBuildingUnlockLevel(SlotId());
    Toast("id_stronghold_level_unlock", "1", level);
  }
}

void BuildingTileView::OpenCircleMenu() {
  const auto creator = CircleMenuFactory::Instance().GetCircleMenuCreator(_tile);
  const auto parameter = std::make_shared<CityTouchCircleParameter>();
  parameter->mountPoint = AttachPlace()->Position();
  parameter->buttonDataList = creator->GetMenuButtons();
  parameter->title = creator->GetTitle();
  _menuRuntimeID = TouchCircleUtils::OpenCityTouchCircle(parameter);
  // CloseOutdatedMenu compares against this id, so it must be stored whenever a menu is opened.
  _menuJobId = GetJobId();
  TileViewHelper::PlayClickSound(BuildingType());
}

void BuildingTileView::OnCityBuildingComplete(bool success, const BaseServiceResponse& response) {
  // The message may concern another slot, so each building checks that it is the one meant.
  if (success && IsAbout(response, SlotId())) {
    // While a new player watches his first battle, the server learns what he has built, and he has seen that.
    if (!GameFacade::Instance().GameStateMachine().IsIn<BattleState>()) {
      SoundManager::Instance().Create(PrefabPathConstant::SFX_BUILDING_COMPLETE, nullptr);
      HandleBuildingComplete();
    }
    // This stands outside the battle check: the sound and effect are left out during the battle,
    // but the scaffolding goes in either case.
    TryRemoveConstructionAnimation();
  }
}

void BuildingTileView::PlayBuildingCompleteVfx() {
  CreateEffect(_helper, PrefabPathConstant::VFX_SCENE_BUILD_LEVEUP, SceneRefer::CityScene()->BuildingsRoot,
               nullptr);
}

void BuildingTileView::OnBuildingUnlock(bool success, const BaseServiceResponse& response) {
  if (success && IsAbout(response, SlotId())) {
    HandleBuildingUnlock();
  }
}

void BuildingTileView::HandleBuildingUnlock() {
  Toast("toast_building_unlocked_success");
  // This resets the stored status to None as well, so the next TryAddLockStatus judges the row
  // anew.
  TryRemoveLockStatus();
  PlayBuildingUnlockVfx();
}

void BuildingTileView::PlayBuildingUnlockVfx() {
  CreateEffect(
      _helper, PrefabPathConstant::VFX_SCENE_BUILD_UNLOCK_3, SceneRefer::CityScene()->CitySlotGroupsRoot,
      [this](engine::SceneObject& effect) {
        SoundManager::Instance().Create(PrefabPathConstant::SFX_CITY_BUILDING_UNLOCK, nullptr);
        // The row is looked up again when the effect arrives, as it may have gone by then. A
        // stronghold gets the effect at 1.5 times the size, anything else at 1.
        effect.Place().SetLocalScale(engine::Vector3(TileData() && TileData()->IsStrongHold() ? 1.5f : 1.0f));
      });
}

void BuildingTileView::OfferTutorial(const char* sequence, const char* button) const {
  const auto* row = ConfigRefer::CircleMenuButtonConfig().Find(button);
  NewbieModule& newbie = ModuleRefer::NewbieModule();
  // The tutorial waits until the building is unlocked and has no job of its own. The unlock check
  // comes first because it guarantees the row that is read next.
  if (IsBuildingUnlock() && TileData()->job_id == 0 && row && row->IsFeatureOpen() && newbie.ShouldOpen()) {
    newbie.Begin(sequence);
  }
}
