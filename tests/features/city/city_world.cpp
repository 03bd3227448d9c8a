// The tables, templates and managers of the small city.
#include "features/city/city_world.h"

#include <algorithm>

#include "data/db/db_refer.h"
#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/mediator_manager.h"
#include "framework/core/server_time.h"
#include "framework/service/config_manager.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/city/views/building_tile_view.h"
#include "game/features/player/player_module.h"
#include "game/ui/scene/touch_circle_window.h"
#include "support/tables_folder.h"
#include "tests/service/service_fixture.h"

namespace {

// Splits at any run of white space. The lists below are joined from several literals, so each
// piece but the last needs its trailing blank, or two names would melt into one.
std::vector<std::string> Words(const std::string& text) {
  std::istringstream words(text);
  return {std::istream_iterator<std::string>(words), {}};
}

// The position in this list gives the type's id through TypeId. A new name goes at the end, since
// one in the middle would shift the ids of the types behind it.
const std::vector<std::string> buildingTypes = Words(
    "house walls stronghold barracks armor_factory forge hospital recycling_centre university "
    "dinosaur_center "
    "dinosaur_hospital parade auction_house embassy watchtower marketplace boat delivery_hall treasury "
    "storehouse "
    "military_tent");

/// In the order of the circle.
const std::vector<std::string> menuButtons = Words(
    "upgrade information switch diamond_speedup item_speedup resource_collect gold_speedup_item "
    "resource_speedup_diamond combine training healing recycling research beast_info beast_box beast_study "
    "beast_military_rank beast_healing npc_store markplace_pension banners city_buff level_gift "
    "reinforce_info "
    "alliance_help wall watchtower trading markplace_item_trading daily_reward daily_login month_card "
    "collect "
    "activity_center reward_centre forge forge_gem treasury");
// Put before the menu names in the table, tried by Press and cut off again by Menu, so tests can
// write the short name.
constexpr std::string_view buttonPrefix = "city_building_";

// Maps the name of a table file to its rows. The rows refer to each other by InternalId: the
// footman's TroopClass 1400001 is the class foot, whose ParentType 1500001 is infantry. An id has
// to be changed in all places at once.
std::map<std::string, std::string> CityTables() {
  Json types, buildings, buttons;
  for (const std::string& type : buildingTypes) {
    types.Add(Json::Object({{"InternalId", CityWorld::TypeId(type)},
                            {"Id", type},
                            {"MaxLevel", 2},
                            {"Transform", type == "house" ? 1 : 0}}));
    // Both levels that MaxLevel allows get a row. LevelDisplay is the ending of the template's
    // name, so level 2 of a house needs citybuilding_house_big from WriteTemplates.
    for (const int level : {1, 2}) {
      buildings.Add(Json::Object({{"InternalId", CityWorld::BuildingId(type, level)},
                                  {"Id", type + std::to_string(level)},
                                  {"Type", CityWorld::TypeId(type)},
                                  {"Level", level},
                                  {"LevelDisplay", level == 2 ? "_big" : ""},
                                  {"CollectMin", 60},
                                  {"SpeedupDiamond", 30}}));
    }
  }
  // Numbers the buttons by the rows already there: the first one gets id 2200001 and priority 1.
  // The order of the calls is thus the order of priority.
  const auto addButton = [&buttons](const std::string& name) {
    const auto number = static_cast<int>(buttons.Size()) + 1;
    buttons.Add(
        Json::Object({{"InternalId", 2200000 + number}, {"Id", name}, {"Name", name}, {"Priority", number}}));
  };
  for (const std::string& name : menuButtons) {
    addButton(std::string(buttonPrefix) + name);
  }
  // Has no prefix, so Press finds it by its plain name and Menu returns it whole.
  addButton("alliance_hospital");
  return {{"building_type", types.Write()},
          {"buildings", buildings.Write()},
          {"circle_menu_button", buttons.Write()},
          {"game_configs",
           R"([{"InternalId": 100001, "Id": "construction_seconds_per_diamond", "Value": "60"}])"},
          {"resource_main", R"([{"InternalId": 1200001, "Id": "resource_gold", "Icon": "sp_gold"}])"},
          {"unit_type",
           R"([{"InternalId": 1500001, "Id": "infantry"}, {"InternalId": 1500002, "Id": "cavalry"}])"},
          {"unit_type_class", R"([{"InternalId": 1400001, "Id": "foot", "ParentType": 1500001},
                                  {"InternalId": 1400002, "Id": "horse", "ParentType": 1500002}])"},
          {"unit_stats", R"([{"InternalId": 401, "Id": "footman", "TroopClass": 1400001},
                             {"InternalId": 402, "Id": "rider", "TroopClass": 1400002}])"},
          {"rural_slot_type",
           R"([{"InternalId": 7400001, "Id": "slot_street", "Prefab": "scaffold", "CityBanner": "board"}])"},
          {"rural_slot_group", R"([
            {"InternalId": 1000001, "Id": "street", "UnlockGroup": 1, "UnlockPriority": 1, "LevelReq": 1},
            {"InternalId": 1000002, "Id": "wood", "UnlockGroup": 1, "UnlockPriority": 2, "UnlockType": 1, "LevelReq": 1},
            {"InternalId": 1000003, "Id": "hills", "UnlockGroup": 1, "UnlockPriority": 3, "UnlockType": 2, "LevelReq": 2}])"},
          {"rural_slot", R"([{"InternalId": 600001, "Id": "a", "SlotType": 7400001, "SlotGroup": 1000001},
                             {"InternalId": 600002, "Id": "b", "SlotType": 7400001, "SlotGroup": 1000001},
                             {"InternalId": 600003, "Id": "c", "SlotType": 7400001, "SlotGroup": 1000002},
                             {"InternalId": 600004, "Id": "1021", "SlotType": 7400001, "SlotGroup": 1000003}])"}};
}

