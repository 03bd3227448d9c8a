// What a player does on the map besides marching: he moves his city, marks places, and digs for treasure.
#include "data/config/alliance_building.h"
#include "data/config/items.h"
#include "data/config/map_block.h"
#include "data/config/troops.h"
#include "data/db/alliance_fortress.h"
#include "data/db/bookmark.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "data/tile_type.h"
#include "engine/input/input.h"
#include "features/kingdom/map_story.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/residents/city_intelligence.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/ui/restart_dialogs.h"

namespace {

// Reads the city's location anew at each call. A test that compares places must therefore keep a
// copy from before the move, as `old` does further down.
Coordinate Home() {
  return ModuleRefer::PlayerModule().City()->Location();
}

}  // namespace

// Adds two ways to get something to tap. FindRow() picks a row that the client already holds, and
// PutThing() has the server place a new one on free ground near the city. The tests steer the game
// through `player`, change server rows with Put(), and check both the windows and the client's own
// database.
class MapActionsStory : public MapStory {
 protected:
  // Takes the first row of this type in the client's database, whatever its level or place. At
  // least one must exist, because front() has no answer for an empty result.
  static std::shared_ptr<KingdomMapDatabaseCell> FindRow(TileType type) {
    return DBRefer::KingdomMapDatabase()
        .All([&](const auto& row) { return row.resource_type == static_cast<int32_t>(type); })
        .front();
  }
  // Searches eastwards along the city's own row of tiles, puts the thing on the first free one and
  // returns that place. With the city at X 100 the search starts at X 105; if 105 and 106 are
  // taken, the thing stands at 107. Y stays the city's.
  Coordinate PutThing(TileType type, int32_t kind, int64_t amount) {
    Coordinate place = Home();
    // Both checks are needed: a tile can have the type None and still be in use by reference.
    // Starting five tiles away keeps the thing off the city itself.
    for (place.X += 5;
         TileAt(place.X, place.Y).Type() != TileType::None || TileAt(place.X, place.Y).UseReference();) {
      ++place.X;
    }
    // The size is one by one because the search has checked just a single tile. A larger thing
    // could overlap a neighbour.
    player.Put("kingdom_map", Json::Object({{"kid", 1},
                                            {"map_x", place.X},
                                            {"map_y", place.Y},
                                            {"resource_type", static_cast<int>(type)},
                                            {"resource_id", kind},
                                            {"resource_level", 1},
                                            {"resource_amt", amount},
                                            {"size_x", 1},
                                            {"size_y", 1}}));
    return place;
  }
};

// The same point is tapped twice. The first tap comes while the hurried block request may still be
// open and must bring up no menu; after Calm() the identical tap must offer to occupy the land.
// The difference is thus what the client knows, not where he taps.
TEST_F(MapActionsStory, LandIsOfferedOnceTheServerHasToldWhatStandsThere) {
  player.Tap("p_btn_city").Arrive().Wait(1s);
  player.Hurry("Map:EnterKingdomBlock").Tap("p_btn_kingdom").Wait(4s).TapAt({800, 300}).Wait(1s);
  player.SeesNo("KingdomTouchCircleUIMediator").Calm().Wait(1s);
  player.TapAt({800, 300}).Sees("kingdom_slot_occupy");
}

