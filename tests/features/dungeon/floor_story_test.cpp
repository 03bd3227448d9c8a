// A floor of the dungeon, played by taps on the maze.
#include "data/config/beast.h"
#include "data/config/dungeon_monster.h"
#include "data/config/items.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/platform/app_events.h"
#include "engine/render/mesh_renderer.h"
#include "game/base/dungeon_events.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/cut_scene_manager.h"
#include "game/features/dungeon/exploration/dungeon_avatar.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/exploration/highlight_mesh.h"
#include "game/features/dungeon/exploration/room_triggers.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon_run/map/minimap_system.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/player/player_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "support/story.h"

using namespace std::chrono_literals;
using engine::Vector3;

namespace {

/// Rooms 0, 1 and 2 lie side by side, with wolves in 1. Above them are 4 (a switch), 5 (hidden) and 6 (the
/// way down); the switch opens 8, which lies above 4.
constexpr const char* Maze = R"({"width": 4, "height": 4, "main_path": [0, 1, 2, 6], "branch_path": [[0, 4]],
    "treasure_path": [[4, 8]], "hidden_path": [5]})";

/// The other way round: the squad begins in 3, and 0 is the way down.
constexpr const char* Reversed = R"({"width": 4, "height": 4, "main_path": [3, 2, 1, 0],
    "branch_path": [[3, 7]], "treasure_path": [[7, 11]], "hidden_path": []})";

