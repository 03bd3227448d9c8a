// The sample city as a player uses it: the whole game, against the local server.
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "engine/camera/camera.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/scene_refer.h"
#include "game/driver/inspection.h"
#include "game/driver/screen_reading.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/residents/city_intelligence.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/scene/touch_circle_window.h"
#include "support/story.h"

namespace {

namespace Names = UINameConstant;

// Ids of rows in the slot table, kept as text because the table and the driver both look slots up
// by it. `Slot` turns one into the number that database rows use.
constexpr const char* barracks = "1004";
constexpr const char* emptyPlot = "1012";
constexpr const char* auctionHouse = "1018";
constexpr const char* paradeGround = "1020";
constexpr const char* dugout = "1021";
constexpr const char* boat = "1019";
constexpr const char* eventCentre = "1017";
constexpr const char* house = "1101";

// The tests press what a player would press and then check the row of the slot in the database, so
// they cover both the windows and what the server made of the request.
class PlayingTheCity : public YoungStory {
 protected:
  // The row is dereferenced at once, so pass only ids that the table has.
  static int32_t Slot(const char* id) {
    return ConfigRefer::RuralSlotConfig().Find(std::string(id))->InternalId;
  }
  // Looked up anew on each call, so it shows what the last answer changed. Test the result before
  // use where a plot may still be empty.
  static std::shared_ptr<CityTileDatabaseCell> Row(const char* slot) {
    return DBRefer::CityTileDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), Slot(slot));
  }
  static int64_t Owned(const char* resource) {
    return ModuleRefer::ResourceModule().GetResourceAmount(
        ConfigRefer::ResourceMainConfig().Find(std::string(resource))->InternalId);
  }

  // Opens the circle menu of a building and presses one of its buttons, named without the common
  // prefix: `Choose(barracks, "upgrade")` taps "1004" and then "city_building_upgrade". The driver
  // is returned so that further steps can follow.
  Driver& Choose(const char* slot, const std::string& button) {
    return player.TapBuilding(slot).Tap("city_building_" + button);
  }

  // Names of the enabled buttons only. An empty result means that the menu is closed or that
  // nothing in it can be pressed; the callers treat both alike.
  static std::vector<std::string> Menu() {
    std::vector<std::string> names;
    if (const UIMediator* menu = UIManager::Instance().FindUIMediator(Names::CityTouchCircleUIMediator)) {
      for (const auto* button : menu->Object().GetAllInChildren<SceneUIButtonComponent>()) {
        if (button->Object().GetInChildren<engine::Button>()->IsEnabled()) {
          names.push_back(button->Object().Name());
        }
      }
    }
    return names;
  }
};

// The camera of the city may rest only while a window hides it completely. The trip to the kingdom
// and back makes sure that it doesn't stay switched off after the window that did so has gone.
TEST_F(PlayingTheCity, IsDrawnUnlessAWindowFillsTheScreen) {
  const auto isDrawn = [] { return SceneRefer::CityScene()->EngineCamera()->IsActiveAndEnabled(); };
  player.Open("DismissUIMediator");
  EXPECT_TRUE(isDrawn());
  player.Open("HeroMainUIMediator");
  EXPECT_FALSE(isDrawn());
  player.GoTo("KingdomScene").CloseWindows().GoTo("CityScene");
  EXPECT_TRUE(isDrawn());
}

TEST_F(PlayingTheCity, EveryButtonOfEveryBuildingCanBePressed) {
  int pressed = 0;
  for (const auto& row : DBRefer::CityTileDatabase().Rows()) {
    if (row->uid != ModuleRefer::PlayerModule().Uid()) {
      continue;
    }
    const std::string slot = ConfigRefer::RuralSlotConfig().Find(row->i_slot)->Id;
    if (slot == dugout || slot == paradeGround) {  // one has a menu of its own, the other opens its window
      continue;
    }
    // `row` is the live row, so the condition sees the unlocking that the tap itself may have
    // started.
    player.TapBuilding(slot).Until("it is unlocked", [&] { return !row->IsLocked(); });
    if (Menu().empty()) {  // the first tap has unlocked it, or collected what lay there
      player.CloseWindows().TapBuilding(slot);
    }
    // Three buildings have no information button. For them `Times(0)` demands that it is absent,
    // so a button that appears by mistake fails as well.
    const bool hasInformation = slot != auctionHouse && slot != boat && slot != eventCentre;
    EXPECT_FALSE(Menu().empty()) << slot;
    EXPECT_THAT(Menu(), testing::Contains("city_building_information").Times(hasInformation ? 1 : 0)) << slot;
    // The loop runs over the names as they were at its start, since each press closes the menu.
    // The building is tapped again only when the menu is gone, because on the first round it is
    // still open.
    for (const std::string& button : Menu()) {
      if (Menu().empty()) {
        player.TapBuilding(slot);
      }
      player.Tap(button).SeesNo(Names::CityTouchCircleUIMediator).CloseWindows();
      ++pressed;
    }
  }
  // Guards against a loop that passes because it found few rows or nearly empty menus.
  EXPECT_GT(pressed, 60);
}

