// The city as a whole: loading, what stands where, what it listens to, leaving and coming back.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/scene/transform.h"
#include "features/city/city_world.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/ui/notices/game_popup_module.h"
#include "sdk/distribution_manager.h"
#include "sdk/pl_internal.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

TEST(CityScene, LoadsAndShowsWhatThePlayerHas) {
  CityWorld city;
  city.Enter();
  // The checks below use the loaded objects without testing them, so the test stops here if
  // loading failed.
  ASSERT_TRUE(city.Scene().IsCityUpdateState());
  EXPECT_TRUE(city.Scene().Visible());
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_house"));
  const auto house = city.Scene().BuildingsRoot->Place().Find("citybuilding_house");
  EXPECT_EQ(house->Position(), engine::Vector3(1, 2, 1502)) << "lower objects are in front";

  // The empty slot shows itself, the one in the closed wood and the reserved one don't.
  const auto& tiles = city.Scene().CityTilesDict;
  EXPECT_TRUE(tiles.at(CityWorld::secondSlot)->IsBlankTile());
  EXPECT_NE(tiles.at(CityWorld::secondSlot)->GetView()->GetInstance(), nullptr);
  // A slot in a closed area has a tile but no view. The reserved slot has no tile at all, which
  // leaves three: street, second and wood.
  EXPECT_EQ(tiles.at(CityWorld::woodSlot)->GetView(), nullptr);
  EXPECT_EQ(tiles.size(), 3u);
  const engine::Transform* wood = city.Scene().CitySlotGroupsDict.at(CityWorld::wood)->GetAttachRoot();
  EXPECT_NE(wood->Find("tree_unlock_wood"), nullptr);
  EXPECT_NE(wood->Find("cloud_unlock_wood"), nullptr) << "the street before it is open";
}

TEST(CityScene, FollowsThePlayersBuildings) {
  CityWorld city;
  city.Enter();
  // Level 2 changes the model to the big one.
  city.Put("house", R"("level": 2)");
  city.Put("walls", "", CityWorld::secondSlot);
  // The row has the same slot as the walls but another uid. It must not replace them, since the
  // player here is 7.
  city.Put("barracks", R"("uid": 8)", CityWorld::secondSlot);  // a neighbour's
  city.Put("barracks", "", CityWorld::woodSlot);               // in an area that isn't open
  EXPECT_THAT(city.Buildings(), UnorderedElementsAre("citybuilding_house_big", "citybuilding_walls"));
  // A deletion names the row by player and slot. The building goes from the scene while the walls
  // stay.
  city.Receive(R"({"del": {"city_tile": [{"uid": 7, "i_slot": 600001}]}})");
  city.Settle();
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_walls"));
}

TEST(CityScene, ATapOnTheGroundLeavesAMarkAndOneOnABuildingDoesNot) {
  CityWorld city;
  city.Enter();
  city.Tap(engine::Vector3{-2, -3, 0});
  const auto mark = engine::FindActive("vfx_scene_click_01");
  ASSERT_TRUE(mark);
  EXPECT_LT(glm::distance(mark->Place().Position(), engine::Vector3(-2, -3, 0)), 0.05f);
  // The first mark is hidden by hand. If one is active after the second tap, that tap has made it.
  mark->SetActive(false);
  // This point lies on the house, so the tap goes to the building and opens its menu.
  city.Tap(engine::Vector3{1, 2, 0});
  EXPECT_FALSE(engine::FindActive("vfx_scene_click_01"));
  EXPECT_THAT(city.Menu(), testing::Contains("information"));
}

TEST(CityScene, ATapOnAnEmptyPlotClosesTheMenuOfTheBuildingBefore) {
  CityWorld city;
  city.Enter();
  city.TapSlot();
  ASSERT_THAT(city.Menu(), testing::Contains("information"));
  // The tap on the empty plot has to do two things: open the choice of buildings and close the
  // house's menu.
  city.Tap(engine::Vector3{-3, 0, 0});
  EXPECT_EQ(city.Opened("BuildingSelectUIMediator"), 1);
  EXPECT_THAT(city.Menu(), testing::IsEmpty());
}

TEST(CityScene, TwoFingersZoomTheViewAndTapNothing) {
  CityWorld city;
  city.Enter();
  const engine::Camera& eye = *city.Scene().EngineCamera();
  const float before = eye.orthographicSize;
  // The first finger rests on the house, so a release that still counted as a tap would open its
  // menu.
  const engine::Vector2 onTheHouse(eye.WorldToScreen({1, 2, 0}));
  engine::Vector2 other = onTheHouse - engine::Vector2(100, 0);
  engine::InputQueue::TouchDown(0, onTheHouse);
  engine::InputQueue::TouchDown(1, other);
  for (int step = 0; step < 10; ++step) {
    city.world.Frames(1);
    // Ten steps of 20 pixels spread the fingers from 100 to 300 pixels apart. That zooms in, so
    // the camera's size gets smaller.
    other.x -= 20;
    engine::InputQueue::TouchMove(1, other);
  }
  engine::InputQueue::TouchUp(1, other);
  engine::InputQueue::TouchUp(0, onTheHouse);
  city.Settle();
  EXPECT_LT(eye.orthographicSize, before);
  EXPECT_THAT(city.Menu(), testing::IsEmpty());
}