// Writes a run of the dungeon into the database and plays it by taps on the maze. GoToGate sets
// squad, floor and contents and opens the entry window; EnterDungeon goes on until the squad can
// be led. From there the tests turn places in the world into taps, and read the outcome from the
// client's grid, squad and tiles, or from the server's rows. The helpers that look at the maze go
// through Scene, so they can be used only while the dungeon is loaded.
class FloorStory : public Story {
 protected:
  void EnterDungeon(int32_t roomWithSwitch = 4, const char* maze = Maze) {
    GoToGate(roomWithSwitch, maze);
    player.Tap("p_btn_enter").Arrive();
    player.Until(
        "the squad has left the entrance", [&] { return !Mediator().cutSceneManager().IsPlaying(); }, 20s);
  }
  void GoToGate(int32_t roomWithSwitch = 4, const char* maze = Maze) {
    const int64_t uid = ModuleRefer::PlayerModule().Uid();
    const auto beast = [](const char* id) { return ConfigRefer::BeastConfig().s2i(id); };
    const Json squad = Json::Object({{"1", beast("beast_tyrannosaurus")},
                                     {"2", beast("beast_triceratops")},
                                     {"3", beast("beast_pterosaur")}});
    player.Put("beast_dungeon", Json::Object({{"uid", uid}, {"is_secret", 0}, {"squad", squad}}));
    // The squad has to be stored before the run is entered. The floor comes after it, so that the
    // row put below replaces whatever the run began with.
    player.As(std::to_string(uid), "BeastDungeon:Enter", Json::Object({{"diffcult", 1}}));
    const auto wolves = ConfigRefer::DungeonMonsterGroupConfig().s2i("pack_of_wolves");
    const auto genes = ConfigRefer::ItemlistConfig().s2i("item_beast_genes_20");
    Json contents = Json::Parse(R"({"boss_list": {}, "event_list": {}, "gear_state": [], "bomb_list": [],
                                    "explored_list": []})");
    // Maps the room that holds the switch to the room it opens, which is 8 in each test. With 1 as
    // the key the switch stands among the wolves.
    contents.Set("gear_list", Json::Object({{std::to_string(roomWithSwitch), 8}}));
    contents.Set("monster_list", Json::Object({{"1", wolves}}));
    const Json chest = Json::Object({{std::to_string(genes), 2}});
    contents.Set("treasure_list", Json::Object({{"2", chest}, {"5", chest}, {"8", chest}}));
    player.Put(
        "dungeon",
        Json::Object({{"uid", uid}, {"is_secret", 0}, {"maze", Json::Parse(maze)}, {"maze_ext", contents}}));
    // The client has to ask again after the rows have been changed, or the entry window would work
    // with what it knew before.
    ModuleRefer::BeastDungeonModule().GetDungeonInfo();  // as at the gate
    player.Wait(1s).Open("BeastDungeonEntryUIMediator");
  }

  // Fetched anew on each call, because a test may step out and enter again, and a reference kept
  // from before would point to the earlier scene.
  BeastDungeonScene& Scene() { return *SceneRefer::BeastDungeonScene(); }
  DungeonMediator& Mediator() { return *Scene().Mediator(); }
  const DungeonGrid& Grid() { return *Scene().Grid(); }
  Vector3 Squad() { return Mediator().DungeonCruiseController().CurrentPosition(); }
  int32_t RoomOfSquad() { return Grid().GetCell(Squad()).RoomIndex(); }
  bool IsFighting() { return DungeonBattleController::Instance().IsInBattle(); }

  /// Taps a place, or as far towards it as no widget lies over the maze.
  void TapPlace(Vector3 place) {
    // The camera counts y from the lower edge and taps count it from the upper one, hence 720 - y.
    // A place seen at (1200, 360) is (560, 30) from the middle; the factor is min(1, 280 / 560,
    // 190 / 30) = 0.5, so the tap goes to (920, 345). If one part of the way is 0, its quotient is
    // infinite and sets no limit.
    const Vector3 at = Scene().MainCamera()->EngineCamera()->WorldToScreen(place);
    const engine::Vector2 middle(640, 330);
    engine::Vector2 way = engine::Vector2(at.x, 720 - at.y) - middle;
    way *= std::min({1.0f, 280 / std::abs(way.x), 190 / std::abs(way.y)});
    player.TapAt(middle + way);
  }
  // A tap reaches no further than the edge of the free area, so a long way takes several legs. It
  // gives up without an error after 12 of them, or once a fight begins; callers check for
  // themselves where the squad has ended up.
  void WalkTo(Vector3 place, float reach = 12) {
    for (int leg = 0; leg < 12 && !IsFighting() && glm::length(Squad() - place) > reach; ++leg) {
      TapPlace(place);
      player.Wait(3s);
    }
  }
  /// Whether a tap on a room's chest would send the squad there.
  bool CanOpenChestFromHere(int32_t room) {
    // The room must have a chest, as 2, 5 and 8 do in the floor from GoToGate; the element is used
    // without a check.
    const Vector3 chest =
        Grid().GetCellCenter(Grid().GetRoom(room)->GetElement<DungeonElementTreasure>()->location);
    std::array<engine::RaycastHit, 10> hits;
    const size_t count = engine::RaycastAll({chest + engine::up * 100.0f, -engine::up}, hits);
    for (const engine::RaycastHit& hit : std::span(hits.data(), count)) {
      // This is a real click and not just a question: where it succeeds, the squad may set off.
      // The caller has to stop it if it is to stay.
      if (auto* trigger = hit.collider->Get<DungeonTreasureEventTrigger>()) return trigger->ProcessClick();
    }
    ADD_FAILURE() << "no chest in sight in room " << room;
    return false;
  }
  void WalkToRoom(int32_t room) { WalkTo(Grid().GetRoomPosition(room)); }
  /// Of the pieces in the ring around a room.
  size_t WallsSwitchedOff(int32_t room) {
    const auto& [x, y] = Grid().GetRoomCenter(Grid().GetRoom(room)->location);
    size_t count = 0;
    // The four sides of a square at distance 4 from the centre. The corners belong to two sides
    // each, so 36 visits cover 32 cells; the result tells none from some and is not an exact
    // number of pieces.
    for (int32_t along = -4; along <= 4; ++along) {
      for (const auto& [dx, dy] : {std::pair(along, -4), {along, 4}, {-4, along}, {4, along}}) {
        const auto& view = Scene().GridView()->GetCellTile(x + dx, y + dy)->TileView();
        const auto* wall = view ? view->GetTileAsset<DungeonCellTileAssetWall>() : nullptr;
        count += wall && wall->Asset() && !wall->Asset()->ActiveSelf();
      }
    }
    return count;
  }
  /// Whether the wolves of room 1 are; also if they stand outside the picture.
  bool AreWolvesDrawn() {
    // Takes the column and row of the room, not its index. In a maze 4 wide, room 1 is at (1, 0).
    const auto& room = Scene().GridView()->GetRoomTile(1, 0)->TileView();
    const auto& wolves = *room->GetTileAsset<DungeonRoomTileAssetMonster>()->GetMonsters();
    // all_of holds for an empty list too, so wolves that haven't been created yet must be ruled
    // out first.
    return !wolves.empty() && std::ranges::all_of(wolves, [](const std::shared_ptr<BaseDungeonActor>& wolf) {
      return wolf->Avatar()->Object().GetInChildren<engine::SkinnedMeshRenderer>(true)->IsEnabled();
    });
  }
  /// In the wall between rooms 4 and 5, the pieces whose lower end is open.
  size_t OpenEnds() {
    const auto& [x, y] = Grid().GetRoomCenter(Grid().GetRoom(4)->location);
    size_t count = 0;
    // Column x + 4 is the wall towards room 5. From -3 to 3 the corners are left out, as they
    // belong to the walls across as well.
    for (int32_t along = -3; along <= 3; ++along) {
      const auto& view = Scene().GridView()->GetCellTile(x + 4, y + along)->TileView();
      const auto* wall = view ? view->GetTileAsset<DungeonCellTileAssetWall>() : nullptr;
      count += wall && wall->Asset() && wall->Asset()->Place().Find("p_down")->Object().ActiveSelf();
    }
    return count;
  }
};

