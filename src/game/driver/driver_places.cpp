// The driver's steps that know the game's scenes: buildings, tiles, and the ways from scene to scene.
#include "data/config/building_type.h"
#include "data/config/dialog.h"
#include "data/config/rural.h"
#include "data/db/beast.h"
#include "data/db/city_tile.h"
#include "engine/camera/camera.h"
#include "framework/core/game_facade.h"
#include "framework/core/scene_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/feature_name_constant.h"
#include "game/base/map_scene.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/driver/driver.h"
#include "game/driver/screen_reading.h"
#include "game/features/battle/windows/sample_replay.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/player/player_module.h"
#include "game/shell/clear_state.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "util/coordinate.h"

namespace {

constexpr Driver::Seconds LongestArrival(60);
constexpr Driver::Seconds TimeToTurn(0.6);

/// The slot that an Id of a slot or of a building type stands for; 0 when the player has no such building.
int32_t SlotNamed(const std::string& id) {
  // An Id of a slot goes before one of a building type, and gives its slot even when nothing
  // stands there.
  if (const auto* slot = ConfigRefer::RuralSlotConfig().Find(id)) {
    return slot->InternalId;
  }
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(id);
  int32_t first = 0;
  for (const auto& row : DBRefer::CityTileDatabase().Rows()) {
    if (type && row->i_building_type == type->InternalId && row->uid == ModuleRefer::PlayerModule().Uid()) {
      // Rows of other players are passed over. 0 means none yet, so it must not enter the minimum:
      // slots 12, 7 and 9 give 7.
      first = first == 0 ? row->i_slot : std::min(first, row->i_slot);
    }
  }
  return first;
}

// Goes depth first: a child's whole subtree is searched before its next sibling. The root's own
// name isn't compared, and nothing found gives null.
engine::SceneObject* FindBelow(engine::Transform& root, const std::string& name) {
  for (const auto& child : root.Children()) {
    engine::SceneObject* found = child->Name() == name ? child.get() : FindBelow(child->Place(), name);
    if (found) {
      return found;
    }
  }
  return nullptr;
}

/// A few buildings, such as the dugout, stand in the city without a slot that is shown.
engine::SceneObject* ViewInSlot(int32_t slot) {
  const auto& tiles = SceneRefer::CityScene()->CityTilesDict;
  const auto tile = tiles.find(slot);
  if (tile != tiles.end()) {
    // A tile whose view doesn't exist yet gives null, which TapBuilding's finder reports as
    // absent, so the wait goes on.
    return tile->second->GetView() ? tile->second->GetView()->GetInstance() : nullptr;
  }
  // Only for a slot that has no tile: the building's row gives its type, and the object is sought
  // by name below the city's root, "citybuilding_dugout" for a type with the Id dugout.
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(slot);
  const auto* type = building ? ConfigRefer::BuildingTypeConfig().Find(building->i_building_type) : nullptr;
  return type ? FindBelow(SceneRefer::CityScene()->CityRoot->Place(), "citybuilding_" + type->Id) : nullptr;
}

/// Far enough from the edges that the HUD doesn't cover a menu which opens there.
bool IsNearTheMiddle(engine::Vector3 place) {
  const engine::Vector2 share = Reach::ScreenPointOf(place) / ScreenReading::WholeScreen().Size();
  // On a screen 1000 pixels wide, x has to lie between 350 and 650; the same shares hold for the
  // height.
  return std::abs(share.x - 0.5f) < 0.15f && std::abs(share.y - 0.5f) < 0.15f;
}

template <class State>
void EnterState() {
  // Set before the change starts, as ChangeState names only ClearState and says nothing of the
  // state that is to follow.
  ClearState::NextState = TypeName<State>();
  GameFacade::Instance().GameStateMachine().ChangeState<ClearState>();
}

std::vector<std::shared_ptr<BeastDatabaseCell>> OwnBeasts() {
  return DBRefer::BeastDatabase().GetAllBeastsByUid(ModuleRefer::PlayerModule().Uid());
}

/// After a run that is over, a reset must be left for the next one. A sweep takes its time.
bool IsDungeonOpen() {
  if (!ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::DUNGEON)) {
    return false;  // the first beast may come before
  }
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  const DungeonState state = dungeon.GetDungeonState(0);
  // A run not begun or under way can be entered at once. Any other state but Plunder needs a reset
  // that is left: a settled run with none closes the dungeon.
  const bool canEnter = state == DungeonState::NotStart || state == DungeonState::Playing;
  return !OwnBeasts().empty() && (canEnter || (state != DungeonState::Plunder && dungeon.ResetTimes() > 0));
}

