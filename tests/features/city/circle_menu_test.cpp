// The circle menu: which buttons a building offers, what they do, and where the ring stands.
#include <gmock/gmock.h>

#include "engine/camera/camera.h"
#include "engine/screen.h"
#include "engine/ui/widgets.h"
#include "features/city/city_world.h"
#include "framework/ui/ui_manager.h"
#include "game/base/job_constant.h"
#include "game/features/city/city_camera.h"
#include "game/ui/scene/touch_circle_window.h"

using engine::FindActive;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// These columns point to the jobs that the fixture adds: 1 builds, 2 transforms and 3 is the
// building's own work, which has a column of its own.
constexpr const char* building = R"("job_id": 1)";
constexpr const char* switching = R"("job_id": 2)";
constexpr const char* working = R"("task_job_id": 3)";

class CircleMenu : public testing::Test {
 protected:
  CircleMenu() {
    // The jobs are there before any building refers to them, and they keep running through the
    // whole test unless a test changes them.
    city.AddJob(1, UserJobConstant::BUILDING_CONSTRUCTION, 3600);
    city.AddJob(2, UserJobConstant::BUILDING_TRANSFORM, 3600);
    city.AddJob(3, UserJobConstant::TRAIN_TROOP, 3700);
    city.Enter();
  }

  /// Returns the buttons, with a blank between them.
  std::string OpenAt(const char* type, const char* columns = "") {
    // The menu of the building before has to go first, so that the names returned belong to this
    // one. Put() then changes the building on the slot that TapSlot() taps.
    TouchCircleUtils::CloseCityTouchCircle();
    city.Put(type, columns);
    city.TapSlot();
    std::string names;
    for (const std::string& name : city.Menu()) {
      names += (names.empty() ? "" : " ") + name;
    }
    return names;
  }

  /// A ring of so many buttons, at its end.
  void OpenRing(int count, Vector3 at = {}) {
    // This goes around the buildings and their rules, so a ring can have any number of buttons.
    // AngleOf() finds them by the names given here, from button0 on.
    const auto parameter = std::make_shared<CityTouchCircleParameter>();
    parameter->mountPoint = at;
    for (int i = 0; i < count; ++i) {
      parameter->buttonDataList.push_back(std::make_shared<SceneUIButtonComponentData>(nullptr));
      parameter->buttonDataList.back()->name = "button" + std::to_string(i);
    }
    TouchCircleUtils::OpenCityTouchCircle(parameter);
    // The buttons move while the ring opens. Angles and positions mean something only after these
    // frames.
    city.world.Frames(100);
  }

  /// Degrees from straight down, to the right.
  static float AngleOf(int button) {
    // With y negated, a button at (0, -r) has 0 degrees, one at (r, 0) has 90 and one at (-r, 0)
    // has -90.
    const Vector3 place = FindActive("button" + std::to_string(button))->Place().LocalPosition();
    return glm::degrees(std::atan2(place.x, -place.y));
  }

  // The button goes by its full object name, such as city_building_diamond_speedup, whereas Menu()
  // and Press() use the name without city_building_.
  static std::string TextOn(const char* button, const char* part) {
    return FindActive(button)
        ->Get<SceneUIButtonComponent>()
        ->GetWithUniqueName<engine::Text>(part)
        ->GetText();
  }

  CityWorld city;
};

}  // namespace

TEST_F(CircleMenu, OffersWhatTheBuildingCanDoNow) {
  // The names are compared in the order of the ring, so a change of order fails as well. The state
  // matters by building: a running task takes the upgrade from the barracks but not from the
  // dinosaur_hospital.
  const struct {
    const char* type;
    const char* state;
    const char* buttons;
  } cases[] = {
      {"military_tent", "", "upgrade information"},
      {"military_tent", R"("level": 2)", "information"},
      {"military_tent", building, "information diamond_speedup item_speedup"},
      {"house", "", "upgrade information switch resource_collect resource_speedup_diamond"},
      {"house", switching, "information diamond_speedup"},
      {"house", working, "upgrade information switch resource_collect resource_speedup_diamond"},
      {"armor_factory", working, "information diamond_speedup combine"},
      {"barracks", working, "information diamond_speedup item_speedup training"},
      {"barracks", building, "information diamond_speedup item_speedup"},
      {"hospital", "", "upgrade information switch healing"},
      {"recycling_centre", working, "information diamond_speedup recycling"},
      {"university", "", "upgrade information research"},
      {"dinosaur_center", "", "upgrade information beast_info beast_box beast_study beast_military_rank"},
      {"dinosaur_hospital", working, "upgrade information diamond_speedup item_speedup beast_healing"},
      {"auction_house", "", "upgrade npc_store markplace_pension"},
      {"stronghold", "", "upgrade information banners city_buff level_gift"},
      {"embassy", "", "upgrade information reinforce_info alliance_help"},
      {"walls", "", "upgrade information wall"},
      {"watchtower", "", "upgrade information watchtower"},
      {"marketplace", "", "upgrade information trading markplace_item_trading"},
      {"boat", "", "daily_reward daily_login month_card collect"},
      {"delivery_hall", "", "activity_center reward_centre"},
      {"forge", working, "diamond_speedup item_speedup forge forge_gem"},
      {"treasury", "", "upgrade information treasury"},
      {"parade", "", ""},
  };
  for (const auto& [type, state, buttons] : cases) {
    EXPECT_EQ(OpenAt(type, state), buttons) << type << ' ' << state;
  }
  // The last row expects no buttons because a tap on the parade opens its window directly.
  EXPECT_EQ(city.Opened("ParadeGroundUIMediator"), 1);
}