TEST_F(FloorStory, ASquadFindsItsWayThroughAFloorAndDownToTheNext) {
  EnterDungeon();
  EXPECT_EQ(WallsSwitchedOff(0), 0u);
  EXPECT_GT(WallsSwitchedOff(5), 0u) << "the fog hides them";
  EXPECT_FALSE(AreWolvesDrawn());
  const auto gear = Grid().GetRoom(4)->GetElement<DungeonElementGear>();
  player.Hurry("BeastDungeon:UnlockTreasure");
  TapPlace(Grid().GetCellCenter(gear->location));
  // The window covers the maze before the treasure room opens, so the scene that shows the opening
  // has to wait until CloseWindows.
  player.Until("the switch is thrown", [&] { return gear->isAsked; }).Open("BeastDungeonSettingsUIMediator");
  player.Calm().Wait(1s);
  EXPECT_FALSE(Mediator().cutSceneManager().IsPlaying()) << "behind the window";
  player.CloseWindows().Until("the treasure room opens", [&] { return !Grid().IsRoomIsolate(8); });
  player.Until("the view comes back", [&] { return !Mediator().cutSceneManager().IsPlaying(); });
  player.Until("the map opens with a light on that room", [] {
    const auto light = engine::FindActive("vfx_minimap_highlight_1");
    return light && light->Layer() == BeastDungeonMinimapSystem::Layer;
  });
  player.CloseWindows();

  EXPECT_FALSE(CanOpenChestFromHere(5)) << "walls are all around it";
  EXPECT_TRUE(CanOpenChestFromHere(8));
  // The check on room 8 was a click that went through, so the squad would otherwise walk off
  // during the steps that follow.
  Mediator().DungeonCruiseController().StopMove();

  const auto useRam = [&] { player.Tap("p_btn_skill#3").Wait(1s); };
  // The skill is left in three ways: by the cancel button, by going back at once, and by going
  // back with a wall already chosen. None of them may use it up, since it has to break the wall in
  // the end.
  useRam();
  player.Tap("p_button_cancel").Wait(1s);
  useRam();
  player.Back().SeesNo("DungeonSkillUIMediator");
  useRam();
  // The cells offered around the room can include decoration. A tap on the first of those must be
  // refused, and one is enough.
  for (const int32_t cell : Grid().GetDestroyable(Grid().GetRoom(4)->location)) {
    if (Grid().GetCell(Grid().CellIndex2Coord(cell)).CellType() == DungeonCellType::Decorate) {
      TapPlace(Grid().GetCellCenter(cell));
      player.Sees("[dungeon_skill_solid_wall]");
      break;
    }
  }
  // Halfway between the centres of two neighbouring rooms lies the wall that parts them.
  const Vector3 wall = (Grid().GetRoomPosition(4) + Grid().GetRoomPosition(5)) * 0.5f;
  const auto choose = [&] {
    // Aims at the top of the marked piece, because under a slanted camera its foot appears at
    // another point of the picture.
    TapPlace(HighlightMesh::TopOf(Grid(), Grid().CellCoord2Index(Grid().GetCell(wall).WorldCoordinate())));
    player.Sees("p_button_confirm");
  };
  choose();
  player.Back().SeesNo("DungeonSkillUIMediator");
  useRam();
  choose();
  EXPECT_EQ(OpenEnds(), 0u) << "each piece hides the next one's";
  player.Wait(1s).Tap("p_button_confirm");
  player.Until("the wall is broken", [&] { return !Grid().IsRoomIsolate(5); }).Wait(1s);
  EXPECT_EQ(OpenEnds(), 1u) << "at the gap";
  WalkToRoom(5);
  EXPECT_EQ(RoomOfSquad(), 5);
  EXPECT_EQ(WallsSwitchedOff(5), 0u);

  const Vector3 chest =
      Grid().GetCellCenter(Grid().GetRoom(8)->GetElement<DungeonElementTreasure>()->location);
  // A reach of 30 stops the squad well short of the chest, so the tap that follows has to bring it
  // the rest of the way.
  WalkTo(chest, 30);
  TapPlace(chest);
  player.Wait(3s).Tap("p_btn_inventory").Wait(2s);

  // The floor waits as it was left.
  player.Open("BeastDungeonSettingsUIMediator")
      .Tap("p_btn_stepout")
      .Tap("p_btn_confirm_red")
      .Arrive()
      .Wait(1s);
  player.Open("BeastDungeonEntryUIMediator").Wait(1s);
  player.Tap("p_btn_enter").Arrive().Wait(1s);
  // The squad had gone to the chest in room 8. Coming back at the entrance, or to a wall that is
  // whole again, would mean that the run wasn't kept.
  EXPECT_EQ(RoomOfSquad(), 8);
  EXPECT_FALSE(Grid().IsRoomIsolate(5));

  // Of two quick taps on the big map, the second sends the squad on its way before it is taken there.
  const Vector3 landing = Grid().GetRoomPosition(5);
  Mediator().SimulateScreenClick(landing);
  Mediator().DungeonCruiseController().Move2Pos(landing);
  // The walk asked for just before would show within these 400 ms, as the squad would no longer be
  // within 1 of the landing place.
  player.Until("the squad has landed", [&] { return RoomOfSquad() == 5; }).Wait(400ms);
  EXPECT_LT(glm::length(Squad() - landing), 1) << "it went on, through the walls";

  // From room 5 the way to the wolves leads back through 4 and 0, as the wall between 5 and 1 is
  // still whole.
  WalkToRoom(0);
  WalkToRoom(1);
  player.Until("the fight has begun", [&] { return IsFighting(); });
  EXPECT_TRUE(AreWolvesDrawn());
  player.Until(
      "the fight is won", [&] { return !IsFighting(); }, 60s);
  player.Wait(2s);
  WalkToRoom(2);
  ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::CityPVEGuideUIMediator);
  // A popup that was asked for during the run must not come up over the maze, where it would also
  // take the taps that follow.
  player.Tap("p_btn_skill#4").Wait(1s).SeesNo(UINameConstant::CityPVEGuideUIMediator);
  player.Close("DungeonSkillUIMediator").Tap("p_btn_skill#4").Wait(1s);  // the first question is cancelled
  // Column 3, row 0 is room 3, which is on none of the paths of this maze, so there is nothing to
  // explore.
  TapPlace(Grid().GetCellCenter(Grid().GetRoomCenter({3, 0})));
  player.Sees("[dungeon_skill_no_room]");
  TapPlace(Squad());
  player.Sees("[dungeon_skill_known_room]").Tap("p_button_cancel");
  // Once the finger hits the way down, the squad walks there, and is asked only then.
  for (int taps = 0; taps < 12 && !IsOpen("MessageBoxTwoMediator"); ++taps) {
    TapPlace(Grid().GetRoomPosition(6));
    player.Wait(3s);
  }
  EXPECT_EQ(RoomOfSquad(), 6);
  // What a chest has brought meanwhile is seen before the squad goes down, not over its way.
  Mediator().WhenFree([] { Open<BeastDungeonOpenChestUIMediator>(); });
  // The chest window is in front now, so the scene of the way down must not have begun. Closing
  // that window on the next line lets it go on.
  player.Tap("p_btn_confirm_red").Wait(1s).SeesNo("DungeonCutSceneUIMediator");
  player.Tap("BeastDungeonOpenChestUIMediator/p_btn_inventory").Wait(3s).Arrive();
  player.Sees("p_text_chapter", "*2/2");
}