// Follows one relocation from the menu to the arrival. While the banner is open the camera doesn't
// drag, so a drag moves the city's footprint and the screen points stay valid from one step to the
// next.
TEST_F(MapActionsStory, ACityIsDraggedToAFreePlaceAndArrivesThere) {
  const Coordinate old = Home();
  const int64_t items = Owned("item_targettele");
  // The menu's button opens the banner with the footprint on the tapped tile. The wait lets it
  // settle before the first drag takes hold of it.
  player.TapTile(106, 104).Tap("kingdom_slot_targettele").Sees("p_btn_teleport_item").Wait(1s);
  EXPECT_FALSE(Map().KingdomCamera()->enableDragging);

  player.DragAt({600, 300}, {240, 330}, 1s);  // onto a mountain
  EXPECT_FALSE(Part<engine::Button>("AdvancedTeleportCityPlaceBanner", "p_btn_teleport_item").IsEnabled());
  // Each drag has to begin where the last one left the footprint: it was dropped at about 240,330,
  // is picked up at 300,330, goes to 700,320 and from there to 640,420.
  player.DragAt({300, 330}, {700, 320}, 1s);
  player.DragAt({700, 320}, {640, 420}, 1s);
  player.Tap("p_btn_bookmark").Tap("p_tab_2_nml");  // other buttons don't end it
  // Opening the bookmarks must not hand dragging back to the camera while the placement is still
  // running.
  EXPECT_FALSE(Map().KingdomCamera()->enableDragging);
  player.Tap("BookmarkUIMediator/p_comp_btn_close");
  player.Tap("p_btn_teleport_item").SeesNo("AdvancedTeleportCityPlaceBanner");
  EXPECT_NE(Home(), old);
  // Exactly one item is used up, and dragging about or trying the mountain costs nothing.
  EXPECT_EQ(Owned("item_targettele"), items - 1);
  EXPECT_TRUE(Map().KingdomCamera()->enableDragging);
  // Has to be checked straight after the banner closes. The city's row is already at the new place
  // but its tile is still hidden, and two seconds later it must show.
  EXPECT_FALSE(TileAt(Home().X, Home().Y).Visible());  // it arrives in a flash
  player.Wait(2s);
  EXPECT_TRUE(TileAt(Home().X, Home().Y).Visible());
  // The old place must be empty again, or the city would stand on the map twice.
  EXPECT_EQ(TileAt(old.X, old.Y).Type(), TileType::None);
}

// Covers two ways out of a placement, the cancel button and leaving for the city. Both must take
// the banner away.
TEST_F(MapActionsStory, ACancelledPlacementLeavesNothingBehind) {
  player.TapTile(106, 104).Tap("kingdom_slot_targettele").Tap("p_btn_cancel").Wait(0.2s);
  player.SeesNo("AdvancedTeleportCityPlaceBanner");
  // The highlight is an object on the map and not part of the banner, so it has to be checked by
  // itself.
  EXPECT_TRUE(OnMap("highlight_teleport").empty());
  player.TapTile(106, 104).Sees("kingdom_slot_targettele");  // taps select again
  player.Tap("kingdom_slot_targettele").Sees("p_btn_cancel").GoTo("CityScene").SeesNo("p_btn_cancel");
}

// The first march must be on its way before the relocation is tried, so the test waits until the
// march button is gone. The second tap goes to a neighbouring tile, since the troops are heading
// for the first. The refusal comes as a toast, without the banner opening at all.
TEST_F(MapActionsStory, ACityStaysWhileTroopsAreOut) {
  player.TapTile(106, 104).Tap("kingdom_slot_occupy").Tap("p_btn_march_1").SeesNo("p_btn_march_1");
  player.TapTile(105, 103).Tap("kingdom_slot_targettele").Sees("[toast_relocate_marches_out]");
  player.SeesNo("AdvancedTeleportCityPlaceBanner");
}

// Typing a place to go to ends a placement if it leads too far away. The first half does this with
// the alliance's item, the second with the targeted one at two distances.
TEST_F(MapActionsStory, WhoeverGoesElsewhereNoLongerPlacesHisCity) {
  player.Tap("[Bag]")
      .Tap("item_alliancetele/p_item_frame")
      .Tap("p_btn_use")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]")
      .Sees("AllianceTeleportCityPlaceBanner");
  player.Tap("p_btn_search").Type("p_text_input_field_x", "300").Type("p_text_input_field_y", "320");
  player.Tap("p_btn_go_to").SeesNo("AllianceTeleportCityPlaceBanner");
  const Coordinate there = Map().LookAtLocation();
  // Dragging to the left must now move the view to a greater X. That shows that the camera has its
  // dragging back, which a closed banner alone would not prove.
  player.DragAt({900, 400}, {600, 400});
  EXPECT_GT(Map().LookAtLocation().X, there.X);

  // A place near by leaves the footprint's buttons in reach, one farther away doesn't. The view goes to both.
  const auto search = [this](int32_t x) {
    player.Tap("p_btn_search").Type("p_text_input_field_x", std::to_string(x));
    player.Type("p_text_input_field_y", "104").Tap("p_btn_go_to").Wait(0.5s);
    EXPECT_EQ(Map().LookAtLocation(), Coordinate(1, x, 104));
  };
  player.TapTile(106, 104).Tap("kingdom_slot_targettele").Sees("p_btn_cancel");
  // Two tiles away from 106 the banner stays, and at 111, five tiles away, it goes.
  search(108);
  player.Sees("AdvancedTeleportCityPlaceBanner");
  search(111);
  player.SeesNo("AdvancedTeleportCityPlaceBanner");
}

