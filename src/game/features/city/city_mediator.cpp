// What the city does when the player, or the server, does something.
#include "game/features/city/city_mediator.h"

#include "data/config/rural.h"
#include "data/db/beast_dungeon.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/dungeon.h"
#include "engine/physics/raycast.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "framework/core/visual_effect.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_terrain.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/window_parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/job/job_module.h"
#include "game/features/player/player_module.h"
#include "net/requests/city.h"

void CityMediator::OnRegister() {
  cityCamera = dynamic_cast<CityCamera*>(SceneRefer::CityScene()->MainCamera());
}

void CityMediator::AddListeners() {
  ServiceManager& services = ServiceManager::Instance();
  services.AddResponseCallback(CityBlockUnlockParameter::SERVICE_EVENT_NAME,
                               To<&CityMediator::OnSlotsUnlock>(this));
  services.AddResponseCallback(CityCollectCombinedResourceParameter::SERVICE_EVENT_NAME,
                               To<&CityMediator::OnResourcesCollected>(this));
  services.AddResponseCallback(CityCollectResourceParameter::SERVICE_EVENT_NAME,
                               To<&CityMediator::OnResourcesCollected>(this));
  DBRefer::CityDatabase().OnChanged.Add(To<&CityMediator::OnCityChanged>(this));
  DBRefer::CityExtDatabase().OnChanged.Add(To<&CityMediator::OnCityExtChanged>(this));
  DBRefer::DungeonDatabase().OnChanged.Add(To<&CityMediator::OnDungeonChanged>(this));
  DBRefer::BeastDungeonDatabase().OnChanged.Add(To<&CityMediator::OnBeastDungeonChanged>(this));
  GestureManager::Instance().AddListener(this);
  if (cityCamera) {
    GestureManager::Instance().AddListener(cityCamera.Get());
  }
  EventManager::Instance().AddListener(EventConstant::LYR_RECONNECTED, To<&CityMediator::OnReload>(this));
}

void CityMediator::RemoveListeners() {
  ServiceManager& services = ServiceManager::Instance();
  services.RemoveResponseCallback(CityBlockUnlockParameter::SERVICE_EVENT_NAME,
                                  To<&CityMediator::OnSlotsUnlock>(this));
  services.RemoveResponseCallback(CityCollectCombinedResourceParameter::SERVICE_EVENT_NAME,
                                  To<&CityMediator::OnResourcesCollected>(this));
  services.RemoveResponseCallback(CityCollectResourceParameter::SERVICE_EVENT_NAME,
                                  To<&CityMediator::OnResourcesCollected>(this));
  DBRefer::CityDatabase().OnChanged.Remove(To<&CityMediator::OnCityChanged>(this));
  DBRefer::CityExtDatabase().OnChanged.Remove(To<&CityMediator::OnCityExtChanged>(this));
  DBRefer::DungeonDatabase().OnChanged.Remove(To<&CityMediator::OnDungeonChanged>(this));
  DBRefer::BeastDungeonDatabase().OnChanged.Remove(To<&CityMediator::OnBeastDungeonChanged>(this));
  GestureManager::Instance().RemoveListener(this);
  GestureManager::Instance().RemoveListener(cityCamera.Get());
  EventManager::Instance().RemoveListener(EventConstant::LYR_RECONNECTED, To<&CityMediator::OnReload>(this));
}

void CityMediator::OnClick(const TapGesture& tap) {
  const CityScene& city = *SceneRefer::CityScene();
  const engine::Camera* camera = city.EngineCamera();
  const engine::Rect screen(0, 0, engine::Screen::Width(), engine::Screen::Height());
  if (!screen.Contains(engine::Vector2(tap.position)) || camera == nullptr || !cityCamera) {
    return;
  }
  const auto hit = engine::Raycast(camera->ScreenRay(engine::Vector2(tap.position)));
  if (!hit || hit->collider->Object().Get<CityTerrainMarker>() == nullptr) {
    return;
  }
  const engine::Vector3 place = cityCamera->GetWorldHitPoint(tap.position);
  const auto onCreated = [place](bool success, IVisualEffect* effect) {
    if (success && effect != nullptr) {
      effect->AttachedObject()->Place().SetLocalPosition(place);
      effect->AttachedObject()->Place().SetLocalScale(engine::Vector3(1));
    }
  };
  VisualEffectManager::Instance().Create("vfx_scene_click_01", PoolUsage::CITY, &city.CityRoot->Place(),
                                         onCreated, true);
}

void CityMediator::UpdateCityFire() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  const JobModule& jobs = ModuleRefer::JobModule();
  const bool isBurning =
      city && jobs.GetUserJob(city->fire_job_id) && jobs.GetJobLeftTime(city->fire_job_id) > 0;
  if (isBurning) {
    SceneRefer::CityScene()->ShowCityFire();
  } else {
    SceneRefer::CityScene()->HideCityFire();
  }
}

void CityMediator::UpdateDungeonEntry() {
  SceneRefer::CityScene()->UpdateDungeonEntryVfx();
}

void CityMediator::OnResourcesCollected(bool ret, const BaseServiceResponse& response) {
  if (!ret || !response.payload.IsObject()) {
    return;
  }
  const auto parameter = std::make_shared<HudItemCollectionMediator::Parameter>();
  for (const Json::Member& amount : response.payload.Members()) {
    parameter->allResources[Json(amount.Key()).AsInt()] = amount.value.AsLong();
  }
  UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, parameter);
}

void CityMediator::OnSlotsUnlock(bool ret, const BaseServiceResponse& response) {
  if (!ret) {
    return;
  }
  const Json& answer = response.payload;
  if (answer["success"].AsBool() && answer.Has("i_slot_group")) {
    const int32_t area = answer["i_slot_group"].AsInt();
    for (const RuralSlotConfigCell* slot : ConfigRefer::RuralSlotConfig().GetSlotsList(area)) {
      AddUnlockedTile(slot->InternalId);
    }
    RemoveLockedSlotGroup(area);
  }
}

void CityMediator::AddUnlockedTile(int32_t i_slot) {
  if (const auto tile = SceneRefer::CityScene()->TakeTile(i_slot)) {
    tile->Show();
  }
}

void CityMediator::RemoveLockedSlotGroup(int32_t i_slot_group) {
  auto& groups = SceneRefer::CityScene()->CitySlotGroupsDict;
  const auto found = groups.find(i_slot_group);
  if (found != groups.end()) {
    found->second->Destory();
    groups.erase(found);
  }
}

void CityMediator::OnReload(const IEvent&) {
  CityUtils::ReloadCity();
}
