// Small shared pieces of the city.
#include "game/features/city/city_utils.h"

#include <set>

#include "data/config/buildings.h"
#include "data/config/next_building.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "engine/ui/canvas.h"
#include "framework/assets/game_object_pool.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/window_parameters.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/call_init_module.h"

namespace {

// Opens and closes the windows around the city, and answers common questions about it from the
// player's record, the jobs and the config. SetupHuds collects the runtime ids of its windows in
// this set, and ShutdownHuds closes just those and leaves the set empty. The questions keep no
// answers: each call reads the modules again.
std::set<int> _hudSet;  // runtime ids of the windows around the city

engine::SceneObject* SceneUIRoot() {
  engine::Transform* root = UIManager::Instance().GetRootForType(UIMediatorType::SceneUI);
  return root ? &root->Object() : nullptr;
}

}  // namespace

void CityUtils::SetupHuds() {
  const std::pair<const char*, UIManager::Parameter> windows[] = {
      {UINameConstant::HudPlayerInfoMediator, nullptr},
      {UINameConstant::HudResourceBarMediator, nullptr},
      {UINameConstant::HudUpperLeftCityMediator, nullptr},
      {UINameConstant::HudLowerRightInnerMediator, nullptr},
      {UINameConstant::HudLowerRightMediator, AsParameter(HudLowerRightParameter{.isCity = true})},
      {UINameConstant::HudMiniChatMediator, nullptr},
      {UINameConstant::HudQuestChapterMediator, nullptr},
      {UINameConstant::HudActivitiesMediator, nullptr},
      {UINameConstant::HudIdleQueueMediator, nullptr},
      {UINameConstant::HudTimeLimitedBuffMediator, nullptr},
  };
  for (const auto& [name, parameter] : windows) {
    _hudSet.insert(UIManager::Instance().Open(name, parameter));
  }
  if (engine::SceneObject* root = SceneUIRoot()) {  // windows that stand in the scene draw into this one
    auto& canvas = root->GetOrAdd<engine::Canvas>();
    canvas.pixelPerfect = false;
    canvas.SetOverrideSorting(true);
    root->GetOrAdd<engine::TouchRaycaster>();
  }
}

void CityUtils::ShutdownHuds() {
  // The set is emptied before the first window closes, so a second call, even one made while
  // closing, finds no ids left.
  for (const int runtimeId : std::exchange(_hudSet, {})) {
    UIManager::Instance().Close(runtimeId);
  }
  if (engine::SceneObject* root = SceneUIRoot()) {
    // At once: the city may be entered again in this frame, and must not find what is about to go.
    engine::DestroyNow(Ref<engine::Component>(root->Get<engine::TouchRaycaster>()));
    // The canvas goes after the raycaster, the reverse of the order in which SetupHuds adds them.
    engine::DestroyNow(Ref<engine::Component>(root->Get<engine::Canvas>()));
  }
}

void CityUtils::UpdateZOrder(engine::Transform& transform) {
  const engine::Vector3 position = transform.Position();
  // Depth comes from height alone: y = 20 gives z = 1520 and y = -30 gives z = 1470, so the lower
  // object has the smaller z. Calling it twice changes nothing, but an object that has moved up or
  // down needs another call.
  transform.SetPosition({position.x, position.y, position.y + 1500});
}

GameObjectPool& CityUtils::CityPool() {
  return GameObjectPoolManager::Instance().GetPool(PoolUsage::CITY);
}

bool CityUtils::IsPlayerInCity() {
  const CityScene* city = SceneRefer::CityScene();
  return city != nullptr && city->IsCityUpdateState();
}

bool CityUtils::IsCityBurning() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // A fire job id in the record isn't enough: the city burns only while that job has time left.
  // Without a record it doesn't burn.
  return city && ModuleRefer::JobModule().GetJobLeftTime(city->fire_job_id) > 0;
}

CityConstant::SlotGroupStats CityUtils::AreaStatus(int32_t i_slot_group) {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // Without a city record each area gets the raw value 0, so callers needn't test for the record
  // themselves.
  return static_cast<CityConstant::SlotGroupStats>(city ? city->SlotGroupStatus(i_slot_group) : 0);
}

bool CityUtils::CanBuildingUpgrade(const std::shared_ptr<CityTileDatabaseCell>& cell) {
  // A building with a job under way is refused, whatever the job is.
  if (!cell || cell->IsLocked() || cell->job_id > 0) {
    return false;
  }
  // A level without a config row is the top: a building of level 4 looks for level 5, and if there
  // is none, the answer is false before queue and requirements are asked.
  const BuildingsConfigCell* next =
      ConfigRefer::BuildingsConfig().GetBy(cell->i_building_type, cell->level + 1);
  return next && ModuleRefer::JobModule().HasIdleBuildQueue() && NextBuilding::CanBegin(*next);
}

void CityUtils::ReloadCity() {
  ModuleRefer::CallInitModule().CallInit(false, true, nullptr);
}
