// From the kingdom map out to the mini map and the world map, and down again.
#include "engine/input/input.h"
#include "engine/screen.h"
#include "game/features/kingdom/mini_map/mini_map_camera.h"
#include "game/features/kingdom/mini_map/mini_map_controller.h"
#include "game/features/kingdom/mini_map/mini_map_markers.h"
#include "game/features/kingdom/mini_map/mini_map_scene.h"
#include "game/features/kingdom/world_map/world_map_utils.h"
#include "game/features/kingdom/world_map/world_map_wonder_tile.h"
#include "map_story.h"

using engine::Vector3;

// Walks from the kingdom map out to the mini map and the world map and back down, comparing where
// the player lands with where he tapped. SetUp leaves each story on the mini map of kingdom 1.
// Scene objects are tapped by projecting their world position through the camera that shows them,
// and ExpectLanding then waits for the kingdom map and reads the tile it looks at. The last two
// tests need no running story and check the coordinate arithmetic alone.
class MiniMapStory : public MapStory {
 protected:
  void SetUp() override {
    MapStory::SetUp();
    player.Tap("p_btn_mini_map").Sees("p_text_kingdom", "Avalon#1").Wait(1s);
  }

  static MiniMapSystem& MiniMap() { return *SceneRefer::MiniMapScene()->MiniMapSystem(); }
  /// The markers of that template that can be seen.
  static std::vector<MiniMapLandMark*> Markers(std::string_view name) {
    auto marks = MiniMap().Object().GetAllInChildren<MiniMapLandMark>();
    // The name is matched as a prefix, so a shorter one gathers several templates:
    // "p_strategic_spot" finds both the open and the locked posts.
    std::erase_if(marks, [name](const auto* mark) { return !mark->Object().Name().starts_with(name); });
    return marks;
  }
  void TapInScene(const engine::Camera& camera, Vector3 point) {
    const Vector3 onScreen = camera.WorldToScreen(point);
    // The projected y runs against the pointer's, so it is taken from the height: at 1080 pixels a
    // projected y of 200 is tapped at 880.
    player.TapAt({onScreen.x, camera.PixelSize().y - onScreen.y});
  }
  void TapOnMiniMap(Vector3 point) { TapInScene(*MiniMap().Camera().EngineCamera(), point); }
  // The kingdom must match exactly, while X and Y may be up to 4 tiles off. The view is only read
  // once the state has changed and the map has arrived.
  void ExpectLanding(const Coordinate& place) {
    player.Until("the kingdom map is there", [] { return IsIn<KingdomState>(); }).Arrive();
    AwaitMap();
    const Coordinate seen = Map().LookAtLocation();
    EXPECT_EQ(seen.K, place.K);
    EXPECT_NEAR(seen.X, place.X, 4);
    EXPECT_NEAR(seen.Y, place.Y, 4);
  }
};

TEST_F(MiniMapStory, MarkersFollowTheirSwitches) {
  EXPECT_EQ(MiniMap().Object().GetAllInChildren<MiniMapController>().size(), 9u);
  EXPECT_EQ(Markers("Yourself").size(), 1u);
  EXPECT_FALSE(Markers("Member").empty());
  EXPECT_EQ(Markers("Fortress").size(), 1u);
  player.Tap("p_btn_alliance").SeesNo("p_row_alliance_members");
  EXPECT_TRUE(Markers("Member").empty());

  // None of these templates may be seen before their switches are tapped, or the counts below
  // would prove nothing about the switches.
  EXPECT_TRUE(Markers("p_").empty());
  player.Tap("p_btn_strategic_spot")
      .Tap("p_btn_mini_wonder")
      .Tap("p_btn_super_mine")
      .Sees("p_row_super_mine");
  EXPECT_EQ(Markers("p_strategic_spot_template").size(), 1u);
  EXPECT_EQ(Markers("p_strategic_spot_locked").size(), 3u);
  EXPECT_EQ(Markers("p_mini_wonder").size(), 8u);
  EXPECT_EQ(Markers("p_super_mine").front()->Text().substr(0, 6), "Level ");

  const MiniMapLandMark& post = *Markers("p_strategic_spot_locked").front();
  // The tile is copied before the tap, because the marker belongs to a scene that the landing
  // leaves.
  const Coordinate site = post.location;
  TapOnMiniMap(post.Place().Position());
  ExpectLanding(site);
}

TEST_F(MiniMapStory, AnArrowLeadsToTheNeighbourAndATapDownIntoIt) {
  player.Tap("p_btn_mini_wonder");
  TapOnMiniMap(engine::FindActive("p_right")->Place().Position());
  player.Tap("[id_uppercase_confirm]").Sees("p_text_kingdom", "Lyonesse#2");
  // The title can name the new kingdom while the camera is still moving. The next tap is projected
  // through that camera, so it has to stand still first.
  player.Until("the view has arrived",
               [] { return MiniMap().Camera().State() == MiniMapCamera::CameraState::Idle; });
  EXPECT_TRUE(Markers("Yourself").empty());
  EXPECT_FALSE(engine::FindActive("p_location")) << "the player has not been there";
  EXPECT_EQ(Markers("p_mini_wonder").size(), 8u);

  // Kingdom 2 lies one column to the right of kingdom 1, hence 1, 0; its tile 300, 650 must
  // survive the way to the screen and back.
  TapOnMiniMap({MiniMapController::ConvertKXYToWorldPoint(1, 0, 300, 650), 0});
  ExpectLanding({2, 300, 650});
}