// Without the item the banner offers a price in diamonds instead. As nothing is dragged, the city
// must land on the very tile that was tapped, and the balance must fall by the 1,500 shown.
TEST_F(MapActionsStory, WithoutTheItemARelocationCostsDiamonds) {
  Own("item_targettele", 0);
  const int64_t diamonds = Diamonds();
  player.TapTile(106, 104).Tap("kingdom_slot_targettele").Sees("p_value_teleport_diamond", "1,500");
  player.Tap("p_btn_teleport_diamond").SeesNo("AdvancedTeleportCityPlaceBanner");
  EXPECT_EQ(Home(), Coordinate(1, 106, 104));
  EXPECT_EQ(Diamonds(), diamonds - 1500);
}

// Tries the placement on the alliance's seat, where the button must be off, and then on free
// ground, where the tower must come to stand.
TEST_F(MapActionsStory, AnOfficerPlacesATowerOnTheAlliancesLand) {
  const auto fortress = DBRefer::AllianceFortressDatabase().GetAllianceFortressByAllianceId(
      ModuleRefer::PlayerModule().AllianceID());
  ASSERT_EQ(fortress.size(), 2u);
  // The building request is hurried and he opens his mail meanwhile. Once the answer is in, the
  // building window must not come up over what he is doing by then.
  player.TapTile(106, 104).Hurry("AllianceBuilding:").Tap("kingdom_alliance_building_build").Tap("[Mail]");
  player.Calm().Wait(1s).SeesNo("AllianceBuildingUIMediator").CloseWindows();

  const Coordinate seat = fortress.front()->Location();
  LookAt(seat);
  const int32_t tower = ConfigRefer::AllianceBuildingsConfig().s2i("alliance_tower_2");
  const auto& map = *Map().GridMap();
  // Calls the mediator directly, so this part doesn't depend on choosing the tower from a window.
  // The seat's own tile is taken, which makes it a sure refusal.
  Map().Mediator().BeginPlaceAllianceFortress(map.GetWorldCoordinateAt(seat), tower);
  player.Sees("p_btn_place").SeesNo("p_distance_marker").Wait(1s);
  EXPECT_FALSE(Part<engine::Button>("AllianceFortressPlaceBanner", "p_btn_place").IsEnabled());
  player.Tap("p_btn_cancel");

  // Starts two tiles below the seat in Y and steps down in X, staying near the alliance's
  // buildings. From a seat at 200,200 it tries 200,198, then 199,198 and so on.
  Coordinate free(1, seat.X, seat.Y - 2);
  while (TileAt(free.X, free.Y).Type() != TileType::None || TileAt(free.X, free.Y).UseReference()) --free.X;
  Map().Mediator().BeginPlaceAllianceFortress(map.GetWorldCoordinateAt(free), tower);
  player.Tap("p_btn_place").Tap("MessageBoxOneMediator/[id_uppercase_confirm]").SeesNo("p_btn_place");
  EXPECT_EQ(TileAt(free.X, free.Y).Type(), TileType::AllianceTower);
}

// With this item the place comes from the server and he may just accept it. A drag brings a toast
// and must move neither the place nor the view.
TEST_F(MapActionsStory, AnAllianceTeleportStaysWhereTheServerHasFoundRoom) {
  const Coordinate old = Home();
  player.Tap("[Bag]")
      .Tap("item_alliancetele/p_item_frame")
      .Tap("p_btn_use")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]")
      .Sees("AllianceTeleportCityPlaceBanner")
      .Wait(2s);
  // Read after the two seconds of waiting, when the view has come to rest. Taken earlier, the
  // comparison after the drag could fail through the view's own movement.
  const Coordinate offered = Map().LookAtLocation();
  player.DragAt({640, 300}, {300, 330}, 1s).Sees("[toast_relocator_issue_tip]");
  EXPECT_EQ(Map().LookAtLocation(), offered);
  player.Tap("p_btn_teleport_item").SeesNo("AllianceTeleportCityPlaceBanner");
  EXPECT_NE(Home(), old);
}