// Adds the prefabs and collects where each one is found. The names have to match the tables: slot
// a belongs to tile_a, group wood to the child wood of city_unlock and to tree_unlock_wood.
void WriteTemplates(AssetWorld& world) {
  Json paths = Json::Object();
  // The rest is a piece of JSON without outer braces, put behind the name; the comma is added just
  // when there is a rest. Paths are filed under the lower-case name.
  const auto add = [&](const std::string& name, const std::string& rest = "") {
    world.AddResource(name + ".prefab",
                      R"({"name": ")" + name + "\"" + (rest.empty() ? "" : ", ") + rest + "}");
    paths.Set(engine::Lower(name), name);
  };
  // A complete components entry. More members may follow after a comma, as the buildings do with
  // their children, but not a second components list.
  const std::string touchable = R"("components": [{"type": "BoxCollider"}, {"type": "InteractiveTrigger"}])";
  // The row and column tags name the children in tagObjects, so a template that uses one piece
  // needs the other as well.
  const std::string tags = R"("origionTag": ".", "rowDirectionTag": "row", "columnDirectionTag": "column")";
  const std::string tagObjects =
      R"({"name": "row", "transform": {"position": [0, 1, 0]}}, {"name": "column", "transform": {"position": [1, 0, 0]}})";
  add("city_root",
      R"("components": [{"type": "CityCamera", "fields": {"camera": "camera", "focusZoom": 2}}], "children": [
    {"name": "camera", "transform": {"position": [0, 0, -10]},
     "components": [{"type": "Camera", "fields": {"far": 5000, "orthographicSize": 5}}]}])");
  // At depth 3000 the ground lies behind the tiles but within the reach of the camera, which
  // stands at -10 and sees 5000 far.
  add("city_terrain", R"("transform": {"position": [0, 0, 3000]}, "components": [
    {"type": "BoxCollider", "fields": {"size": [200, 100, 1]}}, {"type": "InteractiveTrigger"}, {"type": "CityTerrainMarker"}])");
  // The endings are the Ids of the rows in rural_slot.
  add("city_tiles", R"("children": [{"name": "tile_a", "transform": {"position": [1, 2, 0]}},
    {"name": "tile_b", "transform": {"position": [-3, 0, 0]}}, {"name": "tile_c"}, {"name": "tile_1021"}])");
  add("city_unlock",
      R"("children": [{"name": "street"}, {"name": "wood", "transform": {"position": [30, 0, 0]}},
    {"name": "hills", "transform": {"position": [40, 0, 0]}}])");
  // The last piece has its own raw string delimiter because "formation (1)" contains a bracket
  // followed by a quote, which would end a plain raw string too early.
  add("city_parade", R"("components": [{"type": "CityParade", "fields": {"gatePosition": "gate", )" + tags +
                         R"(}},
    {"type": "WayPointGraph", "fields": {"tag": "CityWayPoint"}}], "children": [)" +
                         tagObjects + R"json(,
    {"name": "gate", "transform": {"position": [36, 2, 0]}},
    {"name": "formation (1)"}, {"name": "formation (2)"}, {"name": "formation (3)"}, {"name": "formation (4)"}])json");
  // The closing piece after touchable ends the station and then the list of children, so another
  // child has to go before the station.
  add("city_intelligence",
      R"("transform": {"position": [-40, 0, 0]}, "components": [{"type": "CityIntelligence", "fields": {)" +
          tags + R"(,
    "enterPoint": "far", "startPoint": "far", "endPoint": ".", "graph": ".", "timerRoot": "countdown", "timerText": "countdown",
    "bubble": "maps", "buildingTrigger": "station"}}, {"type": "WayPointGraph", "fields": {"tag": "courier"}}], "children": [)" +
          tagObjects + R"(,
    {"name": "far", "transform": {"position": [-35, 0, 0]}}, {"name": "countdown", "components": [{"type": "U2DTextMesh"}]},
    {"name": "maps"}, {"name": "station", )" +
          touchable + "}]");
  add("city_bubble",
      R"("transform": {"position": [0, 100, 0]}, "components": [{"type": "CityBubbleComponent"}], "children": [
    {"name": "p_bubbleIcon", "components": [{"type": "U2DSpriteMesh"}, {"type": "InteractiveTrigger"}], "children": [
      {"name": "p_icon", "components": [{"type": "U2DSpriteMesh"}]}, {"name": "p_busy", "components": [{"type": "RotateThis"}]}]},
    {"name": "p_timer_root", "components": [{"type": "U2DSpriteMesh"}], "children": [
      {"name": "p_timer_text", "components": [{"type": "U2DTextMesh"}]}]}])");
  // Its name is the CityBanner of the slot type; Buildings leaves objects of this name out.
  add("board",
      R"("components": [{"type": "CityLevelBoard", "fields": {"levelText": ".", "upgradeable": "arrow"}}, {"type": "U2DTextMesh"}],
    "children": [{"name": "arrow"}])");
  add("template_city_formation", R"("components": [{"type": "CityFormation"}])");
  for (const std::string& name : Words("MaleSniper BeastRider WomanSniper Soldierraptor")) {
    add(name, R"("components": [{"type": "SpriteActor"}])");
  }
  // Plain objects without components; the groups below differ just in the component they carry.
  for (const std::string& name : Words("city_buildings scaffold vfx_scene_build_unlock_1 "
                                       "vfx_scene_build_unlock_2 vfx_scene_build_unlock_3 "
                                       "vfx_scene_build_leveup vfx_scene_cityimpaired")) {
    add(name);
  }
  for (const std::string& name :
       Words("vfx_scene_click_01 vfx_ui_build_idle vfx_scene_citybuilding_university_study "
             "vfx_citybuilding_treasury_working vfx_scene_Coveringdisappear_leaves_small "
             "vfx_scene_Coveringdisappear_leaves_lock vfx_scene_Coveringdisappear_leaves_unlock")) {
    add(name, R"("components": [{"type": "VisualEffect"}])");
  }
  for (const std::string& name : Words("slot_street tree_unlock_wood tree_unlock_hills")) {
    add(name, touchable);
  }
  for (const std::string& name :
       Words("cloud_lock_wood cloud_unlock_wood cloud_lock_hills cloud_unlock_hills")) {
    add(name, R"("components": [{"type": "SpriteRenderer"}])");
  }
  for (const std::string& type : buildingTypes) {
    // One template for each LevelDisplay in the buildings table: the plain one for level 1 and
    // _big for level 2.
    for (const char* look : {"", "_big"}) {
      add("citybuilding_" + type + look,
          touchable + R"(, "children": [{"name": "mesh"}, {"name": "mesh_animation"}, {"name": "anim_root"},
        {"name": "product_root"}, {"name": "vfx_root"}, {"name": "vfx_scene_hospital_stand"}, {"name": "vfx_scene_hospital_work"}])");
    }
  }
  paths.Set("ui_loading_progress", "UI/ui_loading_progress");
  world.AddResource("ActorData.json", "[]");
  world.AddResource("UI/CityTouchCircleUIMediator.window", R"({"only": true, "children": [
    {"name": "p_close", "rect": {"size": [1, 1]}}, {"name": "p_base_btn_group", "rect": {"size": [300, 300]}},
    {"name": "p_btn_group", "free": true}, {"name": "p_title_bar"}]})");
  // Set by hand and not through add, because the resource lies in a folder and is no prefab. The
  // key is in lower case like the others.
  paths.Set("citytouchcircleuimediator", "UI/CityTouchCircleUIMediator");
  paths.Set("actordata", "ActorData");
  world.AddResource("tutorial.json",
                    R"([{"id": "trade", "step_name": "trade", "trigger": "transaction", "type": "wait"}])");
  paths.Set("tutorial", "tutorial");
  // Written last: a path set after this line would not be in the file.
  world.AddResource("ResourcesPath.json", paths.Write());
}

