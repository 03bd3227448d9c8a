// The expedition by taps: from the city to the map, into a battle and back, with all that a victory and a
// defeat show.
#include "data/config/city_pve.h"
#include "data/db/city_tile.h"
#include "engine/input/input.h"
#include "engine/screen.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/map/city_pve_camera.h"
#include "game/features/expedition/map/city_pve_scene.h"
#include "game/features/expedition/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "support/story.h"

using ExpeditionStory = Story;

namespace {

using namespace std::chrono_literals;

// Returns a copy of the chapter data, so a value read before a battle stays as it was and a fresh
// call is needed to see what the battle changed. There must be chapter data by then, which is why
// the tests open the map first.
CityPVEModule::ChapterData Record() {
  return ModuleRefer::CityPVEModule().CurrentInfo().currentData.value();
}

// Reads the x of the first entry as it is laid out at this moment. The result of the search is
// dereferenced unchecked, so the window that holds p_rewards must be open; callers make sure of it
// with Sees.
float PlaceOfFirstReward() {
  const PartList& rewards = *engine::FindActive("p_rewards")->Get<PartList>();
  return rewards.At<BaseComponent>(0).Place().LocalPosition().x;
}

}  // namespace

TEST_F(ExpeditionStory, AVictoryOpensTheNextLevelAndATreasureIsLost) {
  player.Tap("citybuilding_expedition").Arrive().Sees("p_text_chapter", "Expedition 2");
  const int32_t level = Record().i_main;
  player.TapAt({512, 250}).Sees("p_text_title", "EXPEDITION 2-8").Tap("p_btn_attack").Tap("p_btn_clear");
  // Raised between the two taps on p_btn_clear, so that whatever listens to the event runs while
  // the choice is empty.
  RaiseEvent(BenefitsChangedEvent());
  player.Tap("p_btn_clear").Tap("p_btn_march");  // what was cleared stays so until the player fills it again
  player.Sees("p_text_name_enemy", "Frost lancers").Tap("p_btn_end").Sees("CityPveFirstWinUIMediator");
  EXPECT_FALSE(UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen)) << "it opens beneath clouds";
  EXPECT_EQ(Record().i_main, level + 1);
  player.Sees("CityPveFirstWinUIMediator/[Building: 1 h]");
  // Measured once the first reward is visible and again after a later one has appeared. Equal
  // values mean that the row keeps its start instead of moving aside as it grows.
  const float firstPlace = PlaceOfFirstReward();
  player.Sees("CityPveFirstWinUIMediator/[Material]");
  EXPECT_EQ(PlaceOfFirstReward(), firstPlace) << "it makes no room for those that come after it";
  // A battle costs 4 orders, so one victory leaves 100 - 4 = 96.
  player.Tap("p_btn_confirm").SeesNo("CityPveFirstWinUIMediator").Sees("p_value_military_orders", "96/100");

  player.Tap("p_btn_last")
      .Sees("p_text_chapter", "Expedition 1")
      .Tap("p_btn_pve_city_chest")
      .Tap("p_btn_claim");
  // The chest stays on the map after it has been claimed. A second tap opens no reward, but a
  // notice that it has been collected.
  player.SeesNo("PveCityChestRewardUIMediator")
      .Tap("p_btn_pve_city_chest")
      .Sees("[toast_trial_rewards_collected]");

  // TapAt aims at a point of the screen and not at a name, so the map needs these two seconds to
  // come to rest on the chapter it has gone back to.
  player.Tap("p_btn_locate").Sees("p_text_chapter", "Expedition 2").Wait(2s).TapAt({640, 480});
  player.Tap("p_btn_attack").Tap("p_btn_march").Sees("p_text_name_enemy", "Crown tax collectors");
  player.Tap("p_btn_end").Sees("PveCityBattleResultUIMediator").Close("PveCityBattleResultUIMediator");
  // A defeat doesn't use up the treasure: i_special keeps a value other than 0.
  EXPECT_NE(Record().i_special, 0);
  player.Arrive().Back().Arrive().Sees("HudUpperLeftCityMediator").Sees("p_timer_text");
}