TEST_F(FloorStory, ASkillThatIsCutShortHasItsEffectAndTheNextOneWaitsForIt) {
  EnterDungeon(1);
  // A squad in full health is refused its rest, so it has to be wounded for skill 2 to start at
  // all.
  player.Put("beast_dungeon", Json::Object({{"uid", Uid()}, {"is_secret", 0}, {"hp", 1}}));
  player.Tap("p_btn_skill#2").Tap("p_btn_skill#3").Tap("p_button_cancel").Wait(1s);
  player.Tap("p_btn_skill#5").Tap("p_btn_skill#1").Wait(500ms);
  Mediator().SimulateScreenClick(Grid().GetRoomPosition(4));
  player.Wait(500ms).Sees("BeastDungeonMinimapUIMeidator").SeesNo("DungeonSkillUIMediator");
  player.Close("BeastDungeonMinimapUIMeidator").Tap("p_button_cancel").Wait(1s);  // the view comes back
  // Walking is the test here: a skill that was cut short and never finished would still keep the
  // squad from moving.
  WalkToRoom(4);
  EXPECT_EQ(RoomOfSquad(), 4) << "the squad no longer obeys";
}

TEST_F(FloorStory, WhoeverCantBeShownTheCavesIsBackInHisCity) {
  GoToGate();
  player.ExpectError("no_such_ground").Tap("p_btn_enter");
  // The name is changed after the tap and before the Wait, so the run is entered as usual and only
  // the loading of its ground fails.
  ModuleRefer::BeastDungeonModule().DungeonData()->theme->terrain = "no_such_ground";
  player.Wait(5s).Arrive().TapBuilding("barracks").Sees("city_building_training");
}