/// Reads answers in the frame in which they come.
class PromptStrategy : public PatientStrategy {
 public:
  bool IsParseProtocolAsync() override { return false; }
  // The same answer for every request: try again, with a time-out of 1000.
  TimeOut GetRequestTimeOut(const HttpRequestor&) override { return {.needRetry = true, .timeOut = 1000}; }
};

// Drops what requests have in common, so that expectations name just what matters. The rest comes
// with a leading blank, ready to be put behind a method's name; if nothing is left the result is
// empty and adds no blank.
std::string WithoutCommonArguments(Json arguments) {
  for (const std::string& key :
       Words("token client_version config_version channel session_id lanuch_id device_message")) {
    arguments.Remove(key);
  }
  return arguments.IsEmpty() ? "" : " " + arguments.Write();
}

}  // namespace

// The house, first in the list, is 800001 and the forge, sixth, is 800006. An unknown name raises
// no error: it gives the number after the last type, which has no row in the table.
int CityWorld::TypeId(const std::string& type) {
  return 800001 + static_cast<int>(std::ranges::find(buildingTypes, type) - buildingTypes.begin());
}

// Builds everything up to a city that can be entered. Files must be in place before the world
// starts, managers must run before rows are received, and Enter is left to the test.
CityWorld::CityWorld(const std::map<std::string, std::string>& tables)
    : _agent(std::make_shared<ManualAgent>()) {
  std::map<std::string, std::string> all = tables;
  // A merge adds just the keys that are missing, so a table given by the test replaces the
  // standard one as a whole; its rows are not mixed in.
  all.merge(CityTables());
  // Every table known to ConfigRefer gets a file, an empty list if nobody supplied rows.
  for (const std::string_view name : ConfigRefer::Names()) {
    const std::string file = TablesFolder::FileOf(name);
    world.AddPackageFile("Config/" + file + ".json", all.contains(file) ? all[file] : "[]");
  }
  WriteTemplates(world);
  world.Start();
  StartManagers();
  Set("user_info", R"("level": 1)");
  Set("user_info_ext", R"("diamond": 20)");
  Set("city", R"("kid": 1, "level": 3)");
  // The keys are ids of rural_slot_group: the street stands at 200, the wood at 0, and the hills
  // have no entry.
  Set("city_ext", R"("block_info": {"1000001": 200, "1000002": 0})");
  Put("house", R"("in_building": {"update_time": )" + std::to_string(now) + "}");
}