// The order leaves a job on the row. The next tap on the building ends that job without a
// purchase, which leaves `job_id` at 0 and the level at 1.
TEST_F(PlayingTheCity, ANewBuildingIsFinishedWithATapWhileThatIsFree) {
  player.TapBuilding(emptyPlot).Tap("p_btn_select").Tap("p_btn_build");
  ASSERT_TRUE(Row(emptyPlot) && Row(emptyPlot)->job_id != 0);
  player.TapBuilding(emptyPlot).Sees("citybuilding_forge_1");
  EXPECT_EQ(Row(emptyPlot)->job_id, 0);
  EXPECT_EQ(Row(emptyPlot)->level, 1);
}

TEST_F(PlayingTheCity, AnOrderedBuildingStandsOnItsPlotUntilTheAnswer) {
  // Name of the object that stands on the plot, or an empty text while there is none.
  const auto shown = [] {
    const auto& view = ModuleRefer::CityModule().GeCityTile(Slot(emptyPlot))->GetView();
    return view->GetInstance() ? view->GetInstance()->Name() : "";
  };
  // The second of waiting lets the preview load before its name is noted; a name taken too early
  // could be empty, and the comparisons below would prove little.
  player.TapBuilding(emptyPlot).Sees("p_btn_select").Wait(1s);
  const std::string building = shown();
  // Going on to the build page and back again must leave the same preview standing.
  player.Tap("p_btn_select").Sees("p_btn_build").Back().Sees("p_btn_select").Wait(1s);
  EXPECT_EQ(shown(), building);
  // The order stays unanswered while the test looks, so the preview has to outlive its window by 4
  // s. Otherwise the plot would be bare until the building arrives.
  player.Tap("p_btn_select").Hurry("City:AddObject").Tap("p_btn_build").SeesNo("p_btn_build").Wait(4s);
  EXPECT_EQ(shown(), building);
  // A tap on the plot while the order is under way must not offer the choice of buildings again.
  // Once things are calm the row has its job.
  player.TapBuilding(emptyPlot).SeesNo(Names::BuildingSelectUIMediator).Calm();
  EXPECT_NE(Row(emptyPlot)->job_id, 0);
}

// Following the link leads to an entry further along the list, so names that were laid out during
// scrolling are inspected too.
TEST_F(PlayingTheCity, NamesOfBuildingsHaveOneSizeAlsoWhereTheListHasScrolled) {
  player.Follow("goto_build_ammo_plant", 1)
      .Sees(Names::BuildingSelectUIMediator)
      .Wait(std::chrono::seconds(2));
  for (const UIMediator* window : ScreenReading::OpenWindows()) {
    EXPECT_THAT(InspectWindow(*window), testing::IsEmpty());
  }
}

TEST_F(PlayingTheCity, TheNamedBuildingStaysChosenWhenItIsTappedInAFlickedList) {
  player.Follow("goto_build_ammo_plant", 1).Sees("p_text_info_title", "Ammunition plant").Wait(2s);
  // A drag of 60 units in 100 ms sets the list gliding, and the tap follows at the point where the
  // finger left it. It must not pick whichever entry happens to be there.
  player.DragAt({700, 230}, {640, 230}, 100ms).TapAt({640, 230}).Wait(2s);
  player.Sees("p_text_info_title", "Ammunition plant");
}

