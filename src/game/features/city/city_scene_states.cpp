// Loading, showing, running, hiding and throwing away of the city.
#include "game/features/city/city_scene_states.h"

#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/mediator_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/logging/log_exception.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/battle/actor_type_data.h"
#include "game/features/beast/beast_module.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_mediator.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_resident.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_terrain.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/residents/city_intelligence.h"
#include "game/features/city/residents/city_parade.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/gifts/level_gift_module.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/restart_dialogs.h"
#include "util/platform/performance_utils.h"
#include "util/scene/scene_behaviours.h"

using CityConstant::CityLoad;
using CityUtils::CityPool;

namespace {

// Takes the city through its life as a chain of states that work on the shared scene object.
// CityAwakeState loads the root, hangs the parts below it and collects a bit for each required
// one; when all bits are in, its Tick moves on. CityEnableState builds and shows tiles and areas,
// and CityUpdateState listens while the player is there. CityDisableState hides the city and goes
// to CityIdleState, either directly for a kept city or by way of CityDestoryState, which empties
// the scene's references. A kept city comes back in at CityEnableState.
constexpr int MostAttempts = 3;  // for what the city can't do without

}  // namespace

/// One template of the city.
struct CityScene::CityAwakeState::Part {
  const char* prefab;
  CityLoad bit;     // None: the city does without it
  bool keepsWorld;  // its placement in the scene, or the one relative to the city's root
  // Files the loaded object in the scene. Null for parts that the scene keeps no reference to and
  // that just hang below the root. A plain function pointer, so the lambdas in the table can't
  // capture anything.
  void (*take)(CityScene& scene, engine::SceneObject& object);
};

const std::vector<CityScene::CityAwakeState::Part>& CityScene::CityAwakeState::Parts() {
  using Object = engine::SceneObject;
  // Built once and never changed: the load callbacks keep references to single entries, which must
  // stay valid until the last template arrives.
  static const std::vector<Part> parts = {
      {PrefabPathConstant::CITY_TERRAIN, CityLoad::Terrain, true,
       [](CityScene& scene, Object& object) {
         scene.TerrainRoot = &object;
         // The terrain object is made by the scene beforehand, so it can be set as receiver as
         // soon as the template is there.
         InteractiveTrigger::SetReceiver(&object, *scene.CityTerrain());
       }},
      {PrefabPathConstant::CITY_TILES, CityLoad::Tiles, true,
       [](CityScene& scene, Object& object) { scene.TilesRoot = &object; }},
      {PrefabPathConstant::CITY_BUILDINGS, CityLoad::Buildings, true,
       [](CityScene& scene, Object& object) { scene.BuildingsRoot = &object; }},
      {PrefabPathConstant::CITY_PARADE, CityLoad::Parade, true,
       [](CityScene& scene, Object& object) { scene.CityParade = object.GetInChildren<::CityParade>(true); }},
      {"city_expedition", CityLoad::None, false,
       [](CityScene& scene, Object& object) { scene.CityPveRoot = &object; }},
      {"city_hero_building", CityLoad::None, false,
       [](CityScene& scene, Object& object) {
         scene.HeroBuilding = object.GetInChildren<ICityResident>(true);
       }},
      {"city_hero_mine", CityLoad::None, false, nullptr},
      {PrefabPathConstant::CITY_UNLOCK, CityLoad::SlotGroups, true,
       [](CityScene& scene, Object& object) { scene.CitySlotGroupsRoot = &object; }},
      {PrefabPathConstant::CITY_INTELLIGENCE, CityLoad::Intelligence, true,
       [](CityScene& scene, Object& object) {
         scene.CityIntelligence = object.GetInChildren<::CityIntelligence>(true);
       }},
      {PrefabPathConstant::CITY_SOLDIERS, CityLoad::None, true, nullptr},
      {"city_helper", CityLoad::None, true, nullptr},
      {PrefabPathConstant::CITY_DINO_WALK, CityLoad::None, true,
       [](CityScene& scene, Object& object) {
         scene.DinoWalk = object.GetInChildren<ICityResident>(true);
         scene.ShowDinoWalk();  // the city doesn't wait for it, and may be on show already
       }},
      {"city_dungeon_entry", CityLoad::None, true,
       [](CityScene& scene, Object& object) {
         scene.DungeonEntry = object.GetInChildren<ICityResident>(true);
       }},
      {"city_dugout", CityLoad::None, false, nullptr},
  };
  return parts;
}