TEST(CityScene, AThumbThatHasRestedOnAPlotTapsNothingWhenItLeaves) {
  CityWorld city;
  city.Enter();
  const engine::Vector2 plot(city.Scene().EngineCamera()->WorldToScreen({-3, 0, 0}));
  // Finger 1 stays down on the empty plot while the tap on the house comes. The resting finger
  // must not block that tap.
  engine::InputQueue::TouchDown(1, plot);
  city.Pass(2);
  city.Tap(engine::Vector3{1, 2, 0});
  EXPECT_THAT(city.Menu(), testing::Contains("information"));
  // Lifting it after so long is no tap: the house's menu stays and no choice of buildings opens.
  engine::InputQueue::TouchUp(1, plot);
  city.Settle();
  EXPECT_THAT(city.Menu(), testing::Contains("information"));
  EXPECT_EQ(city.Opened("BuildingSelectUIMediator"), 0);
}

TEST(CityScene, BurnsOnceForAsLongAsTheFiresJobRuns) {
  CityWorld city;
  city.Enter();
  // Counted before the fire, so that exactly one new child can be told from two.
  const size_t parts = city.Scene().CityRoot->Place().ChildCount();
  city.AddJob(5, 1, 100);
  city.Set("city_ext", R"("fire_job_id": 5)");
  // The second row arrives before the effect has loaded. Starting another load here would leave
  // two fires under the root.
  city.Set("city_ext", R"("gold": 1)");  // while the flames are still loading
  city.Settle();
  EXPECT_EQ(city.Scene().CityRoot->Place().ChildCount(), parts + 1);
  // One second more than the job lasts. The row after it makes the city look at the fire's job
  // again.
  city.Pass(101);
  city.Set("city_ext", R"("gold": 2)");
  city.Settle();
  EXPECT_FALSE(engine::FindActive("vfx_scene_cityimpaired"));
}

TEST(CityScene, ListensOnlyWhileThePlayerIsThere) {
  CityWorld city;
  city.Enter();
  city.Push("City:CollectCombinedResource", R"({"1200001": 5})");
  EXPECT_EQ(city.Opened("HudItemCollectionMediator"), 1);
  // Opened() keeps counting over the whole test, so the same message must leave it at 1 once the
  // player has gone.
  city.Leave(true);
  city.Push("City:CollectCombinedResource", R"({"1200001": 5})");
  EXPECT_EQ(city.Opened("HudItemCollectionMediator"), 1);
}

TEST(CityScene, FollowsALinkThatComesWhileItRuns) {
  CityWorld city;
  // The manager has to be running before the link is delivered below.
  DistributionManager::Instance().Initialize(nullptr);
  city.Enter();
  PLInternal::receiveDeepLinkMessage("pellorantav://open?code=A1B2");
  city.Settle();
  EXPECT_THAT(city.TakeRequests(), ElementsAre(testing::HasSubstr("A1B2")));
}

TEST(CityScene, NewsOfLevelsWaitUntilThePlayerIsInTheCity) {
  // The three tables hang together: the gift names the group by its InternalId, and the message
  // further down names the package and the group by their Id.
  CityWorld city(
      {{"iap_package", R"([{"InternalId": 10500001, "Id": "pack", "Times": -1}])"},
       {"iap_package_group", R"([{"InternalId": 10600001, "Id": "first", "Type": 3, "ValidateValue_0": 1}])"},
       {"level_gift", R"([{"InternalId": 17500001, "Id": "1", "IapPackageGroup": 10600001}])"}});
  // The results are dropped. The calls stand here so that both modules are at work before the rows
  // and the package arrive.
  ModuleRefer::IAPModule();
  ModuleRefer::LevelGiftModule();
  city.Set("user_info", R"("level": 2)");
  city.Set("beast_altar", R"("beast_level": 2)");
  city.Push(
      "Player:GetIapPackages",
      R"({"package": [{"s_iap_package": "pack", "s_iap_package_group": "first", "end_time": 2000000000}]})");
  // Reads the three counters anew at each call, so the same check serves before and after
  // entering.
  const auto popups = [&] {
    return std::vector{city.Opened("RecommendLevelGiftIapUIMediator"), city.Opened("PlayerLevelupUIMediator"),
                       city.Opened("BeastSquadLevelupUIMediator")};
  };
  EXPECT_THAT(popups(), ElementsAre(0, 0, 0));
  city.Enter();
  EXPECT_THAT(popups(), ElementsAre(1, 1, 1));
}