TEST_F(CircleMenu, AButtonOpensItsWindowAndClosesTheMenu) {
  const struct {
    const char* type;
    const char* state;
    const char* button;
    const char* window;
    size_t notices;  // for the guide
  } cases[] = {
      {"house", "", "information", "BuildingInfoUIMediator", 0},
      {"house", "", "upgrade", "BuildingConstructionUIMediator", 1},
      {"house", "", "switch", "BuildingSelectUIMediator", 1},
      {"house", building, "item_speedup", "SpeedupUIMediator", 1},
      {"house", building, "diamond_speedup", "DiamondConsumeUIMediator", 0},
      {"barracks", "", "training", "TrainingUIMediator", 1},
      {"stronghold", "", "city_buff", "CityBuffUIMediator", 1},
      {"auction_house", "", "markplace_pension", "PensionUIMediator", 0},
      {"embassy", "", "alliance_help", "AllianceJoinHintMediator", 0},
  };
  // One watch serves all rows. The events are taken out after each row, so each count stands for
  // one press.
  city.Watch("circleMenuClickEvent");
  for (const auto& [type, state, button, window, notices] : cases) {
    OpenAt(type, state);
    city.Press(button);
    // Opened() counts over the whole test, so a window may stand in one row only. A second row
    // with the same window would find 2.
    EXPECT_EQ(city.Opened(window), 1) << button;
    EXPECT_EQ(std::exchange(city.events, {}).size(), notices) << button;
    EXPECT_THAT(city.Menu(), IsEmpty());
  }
}

TEST_F(CircleMenu, AllHospitalsShareOneJob) {
  // The job belongs to the hospital on the other slot. The one tapped has none, yet it offers the
  // speedups and no upgrade.
  city.Put("hospital", working, CityWorld::secondSlot);
  EXPECT_EQ(OpenAt("hospital"), "information diamond_speedup item_speedup healing");
}

TEST_F(CircleMenu, TheAlliancesButtonsNeedAnAlliance) {
  OpenAt("marketplace");
  // Drops what was requested so far, so that the later check sees nothing but the request of the
  // press.
  city.TakeRequests();
  city.Press("markplace_item_trading");
  EXPECT_THAT(city.Toast(), HasSubstr("toast_alliance_must_join_tip"));

  city.Set("user_info", R"("alliance_id": 3)");
  city.TapSlot();
  city.Press("markplace_item_trading");
  EXPECT_THAT(city.TakeRequests(), ElementsAre(R"(AllianceTrade:GetAllianceList {"type":"all"})"));
  // The window needs the alliance list, so it opens after the answer and not at the press.
  city.Answer();
  EXPECT_EQ(city.Opened("AllianceTradeUIMediator"), 1);

  // State 0 still leaves the usual healing button at the end, and state 1 puts alliance_hospital
  // in its place.
  city.Set("alliance_hospital", R"("alliance_id": 3, "state": 0)");
  EXPECT_THAT(OpenAt("hospital"), testing::EndsWith("healing"));
  city.Set("alliance_hospital", R"("alliance_id": 3, "state": 1)");
  EXPECT_THAT(OpenAt("hospital"), testing::EndsWith("alliance_hospital"));
}

TEST_F(CircleMenu, TheStoreOpensOnceItsGoodsHaveCome) {
  // The failed answer comes first: it opens nothing and isn't kept, so the second round has to ask
  // again.
  for (const auto& [answer, opened] : {std::pair{R"({"ok": 0, "code": 1})", 0}, {R"({"ok": 1})", 1}}) {
    OpenAt("auction_house");
    city.Press("npc_store");
    EXPECT_THAT(city.TakeRequests(), ElementsAre("Player:NpcStoreGoodsList"));
    city.Answer(answer);
    EXPECT_EQ(city.Opened("NpcStoreMediator"), opened);
  }
  // The goods are known from the good answer, so the window opens without a request. The count of
  // 2 includes the opening in the loop.
  OpenAt("auction_house");
  city.Press("npc_store");
  EXPECT_THAT(city.TakeRequests(), IsEmpty());
  EXPECT_EQ(city.Opened("NpcStoreMediator"), 2);
}