void CityScene::CityAwakeState::Enter() {
  MapRoutes();
  _cityLoadingStatus = CityLoad::None;
  // Marks answers of an earlier load as outdated. It must be raised before Load, which remembers
  // the number: raised afterwards, it would make the new load throw away its own root.
  ++_loadCount;
  _scene.Mediator = std::make_shared<CityMediator>();
  // The root is loaded alone, because the other parts are hung below it.
  Load(PrefabPathConstant::CITY_ROOT, true, [this](engine::SceneObject& root) { OnRootLoaded(root); });
}

/// Tells the pools where the templates of soldiers, buildings and slots lie.
void CityScene::CityAwakeState::MapRoutes() {
  GameObjectPool& marchPool = GameObjectPoolManager::Instance().GetPool(PoolUsage::MARCH);
  for (const ActorData& actor : ActorTypeData::Instance().GetAllData()) {
    marchPool.AddRouteMapping(actor.prefab, ActorResourceUtils::GetActorPath(actor.prefab));
  }
  GameObjectPool& pool = CityPool();
  for (const BuildingsConfigCell* building : ConfigRefer::BuildingsConfig().Rows()) {
    // The pool is asked by bare prefab name; the mapping puts the folder path in front of it.
    pool.AddRouteMapping(building->PrefabName(), CityConstant::BUILDING_PATH + building->PrefabName());
  }
  pool.AddRouteMapping(PrefabPathConstant::CITYBUILDING_PRELOAD,
                       std::string(CityConstant::BUILDING_PATH) + PrefabPathConstant::CITYBUILDING_PRELOAD);
  for (const RuralSlotTypeConfigCell* type : ConfigRefer::RuralSlotTypeConfig().Rows()) {
    pool.AddRouteMapping(type->CityBanner, CityConstant::UI_PATH + type->CityBanner);
  }
  for (const RuralSlotConfigCell* slot : ConfigRefer::RuralSlotConfig().Rows()) {
    // Slots whose type has no config row are left out. Slots of the same type just repeat the same
    // mapping.
    if (const RuralSlotTypeConfigCell* type = slot->SlotType2Cell()) {
      pool.AddRouteMapping(type->Id, CityConstant::TILE_PATH + type->Id);
    }
  }
}

void CityScene::CityAwakeState::Load(const char* prefab, bool isRequired,
                                     Delegate<void(engine::SceneObject&)> onLoaded, int attempt) {
  // The load number is copied at the time of asking, so the answer can be compared with the number
  // that holds when it comes.
  const auto finish = [=, this, load = _loadCount](engine::SceneObject* object) {
    // Required templates count only while the city is loading. An optional one may come later,
    // when the city is already shown or kept, as long as the root is there to hang it on.
    const bool isCityThere = _stateMachine->IsIn<CityAwakeState>() || (!isRequired && _scene.CityRoot);
    // This test stands before the retry, so a load that was given up neither tries again nor asks
    // for a restart. What it brought is destroyed, as nobody else holds it.
    if (load != _loadCount || !isCityThere) {
      GameObjectCreateHelper::DestoryGameObject(object);
    } else if (object != nullptr) {
      onLoaded(*object);
    } else if (isRequired && attempt < MostAttempts) {
      Load(prefab, isRequired, onLoaded, attempt + 1);
    } else if (isRequired) {
      NLogger::Error("[CityAwakeState]{0} can't be loaded", prefab);
      Utils::RestartForDamagedFiles(LogException::ERROR_EXCEPTION_BUNDLE_ERROR,
                                    std::string("city template ") + prefab);
    }
  };
  _helper.CreateGameObject(prefab, Delegate<void(engine::SceneObject*)>::While(this, finish));
}

void CityScene::CityAwakeState::OnRootLoaded(engine::SceneObject& root) {
  // Set before the parts are asked for, because taking a part needs the root as its parent.
  _scene.CityRoot = &root;
  for (const Part& part : Parts()) {
    // Compared as text, since comparing two char pointers would compare addresses. The part is
    // optional, so leaving it out on a device with little memory doesn't hold up the loading.
    if (part.prefab == std::string_view(PrefabPathConstant::CITY_DINO_WALK) &&
        PerformanceUtils::IsLowMemoryDevice()) {
      continue;
    }
    // A part with a bit is required; one without may fail or come late.
    Load(part.prefab, part.bit != CityLoad::None,
         [this, &part](engine::SceneObject& object) { OnPartLoaded(part, object); });
  }
}

void CityScene::CityAwakeState::OnPartLoaded(const Part& part, engine::SceneObject& object) {
  // Parented first, so that the take function finds the object already in its place in the city.
  object.Place().SetParent(&_scene.CityRoot->Place(), part.keepsWorld);
  if (part.take != nullptr) {
    part.take(_scene, object);
  }
  // The bit comes last: once it is set, Tick may move on to states that use the references filled
  // by the take function.
  _cityLoadingStatus |= part.bit;
}