TEST_F(ExpeditionStory, AVictoryCountsThoughTheMapWasClosedBeforeItsNews) {
  player.Tap("citybuilding_expedition").Arrive();
  const int32_t level = Record().i_main;
  // Hurry has to stand before the tap that sends the order. The steps after it then run while the
  // answer is still on its way, which is the moment this test is about.
  player.TapAt({512, 250}).Tap("p_btn_attack").Hurry("Expedition:Challenge").Tap("p_btn_march");
  bool isClickTold = false;
  // The listener writes to a local variable by reference, so it must be removed before the test
  // ends. It is kept in a variable because adding and removing take the same object.
  const EventListener click = [&](const IEvent&) { isClickTold = true; };
  EventManager::Instance().AddListener(UIButtonClickEvent::NAME, click);
  player.CloseWindows().Tap("p_comp_btn_close_full_screen");
  EventManager::Instance().RemoveListener(UIButtonClickEvent::NAME, click);
  EXPECT_TRUE(isClickTold) << "it makes no sound";
  // Counted right after the tap, with no waiting step between, since a moment later the map may
  // rightly be gone.
  EXPECT_EQ(player.Count("p_text_chapter"), 1) << "all stays there until the clouds lie over it";
  player.Sees("HudUpperLeftCityMediator").Calm();
  // By now the answer has come, but to the city: no replay may open there. The record has moved on
  // all the same, and the window of the victory is kept for the next visit to the map.
  player.Arrive().SeesNo("BattleReplayMediator");
  EXPECT_EQ(Record().i_main, level + 1);
  player.Tap("citybuilding_expedition").Arrive().Sees("CityPveFirstWinUIMediator");
}

TEST_F(ExpeditionStory, WhoeverMissesABattleThroughARestartIsToldOfItOnce) {
  // Hands its result back instead of asserting here: ASSERT_TRUE returns from the function it
  // stands in, so within the lambda it would end just the lambda and the test would go on.
  const auto restart = [] {
    Utils::RestartGame();
    return LeavesAndArrives();
  };
  player.Tap("citybuilding_expedition").Arrive().TapAt({512, 250}).Tap("p_btn_attack").Tap("p_btn_march");
  player.Sees("BattleReplayMediator");
  ASSERT_TRUE(restart());
  player.Sees("CityPveFirstWinUIMediator/[Gold]").Sees("p_text_location", "At expedition 2, level 8");
  player.Tap("CityPveFirstWinUIMediator/p_btn_confirm");
  ASSERT_TRUE(restart());
  // A check that something is absent passes at once if it comes too early. Waiting for the
  // connection and three seconds more gives a second telling the time to show up.
  player.Until("the game is connected", &IsConnected).Wait(3s).SeesNo("CityPveFirstWinUIMediator");

  player.CloseWindows().Tap("citybuilding_expedition").Arrive().Tap("p_btn_last").Tap("p_btn_locate");
  player.Wait(2s).TapAt({640, 480}).Tap("p_btn_attack");
  // Unlike the first battle, this one is cut off without waiting for its replay. Its outcome must
  // still be told after the restart, this time in the window of a defeat.
  player.Hurry("Expedition:Challenge").Tap("p_btn_march").Wait(1s);
  ASSERT_TRUE(restart());
  player.Calm().Sees("PveCityBattleResultUIMediator/p_text_title", "DEFEAT");

  player.CloseWindows().Tap("citybuilding_expedition").Arrive().Tap("p_btn_last").Arrive();
  // The third case is a sweep: its rewards, too, must be shown after a restart that came before
  // the result window was seen.
  player.TapAt({360, 270}).Tap("p_btn_sweep").Hurry("Expedition:Sweep");
  player.Tap("PveCitySweepSelectUIMediator/p_btn_sweep").Wait(1s);
  ASSERT_TRUE(restart());
  player.Calm().Sees("PveCitySweepResultUIMediator/[Battle 1]");
}

TEST_F(ExpeditionStory, WhoeverChoosesAnotherBeastWhileTheBattleIsBeginningFightsOnce) {
  player.Tap("citybuilding_expedition").Arrive().Sees("p_value_military_orders", "100/100");
  // Back leaves the choice of soldiers while the first order is unanswered, so the second march on
  // the next line is sent with another beast on top of a battle that has already been asked for.
  player.TapAt({512, 250}).Tap("p_btn_attack").Hurry("Expedition:Challenge").Tap("p_btn_march").Back();
  player.TapAt({512, 250}).Tap("p_btn_attack").Tap("DinosaurCell#2").Tap("p_btn_march").Calm();
  player.Sees("p_text_name_enemy", "Frost lancers").Tap("p_btn_end").Tap("p_btn_confirm");
  player.SeesNo("CityPveFirstWinUIMediator").SeesNo("PVESoldierSelectUIMediator");
  // One battle takes the orders from 100 to 96. Had both marches counted, 92 would be left.
  player.Sees("p_value_military_orders", "96/100");
}

TEST_F(ExpeditionStory, TheNewsOfATreasureWaitsForTheEndOfABattle) {
  // No treasure now, and a change due in 600 seconds. That equals the Skip(10min) below, so the
  // treasure falls due while the replay is open.
  player.Put(
      "expedition",
      Json::Object({{"uid", Uid()}, {"i_special", 0}, {"special_change_time", ServerTime::Now() + 600}}));
  player.Tap("citybuilding_expedition").Arrive().TapAt({512, 250}).Tap("p_btn_attack").Tap("p_btn_march");
  player.Sees("BattleReplayMediator").Skip(10min).Wait(1s).SeesNo("CityPVEGuideUIMediator");
  player.Tap("p_btn_end").Tap("CityPveFirstWinUIMediator/p_btn_confirm").Sees("CityPVEGuideUIMediator");
}