// The menu is open on Merlin's city when that city leaves. The change comes from the server on
// Merlin's behalf, without any act of the player, and must close the menu.
TEST_F(MapActionsStory, ACitysMenuClosesWhenTheCityMovesAway) {
  constexpr int64_t Merlin = 101;
  const auto city = DBRefer::CityDatabase().FindCell(Merlin)->Location();
  player.TapTile(city.X, city.Y).Sees("kingdom_castle_profile");
  player.Put("city", Json::Object({{"uid", Merlin}, {"clear_away", 2}})).As("Merlin", "City:Replace");
  player.SeesNo("kingdom_castle_profile");
}

// Both banners hang over tiles that would open a menu of their own. The window that opens tells
// who got the tap: the title's window for the city, and the mine's coordinates, which must be
// those looked at.
TEST_F(MapActionsStory, ABannerTakesTheTapsThatTheTileBehindItWouldGet) {
  const auto merlin = DBRefer::CityDatabase().FindCell(101);
  LookAt(merlin->Location());
  player.Tap("p_icon_tilte_1").Sees("HeadquarterTitleInfoUIMediator/p_text_chief_name", "*Merlin").Back();
  LookAt({1, 110, 105});
  player.Tap("kingdom_super_mine_banner").Sees("p_text_coord", "X:110 Y:105");
}

// Takes two marks through their whole life: made, renamed, visited, kept over a restart, selected
// and deleted. Text in brackets after a button's name picks the row that shows this text, so the
// names here also address the rows.
TEST_F(MapActionsStory, PlacesAreMarkedRenamedFoundAndDeleted) {
  // Open ground and his own city each suggest a name. The first mark is saved as an enemy's and so
  // turns up under the fourth tab, the second keeps the type it is offered with.
  player.TapTile(106, 104).Tap("p_btn_add").Sees("p_text_input_field", "Open land");
  player.Tap("p_item_slot_enemy").Tap("p_btn_action").SeesNo("BookmarkEditUIMediator");
  player.TapTile(Home().X, Home().Y).Tap("p_btn_add").Sees("p_text_input_field", "id_my_base");
  player.Tap("p_btn_action").SeesNo("BookmarkEditUIMediator");

  player.Tap("p_btn_bookmark").Tap("p_tab_4_nml").Sees("p_text_bookmark_name", "Open land");
  player.Tap("p_btn_edit").Type("p_text_input_field", "Ambush").Tap("p_btn_action");
  player.SeesNo("BookmarkEditUIMediator").Sees("p_text_bookmark_name", "Ambush");
  // The shared mark is opened and used for the journey, which has to close the bookmarks too. The
  // view must then stop on the marked tile itself.
  player.Tap("p_btn_share").Tap("p_btn_go_to").SeesNo("BookmarkUIMediator").Arrive();
  EXPECT_EQ(Map().LookAtLocation(), Coordinate(1, 106, 104));
  player.Sees("p_value_x", "106").Sees("p_value_y", "104");

  // After the restart the list has to be loaded again, so finding "Ambush" shows that the new name
  // was saved and didn't just live in memory.
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  player.Arrive().Until("the game is connected", &IsConnected).CloseWindows();
  player.Tap("p_btn_kingdom").Arrive();
  player.Tap("p_btn_bookmark").Tap("p_btn_select_single[Ambush]").Sees("p_value_detele", "(1)");
  // The mark is selected while it gets its new name. The count must still be 1 afterwards, so a
  // selection has to survive the change of its row.
  player.Tap("p_btn_edit[Ambush]").Type("p_text_input_field", "Trap").Tap("p_btn_action");
  player.SeesNo("BookmarkEditUIMediator").Sees("p_value_detele", "(1)");
  player.Hurry("Bookmark:Trash").Tap("p_btn_delete[Trap]").Tap("[id_uppercase_yes]");
  // Selecting everything comes right after the hurried deletion of "Trap". Calm() then lets the
  // open answers arrive before the list is expected to be empty, so a late one can't bring a mark
  // back unnoticed.
  player.Tap("p_btn_select_all")
      .Sees("p_value_detele", "(4)")
      .Tap("p_btn_delete_selected")
      .Tap("[id_uppercase_confirm]")
      .Calm();
  player.SeesNo("p_text_bookmark_name").Sees("[bookmark_no_saved_tip]");
}