// Brings the managers up from the clock and the data to the services, the interface and finally
// the scenes. The destructor has to release what is started here, since the instances outlive a
// single test.
void CityWorld::StartManagers() {
  // A fresh instance, so that the time of an earlier test does not carry over into this one.
  ServerTime::DestroyInstance();
  ServerTime::Instance().SetServerTime(_clock);
  ConfigManager::Instance().Initialize(nullptr);
  DatabaseManager::Instance().Initialize(nullptr);
  DatabaseRegister::RegisterAllDatabase();
  ModuleManager::Instance().Initialize(nullptr);
  const auto services = std::make_shared<ServiceManagerConfig>();
  services->NetworkAgent = _agent;
  services->UILocker = std::make_shared<CountingLocker>();
  // One strategy object serves all four kinds of request, so answers are read at once for each of
  // them.
  services->RequestStrategy = services->LoaderStrategy = services->AssetStrategy = services->ConfigStrategy =
      std::make_shared<PromptStrategy>();
  ServiceManager::Instance().Initialize(services);
  GestureManager::Instance().Initialize(nullptr);
  CreateUIRoot();
  UIManager::Instance().Initialize(nullptr);
  // Registers the windows of the scene and two others by name. A test that needs another window
  // has to have it added to this condition.
  for (const ClassDescription* window : WindowCatalogue::AllWindows()) {
    if (window->layer == UIMediatorType::SceneUI || window->name == "HudCloudScreen" ||
        window->name == "SimpleToastMediator") {
      UIManager::Instance().RegisterUI(window->Property());
    }
  }
  ModuleRefer::PlayerModule().SetUid(player);
  // Equal to the level in the user_info row that the constructor sends afterwards.
  ModuleRefer::PlayerModule().LastNotifyLevel = 1;
  const auto scenes = std::make_shared<SceneManagerConfig>();
  // The scene is made known here but not entered.
  scenes->Scenes = {std::make_shared<CityScene>()};
  SceneManager::Instance().Initialize(scenes);
}