TEST_F(ExpeditionStory, WhoeverLeavesTheMapWithAFingerOnItCanStillUseTheMenusOfBuildings) {
  player.Tap("citybuilding_expedition").Arrive();
  const int finger = 7;
  // The finger goes down on the map and is lifted only after the arrival in the city, so the map
  // never sees its drag end. The move of 80 pixels to the left is what makes it a drag rather than
  // a tap.
  engine::InputQueue::TouchDown(finger, {500, 300});
  player.Wait(200ms);
  engine::InputQueue::TouchMove(finger, {420, 300});
  player.Wait(200ms).Tap("p_comp_btn_close_full_screen").Arrive();
  engine::InputQueue::TouchUp(finger, {420, 300});
  player.TapBuilding("barracks").Tap("city_building_training").Sees("TrainingUIMediator");
}

TEST_F(ExpeditionStory, WhoeverTurnsTheWheelAsADragEndsCanStillUseTheMenusOfBuildings) {
  player.Tap("citybuilding_expedition").Arrive();
  const int finger = 7;
  engine::InputQueue::TouchDown(finger, {500, 300});
  player.Wait(200ms);
  engine::InputQueue::TouchMove(finger, {420, 300});
  player.Wait(200ms);
  // The wheel turns while the finger is still down, and the finger is lifted with no wait between,
  // so the end of the drag follows directly upon the scroll.
  engine::InputQueue::Scroll(1);
  engine::InputQueue::TouchUp(finger, {420, 300});
  player.Tap("p_comp_btn_close_full_screen").Arrive();
  player.TapBuilding("barracks").Tap("city_building_training").Sees("TrainingUIMediator");
}

TEST_F(ExpeditionStory, LevelsStayOnTheirRoadAndTheRoadBelowTheFingerOnScreensOfAllSizes) {
  constexpr int Level = 8, Finger = 7;
  player.Tap("citybuilding_expedition").Arrive();
  // Where the level's point in the world lies on the screen, as the map's own camera sees it. It
  // is worked out anew at each call, so it follows the camera.
  const auto road = [] {
    const engine::Vector3 place = ModuleRefer::CityPVEModule().GetLevelPoint(Level);
    return engine::Vector2(SceneRefer::CityPVEScene()->MainCamera()->EngineCamera()->WorldToScreen(place));
  };
  // The level's button belongs to the interface and is projected by the interface's camera, the
  // road by the map's. Both must meet within one pixel. Children count from 0, so level 8 is child
  // 7.
  const auto expectLevelThere = [&road] {
    const auto& levels = engine::FindActive("p_level_root")->Place().Children();
    const engine::Vector3 level = levels[Level - 1]->Place().Position();
    EXPECT_LT(glm::distance(engine::Vector2(UIManager::Instance().UICamera()->WorldToScreen(level)), road()),
              1);
  };
  // One screen is wider than high (2560 / 1440 is about 1.78), the other higher than wide (960 /
  // 1080 is about 0.89).
  for (const auto& [width, height] : {std::pair(2560, 1440), std::pair(960, 1080)}) {
    engine::Screen::SetSize(width, height);
    player.Wait(200ms);
    expectLevelThere();
    // The drag begins in the middle of the width, at a fifth of the height: (1280, 288) on the
    // first screen, (480, 216) on the second. The road must then move by the same 150 pixels as
    // the finger, whatever the size.
    const engine::Vector2 before = road(), from(width / 2, height / 5), way(-150, 0);
    engine::InputQueue::TouchDown(Finger, from);
    player.Wait(100ms);
    engine::InputQueue::TouchMove(Finger, from + way);
    player.Wait(100ms);
    EXPECT_LT(glm::distance(road(), before + way), 1);
    expectLevelThere();
    engine::InputQueue::TouchUp(Finger, from + way);
    player.Wait(3s);
  }
}