// Two edits of one mark overlap. The new name is still on its way when he reopens the mark under
// its old name and changes the type. After both answers the mark must have the new type and
// "Ambush"; the second edit must not write "Open land" back.
TEST_F(MapActionsStory, ANameThatIsStillBeingSavedOutlastsAnotherTypeOfTheMark) {
  player.TapTile(106, 104).Tap("p_btn_add").Tap("p_btn_action").SeesNo("BookmarkEditUIMediator");
  player.Tap("p_btn_bookmark").Tap("p_btn_edit[Open land]").Hurry("Bookmark:Modify");
  player.Type("p_text_input_field", "Ambush").Tap("p_btn_action").Back();
  player.Tap("p_btn_edit[Open land]").Tap("p_item_slot_enemy").Tap("p_btn_action").Calm();
  player.SeesNo("BookmarkEditUIMediator").Tap("p_tab_4_nml").Sees("p_text_bookmark_name", "Ambush");
}

TEST_F(MapActionsStory, AMarkIsDeletedThoughANewerOneHasTakenItsRowMeanwhile) {
  player.TapTile(106, 104).Tap("p_btn_add").Tap("p_btn_action").SeesNo("BookmarkEditUIMediator");
  player.Tap("p_btn_bookmark").Tap("p_btn_delete[Open land]").Sees("MessageBoxTwoMediator");
  // Arrives while the question is open. Its mtime lies 60 seconds ahead, which makes it the newest
  // mark, so it can take the place in the list that "Open land" had.
  player.Put("bookmark", Json::Object({{"uid", Uid()},
                                       {"mark_id", 900001},
                                       {"name", "Ambush"},
                                       {"kid", 1},
                                       {"map_x", 120},
                                       {"map_y", 120},
                                       {"mtime", Now() + 60}}));
  // The answer must apply to the mark he was asked about, not to whichever one now fills that row.
  // "Open land" goes and "Ambush" stays.
  player.Tap("[id_uppercase_yes]").SeesNo("p_text_bookmark_name[Open land]").Sees("[Ambush]");
}

// First the fields correct what is typed: eleven nines are cut to 999, and letters for the kingdom
// give 1 again. Then the place is reached once by the button and once by the Enter key.
TEST_F(MapActionsStory, TheMapGoesToATypedPlaceThatExists) {
  player.Tap("p_btn_search").Type("p_text_input_field_x", "99999999999").Sees("p_text_input_field_x", "999");
  player.Type("p_text_input_field_k", "none").Sees("p_text_input_field_k", "1");
  player.Type("p_text_input_field_x", "300").Type("p_text_input_field_y", "320").Tap("p_btn_go_to");
  // The view may take a while to get there, so the test waits for X to reach 300 and doesn't
  // compare at once.
  player.SeesNo("KingdomSearchCoordinateUIMediator").Until("the map is there", [] {
    return Map().LookAtLocation().X >= 300;
  });
  player.Tap("p_btn_search").Sees("p_text_input_field_x", "300");  // remembered
  // The field needs the focus first, because the raw keys that follow don't name a target.
  player.Tap("p_text_input_field_x");
  engine::InputQueue::Type("330");
  engine::InputQueue::KeyDown(engine::Key::Enter);
  player.SeesNo("KingdomSearchCoordinateUIMediator").Until("the map is there", [] {
    return Map().LookAtLocation().X >= 330;
  });
}

// With a mouse present, the window's field must be ready for typing as soon as it opens. Neither
// dialog's field is tapped here, so the keys would go nowhere without that focus.
TEST_F(MapActionsStory, WhoHasAMouseTypesAPlaceAndItsNameAtOnce) {
  const auto enter = [](const char* text) {
    engine::InputQueue::Type(text);
    engine::InputQueue::KeyDown(engine::Key::Enter);
  };
  // Must come before the first window opens, as the movement is what tells the game that there is
  // a mouse.
  engine::InputQueue::MouseMove({1, 1});
  player.TapTile(106, 104).Tap("p_btn_add");
  enter("Ambush");
  player.SeesNo("BookmarkEditUIMediator").Tap("p_btn_bookmark").Sees("[Ambush]").Back().Tap("p_btn_search");
  enter("330");
  player.SeesNo("KingdomSearchCoordinateUIMediator").Until("the map is there", [] {
    return Map().LookAtLocation().X >= 330;
  });
}

