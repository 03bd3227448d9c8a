// A small city: two streets that are open, a wood that isn't, and a player.
#pragma once

#include "base/json.h"
#include "data/config/config_refer.h"
#include "data/db/db_refer.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/mediator_manager.h"
#include "framework/core/module_manager.h"
#include "framework/core/scene_manager.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/player/player_module.h"
#include "support/asset_world.h"

// Builds a whole running game around one small city and takes it down again, so each test starts
// from the same state. The constructor writes tables and templates, starts the managers on top of
// them, registers windows and the scene, and sends the player's first data. Tests then use Enter
// to load the city, Receive to act as the server and Buildings to see the result. The managers are
// shared by the whole process, so two of these worlds must not exist at once.
class CityWorld {
 public:
  static constexpr int64_t player = 7;
  // Rows of the tables.
  static constexpr int streetSlot = 600001, secondSlot = 600002, woodSlot = 600003;
  static constexpr int street = 1000001, wood = 1000002;
  // These numbers repeat the InternalId values in WriteTables and in the received data; change
  // them together.
  static constexpr int houseLevel1 = 500001, houseLevel2 = 500002, wallsLevel1 = 500003;

  CityWorld() {
    WriteTables();
    WriteTemplates();
    // The files have to be written before this, since the managers below read their tables and
    // paths from the started world.
    world.Start();
    ConfigManager::Instance().Initialize(nullptr);
    DatabaseManager::Instance().Initialize(nullptr);
    DatabaseRegister::RegisterAllDatabase();
    ModuleManager::Instance().Initialize(nullptr);
    CreateUIRoot();
    UIManager::Instance().Initialize(nullptr);
    // Windows are opened by name, so each one in the catalogue must be registered before a test
    // can open its menu.
    for (const ClassDescription* window : WindowCatalogue::AllWindows()) {
      UIManager::Instance().RegisterUI(window->Property());
    }
    // Comes before the first data, because rows are told apart by player and only those of player
    // 7 are this city's.
    ModuleRefer::PlayerModule().SetUid(player);
    const auto scenes = std::make_shared<SceneManagerConfig>();
    scenes->Scenes = {std::make_shared<CityScene>()};
    SceneManager::Instance().Initialize(scenes);
    // The street's block is 200 and the wood's is 0, and only slot 600001 carries a building. This
    // is the starting point that the tests count on.
    Receive(R"({"set": {
      "city": [{"uid": 7, "kid": 1, "level": 3}],
      "city_ext": [{"uid": 7, "block_info": {"1000001": 200, "1000002": 0}}],
      "city_tile": [{"uid": 7, "i_slot": 600001, "i_building_type": 800001, "i_building": 500001, "level": 1}]}})");
  }

  // Takes things down roughly from the top: the scene first, while the UI, modules, pools and data
  // it uses are still there, then the UI, and the tables after the data. The world member goes
  // last, when this body is done.
  ~CityWorld() {
    SceneManager::Instance().Reset();
    SceneManager::Instance().Release();
    SceneManager::DestroyInstance();
    UIManager::Instance().Release();
    UIManager::DestroyInstance();
    engine::DestroyNow(engine::FindByTag("UIRoot"));
    MediatorManager::Instance().Release();
    ModuleManager::Instance().Release();
    GameObjectPoolManager::Instance().Release();
    GameObjectPoolManager::DestroyInstance();
    DBRefer::Reset();
    DatabaseManager::Instance().Release();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
    EventManager::DestroyInstance();
    ServiceManager::DestroyInstance();
  }

  void Receive(const std::string& block) {
    // Each block gets a later time than the one before, beginning with 1001, so that none looks
    // older than what is already stored.
    DatabaseManager::Instance().ReceiveData(Json::Parse(block), ++_time);
  }
  CityScene& Scene() { return *SceneManager::Instance().GetScene<CityScene>(); }
  void Enter() {
    SceneManager::Instance().EnterScene<CityScene>();
    // Loading goes on over several frames; 30 are enough for this small city.
    world.Frames(30);
  }
  /// What stands below the root for buildings, by name.
  std::vector<std::string> Buildings() {
    std::vector<std::string> names;
    for (const auto& building : Scene().BuildingsRoot->Place().Children()) {
      // Skips objects that are switched off, so a hidden building does not count as standing
      // there.
      if (building->ActiveSelf()) {
        names.push_back(building->Name());
      }
    }
    return names;
  }

  AssetWorld world;

 private:
  void WriteTables() {
    world.AddPackageFile("Config/rural_slot_type.json", R"([{"InternalId": 7400001, "Id": "slot_street"}])");
    // Both areas are in one unlock group; the street has priority 1 and comes before the wood with
    // 2.
    world.AddPackageFile("Config/rural_slot_group.json", R"([
      {"InternalId": 1000001, "Id": "street", "UnlockGroup": 1, "UnlockPriority": 1, "LevelReq": 1},
      {"InternalId": 1000002, "Id": "wood", "UnlockGroup": 1, "UnlockPriority": 2, "UnlockType": 1, "LevelReq": 1}])");
    // Each Id is the end of a name in city_tiles: slot "a" stands at tile_a. The last slot has the
    // reserved Id 1021.
    world.AddPackageFile("Config/rural_slot.json", R"([
      {"InternalId": 600001, "Id": "a", "SlotType": 7400001, "SlotGroup": 1000001},
      {"InternalId": 600002, "Id": "b", "SlotType": 7400001, "SlotGroup": 1000001},
      {"InternalId": 600003, "Id": "c", "SlotType": 7400001, "SlotGroup": 1000002},
      {"InternalId": 600004, "Id": "1021", "SlotType": 7400001, "SlotGroup": 1000001}])");
    world.AddPackageFile("Config/building_type.json", R"([
      {"InternalId": 800001, "Id": "house", "MaxLevel": 2}, {"InternalId": 800002, "Id": "walls"}])");
    // A template's name is made of the type's Id and the LevelDisplay: house2 gives
    // citybuilding_house_big, while house1 has no ending and gives citybuilding_house.
    world.AddPackageFile("Config/buildings.json", R"([
      {"InternalId": 500001, "Id": "house1", "Type": 800001, "Level": 1},
      {"InternalId": 500002, "Id": "house2", "Type": 800001, "Level": 2, "LevelDisplay": "_big"},
      {"InternalId": 500003, "Id": "walls1", "Type": 800002, "Level": 1}])");
    world.AddPackageFile("Config/circle_menu_button.json", R"([
      {"InternalId": 2200001, "Id": "city_building_information", "Image": "i", "Name": "Info", "Priority": 2},
      {"InternalId": 2200002, "Id": "city_building_upgrade", "Image": "u", "Name": "Upgrade", "Priority": 1}])");
    // These tables have no rows that matter here, but they exist as valid empty lists.
    for (const char* empty : {"phone_type", "presets", "game_configs", "function_open", "itemlist",
                              "shop_main", "resource_main", "benefits"}) {
      world.AddPackageFile(std::string("Config/") + empty + ".json", "[]");
    }
  }

  void WriteTemplates() {
    Json paths = Json::Object();
    // Writes a template and notes its path under the same name. The rest is pasted in behind the
    // name, so it has to begin with a comma: add("city_terrain") writes just {"name":
    // "city_terrain"}.
    const auto add = [&](const std::string& name, const std::string& rest = "") {
      world.AddResource(name + ".prefab", "{\"name\": \"" + name + "\"" + rest + "}");
      paths.Set(name, name);
    };
    // The field "camera" names the child below. That camera stands at z = -10 and sees 5000 far,
    // enough for a house at depth 1502.
    add("city_root",
        R"(, "components": [{"type": "CityCamera", "fields": {"camera": "camera"}}], "children": [
      {"name": "camera", "transform": {"position": [0, 0, -10]}, "components": [{"type": "Camera", "fields": {"far": 5000}}]}])");
    add("city_terrain");
    // Only tile_a has a position of its own, and this is where the tests expect the house and tap
    // on it.
    add("city_tiles",
        R"(, "children": [{"name": "tile_a", "transform": {"position": [1, 2, 0]}}, {"name": "tile_b"},
                                        {"name": "tile_c"}, {"name": "tile_1021"}])");
    // The children carry the Ids of the slot groups, which is how an area finds its place.
    add("city_unlock", R"(, "children": [{"name": "street"}, {"name": "wood"}])");
    for (const char* name : {"city_buildings", "city_parade", "city_intelligence"}) {
      add(name);
    }
    for (const char* name :
         {"slot_street", "citybuilding_house", "citybuilding_house_big", "citybuilding_walls",
          "tree_unlock_wood", "cloud_lock_wood", "cloud_unlock_wood"}) {
      // The collider and the trigger let a tap hit these objects.
      add(name, R"(, "components": [{"type": "BoxCollider"}, {"type": "InteractiveTrigger"}])");
    }
    paths.Set("ui_loading_progress", "UI/ui_loading_progress");
    // Comes last, when all the names have been collected.
    world.AddResource("ResourcesPath.json", paths.Write());
  }

  // Time of the last block received; it only grows.
  int64_t _time = 1000;
};