void CityScene::CityAwakeState::Tick(float) {
  // The change of state waits for a tick instead of happening inside a load callback. Optional
  // parts have no share in the comparison.
  if (_cityLoadingStatus == CityLoad::Finish) {
    _stateMachine->ChangeState<CityEnableState>();
  }
}

void CityScene::CityEnableState::Enter() {
  // Runs after a full load and also on the return to a kept city, so the steps below have to cope
  // with tiles, areas and a pterosaur that exist already. The root is made active before anything
  // on it is shown.
  InitCity();
  InitCityTiles();
  InitUnlockGroups();
  _scene.UpdateParadeGround();
  LoadPterosaur();
  _stateMachine->ChangeState<CityUpdateState>();
}

void CityScene::CityEnableState::InitCity() {
  _scene.CityRoot->SetActive(true);
  // Switched on separately because hiding the city switches it off separately from the root.
  _scene.CitySlotGroupsRoot->SetActive(true);
  _scene.CityTerrain()->Show();

  // The template is required, but it may hold no such component, so the reference is tested.
  if (_scene.CityIntelligence) {
    _scene.CityIntelligence->Show();
  }
  _scene.ShowDinoWalk();
  // A kept city registers the same mediator again, as hiding the city removed it.
  MediatorManager::Instance().RegisterMediator(_scene.Mediator);
  ModuleRefer::CityModule();  // it listens from now on
  LightmapLoad::LoadLightmap(_scene.CityRoot->GetAllInChildren<LightmapSave>());
}

void CityScene::CityEnableState::InitCityTiles() {
  // The slots with these Ids get no tile from this loop. TakeTile doesn't know the list, so a
  // direct call can still make one.
  static const std::set<std::string, std::less<>> reserved = {"1021", "1022", "1023", "1024",
                                                              "1025", "1026", "1027", "1028"};
  for (const RuralSlotConfigCell* slot : ConfigRefer::RuralSlotConfig().Rows()) {
    if (reserved.contains(slot->Id)) {
      continue;
    }
    // Null for a slot without a place in the template; the loop goes on with the next.
    if (const auto tile = _scene.TakeTile(slot->InternalId)) {
      if (CityUtils::IsAreaOpen(slot->SlotGroup)) {
        tile->Show();
      } else {
        tile->Hide();
      }
    }
  }
}

void CityScene::CityEnableState::InitUnlockGroups() {
  for (const RuralSlotGroupConfigCell* area : ConfigRefer::RuralSlotGroupConfig().Rows()) {
    // The child carries the plain Id of the area, while tiles have a prefix. An area without a
    // child is skipped without a log line.
    engine::Transform* place = _scene.CitySlotGroupsRoot->Place().Find(area->Id);
    if (place == nullptr) {
      continue;
    }
    // Reached only with a place found, so the map never gets a null entry from here; hiding and
    // destroying call each group without a test. On a return to a kept city the group is there and
    // is used again.
    std::shared_ptr<CitySlotGroup>& group = _scene.CitySlotGroupsDict[area->InternalId];
    if (!group) {
      group = std::make_shared<CitySlotGroup>(place->Object());
    }
    group->SetData(area);
    // The reverse of the tiles: what stands for the locked area disappears when the area is open,
    // and the tiles in it appear.
    if (CityUtils::IsAreaOpen(area->InternalId)) {
      group->Hide();
    } else {
      group->Show();
    }
  }
}

void CityScene::CityEnableState::LoadPterosaur() {
  // Still there in a kept city, so it only needs to be shown.
  if (_scene.CityPterosaur) {
    _scene.CityPterosaur->Show();
  } else {
    _cityPterosaurHelper.CancelAllCreate();  // of an earlier visit
    _cityPterosaurHelper.CreateGameObject("city_pterosaur", To<&CityEnableState::OnPterosaurLoaded>(this));
  }
}

void CityScene::CityEnableState::OnPterosaurLoaded(engine::SceneObject* pterosaur) {
  // The city doesn't wait for it and may have been thrown away in the meantime.
  if (pterosaur == nullptr || !_scene.CityRoot) {
    GameObjectCreateHelper::DestoryGameObject(pterosaur);
    return;
  }
  try {
    pterosaur->Place().SetParent(&_scene.CityRoot->Place());
    _scene.CityPterosaur = pterosaur->GetInChildren<ICityResident>(true);
    // Runs once for each loaded pterosaur, before its first Show; later visits only show it.
    _scene.CityPterosaur->Initialize();
    _scene.CityPterosaur->Show();
  } catch (const std::exception& problem) {
    NLogger::Error("[CityEnableState]city_pterosaur: {0}", problem.what());
    GameObjectCreateHelper::DestoryGameObject(pterosaur);
  }
}