TEST_F(FloorStory, NoMapLeadsPastTheMonsters) {
  EnterDungeon(7, Reversed);
  EXPECT_EQ(Grid().dungeonRoomManager().OpenRooms(), (std::vector<int32_t>{3, 7, 2}));
  // Opens room 0 on the map although room 1 with the wolves lies before it on the path 3, 2, 1, 0.
  // An open target must not carry the squad past them.
  RaiseEvent(DungeonSkillExploreRoom(0, false));  // as the scouts do
  ASSERT_TRUE(Grid().dungeonRoomManager().RoomOpened(0));
  Mediator().SimulateScreenClick(Grid().GetRoomPosition(0));
  player.Until(
      "the wolves stop the squad", [&] { return IsFighting(); }, 20s);
  EXPECT_EQ(RoomOfSquad(), 1);
  // This window asks whether to go down. It would mean that the squad had got to room 0.
  EXPECT_FALSE(IsOpen("MessageBoxTwoMediator"));
}

TEST_F(FloorStory, AnAmbushWoundsTheNextRoomAKegOpensAWallAndAFightEndsOnASwitch) {
  EnterDungeon(1);
  player.Tap("p_btn_skill#2").Sees("[toast_dungeon_hp_full]");  // a rest is kept for later
  player.Tap("p_btn_skill#1").Wait(1s);
  player.DragAt({500, 360}, {640, 360}).Wait(1s).Sees("p_button_cancel");  // he has only looked around
  player.TapAt({640, 360});  // the view has turned to the only room with enemies
  player.Wait(4s);
  const Json run = server.Rows("dungeon", {ModuleRefer::PlayerModule().Uid(), 0})[0];
  const Json wolf = run["monster"]["1"][0];
  // The ambush takes two fifths, rounded down in whole numbers. With a max_hp of 1003 that would
  // be 401, which leaves 602; multiplying after the division would give another result.
  EXPECT_EQ(wolf["hp"].AsLong(), wolf["max_hp"].AsLong() - wolf["max_hp"].AsLong() * 2 / 5)
      << run["monster"].Write();

  player.Put("dungeon_package",
             Json::Object({{"uid", Uid()},
                           {"item_id", 900001},
                           {"i_item", ConfigRefer::DungeonItemConfig().s2i("item_dungeon_powder")},
                           {"quantity", 1}}));
  WalkToRoom(4);
  player.Tap("p_btn_inventory").Tap("p_item_avatar#1").Tap("p_btn_use").Wait(1s);
  TapPlace((Grid().GetRoomPosition(4) + Grid().GetRoomPosition(5)) * 0.5f);
  player.Wait(1s).Tap("p_button_confirm");
  player.Until("the wall is broken", [&] { return !Grid().IsRoomIsolate(5); }).Wait(1s);

  WalkToRoom(0);
  WalkToRoom(1);
  player.Until("the fight has begun", [&] { return IsFighting(); });
  const Vector3 lever = Grid().GetCellCenter(Grid().GetRoom(1)->GetElement<DungeonElementGear>()->location);
  player.Until(
      "the fight is won",
      [&] {
        // Repeated at each poll, because the fight keeps moving the unit. It has to stand on the
        // switch at the moment the fight ends, and the switch must then work without anyone
        // stepping onto it anew.
        Mediator().DungeonCruiseController().Units().front()->SetPosition(lever);
        return !IsFighting();
      },
      60s);
  player.Until("the treasure room opens", [&] { return !Grid().IsRoomIsolate(8); });
}