// Looks at one monster in three ways: the journey to another, a journey that he interrupts, and
// the wording of the button. Each part returns to the same monster first, since the one before may
// have moved the view.
TEST_F(MapActionsStory, AMonsterTellsWhatItIsAndAnotherOneIsFound) {
  const auto monster = FindRow(TileType::Monster);
  LookAt(monster->Location());
  player.TapTile(monster->map_x, monster->map_y)
      .Sees("KingdomMonsterDetailUIMediator")
      .Sees("p_item_name", "Energy");
  player.Tap("p_btn_go_to").SeesNo("KingdomMonsterDetailUIMediator").Wait(3s);
  EXPECT_EQ(TileAt(Map().LookAtLocation().X, Map().LookAtLocation().Y).Type(), TileType::Monster);

  LookAt(monster->Location());
  // The search is hurried so that its answer comes after he has dragged the map. Such a late
  // answer must not pull the view away from the place he chose.
  player.TapTile(monster->map_x, monster->map_y).Hurry("Map:FindNearbyMaxLevelMonster").Tap("p_btn_go_to");
  player.DragAt({900, 400}, {500, 300}).Wait(2s);
  const Coordinate chosen = Map().LookAtLocation();
  player.Calm().Wait(1s);
  EXPECT_EQ(Map().LookAtLocation(), chosen) << "the player looks elsewhere by now";

  // The strongest that he may attack isn't always as strong as the one that he looks at.
  LookAt(monster->Location());
  player.TapTile(monster->map_x, monster->map_y).Sees("p_text_go_to", "GO TO STRONGEST").Back();
  // With monster_level at 0 the strongest one that he may attack is no longer the best there is,
  // and the button must then say just "GO".
  player.Put("user_info", Json::Object({{"uid", Uid()}, {"monster_level", 0}}));
  player.TapTile(monster->map_x, monster->map_y).Sees("p_text_go_to", "GO");
}

// Gathers at the same mine twice. The first time he calls the troops back, the second time they
// stay until their time is up and the window closes by itself.
TEST_F(MapActionsStory, GatherersBeatAMinesGuardAndTellHowFarTheyAre) {
  const int32_t kind = ConfigRefer::BlockResourceTileConfig().s2i("mine_gold_4");
  const Coordinate mine = PutThing(TileType::Mine, kind, 12000);
  // Goes from the free mine to the open window of the gatherers: past the guard, through the march
  // and over the time on the road. It needs the mine free and troops at home each time.
  const auto gather = [&] {
    player.TapTile(mine.X, mine.Y).Tap("kingdom_slot_gather").Sees("GatherMonsterMediator");
    player.Tap("p_btn_attack").Tap("p_btn_equalize_1").Tap("p_btn_march_1").Skip(5min).Wait(12s);
    player.TapTile(mine.X, mine.Y).Tap("kingdom_march_info").Sees("GatherDetailMediator");
  };
  gather();
  // Both texts are copied before the clock moves on. Ten minutes later the gathered amount and the
  // rest must each read differently.
  const std::string gathered = player.Read("p_value_gathered"), left = player.Read("p_value_res");
  player.Skip(10min);
  EXPECT_NE(player.Read("p_value_gathered"), gathered);
  EXPECT_NE(player.Read("p_value_res"), left);
  player.CloseWindows().TapTile(mine.X, mine.Y).Tap("kingdom_march_callback").Tap("[id_uppercase_confirm]");
  player.Until("the mine is free", [&] { return TileAt(mine.X, mine.Y).OwnerID() == 0; });

  // The mine is free as soon as the troops leave it, but they still have to get home before they
  // can march again.
  player.Skip(5min).Wait(3s);
  gather();
  const auto march = DBRefer::MarchDatabase().First([](const auto& row) { return row.IsGather(); });
  // Two seconds more than the march has left, so that the clock is surely past its end.
  player.Skip(std::chrono::seconds(march->Remaining() + 2)).SeesNo("GatherDetailMediator");
  // The row isn't fetched again. The pointer from before the skip must show the new state, so this
  // relies on the row being updated in place.
  EXPECT_EQ(march->state, MarchDatabaseCell::EnumState::goHome);
}