// Takes the world down roughly against the order of StartManagers: first the scene, then the
// interface, then the data. A manager added there needs its place here as well, before those it
// relies on.
CityWorld::~CityWorld() {
  // Ends the scene while the interface still exists; the manager itself is released after the
  // interface.
  SceneManager::Instance().Reset();
  UIManager::Instance().Release();
  SceneManager::Instance().Release();
  SceneManager::DestroyInstance();
  UIManager::DestroyInstance();
  // Removed at once, after the interface manager and before the managers of gestures, modules and
  // data go.
  engine::DestroyNow(engine::FindByTag("UIRoot"));
  MediatorManager::Instance().Release();
  GestureManager::Instance().Release();
  ModuleManager::Instance().Release();
  GameObjectPoolManager::Instance().Release();
  GameObjectPoolManager::DestroyInstance();
  DBRefer::Reset();
  DatabaseManager::Instance().Release();
  ConfigRefer::Reset();
  ConfigManager::Instance().Release();
  EventManager::DestroyInstance();
  ServiceManager::Instance().Reset();
  ServiceManager::Instance().Release();
  ServiceManager::DestroyInstance();
  _agent->api->sent.clear();  // callbacks hold their requestors, which hold the agent
}

void CityWorld::Enter() {
  SceneManager::Instance().EnterScene<CityScene>();
  // Thirty frames for the scene to load and build its objects.
  world.Frames(30);
}

