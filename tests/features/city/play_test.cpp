// The sample city as a player uses it: the whole game, against the local server.
#include "data/config/config_refer.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "data/db/db_refer.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/scene/touch_circle_window.h"
#include "support/game_in_city.h"

namespace {

namespace Names = UINameConstant;

constexpr const char* barracks = "1004";
constexpr const char* emptyPlot = "1012";
constexpr const char* house = "1101";

class PlayingTheCity : public GameInCity {
 protected:
  /// No errors, but for the windows and tables that the sample game lacks.
  void TearDown() override {
    const std::lock_guard guard(log.lock);
    for (const auto& [kind, line] : log.lines) {
      if (kind == engine::LogKind::Error || kind == engine::LogKind::Exception) {
        EXPECT_THAT(line, testing::ContainsRegex("have not been registered|config json is empty"));
      }
    }
  }

  static int32_t Slot(const char* id) {
    return ConfigRefer::RuralSlotConfig().Find(std::string(id))->InternalId;
  }
  static std::shared_ptr<CityTileDatabaseCell> Row(const char* slot) {
    return DBRefer::CityTileDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), Slot(slot));
  }
  static int64_t Owned(const char* resource) {
    return ModuleRefer::ResourceModule().GetResourceAmount(
        ConfigRefer::ResourceMainConfig().Find(std::string(resource))->InternalId);
  }

  static void Tap(int32_t slot) {
    const auto view = [slot] { return SceneRefer::CityScene()->CityTilesDict.at(slot)->GetView(); };
    ASSERT_TRUE(RunUntil([&] { return view() && view()->GetInstance(); }));
    view()->GetInstance()->GetInChildren<InteractiveTrigger>()->SimulateClick();
    Pass(0.5f);
  }

  static bool IsActive(const std::string& name) { return static_cast<bool>(engine::FindActive(name)); }

  /// Ends the test when no object of that name appears.
  static engine::SceneObject& Await(const std::string& name) {
    return RunUntil([&] { return IsActive(name); }) ? *engine::FindActive(name)
                                                    : throw std::runtime_error("no " + name);
  }

  static void Click(const std::string& name) {
    Await(name).GetInChildren<engine::Button>()->onClick();
    Pass(0.5f);
  }

  static void Choose(const char* slot, const std::string& button) {
    Tap(Slot(slot));
    Click("city_building_" + button);
  }

  static std::vector<std::string> Menu() {
    std::vector<std::string> names;
    if (const UIMediator* menu = UIManager::Instance().FindUIMediator(Names::CityTouchCircleUIMediator)) {
      for (const auto* button : menu->Object().GetAllInChildren<SceneUIButtonComponent>()) {
        names.push_back(button->Object().Name());
      }
    }
    return names;
  }
};

TEST_F(PlayingTheCity, EveryButtonOfEveryBuildingCanBePressed) {
  int pressed = 0;
  for (const auto& row : DBRefer::CityTileDatabase().Rows()) {
    Tap(row->i_slot);
    ASSERT_TRUE(RunUntil([&] { return !row->IsLocked(); }));
    Tap(row->i_slot);
    EXPECT_THAT(Menu(), testing::Contains("city_building_information")) << row->i_slot;
    for (const std::string& button : Menu()) {
      Tap(row->i_slot);
      Click(button);
      ++pressed;
      EXPECT_THAT(Menu(), testing::IsEmpty()) << button;
      UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
      Pass(0.5f);
    }
  }
  EXPECT_GT(pressed, 60);
}

TEST_F(PlayingTheCity, ANewBuildingIsFinishedWithATapWhileThatIsFree) {
  Tap(Slot(emptyPlot));
  Click("p_btn_select");
  Click("p_btn_build");
  ASSERT_TRUE(RunUntil([] { return Row(emptyPlot) && Row(emptyPlot)->job_id != 0; }));
  Tap(Slot(emptyPlot));
  ASSERT_TRUE(RunUntil([] { return Row(emptyPlot)->job_id == 0; }));
  EXPECT_EQ(Row(emptyPlot)->level, 1);
  Await("citybuilding_forge_1");
}

TEST_F(PlayingTheCity, AnUpgradeIsCancelledOrFinishedForDiamonds) {
  const auto start = [] {
    Choose(barracks, "upgrade");
    Click("p_btn_build");
    ASSERT_TRUE(RunUntil([] { return Row(barracks)->job_id != 0; }));
  };
  start();
  const int64_t left = Owned("resource_material");
  Choose(barracks, "information");
  Click("p_btn_cancel");
  Click("p_btn_confirm_green");
  ASSERT_TRUE(RunUntil([] { return Row(barracks)->job_id == 0; }));
  EXPECT_EQ(Row(barracks)->level, 8);
  EXPECT_GT(Owned("resource_material"), left);
  UIManager::Instance().CloseAll(UIMediatorType::Dialog);

  start();
  Choose(barracks, "diamond_speedup");
  Click("p_btn_confirm");
  EXPECT_TRUE(RunUntil([] { return Row(barracks)->level == 9; }));
}