/// Ends a run that is over, begins one with the first beast that the player has, or goes on with his run.
void GoDown() {
  auto& dungeon = ModuleRefer::BeastDungeonModule();
  // Takes one step for each answer and is then called again, reading the state afresh. From a
  // settled run it goes through the reset, the choice of a beast if none is set, and entering,
  // which leads on to the scene. A new step must change what is tested here, or the chain would
  // repeat it.
  const DungeonState state = dungeon.GetDungeonState(0);
  if (state == DungeonState::Settled) {
    dungeon.ResetDungeon().Then(&dungeon, &GoDown);
  } else if (state != DungeonState::NotStart && state != DungeonState::Playing) {
    dungeon.TakeBattleRewards(0, {}).Then(&dungeon, &GoDown);
  } else if (const auto beasts = OwnBeasts(); dungeon.GetFirstBeast(0) <= 0 && !beasts.empty()) {
    // Without a beast this branch is passed over and the dungeon is entered as it is; Scenes
    // leaves the dungeon out in that case.
    dungeon.AssigenBeast(beasts.front()->i_beast, 1, 0).Then(&dungeon, &GoDown);
  } else {
    dungeon.EnterDungeon(dungeon.Difficulty()).Then(&dungeon, &GotoUtils::GotoBeastDungeonState);
  }
}

void GoToDungeon() {
  auto& dungeon = ModuleRefer::BeastDungeonModule();
  // The module's state is fetched first, since GoDown chooses its step by it.
  dungeon.GetDungeonInfo().Then(&dungeon, &GoDown);
}

void GoToBattle() {
  // Without a replay no change of scene starts, and GoTo fails once its time is up.
  if (PrepareSampleReplay()) {
    GotoUtils::GotoBattleState();
  }
}

/// The window of the guide's finger stands where it points.
UIMediator* Finger() {
  // The first of these windows that is found is taken, so their order decides if there should be
  // several.
  for (const char* name : {UINameConstant::GuideUIMediator, UINameConstant::GuideSceneUIMediator,
                           UINameConstant::GuideHudUIMediator}) {
    if (UIMediator* finger = UIManager::Instance().FindUIMediator(name)) {
      return finger;
    }
  }
  return nullptr;
}

/// How each scene is entered.
const std::map<std::string, void (*)(), std::less<>> WaysToScenes{
    {"CityScene", [] { GotoUtils::GotoCity(); }},   {"KingdomScene", [] { GotoUtils::GotoKingdom(); }},
    {"MiniMapScene", &EnterState<MiniMapState>},    {"WorldMapScene", &EnterState<WorldMapState>},
    {"BattleExScene", &GoToBattle},                 {"BeastDungeonScene", &GoToDungeon},
    {"CityPVEScene", &EnterState<CityPVEState>},
};

}  // namespace

bool Driver::HasArrived() {
  const auto scene = SceneManager::Instance().CurrentScene();
  // The city is judged by whether the player is in it, other scenes by their visibility. With no
  // current scene the answer is false.
  const bool isShown =
      scene && (scene.get() == SceneRefer::CityScene() ? CityUtils::IsPlayerInCity() : scene->Visible());
  return isShown && !UIManager::Instance().IsOpened(UINameConstant::PreloadingUIMediator) &&
         !UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen);
}

Driver& Driver::Arrive() {
  Begin("arrive");
  if (!RunUntil(&HasArrived, LongestArrival)) {
    Fail("the game reaches no scene");
  }
  return End();
}

std::vector<std::string> Driver::Scenes() {
  std::vector<std::string> scenes;
  for (const auto& [scene, way] : WaysToScenes) {
    // The dungeon is recognised by its way and is the only scene with a condition here; the others
    // are listed as they stand.
    if (way != &GoToDungeon || IsDungeonOpen()) {
      scenes.push_back(scene);
    }
  }
  return scenes;
}

Driver& Driver::GoTo(std::string_view scene) {
  const std::string_view name = scene.empty() ? "CityScene" : scene;
  const auto wanted = SceneManager::Instance().FindScene(name);
  // A scene with a map is reached only when its visible blocks are loaded too; for others the cast
  // gives null and that part is skipped. A name without a scene never counts as reached, as
  // HasArrived needs a current one, so it gets to the failure below.
  const auto isThere = [&wanted] {
    const auto* map = dynamic_cast<const IMapScene*>(wanted.get());
    return SceneManager::Instance().CurrentScene() == wanted && HasArrived() &&
           (!map || map->IsVisibleBlocksLoaded());
  };
  if (!HasArrived()) {
    Arrive();  // a change of scene that is under way would win
  }
  if (isThere()) {
    // Already there: no step is entered and no further frame runs, so Open may call this each
    // time.
    return *this;
  }
  Begin("goto", {name});
  const auto way = WaysToScenes.find(name);
  if (!wanted || way == WaysToScenes.end()) {
    Fail("there is no such scene");
  }
  way->second();
  if (!RunUntil(isThere, LongestArrival)) {
    Fail("the game doesn't get there");
  }
  return End();
}