TEST_F(ExpeditionStory, AClearedLevelIsPlunderedForTicketsAndOrders) {
  player.Tap("citybuilding_expedition").Arrive().Tap("p_btn_last").Sees("p_text_chapter", "Expedition 1");
  player.Arrive().TapAt({360, 270}).Tap("p_btn_sweep").Sees("PveCitySweepSelectUIMediator");
  // The keys are the numbers of the battles, given out of order. Sorted as text they would run 1,
  // 10, 2; the second line must read "Battle 2", so they have to be sorted as numbers.
  const Json rounds = Json::Parse(R"({"reward": {"10": {}, "2": {}, "1": {}}, "drop": {}})");
  Open<PveCitySweepResultUIMediator>(SweepRewardParameter::Read(rounds));
  player.Sees("p_text_round#1", "Battle 1").Sees("p_text_round#2", "Battle 2").Tap("p_btn_confirm");

  player.Tap("PveCitySweepSelectUIMediator/p_btn_sweep").Sees("[Battle 1]").Tap("p_btn_confirm");
  player.SeesNo("PveCitySweepResultUIMediator").Tap("p_btn_sweep").Slide("p_group_slider", 1);
  // The select window is closed before the answer comes. The result then doesn't open over the
  // level's details, but waits until that window has been closed as well.
  player.Hurry("Expedition:").Tap("PveCitySweepSelectUIMediator/p_btn_sweep");
  player.Close("PveCitySweepSelectUIMediator").Calm().SeesNo("PveCitySweepResultUIMediator");
  player.Close("PveCityLevelDetailUIMediator")
      .Sees("[Battle 1]")
      .Tap("p_btn_confirm")
      .SeesNo("PveCitySweepResultUIMediator");
  player.Tap("p_btn_plus").Slide("p_group_slider", 1);
  // Orders that are bought or used may go beyond the limit of 100; nothing is cut off at it.
  player.Tap("p_btn_use").Sees("p_value_orders", "112/100");
}

TEST_F(ExpeditionStory, TheLastVictoryEndsTheCampaignAndEarnsItsChest) {
  // The record is put at level 15 of chapter 2, so that the next victory is the last. There is no
  // level after it: i_main stays where it is, and is_finish tells that the campaign is over.
  const int32_t last = ConfigRefer::CityPveMainConfig().GetByChapterAndLevel(2, 15)->InternalId;
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  player.Put("expedition", Json::Object({{"uid", uid}, {"i_main", last}}));
  player.Tap("citybuilding_expedition")
      .Arrive()
      .TapAt({710, 330})
      .Sees("[There it is: the old throne. He is waiting for us.]");
  player.Wait(2s).TapAt({640, 600});  // while it is being written, a tap only ends that
  player.Tap("p_btn_attack").Tap("p_btn_march").Tap("p_btn_end").Tap("p_btn_confirm");
  EXPECT_NE(Record().is_finish, 0);
  EXPECT_EQ(Record().i_main, last);
  player.Tap("p_btn_pve_city_chest").Tap("p_btn_claim").SeesNo("PveCityChestRewardUIMediator");
  EXPECT_EQ(Record().chapter_chest_list.back().second, 1);
}

TEST_F(ExpeditionStory, AFireBurnsAtTheCampOnceItIsOpen) {
  const int64_t slot = ModuleRefer::PlayerModule().Stronghold()->i_slot;
  // Level 3 opens the camp, so level 2 is the last one without a fire. Both are tried in one city,
  // which shows that the fire is lit by the change itself.
  for (const int level : {2, 3}) {
    player.Put("city_tile", Json::Object({{"uid", Uid()}, {"i_slot", slot}, {"level", level}})).Wait(1s);
    EXPECT_EQ(static_cast<bool>(engine::FindActive("flames")), level == 3);
  }
}

TEST_F(ExpeditionStory, TheFingerLeavesACampThatIsStillClosed) {
  const int64_t slot = ModuleRefer::PlayerModule().Stronghold()->i_slot;
  // One level short of the 3 that the expedition needs. The finger still leads to the camp, and
  // the tap must both say why it is closed and take the finger away.
  player.Put("city_tile", Json::Object({{"uid", Uid()}, {"i_slot", slot}, {"level", 2}}));
  player.Tap("p_btn_trial").Sees("GuideSceneUIMediator").Tap("citybuilding_expedition");
  player.Sees("[Opens at stronghold level 3]").SeesNo("GuideSceneUIMediator");
}

using TreasureStory = YoungStory;

TEST_F(TreasureStory, TheNewsOfATreasureLeadsToIt) {
  player.Skip(10min).Tap("CityPVEGuideUIMediator/p_btn_now").Arrive().Wait(1s).TapAt({290, 480});
  player.Sees("PveCitySpecialLevelDetailUIMediator/[Treasure carriers]");
}

TEST_F(TreasureStory, ATreasureAppearsOnTheMapThatThePlayerLooksAt) {
  // The map is open and has been dragged 800 pixels to the right before the time is skipped, so
  // the treasure appears while the player is looking on.
  player.Tap("citybuilding_expedition").Arrive().DragAt({300, 500}, {1100, 500}).Skip(10min);
  player.Sees("p_text_bubble", "Time left *");
}