TEST_F(MiniMapStory, AnAnswerForAKingdomThatWasLeftPlotsNothing) {
  player.Tap("p_btn_strategic_spot");
  // The second call follows without a wait, so whatever comes for kingdom 2 comes when the view
  // already belongs to kingdom 3.
  MiniMap().UpdateMiniMap(2, {});
  MiniMap().UpdateMiniMap(3, {});
  player.Wait(1s);
  // Passing true includes markers that are switched off, so a hidden one plotted for kingdom 2
  // would be found as well.
  auto posts = MiniMap().Object().GetAllInChildren<MiniMapLandMark>(true);
  EXPECT_EQ(std::ranges::count_if(posts, [](const auto* mark) { return mark->location.K == 2; }), 0);
  EXPECT_EQ(Markers("p_strategic_spot").size(), 4u);

  // Here the whole mini map is left right after asking, and the way back must still end in kingdom
  // 1.
  MiniMap().UpdateMiniMap(4, {});
  player.Back();
  ExpectLanding({1, 101, 100});
}

TEST_F(MiniMapStory, TheZoneFinderLeadsToTheMiddleOfAnotherKingdom) {
  for (const bool isByKey : {false, true}) {
    player.Tap("p_btn_world_map").Sees("p_btn_select_server");
    isByKey ? player.Back() : player.Tap("p_btn_return");
    player.Sees("p_text_kingdom", "Avalon#1");
  }
  player.Tap("p_btn_world_map");
  player.Tap("p_btn_select_server").Back().Tap("p_btn_select_server").Tap("p_tab_2_nml");
  // Kingdom 7 exists but not in the group of this tab; under the first tab the same number is
  // found.
  player.Type("p_comp_text_input_field", "7").Tap("p_btn_search").Sees("[toast_zone_different_zone_group]");
  player.Tap("p_tab_1_nml").Tap("p_comp_text_input_field");
  // Enter searches just as the button does. The toast belongs to 13, and the button to go there to
  // 7.
  for (const char* number : {"13", "7"}) {
    engine::InputQueue::Type(number);
    engine::InputQueue::KeyDown(engine::Key::Enter);
  }
  player.Sees("[toast_zone_not_found]").Tap("p_btn_go_to");
  ExpectLanding({7, 500, 500});

  player.TapTile(498, 498).Sees("kingdom_slot_join_kingdom").SeesNo("kingdom_slot_occupy");
}

TEST_F(MiniMapStory, RoadsJoinTheKingdomsAndATapEntersOne) {
  player.Tap("p_btn_world_map").Wait(1s).DragAt({900, 400}, {600, 400}).Wait(1s);
  const Vector3 eleventh = WorldMapUtils::GetPosition(2, 0);
  const auto tiles =
      engine::FindActive("p_background")->Place().Parent()->Object().GetAllInChildren<WorldMapWonderTile>();
  const auto tile =
      std::ranges::find(tiles, eleventh, [](const auto* each) { return each->Place().Position(); });
  ASSERT_NE(tile, tiles.end());
  std::vector<std::string> roads;
  // Roads are the parts whose names begin with a digit. The names hold column and row of both
  // ends: 10_20 joins column 1, row 0 to column 2, row 0.
  for (const auto* part : (*tile)->Object().GetAllInChildren<engine::Transform>()) {
    if (std::isdigit(part->Object().Name()[0]))
      roads.push_back(part->Parent()->Object().Name() + "/" + part->Object().Name());
  }
  EXPECT_EQ(roads, (std::vector<std::string>{"p_left/10_20", "p_top/20_21"}));

  TapInScene(*engine::FindActive("p_world_map_camera")->Get<engine::Camera>(), eleventh);
  ExpectLanding({11, 500, 500});
}

TEST_F(MiniMapStory, AWiderWindowShowsMoreKingdomsAtOnce) {
  engine::Screen::SetSize(960, 1080);
  player.Tap("p_btn_world_map").Wait(1s).DragAt({900, 500}, {100, 500}).Wait(1s);
  const engine::SceneObject& board = engine::FindActive("p_background")->Place().Parent()->Object();
  // Both counts are taken on the same board at the same height, so only the width can make the
  // difference.
  const size_t kingdoms = board.GetAllInChildren<WorldMapWonderTile>().size();
  engine::Screen::SetSize(1920, 1080);
  player.Wait(1s);
  EXPECT_GT(board.GetAllInChildren<WorldMapWonderTile>().size(), kingdoms);
}

TEST(WorldMapUtils, GroupsRepeatAlsoBelowZero) {
  EXPECT_EQ(WorldMapUtils::GetPosition(3, 0), Vector3(10.32f, 0, 0));
  // A third of 10.32 would put column -1 at -3.44. It lies at -3.91, so the steps within a group
  // are uneven and indices below zero must be mapped into a group correctly.
  EXPECT_LT(glm::distance(WorldMapUtils::GetPosition(-1, -1), Vector3(-3.91f, -3.22f, 0)), 1e-4f);
}

TEST(MiniMapUtils, ATapJustOutsideTheSliceStillMeansItsFirstTile) {
  EXPECT_EQ(MiniMapUtils::KingdomLocalPosition2TilesCoord({200, -200}, 3, 100, 100), Coordinate(3, 50, 50));
  // A tile is 4 units wide and rows count up from -400. Here both offsets are -3 / 4 = -0.75,
  // which is cut to 0; below, -5 / 4 = -1.25 gives -1.
  EXPECT_EQ(MiniMapUtils::KingdomLocalPosition2TilesCoord({-3, -403}, 3, 100, 100), Coordinate(3, 0, 0));
  EXPECT_EQ(MiniMapUtils::KingdomLocalPosition2TilesCoord({-5, -400}, 3, 100, 100), Coordinate(3, -1, 0));
}