// Jumps the clock instead of living through the time. The count starts from the server's time and
// not from _clock. The product is an int, so seconds may be at most 2147483.
void CityWorld::Pass(int seconds) {
  _clock = ServerTime::Instance().ServerTimestampInMilliseconds() + seconds * 1000;
  ServerTime::Instance().SetServerTime(_clock);
  // One second runs 55 frames; anything from two seconds up runs 110, so an hour costs no more
  // than two seconds.
  world.Frames(std::min(seconds, 2) * 55);  // what ticks once a second has had its turn
}

// The clock goes on by a millisecond with every block, so that each one is stamped later than the
// one before.
void CityWorld::Receive(const std::string& block) {
  DatabaseManager::Instance().ReceiveData(Json::Parse(block), ++_clock);
}

// The columns are JSON members without braces and follow a comma, so there must be at least one.
// The uid is the literal 7 here and in Put, while AddJob takes player. No frames run here; the
// caller lets the change take effect.
void CityWorld::Set(const std::string& table, const std::string& columns) {
  Receive(R"({"set": {")" + table + R"(": [{"uid": 7, )" + columns + "}]}}");
}

// Starts from an idle building of level 1 and lays the given columns over it, which may be empty.
void CityWorld::Put(const std::string& type, const std::string& columns, int slot) {
  Json row =
      Json::Parse(R"({"uid": 7, "level": 1, "status": 0, "job_id": 0, "task_job_id": 0, "in_building": {}})");
  const Json given = Json::Parse("{" + columns + "}");
  for (const Json::Member& column : given.Members()) {
    row.Set(column.Key(), column.value);
  }
  // Set after the given columns, so those cannot replace slot, type or building. The building's id
  // is taken from the merged level: with "level": 2 it is that of the second level.
  row.Set("i_slot", slot);
  row.Set("i_building_type", TypeId(type));
  row.Set("i_building", BuildingId(type, row["level"].AsInt()));
  Receive(R"({"set": {"city_tile": [)" + row.Write() + "]}}");
  Settle();
}

// The job begins now and ends the given seconds later, both in the server's seconds. Like Set it
// runs no frames, so a building can be tied to the job by Put before the city reacts.
void CityWorld::AddJob(int id, int kind, int seconds) {
  const int64_t start = ServerTime::Now();
  const Json job = Json::Object({{"uid", player},
                                 {"job_id", id},
                                 {"event_type", kind},
                                 {"state", 1},
                                 {"time_start", start},
                                 {"time_end", start + seconds}});
  Receive(R"({"set": {"user_job": [)" + job.Write() + "]}}");
}

// Delivers a message that no request asked for, then lets the city react.
void CityWorld::Push(const std::string& name, const std::string& payload) {
  ServiceManager::Instance().DispatchCallback(name, true, BaseServiceResponse({}, Json::Parse(payload)));
  Settle();
}

// Answers the request sent last, so at least one must have been sent; with none the index would
// wrap around. To answer an earlier one, answer it before the next goes out.
void CityWorld::Answer(const std::string& answer) {
  Json whole = Json::Parse(answer);
  // Takes the next tick of the same clock as Receive, replacing any time in the given answer, so
  // that answers and pushed data stay in order.
  whole.Set("time", ++_clock);
  _agent->api->Answer(_agent->api->sent.size() - 1, whole.Write());
  Settle();
}

// Goes the whole way through input: the place becomes a point on the screen, and whatever the
// touch meets there is tapped. It has to be in view, and something in front of it would take the
// tap.
void CityWorld::Tap(engine::Vector3 place) {
  const engine::Vector2 point(Scene().EngineCamera()->WorldToScreen(place));
  engine::InputQueue::TouchDown(0, point);
  engine::InputQueue::TouchUp(0, point);
  Settle();
}

// Skips the screen and clicks the object itself, wherever the camera looks. The object must be
// active, since the result of the search is used unchecked.
void CityWorld::Tap(const std::string& object) {
  engine::FindActive(object)->Send("SimulateClick");
  Settle();
}