TEST_F(PlayingTheCity, AnUpgradeIsCancelledOrFinishedForDiamonds) {
  Choose(barracks, "upgrade").Tap("p_btn_build");
  ASSERT_NE(Row(barracks)->job_id, 0);
  // Read after the upgrade has been paid for. The later comparison therefore shows that cancelling
  // gives material back, though not how much.
  const int64_t left = Owned("resource_material");
  Choose(barracks, "information").Tap("p_btn_cancel").Tap("p_btn_confirm_red").CloseWindows();
  EXPECT_EQ(Row(barracks)->job_id, 0);
  // Cancelling keeps level 8. The second upgrade is finished for diamonds and reaches 9, so the
  // cancelled one has left nothing behind that blocks a new order.
  EXPECT_EQ(Row(barracks)->level, 8);
  EXPECT_GT(Owned("resource_material"), left);

  Choose(barracks, "upgrade").Tap("p_btn_build");
  Choose(barracks, "diamond_speedup").Tap("p_btn_confirm");
  EXPECT_EQ(Row(barracks)->level, 9);
}

TEST_F(PlayingTheCity, TrainedTroopsAreCollectedAndMarchToTheParadeGround) {
  Choose(barracks, "training").Tap("p_btn_train");
  // Training is kept in `task_job_id`, apart from `job_id`, which belongs to building and
  // upgrading.
  ASSERT_NE(Row(barracks)->task_job_id, 0);
  Choose(barracks, "diamond_speedup").Tap("p_btn_confirm");
  ASSERT_EQ(Row(barracks)->task_job_id, 0);
  // With the job finished, a tap collects the troops instead of opening the menu. They are under
  // way as long as the marching group exists, so its absence means arrival.
  player.TapBuilding(barracks).Sees("template_city_formation");
  player.Until(
      "they have arrived", [this] { return player.Count("template_city_formation") == 0; }, 1min);
}

TEST_F(PlayingTheCity, CollectedResourcesFlyIntoTheBar) {
  const int64_t before = Owned("resource_gold");
  // The effect has to appear and also be gone within 3 s; one that stayed would pile up with each
  // collection.
  player.TapBuilding(house).Sees("vfx_ui_collect_effect_house").Wait(3s);
  EXPECT_EQ(player.Count("vfx_ui_collect_effect_house"), 0);
  EXPECT_GT(Owned("resource_gold"), before);
}

TEST_F(PlayingTheCity, AHeadIconOpensItsWindowOnce) {
  player.Open("DiamondHeadUIMediator").Tap("DiamondHeadUIMediator/p_btn_collect").Sees("VaultUIMediator");
  // Dialogs and popups are counted together, so a second copy of the vault, or the first window
  // left open beneath it, would make this 2.
  EXPECT_EQ(UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::Dialog | UIMediatorType::Popup),
            1);
}

TEST_F(PlayingTheCity, TheCouriersParcelOpensOverNothingElse) {
  // The answer about the parcel is held up on purpose, so that the mail is already open when it
  // comes. The parcel must then stay away until the bubble is clicked again.
  player.Skip(1min).Wait(3s).Hurry("Intelligence:");
  CityIntelligence& courier = *SceneRefer::CityScene()->CityIntelligence;
  courier.OnClickBubble(courier.Object());
  player.Tap("p_btn_mail").Sees("MailMainUIMediator").Calm().Wait(1s);
  player.SeesNo("IntelligenceCollectUIMediator").Back();
  courier.OnClickBubble(courier.Object());
  player.Sees("IntelligenceCollectUIMediator");
}

TEST_F(PlayingTheCity, ABoostedProducerSparklesAndIsSwitchedOnlyAfterAWarning) {
  Choose(house, "resource_speedup_diamond").Tap("p_btn_confirm").Sees("vfx_root");
  // The boost runs as `task_job_id` while a switch runs as `job_id`. This is how the test tells
  // that the boost is on and the switch hasn't begun before the warning is confirmed.
  EXPECT_NE(Row(house)->task_job_id, 0);
  Choose(house, "switch").Tap("p_btn_select").Sees("[construction_switch_boost_warning]");
  EXPECT_EQ(Row(house)->job_id, 0);
  player.Tap("MessageBoxTwoMediator/[id_uppercase_switch]").SeesNo("BuildingSelectUIMediator");
  EXPECT_NE(Row(house)->job_id, 0);
}

TEST_F(PlayingTheCity, ABoostThatIsUnderWayIsNotBoughtAgain) {
  player.Hurry("City:BoostResourceBuilding");
  const int64_t diamonds = Diamonds();
  // The second round presses the button before the first purchase is answered. Only one may be
  // charged, hence 30 diamonds and not 60, and the toast tells the player why the other was
  // dropped.
  for (int i = 0; i < 2; ++i) {
    Choose(house, "resource_speedup_diamond").Tap("p_btn_confirm");
  }
  player.Calm().Sees("[toast_offer_changed]");
  EXPECT_EQ(Diamonds(), diamonds - 30);
}