// Covers the list of three bosses, his own rally and Merlin's against another boss, and the end of
// the camp while its window is open.
TEST_F(MapActionsStory, ARebelCampListsItsBossesUntilItsTimeIsOver) {
  const auto camp = FindRow(TileType::GveCamp);
  LookAt(camp->Location());
  player.TapTile(camp->map_x, camp->map_y).Tap("kingdom_castle_attack").Sees("p_text_no_boss_killed");
  EXPECT_EQ(player.Count("p_slot_header"), 3);
  player.Tap("p_slot_header").Sees("p_reward_grid").Tap("[id_uppercase_rally]").Tap("p_btn_set");
  player.Tap("p_btn_march_1").SeesNo("MarchSoliderSelectUIMediator").CloseWindows();
  EXPECT_EQ(server.Rows("rally", {1}).Items().size(), 1);
  const std::string soldier = std::to_string(ConfigRefer::UnitStatsConfig().s2i("infantry_t1"));
  // Merlin's rally goes straight to the server, for no second client is running. It names another
  // boss of the same camp, so the alliance's list then holds an entry that he can join.
  player.As("Merlin", "Rally:StartGveRally",
            Json::Object({{"x", camp->map_x},
                          {"y", camp->map_y},
                          {"rally_time", 300},
                          {"boss_index", 2},
                          {"troops", Json::Object({{soldier, 200}})}}));
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail#2");
  player.Sees("p_btn_tap_to_join/p_value_price", "10").CloseWindows();

  // Gives the camp 60 seconds more to live, which brings up its time bar. Skipping 61 seconds
  // passes the end, and the window must close without being touched.
  player.Put(
      "gve_camp",
      Json::Object({{"kid", 1}, {"map_x", camp->map_x}, {"map_y", camp->map_y}, {"death_time", Now() + 60}}));
  player.TapTile(camp->map_x, camp->map_y).Tap("kingdom_castle_attack").Sees("p_progress_bar_time_value");
  player.Skip(61s).SeesNo("GveCampDetailUIMediator");
}

// The number of maps runs through the whole test: three at first, two after one is discarded, one
// after the dig. The titles must follow the items, which fall by one each time.
TEST_F(MapActionsStory, ATreasureMapLeadsToAMonsterWhoseTreasureComesHome) {
  const int64_t maps = Owned("item_map_grove");
  player.Tap("p_btn_intelligence_station").Tap("p_response[Faded map]").Sees("p_value_title", "* (1/3)");
  player.Tap("p_btn_next").Sees("p_value_title", "* (2/3)");
  player.Drag("p_tableView", {110, 0}).Sees("p_value_title", "* (1/3)");
  player.Drag("p_tableView", {-240, 0}).Wait(2s).Sees("p_value_title", "* (2/3)");  // the third one is new
  // The pattern leaves the position open and checks just the total, as it is of no matter here
  // which map is shown next.
  player.Tap("p_btn_discard").Tap("[id_uppercase_yes]").Sees("p_value_title", "*/2)");
  EXPECT_EQ(Owned("item_map_grove"), maps - 1);

  player.Tap("p_btn_position").SeesNo("IntelligenceMapListUIMediator").Tap("kingdom_castle_attack");
  player.Tap("p_btn_equalize_1").Tap("p_btn_march_1");
  // He goes back to the list and looks at the other map while the troops are still out. When the
  // dig is done, the title must go from 2/2 to 1/1 under his eyes.
  player.Tap("p_btn_intelligence_station").Tap("p_response[Faded map]").Tap("p_btn_next");
  player.Sees("p_value_title", "* (2/2)").Skip(10min).Wait(12s);
  EXPECT_EQ(Owned("item_map_grove"), maps - 2);
  // The finished dig is counted once, and the hint beside the map must then end in 9.
  EXPECT_EQ(ModuleRefer::PlayerModule().UserInfoExt()->digMonster.count, 1);
  player.Sees("p_value_title", "* (1/1)").Sees("p_text_position_hint", "*: 9");
}