void CityScene::CityUpdateState::Enter() {
  _scene.Mediator->AddListeners();
  // Nobody listened before the line above, so a fire that began earlier has to be looked up here.
  _scene.Mediator->UpdateCityFire();
  ModuleRefer::LevelGiftModule().CheckLevelGiftPackage();
  ModuleRefer::PlayerModule().CheckLordLevelup();
  ModuleRefer::BeastModule().CheckBeastLevelup();
  // The main camera is known only by its interface; one of another type is left as it is.
  if (::CityCamera* camera = dynamic_cast<::CityCamera*>(_scene.MainCamera())) {
    camera->SetInteractiveState(true);
  }
  // Raised last, when the listeners are in place and the camera takes input.
  RaiseEvent(EventConstant::CITY_SCENE_UPDATE);
}

void CityScene::CityUpdateState::Tick(float) {
  ModuleRefer::SettingModule().HandleNotificationFocus();
}

void CityScene::CityUpdateState::Exit() {
  // The counterpart of AddListeners in Enter. Without it a kept city would listen twice after the
  // next visit.
  _scene.Mediator->RemoveListeners();
}

void CityScene::CityDisableState::Enter() {
  // Leaving is possible from a half loaded city as well, so the mediator, the residents and the
  // roots are tested, and the maps may be empty.
  if (_scene.Mediator) {
    MediatorManager::Instance().RemoveMediator(_scene.Mediator->Name());
  }
  for (const auto& [slot, tile] : _scene.CityTilesDict) {
    tile->Hide();
  }
  for (const auto& [area, group] : _scene.CitySlotGroupsDict) {
    group->Hide();
  }
  // The hero building and the dungeon entry are not in this list; they hang below the root and
  // disappear when it is switched off.
  for (IDisplayable* resident :
       std::initializer_list<IDisplayable*>{_scene.CityParade.Get(), _scene.CityIntelligence.Get(),
                                            _scene.DinoWalk.Get(), _scene.CityPterosaur.Get()}) {
    if (resident) {
      resident->Hide();
    }
  }
  for (const Ref<engine::SceneObject>& root : {_scene.CityRoot, _scene.CitySlotGroupsRoot}) {
    if (root) {
      root->SetActive(false);
    }
  }
  UIManager::Instance().CloseAll(UIMediatorType::SceneUI);
  // The choice was made when the city was left: kept objects stay as they are, hidden, until the
  // next visit.
  if (_isSoft) {
    _stateMachine->ChangeState<CityIdleState>();
  } else {
    _stateMachine->ChangeState<CityDestoryState>();
  }
}

void CityScene::CityDestoryState::Enter() {
  // The pool's cache is cleared only after this, when the tiles and areas have been released.
  DestroyCity();
  _stateMachine->ChangeState<CityIdleState>();
  CityPool().ClearCache();
}

void CityScene::CityDestoryState::DestroyCity() {
  // Residents are released while their objects still exist; the roots they hang on are destroyed
  // at the end.
  for (IObject* resident : std::initializer_list<IObject*>{
           _scene.CityIntelligence.Get(), _scene.CityPterosaur.Get(), _scene.DungeonEntry.Get()}) {
    if (resident) {
      resident->Release();
    }
  }
  _scene.CityParade = nullptr;
  _scene.CityIntelligence = nullptr;
  _scene.CityPterosaur = _scene.DungeonEntry = nullptr;
  // The exchange empties the scene's map before the first tile is released, so code called by
  // Release finds no tile that is half gone. The old map lives until the loop ends.
  for (const auto& [slot, tile] : std::exchange(_scene.CityTilesDict, {})) {
    tile->Release();
  }
  for (const auto& [area, group] : std::exchange(_scene.CitySlotGroupsDict, {})) {
    group->Release();
  }
  // Pointers to the references, so that each can be cleared as well as its object destroyed. With
  // the root cleared the scene is no longer ready, and an optional template that arrives now is
  // destroyed by Load instead of being taken.
  for (Ref<engine::SceneObject>* root : {&_scene.TerrainRoot, &_scene.CityRoot, &_scene.CitySlotGroupsRoot,
                                         &_scene.TilesRoot, &_scene.BuildingsRoot, &_scene.VfxFireRoot}) {
    GameObjectCreateHelper::DestoryGameObject(root->Get());
    *root = nullptr;
  }
}