TEST_F(FloorStory, ASquadRestsAtTheDoorOfMonstersAndTakesItsPotionIntoTheFight) {
  EnterDungeon();
  // 31 along x from the centre of room 0 is just before the door to room 1. The reach is 3 here
  // because the usual 12 would leave the squad too far from the door for the test to mean
  // anything.
  WalkTo(Grid().GetRoomPosition(0) + Vector3(31, 0, 0), 3);
  player.Tap("p_btn_settings").Tap("p_btn_stepout").Tap("p_btn_confirm_red").Arrive().Wait(1s);
  player.Open("BeastDungeonEntryUIMediator").Wait(1s).Tap("p_btn_enter").Arrive().Wait(2s);
  ASSERT_FALSE(IsFighting()) << "it has come back on the other side";

  const Json wounds = Json::Object({{"uid", Uid()}, {"is_secret", 0}, {"hp", 1000}});
  player.Put("beast_dungeon", wounds).Tap("p_btn_skill#2");
  player.Until("it is healed", [] { return static_cast<bool>(engine::FindActive("vfx_dungeon_heal")); });
  EXPECT_FALSE(engine::FindActive("vfx_dungeon_blast"));
  // The rest has healed the squad, so it is wounded again; otherwise the potion would have nothing
  // to show for itself.
  player.Wait(2s).Put("beast_dungeon", wounds);
  player.Put("dungeon_package",
             Json::Object({{"uid", Uid()},
                           {"item_id", 900001},
                           {"i_item", ConfigRefer::DungeonItemConfig().s2i("item_dungeon_hp_potion")},
                           {"quantity", 1}}));
  player.Tap("p_btn_inventory").Hurry("BeastDungeon:UseItem").Tap("p_btn_use");
  player.Close("BeastDungeonBackpackUIMediator");
  TapPlace(Grid().GetRoomPosition(1));
  player.Wait(3s).Calm().Until("the fight has begun", [&] { return IsFighting(); });
  // The squad went in with 1000, so more than that means the potion was counted, although the
  // fight was sought right after using it.
  EXPECT_GT(DungeonBattleController::Instance().Hp, 1000);
}

TEST_F(FloorStory, WhoeverLeavesWithAFingerOnTheMazeArrivesInTheCity) {
  EnterDungeon();
  const int finger = 7;
  // Goes to the input queue directly, since this finger has to stay down while the scene changes.
  // It is lifted only in the city, which never saw it go down.
  engine::InputQueue::TouchDown(finger, {500, 330});
  player.Wait(200ms);
  engine::InputQueue::TouchMove(finger, {420, 330});
  player.Wait(200ms).Tap("p_btn_settings").Tap("p_btn_stepout").Tap("p_btn_confirm_red").Arrive();
  engine::InputQueue::TouchUp(finger, {420, 330});
  player.TapBuilding("barracks").Tap("city_building_training").Sees("TrainingUIMediator");
}

TEST_F(FloorStory, GreetingsAfterALostConnectionWaitForTheCity) {
  EnterDungeon(1);
  player.Tap("p_btn_skill#1").Sees("DungeonSkillUIMediator");
  const auto isConnected = [] { return ServiceManager::Instance().IsLyrReady(); };
  engine::AppEvents::Focus()(false);
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  // The loss has to be seen first. Until it is noticed the client still counts as connected, and
  // the wait for its return would end at once.
  player.Until("the loss is noticed", [=] { return !isConnected(); });
  engine::AppEvents::Focus()(true);
  // The 2 s give the greeting time to appear where it shouldn't. It is expected only after the
  // squad has stepped out, at the end.
  player.Until("it is back", isConnected).Wait(2s).SeesNo("DailySigninUIMediator").Tap("p_button_cancel");
  player.Tap("p_btn_settings").Tap("p_btn_stepout").Tap("p_btn_confirm_red").Arrive();
  player.Sees("DailySigninUIMediator");
}

TEST_F(FloorStory, ASquadThatIsOnItsWayStandsStillOnceTheRunHasEnded) {
  EnterDungeon();
  // The tap sends the squad off and the run is ended while it walks. Unlike p_btn_stepout,
  // p_btn_exit leads to the summary.
  player.TapAt({420, 330}).Tap("p_btn_settings").Tap("p_btn_exit").Tap("p_btn_confirm_red");
  // Within these 5 s a squad that kept walking would still act in a run that is over, and a
  // message box would tell of it.
  player.Sees("BeastDungeonSummaryUIMediator").Wait(5s).SeesNo("MessageBoxOneMediator");
}

}  // namespace