// A mine is put on the very tile the map points to before he sets out. The button must lead to a
// new place where the attack is offered, and the stored location must have changed with it.
TEST_F(MapActionsStory, ATreasuresPlaceThatIsTakenMovesBeforeThePlayerGetsThere) {
  player.Tap("p_btn_intelligence_station").Tap("p_response[Faded map]").Sees("p_btn_position");
  const Coordinate first = DBRefer::TreasureMapDatabase().All().front()->Location();
  player.Put("kingdom_map",
             Json::Object({{"kid", 1},
                           {"map_x", first.X},
                           {"map_y", first.Y},
                           {"resource_type", static_cast<int>(TileType::Mine)},
                           {"resource_id", ConfigRefer::BlockResourceTileConfig().s2i("mine_gold_1")},
                           {"resource_level", 1},
                           {"size_x", 1},
                           {"size_y", 1}}));
  player.Tap("p_btn_position").Sees("kingdom_castle_attack");
  EXPECT_NE(DBRefer::TreasureMapDatabase().All().front()->Location(), first);
}

// Reconnects in the middle of a skill, when taps don't select tiles. The map built anew must have
// a single coordinate display, not a second beside the old one, and a tap must open the city's
// menu again.
TEST_F(MapActionsStory, AfterALostConnectionTheMapIsTakenAnew) {
  Map().Mediator().StartKingdomSkill(1);  // whose list goes, so that taps select tiles again
  RaiseEvent(EventConstant::LYR_RECONNECTED);
  player.Wait(1s);
  AwaitMap();
  EXPECT_EQ(player.Count("HudCoordinateMediator"), 1);
  player.TapTile(Home().X, Home().Y).Sees("kingdom_castle_city_buff");
}

// Runs in the city, so it uses the plain Story without the map. The parcel is put on the server,
// and the bubble's handler is called directly instead of tapping the building.
TEST_F(Story, TheCouriersTreasureMapIsCollectedAtTheStation) {
  const int32_t parcel = ConfigRefer::IntelligenceRefreshConfig().s2i("parcel_grove");
  player.Put("intelligence", Json::Object({{"uid", Uid()}, {"i_intelligence", parcel}}));
  player.Skip(1min).Wait(3s);
  // Counted after the parcel has arrived and before it is collected, so the one map more can come
  // just from the button.
  const int64_t maps = Owned("item_map_grove");
  SceneRefer::CityScene()->CityIntelligence->OnClickBubble(
      SceneRefer::CityScene()->CityIntelligence->Object());
  player.Sees("IntelligenceCollectUIMediator/p_text_item_name", "Faded map").Tap("p_btn_collect").Wait(1s);
  EXPECT_EQ(Owned("item_map_grove"), maps + 1);
  EXPECT_FALSE(ModuleRefer::IntelligenceModule().Triggered());
}

// Moving to another kingdom restarts the game, so everything after it is read from a fresh start:
// the player's kingdom, the city's kingdom and the menu on the new map.
TEST_F(YoungStory, ANewcomerMovesToAnotherKingdomAndFindsHisCityThere) {
  const auto stronghold = ModuleRefer::PlayerModule().Stronghold();
  // uid and i_slot name the stronghold's existing row, and the level is the one value that is set
  // to something new.
  player.Put("city_tile",
             Json::Object({{"uid", stronghold->uid}, {"i_slot", stronghold->i_slot}, {"level", 7}}));
  player.Tap("p_btn_kingdom")
      .Arrive()
      .Tap("p_btn_search")
      .Type("p_text_input_field_k", "2")
      .Tap("p_btn_go_to");
  player.Arrive().Wait(4s).TapAt({860, 300}).Tap("kingdom_slot_join_kingdom");
  player.Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  // Nothing below makes sense without the restart, so the test stops here if it doesn't happen.
  ASSERT_TRUE(LeavesAndArrives());
  player.Arrive().Until("the game is connected", &IsConnected).CloseWindows();
  EXPECT_EQ(ModuleRefer::PlayerModule().Kid(), 2);
  EXPECT_EQ(Home().K, 2);
  player.Tap("p_btn_kingdom").Arrive().Wait(3s).TapTile(Home().X, Home().Y).Sees("kingdom_castle_city_buff");
}