TEST(CityModule, MovesTheViewToASlotAndOpensItsMenu) {
  CityWorld city;
  city.Enter();
  CityModule& module = ModuleRefer::CityModule();
  // The reserved slot has no tile to go to, so the request is dropped and the camera isn't kept
  // busy.
  module.TryMove2Slot(CityWorld::reservedSlot, true);
  EXPECT_FALSE(city.Scene().CityCamera()->isBusy);
  module.TryMove2Slot(CityWorld::streetSlot, true);
  // The move takes some frames. After it the view rests on the house at (1, 2) and the menu is
  // open.
  city.world.Frames(40);
  EXPECT_LT(glm::distance(city.Scene().CityCamera()->GetLookAtPosition(), engine::Vector3(1, 2, 0)), 0.05f);
  EXPECT_THAT(city.Menu(), testing::Contains("information"));

  // Leaving closes the menu. With the player away, a move to an area gives no result.
  city.Leave(true);
  EXPECT_THAT(city.Menu(), IsEmpty());
  EXPECT_EQ(module.TryMove2SlopGroup(CityWorld::wood), nullptr);
}

TEST(CityModule, OffersTheCommunityGuideOnceAtCertainLevels) {
  CityWorld city;
  city.Enter();
  int gold = 0;
  // The second number is the total of offers so far. Level 6 offers once and not again when it
  // comes a second time, 14 and 16 add nothing, and 24 makes it two.
  for (const auto& [level, offers] : {std::pair{5, 0}, {6, 1}, {6, 1}, {14, 1}, {16, 1}, {24, 2}}) {
    city.Set("city", R"("level": )" + std::to_string(level));
    // Gold grows with each round, so the city_ext row changes even when the level is the same as
    // before.
    city.Set("city_ext", R"("gold": )" + std::to_string(++gold));
    // An offer waits in the queue of popups until it is asked for, so the counter would not move
    // without this call.
    ModuleRefer::GamePopupModule().ShowNextPopup();
    EXPECT_EQ(city.Opened("CommunityGuideUIMediator"), offers) << "level " << level;
  }
}

TEST(CityScene, KeepsASoftlyLeftCityAndThrowsAwayTheOther) {
  CityWorld city;
  city.Enter();
  // The reference turns false once the object is destroyed, which lets the end of the test tell a
  // kept root from a discarded one.
  const Ref<engine::SceneObject> root = city.Scene().CityRoot;
  const auto mediator = city.Scene().Mediator;
  city.Leave(true);
  EXPECT_FALSE(city.Scene().Visible());
  // Entered directly and checked with no frame in between, since a kept city must be visible at
  // once.
  SceneManager::Instance().EnterScene<CityScene>();
  EXPECT_TRUE(city.Scene().Visible()) << "at once, without loading anything";
  EXPECT_EQ(city.Scene().CityRoot, root);
  EXPECT_EQ(city.Scene().Mediator, mediator);
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_house"));

  city.Leave(false);
  // The objects are looked at a few frames after the hard leave, to give their destruction time to
  // take effect.
  city.world.Frames(3);
  EXPECT_FALSE(root);
  EXPECT_TRUE(city.Scene().CityTilesDict.empty());
  city.Enter();
  EXPECT_TRUE(city.Scene().IsCityUpdateState());
  EXPECT_NE(city.Scene().Mediator, mediator);
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_house"));
}

TEST(CityScene, LeavingWhileItLoadsBringsNothingBack) {
  CityWorld city;
  // No frame runs before the leave, so loading has begun but can't have finished. The 30 frames
  // then give late results the chance to arrive, and they must not build a city.
  SceneManager::Instance().EnterScene<CityScene>();
  city.Leave(false);
  city.world.Frames(30);
  EXPECT_FALSE(city.Scene().CityRoot);
  EXPECT_FALSE(engine::FindActive("city_root"));
}

TEST(CityScene, ATemplateThatItCannotDoWithoutIsTriedThreeTimes) {
  CityWorld city;
  // The broken template has to be in place before the city loads it.
  city.world.AddResource("city_tiles.prefab", "{ broken");
  city.Enter();
  EXPECT_FALSE(city.Scene().IsCityUpdateState());
  // The failure is logged once for all attempts together, not once for each, and the city never
  // gets to its running state.
  EXPECT_EQ(city.world.log.Count("city_tiles can't be loaded"), 1);
}