TEST_F(PlayingTheCity, TrainedTroopsAreCollectedAndMarchToTheParadeGround) {
  Choose(barracks, "training");
  Click("p_btn_train");
  ASSERT_TRUE(RunUntil([] { return Row(barracks)->task_job_id != 0; }));
  Choose(barracks, "diamond_speedup");
  Click("p_btn_confirm");
  ASSERT_TRUE(RunUntil([] { return Row(barracks)->task_job_id == 0; }));
  Tap(Slot(barracks));
  Await("template_city_formation");
  EXPECT_TRUE(RunUntil([] { return !IsActive("template_city_formation"); }));
}

TEST_F(PlayingTheCity, CollectedResourcesFlyIntoTheBar) {
  const int64_t before = Owned("resource_gold");
  Tap(Slot(house));
  Await("vfx_ui_collect_effect_house");
  Pass(3);
  EXPECT_FALSE(IsActive("vfx_ui_collect_effect_house"));
  EXPECT_TRUE(RunUntil([&] { return Owned("resource_gold") > before; }));
}

TEST_F(PlayingTheCity, ABoostedProducerSparkles) {
  Choose(house, "resource_speedup_diamond");
  Click("p_btn_confirm");
  Await("vfx_root");
  EXPECT_NE(Row(house)->task_job_id, 0);
}

TEST_F(PlayingTheCity, AProducerIsSwitchedToAnotherKind) {
  const int32_t before = Row(house)->i_building_type;
  Choose(house, "switch");
  Click("p_btn_select");
  ASSERT_TRUE(RunUntil([] { return Row(house)->job_id != 0; }));
  Choose(house, "diamond_speedup");
  Click("p_btn_confirm");
  EXPECT_TRUE(RunUntil([&] { return Row(house)->i_building_type != before; }));
}

TEST_F(PlayingTheCity, ReclaimedLandHasPlotsToBuildOn) {
  const int32_t forest = ConfigRefer::RuralSlotGroupConfig().Find(std::string("area_forest"))->InternalId;
  const auto tapTheTrees = [] {
    Await("tree_unlock_area_forest").GetInChildren<InteractiveTrigger>()->SimulateClick();
  };
  const auto covered = CityUtils::AreaStatus(forest);
  tapTheTrees();  // the clouds go
  ASSERT_TRUE(RunUntil([&] { return CityUtils::AreaStatus(forest) != covered; }));
  Pass(3);
  tapTheTrees();
  Click("p_btn_unlock");
  ASSERT_TRUE(RunUntil([] { return SceneRefer::CityScene()->CityTilesDict.contains(Slot("1201")); }));
  Tap(Slot("1201"));
  EXPECT_TRUE(IsOpen(Names::BuildingSelectUIMediator));
}

TEST_F(PlayingTheCity, ARestartInTheMiddleOfThingsLeavesNothingOfTheOldCity) {
  Choose(barracks, "upgrade");
  Click("p_btn_build");
  ASSERT_TRUE(RunUntil([] { return IsOpen(Names::CityTimerbarUIMediator); }));
  Tap(Slot(house));  // resources fly, the menu pans the view
  const Ref<engine::SceneObject> oldCity = SceneRefer::CityScene()->CityRoot;
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  EXPECT_FALSE(oldCity);
  EXPECT_THAT(Menu(), testing::IsEmpty());
  Tap(Slot(barracks));
  EXPECT_THAT(Menu(), testing::Contains("city_building_diamond_speedup"));
}

TEST_F(PlayingTheCity, EverythingIsBackAfterAVisitToTheMap) {
  Choose(barracks, "upgrade");
  Click("p_btn_build");
  ASSERT_TRUE(RunUntil([] { return IsOpen(Names::CityTimerbarUIMediator); }));
  Click("p_btn_kingdom");
  ASSERT_TRUE(RunUntil([] { return !IsIn<CityState>() && !IsOpen(Names::HudCloudScreen); }));
  EXPECT_FALSE(IsOpen(Names::CityTimerbarUIMediator));
  EXPECT_FALSE(engine::FindActive("p_bubbleIcon"));
  Click("p_btn_city");
  ASSERT_TRUE(RunUntil(&HasArrived));
  EXPECT_TRUE(
      RunUntil([] { return IsOpen(Names::CityTimerbarUIMediator) && engine::FindActive("p_bubbleIcon"); }));
}

}  // namespace