void CityWorld::TapSlot(int slot) {
  // The slot must have a tile whose view has its instance loaded.
  Scene().CityTilesDict.at(slot)->GetView()->GetInstance()->Send("SimulateClick");
  Settle();
}

// Looks for the exact name first and then for the prefixed one, so "upgrade" finds
// city_building_upgrade. An active object with the short name would win. The handler is called
// directly, without a touch.
void CityWorld::Press(const std::string& button) {
  const auto named = engine::FindActive(button);
  (named ? named : engine::FindActive(std::string(buttonPrefix) + button))
      ->GetInChildren<engine::Button>()
      ->onClick();
  Settle();
}

BuildingTileView& CityWorld::View(int slot) {
  // A slot with another kind of view makes the cast throw, which fails the test at the place of
  // the mistake.
  return dynamic_cast<BuildingTileView&>(*Scene().CityTilesDict.at(slot)->GetView());
}

// Looks at the direct children alone and at their own active flag, so the names are there even if
// a parent is hidden.
std::vector<std::string> CityWorld::Buildings() {
  std::vector<std::string> names;
  for (const auto& building : Scene().BuildingsRoot->Place().Children()) {
    if (building->ActiveSelf() && building->Name() != "board") {
      names.push_back(building->Name());
    }
  }
  return names;
}

std::string CityWorld::Bubble(int slot) {
  const BaseCityBubbleView* bubble = View(slot).GetBubbleView();
  // Empty if there is no bubble, if it has no transform yet, or if it or a parent is hidden. An
  // icon with an empty name would look the same.
  return bubble && bubble->Transform() && bubble->Transform()->Object().ActiveInHierarchy() ? bubble->Icon()
                                                                                            : "";
}

std::vector<std::string> CityWorld::Menu() const {
  std::vector<std::string> names;
  // A closed menu gives an empty list.
  if (const UIMediator* menu = UIManager::Instance().FindUIMediator("CityTouchCircleUIMediator")) {
    for (const auto* button : menu->Object().GetAllInChildren<SceneUIButtonComponent>()) {
      const std::string& name = button->Object().Name();
      // "city_building_upgrade" becomes "upgrade", while "alliance_hospital" is kept from its
      // first letter.
      names.push_back(name.substr(name.starts_with(buttonPrefix) ? buttonPrefix.size() : 0));
    }
  }
  return names;
}

// Empty if no active object has the name. A found object must carry the text itself; children are
// not searched.
std::string CityWorld::TextOf(const std::string& object) const {
  const auto found = engine::FindActive(object);
  return found ? found->Get<engine::Text>()->GetText() : "";
}

std::string CityWorld::Toast() const {
  const UIMediator* toast = UIManager::Instance().FindUIMediator("SimpleToastMediator");
  return toast ? toast->Object().GetInChildren<engine::Text>(true)->GetText() : "";
}

// Gives the requests sent since the last call, as "op arguments", or as "service:method arguments"
// where there is no op.
std::vector<std::string> CityWorld::TakeRequests() {
  std::vector<std::string> requests;
  // Moves a mark forward and leaves the list as it is, because Answer counts on the position of
  // the last request in it.
  for (; _takenRequests < _agent->api->sent.size(); ++_takenRequests) {
    const Json body = Json::Parse(_agent->api->sent[_takenRequests].request.requestContent);
    const Json& param = body["param"];
    requests.push_back(param.Has("op") ? param["op"].AsText() + WithoutCommonArguments(param["args"])
                                       : body["service"].AsText() + ":" + body["method"].AsText() +
                                             WithoutCommonArguments(param));
  }
  return requests;
}

void CityWorld::Watch(const std::string& name) {
  // The name is captured by value because the listener outlives this call. It notes the name
  // alone, once per event, and goes when the destructor destroys the event manager.
  EventManager::Instance().AddListener(name, [this, name](const IEvent&) { events.push_back(name); });
}
