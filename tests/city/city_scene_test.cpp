// The city as a whole: loading, what stands where, areas that open, leaving and coming back.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/scene/transform.h"
#include "game/features/city/city_mediator.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/touch_circle_window.h"
#include "game/features/city/views/city_tile_view.h"
#include "tests/city/city_world.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Plays the city from outside: each test builds its own CityWorld, enters the scene, sends server
// data or touches, lets frames pass and then looks at the objects in the scene. Loading and
// rebuilding are spread over frames, so a check straight after a change would see the old state.
// The exceptions are hiding a city softly and showing it again, which must work at once.
TEST(CityScene, LoadsAndShowsWhatThePlayerHas) {
  CityWorld city;
  city.Enter();
  ASSERT_TRUE(city.Scene().IsCityUpdateState());
  EXPECT_TRUE(city.Scene().Visible());
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_house"));
  const auto house = city.Scene().BuildingsRoot->Place().Find("citybuilding_house");
  EXPECT_EQ(house->Position(), engine::Vector3(1, 2, 1502)) << "lower objects are in front";

  // The empty slot shows itself, the one in the closed wood and the reserved one don't.
  const auto& tiles = city.Scene().CityTilesDict;
  // Slot b is in the open street and has no building.
  EXPECT_TRUE(tiles.at(CityWorld::secondSlot)->IsBlankTile());
  EXPECT_NE(tiles.at(CityWorld::secondSlot)->GetView()->GetInstance(), nullptr);
  EXPECT_EQ(tiles.at(CityWorld::woodSlot)->GetView(), nullptr);
  // Four slots are in the table; the reserved one, 1021, gets no tile although the template has a
  // place for it.
  EXPECT_EQ(tiles.size(), 3u);
  const engine::Transform* wood = city.Scene().CitySlotGroupsDict.at(CityWorld::wood)->GetAttachRoot();
  EXPECT_NE(wood->Find("tree_unlock_wood"), nullptr);
  EXPECT_NE(wood->Find("cloud_unlock_wood"), nullptr) << "the street before it is open";
}

TEST(CityScene, FollowsThePlayersBuildings) {
  CityWorld city;
  city.Enter();
  // The first row raises the house to level 2, which has a template of its own. The second puts
  // walls on the empty slot. The third names that slot too but belongs to player 8, so it must not
  // change this city.
  city.Receive(R"({"set": {"city_tile": [
    {"uid": 7, "i_slot": 600001, "i_building_type": 800001, "i_building": 500002, "level": 2},
    {"uid": 7, "i_slot": 600002, "i_building_type": 800002, "i_building": 500003, "level": 1},
    {"uid": 8, "i_slot": 600002, "i_building_type": 800001, "i_building": 500001, "level": 1}]}})");
  city.world.Frames(10);
  EXPECT_THAT(city.Buildings(), UnorderedElementsAre("citybuilding_house_big", "citybuilding_walls"));
  // A removal names only the key of the row, the player and the slot.
  city.Receive(R"({"del": {"city_tile": [{"uid": 7, "i_slot": 600001}]}})");
  city.world.Frames(10);
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_walls"));
}

TEST(CityScene, OpensAnAreaWhenTheServerSaysSo) {
  CityWorld city;
  city.Enter();
  // The city has level 3 and the wood asks for level 1, so it could be opened but is not open yet.
  EXPECT_TRUE(ModuleRefer::CityModule().IsSlotGroupUnlockConditionSatisfied(CityWorld::wood));
  // The data comes before the answer, so that whoever handles the answer already finds the wood's
  // new entry, which now equals the street's.
  city.Receive(R"({"set": {"city_ext": [{"uid": 7, "block_info": {"1000001": 200, "1000002": 200}}]}})");
  const BaseServiceResponse answer({}, Json::Parse(R"({"success": true, "i_slot_group": 1000002})"));
  ServiceManager::Instance().DispatchCallback("City:BlockUnlock", true, answer);
  city.world.Frames(10);
  // An open area needs no group object any more, and its slot gets a view.
  EXPECT_FALSE(city.Scene().CitySlotGroupsDict.contains(CityWorld::wood));
  EXPECT_NE(city.Scene().CityTilesDict.at(CityWorld::woodSlot)->GetView(), nullptr);
}

TEST(CityScene, ATapOpensTheCircleMenuOfABuilding) {
  CityWorld city;
  city.Enter();
  // Goes from a place in the world to a point on the screen and presses and lifts there without
  // moving. The touches are only queued, so frames have to follow.
  const auto tap = [&](engine::Vector3 place) {
    const engine::Vector2 point(city.Scene().EngineCamera()->WorldToScreen(place));
    engine::InputQueue::TouchDown(0, point);
    engine::InputQueue::TouchUp(0, point);
    city.world.Frames(4);
  };
  tap({1, 2, 0});
  auto* menu = UIManager::Instance().FindUIMediator("CityTouchCircleUIMediator");
  ASSERT_NE(menu, nullptr);
  std::vector<std::string> buttons;
  for (const auto* button : menu->Object().GetAllInChildren<SceneUIButtonComponent>()) {
    buttons.push_back(button->Object().Name());
  }
  // The table lists information first, but upgrade has priority 1 and information 2.
  EXPECT_THAT(buttons, ElementsAre("city_building_upgrade", "city_building_information"));

  // It stays over the building while the view moves.
  const auto onScreen = [&] {
    return UIManager::Instance().UICamera()->WorldToScreen(menu->Place().Position());
  };
  city.world.Frames(60);
  // Moves the view 3 units to the right without any touch. One frame later the menu must have
  // followed.
  city.Scene().EngineCamera()->Place().SetPosition({3, 0, -10});
  city.world.Frames(1);
  const engine::Vector3 house = city.Scene().EngineCamera()->WorldToScreen({1, 2, 0});
  EXPECT_NEAR(onScreen().x, house.x, 0.5f);
  EXPECT_NEAR(onScreen().y, house.y, 0.5f);

  TouchCircleUtils::CloseCityTouchCircle();
  city.world.Frames(1);
  EXPECT_FALSE(UIManager::Instance().IsOpened("CityTouchCircleUIMediator"));
}

TEST(CityScene, KeepsASoftlyLeftCityAndThrowsAwayTheOther) {
  CityWorld city;
  city.Enter();
  // This reference does not keep the root alive, so it can tell later whether the root was
  // destroyed.
  const Ref<engine::SceneObject> root = city.Scene().CityRoot;
  const auto mediator = city.Scene().Mediator;
  SceneManager::Instance().ExitScene<CityScene>(true);
  EXPECT_FALSE(city.Scene().Visible());
  // No frames pass after this, so the checks below fail if anything is loaded again.
  SceneManager::Instance().EnterScene<CityScene>();
  EXPECT_TRUE(city.Scene().Visible()) << "at once, without loading anything";
  EXPECT_EQ(city.Scene().CityRoot, root);
  EXPECT_EQ(city.Scene().Mediator, mediator);
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_house"));

  // This time the city is thrown away: the root dies, the tiles are cleared, and entering again
  // builds a new mediator.
  SceneManager::Instance().ExitScene<CityScene>(false);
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
  SceneManager::Instance().EnterScene<CityScene>();
  // No frame passes between entering and leaving, so the loads are still under way. They get as
  // many frames as Enter grants a normal load, and none may create the root.
  SceneManager::Instance().ExitScene<CityScene>(false);
  city.world.Frames(30);
  EXPECT_FALSE(city.Scene().CityRoot);
  EXPECT_FALSE(engine::FindActive("city_root"));
}