Driver& Driver::TapBuilding(std::string_view typeOrSlot) {
  Begin("building", {typeOrSlot});
  if (!RunUntil([] { return HasArrived() && CityUtils::IsPlayerInCity(); }, Patience)) {
    Fail("the player is not in the city");
  }
  const int32_t slot = SlotNamed(std::string(typeOrSlot));
  if (slot == 0) {
    Fail("that is neither a slot nor the type of a building that the player has");
  }
  // Looks the view up anew on each call, as the slot may get or change its view while frames run.
  const Finder find = [slot] {
    engine::SceneObject* view = ViewInSlot(slot);
    return view ? Objects{view} : Objects();
  };
  // A building away from the middle is brought there first, so that the menu it opens has room.
  // Without a view yet, there is nothing to turn to and Await does the waiting.
  if (const engine::SceneObject* view = ViewInSlot(slot);
      view && !IsNearTheMiddle(view->Place().Position())) {
    Reach::LookAt(view->Place().Position());
    // Time for the turn, so that Await doesn't measure a point that is still moving.
    Pass(TimeToTurn);
  }
  Touch(Await(typeOrSlot, find, &Reach::ForTap).point);
  return End();
}

Driver& Driver::TapTile(int x, int y) {
  Begin("tile", {ToText(x), ToText(y)});
  KingdomScene& map = *SceneRefer::KingdomScene();
  if (!RunUntil([&map] { return HasArrived() && map.Visible(); }, Patience)) {
    Fail("the player is not on the map");
  }
  // The caller gives only x and y; the kingdom is the one that the map is looking at.
  const int32_t kingdom = map.LookAtLocation().K;
  // For the tile (10, 20) this is halfway between the view points of (9, 19) and (10, 20).
  const engine::Vector3 middle =
      (map.ViewPointOf({kingdom, x - 1, y - 1}) + map.ViewPointOf({kingdom, x, y})) / 2.f;
  if (!IsNearTheMiddle(middle)) {
    map.LookAt(middle);
    End();
  }
  // The place in the scene is fixed, but its pixel moves with the map, so it is worked out anew on
  // each call, the last time right before the touch.
  const auto spot = [middle] { return Reach::InScene(Reach::ScreenPointOf(middle)); };
  if (!RunUntil([&] { return _frames.IsSettled() && map.IsVisibleBlocksLoaded() && spot(); }, Patience)) {
    // If the spot can be reached by now, the failure is put down to loading; otherwise the spot's
    // own reason is told.
    Fail(spot() ? "the map doesn't load there" : "the tile " + spot().problem);
  }
  Touch(spot().point);
  return End();
}

Driver& Driver::Follow(std::string_view way, int mostTaps) {
  constexpr Seconds TimeToSettle(1);
  Begin("follow", {way, ToText(mostTaps)});
  if (ConfigRefer::GotoConfig().s2i(std::string(way)) == 0) {
    Fail("there is no such way");
  }
  const GuideModule& guide = ModuleRefer::GuideModule();
  ModuleRefer::GuideModule().Execute(way);
  for (int taps = 0;; ++taps) {
    // Ends for either of two reasons: a finger is shown in a scene that has arrived, or the guide
    // is over. The long limit leaves room for a change of scene on the way.
    if (!RunUntil([&] { return (HasArrived() && Finger()) || !guide.IsGuiding(); }, LongestArrival)) {
      Fail("the finger points at nothing");
    }
    Pass(TimeToSettle);  // views turn and windows slide in
    // Checked after the pause, in which the guide may have ended. With mostTaps 2, the third round
    // waits for the finger once more and returns without touching, so the next thing is on the
    // screen.
    if (!guide.IsGuiding() || taps == mostTaps) {
      return End();
    }
    // Sought again, as the finger's window may have changed or gone during the pause.
    if (const UIMediator* finger = Finger()) {
      const engine::Vector3 place =
          UIManager::Instance().UICamera()->WorldToScreen(finger->Place().Position());
      Touch({place.x, place.y});
      End();
    }
  }
}