TEST_F(PlayingTheCity, AProducerIsSwitchedToAnotherKind) {
  const int32_t before = Row(house)->i_building_type;
  Choose(house, "switch").Tap("p_btn_select");
  // The new type is in force only once the job has ended, so the job is finished for diamonds
  // before the types are compared.
  ASSERT_NE(Row(house)->job_id, 0);
  Choose(house, "diamond_speedup").Tap("p_btn_confirm");
  EXPECT_NE(Row(house)->i_building_type, before);
}

TEST_F(PlayingTheCity, AnOpenMenuClosesWhenItsBuildingIsFinished) {
  Choose(house, "switch").Tap("p_btn_select");
  // A day is skipped while the menu is open. The job ends under it, and buttons such as the
  // speed-up would no longer apply.
  player.TapBuilding(house).Sees("CityTouchCircleUIMediator").Skip(24h).SeesNo("CityTouchCircleUIMediator");
}

TEST_F(PlayingTheCity, ReclaimedLandHasPlotsToBuildOn) {
  const int32_t forest = ConfigRefer::RuralSlotGroupConfig().Find(std::string("area_forest"))->InternalId;
  // Land passes through several states: the first tap removes the clouds, and only a later one
  // leads to the button that reclaims it.
  const auto covered = CityUtils::AreaStatus(forest);
  player.Tap("tree_unlock_area_forest").Wait(3s);  // the clouds go
  ASSERT_NE(CityUtils::AreaStatus(forest), covered);
  // Sets material and energy to 0, so that the price can't be met and the offer to make up for it
  // appears. The keys are the internal ids of the resources, written as text.
  Json nothing = Json::Object();
  for (const char* resource : {ResourceConstant::MATERIAL, ResourceConstant::ENERGY}) {
    nothing.Set(std::to_string(ConfigRefer::ResourceMainConfig().s2i(resource)), 0);
  }
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"basic_resource", nothing}}));
  const std::string offer = "ResourceNotEnoughMediator/[id_uppercase_reclaim]";
  // The reclaiming is confirmed but not yet answered when the player goes back and asks for the
  // same land again. The offer must not come up a second time, or he could pay twice.
  player.Tap("tree_unlock_area_forest").Tap("p_btn_unlock").Wait(1s).Hurry("City:").Tap(offer);
  player.SeesNo(offer).Back().Wait(1s).Tap("tree_unlock_area_forest").Tap("p_btn_unlock").Wait(1s).Calm();
  player.SeesNo(offer).SeesNo("p_btn_unlock");
  // "1201" lies on the new land. The choice made there has to survive another window that opens on
  // top and closes again.
  player.TapBuilding("1201").Tap("p_btn_slot#2").Wait(2s);
  const std::string chosen = player.Read("p_text_info_title");
  player.Open("CommonStoreMediator").Back().Wait(1s).Sees("p_text_info_title", chosen);
}

TEST_F(PlayingTheCity, ARestartInTheMiddleOfThingsLeavesNothingOfTheOldCity) {
  Choose(barracks, "upgrade").Tap("p_btn_build").Sees(Names::CityTimerbarUIMediator);
  player.TapBuilding(house);  // resources fly, the menu pans the view
  // A `Ref` turns false when its object is destroyed, so it can be kept across the restart to show
  // that the old city has really gone.
  const Ref<engine::SceneObject> oldCity = SceneRefer::CityScene()->CityRoot;
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  EXPECT_FALSE(oldCity);
  EXPECT_THAT(Menu(), testing::IsEmpty());
  player.CloseWindows();  // every start shows an offer
  // The upgrade lives on the server and goes on after the restart, so the menu offers to speed it
  // up.
  player.TapBuilding(barracks).Sees("city_building_diamond_speedup");
}

TEST_F(PlayingTheCity, EverythingIsBackAfterAVisitToTheMap) {
  Choose(barracks, "upgrade").Tap("p_btn_build").Sees(Names::CityTimerbarUIMediator);
  player.Tap("p_btn_kingdom").Arrive().SeesNo(Names::CityTimerbarUIMediator).SeesNo("p_bubbleIcon");
  player.Tap("p_btn_city").Arrive().Sees(Names::CityTimerbarUIMediator);
  // The bubbles may come back later than the timer bar, so they are waited for and not expected at
  // once.
  player.Until("the bubbles are back", [] { return static_cast<bool>(engine::FindActive("p_bubbleIcon")); });
}

}  // namespace