TEST_F(CircleMenu, APriceIsRedWhenTheDiamondsDoNotReachAndMayHaveGoneByTheClick) {
  OpenAt("house", building);
  EXPECT_EQ(TextOn("city_building_diamond_speedup", "p_top_tip"), "<color=#FF0000FF>60</color>");
  // The job's end is moved while the menu is open and still shows the price of 60. The press has
  // to look at the job anew and finish it for free, without asking for diamonds.
  city.Set("user_job", R"("job_id": 1, "time_end": 1700000000)");
  city.Press("diamond_speedup");
  EXPECT_THAT(city.TakeRequests(), testing::Contains(R"(City:FreeSpeedup {"job_id":1})"));
  EXPECT_EQ(city.Opened("DiamondConsumeUIMediator"), 0);
}

TEST_F(CircleMenu, ARunningBoostOnlyTellsItsTime) {
  OpenAt("house", working);
  EXPECT_FALSE(
      FindActive("city_building_resource_speedup_diamond")->GetInChildren<engine::Button>()->IsEnabled());
}

TEST_F(CircleMenu, ButtonsSpreadEvenlyBelowTheMiddle) {
  city.Watch("cityTouchCircleReady");
  // Each entry holds the count, the first angle and the step. The ring is symmetric, so the first
  // angle is -(count - 1) * step / 2: nine buttons start at -8 * 40 / 2 = -160. Twelve steps of 40
  // would go past a full circle, so the step shrinks to 360 / 12 = 30 and the first angle is -165.
  for (const auto& [count, first, step] :
       {std::tuple{1, 0, 0}, {2, -20, 40}, {3, -40, 40}, {9, -160, 40}, {12, -165, 30}}) {
    OpenRing(count);
    for (int i = 0; i < count; ++i) {
      EXPECT_NEAR(AngleOf(i), first + i * step, 0.1) << i << " of " << count;
    }
    // Each ring reports once that it is ready. Taking the events out here keeps the next count
    // apart.
    EXPECT_EQ(std::exchange(city.events, {}).size(), 1u);
    // A new ring replaces the one before, so the rings of earlier rounds must not add up.
    EXPECT_EQ(UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::SceneUI), 1);
  }
}

TEST_F(CircleMenu, MakesRoomForATimerBar) {
  engine::Camera& eye = *city.Scene().EngineCamera();
  const CityTile& tile = *city.Scene().CityTilesDict.at(CityWorld::streetSlot);
  const Vector3 slot = tile.GetAttachRoot()->Place().Position();
  const auto open = [&](const char* columns) {  // near the lower edge, from which the view moves away
    // The eye is set anew for each call, because opening the menu may have moved it. Otherwise the
    // second height would depend on the first menu.
    eye.Place().SetPosition(slot + Vector3(0, 4.5f, -10));
    OpenAt("house", columns);
    city.world.Frames(100);
    return std::pair(FindActive("p_btn_group")->Place().LocalPosition().y, eye.WorldToScreen(slot).y);
  };
  const auto [usual, height] = open("");
  const auto [lowered, heightForBar] = open(building);
  // The 70 are in the menu's own units. Its scale turns them into screen height below, where the
  // slot must stand higher by the same amount to leave room.
  EXPECT_EQ(lowered, usual - 70);
  const UIMediator& menu = *UIManager::Instance().FindUIMediator("CityTouchCircleUIMediator");
  EXPECT_NEAR(heightForBar, height + 70 * menu.Place().LocalScale().y, 3) << "the lowered buttons need room, too";
}

TEST_F(CircleMenu, StaysOverItsBuildingAndShrinksWithIt) {
  OpenRing(3);
  engine::Camera& eye = *city.Scene().EngineCamera();
  EXPECT_EQ(Vector2(eye.Place().Position()), Vector2(0)) << "there was room for it";
  // The view is moved and zoomed by hand with the ring open. A single frame has to be enough for
  // the ring to follow.
  eye.Place().SetPosition({3, 1, -10});
  city.Scene().CityCamera()->SetSize(8);
  city.world.Frames(1);
  const engine::Transform& menu = UIManager::Instance().FindUIMediator("CityTouchCircleUIMediator")->Place();
  // The ring and its building are seen by different cameras, so their positions are compared on
  // the screen.
  EXPECT_LT(glm::distance(Vector2(UIManager::Instance().UICamera()->WorldToScreen(menu.Position())),
                          Vector2(eye.WorldToScreen({0, 0, 0}))),
            0.5f);
  EXPECT_EQ(menu.LocalScale(), Vector3(0.5f, 0.5f, 1));
}

TEST_F(CircleMenu, PansTheViewUntilItIsClearOfTheScreensEdge) {
  // With the view centred on 0 and 5 high to each side, this point starts at (4.9 + 5) / 10 = 0.99
  // of the screen's height. The pan has to bring it below 0.92.
  const Vector3 nearTheTop(0, 4.9f, 0);
  OpenRing(3, nearTheTop);
  const float top =
      city.Scene().EngineCamera()->WorldToScreen(nearTheTop).y / static_cast<float>(engine::Screen::Height());
  EXPECT_LT(top, 0.92f);
}
