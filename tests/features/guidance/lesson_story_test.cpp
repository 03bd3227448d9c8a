// The lessons that the tutorial gives when a feature is first met: each finds all that it points at.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/quest.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/march.h"
#include "data/db/user_info_ext.h"
#include "data/db/user_job.h"
#include "data/tile_type.h"
#include "engine/platform/app_events.h"
#include "features/guidance/follow_the_hand.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/city/residents/city_intelligence.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/features/guidance/tutorial/tutorial_data.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/player/player_module.h"
#include "game/startup/login_popup_module.h"

namespace {

/// The seasoned player, who has forgotten all lessons.
class LessonStory : public Story {
 protected:
  // Starts from an empty feature_tutorial, so no lesson counts as finished. Tests that need some
  // lessons out of the way write this row again with those names set to 1.
  void SetUp() override {
    Story::SetUp();
    player.Put("user_info_ext", Json::Object({{"uid", 5001}, {"feature_tutorial", Json::Object()}}));
  }

  /// A lesson that misses a control gives its step up, and its last node is never saved.
  void TakesLesson(const std::string& name) {
    // The name is waited for first, because a lesson can start some time after the deed that calls
    // for it. Following the hand earlier could end with nothing done or with another lesson.
    player.Until(name + " begins", [&] { return ModuleRefer::NewbieModule().CurrentSequence() == name; });
    FollowTheHand(player);
    // A step belongs to the lesson if its first node has the lesson's name as trigger. Each such
    // step overwrites the value and other steps leave it alone, so the loop ends with the final
    // node of the last step that matches.
    std::string last;
    for (const auto& [step, data] : TutorialData::Instance().GetAllTutorialData()) {
      last = data.allNodes.front()->baseData.trigger == name ? data.allNodes.back()->baseData.id : last;
    }
    // This is compared at once, so the final node must have been saved by the time FollowTheHand
    // returns. The finished mark below may still take a while and is polled for.
    EXPECT_EQ(engine::Preferences::GetString("COMPLETE_STEP"), last);
    player.Until(name + " is recorded", [&] { return ModuleRefer::NewbieModule().CheckFinished(name); });
    // Leaves a bare scene behind, so that the next lesson of the same test isn't covered by
    // windows that this one opened.
    player.Arrive().CloseWindows();
  }
  // Starts a lesson by name instead of by the deed that normally leads to it. A refusal is noted
  // but doesn't stop the test, which then still waits for the lesson to become current.
  void Begin(const char* lesson) {
    EXPECT_TRUE(ModuleRefer::NewbieModule().Begin(lesson));
    TakesLesson(lesson);
  }
};

// The first four lessons come from the player's own taps, talent from a guide command, and the
// last two are started by name. They share one game, so each has to leave the city fit for the
// next.
TEST_F(LessonStory, InTheCity) {
  player.TapBuilding("marketplace");
  TakesLesson("transaction");
  player.TapBuilding("forge");
  TakesLesson("arsenal");
  player.TapBuilding("barracks").Tap("city_building_training").Tap("p_btn_train");
  TakesLesson("train_speed_up");
  player.Tap("p_btn_alliance");
  TakesLesson("alliance");
  ModuleRefer::GuideModule().Execute("goto_talent");
  TakesLesson("talent");
  for (const char* lesson : {"dugout", "resistance_donation"}) {
    Begin(lesson);
  }
}

TEST_F(LessonStory, OutOfAWindowThatCoversTheCity) {
  EXPECT_TRUE(ModuleRefer::NewbieModule().Begin("dugout"));
  // The balloon has to take a tap although the research window is open. After that the hand needs
  // its target in the city, so the window must have gone by itself.
  player.Open("ResearchMainMediator").Tap("p_talk").Sees("p_tutorial_click").SeesNo("ResearchMainMediator");
  TakesLesson("dugout");
}

/// He clicks what it speaks of.
TEST_F(LessonStory, AClickBesideABalloonEndsItOnceItHasBeenSeen) {
  EXPECT_TRUE(ModuleRefer::NewbieModule().Begin("dugout"));
  // Waits only until the balloon exists, so that the first tap below comes as early as possible.
  player.Until("the balloon is there", [&] { return player.Count("p_talk") > 0; });
  // The same tap is made twice beside the balloon. The early one must leave it standing, and the
  // one half a second later must end it.
  player.TapAt({640, 200}).Sees("p_talk").Wait(500ms).TapAt({640, 200}).SeesNo("p_talk");
  TakesLesson("dugout");
}

/// It may be a lesson that leads a newcomer into his city for the first time.
TEST_F(LessonStory, NoGreetingOpensOverOne) {
  EXPECT_TRUE(ModuleRefer::NewbieModule().Begin("dugout"));
  ModuleRefer::LoginPopupModule().ShowAgain();
  // The greeting gets time to open wrongly. A count right after ShowAgain would be 0 in either
  // case.
  player.Wait(std::chrono::seconds(1));
  EXPECT_EQ(player.Count("DailySigninUIMediator"), 0);
  // Nobody asks for the greeting again after this, so the request made during the lesson must have
  // been kept.
  ModuleRefer::NewbieModule().CancelTutorial();
  player.Sees("DailySigninUIMediator");
}

/// One may begin to wait before another one could begin.
TEST_F(LessonStory, SeveralWaitInARow) {
  player.GoTo("KingdomScene");
  for (const char* lesson : {"mail", "dugout"}) {
    // Both are asked for on the map, where the city condition doesn't hold yet. The last argument
    // agrees to everything, so it holds neither of them back.
    ModuleRefer::NewbieModule().BeginWhenFree(lesson, &CityUtils::IsPlayerInCity, [] { return true; });
  }
  player.GoTo("CityScene");
  // They must come in the order in which they were asked for. The second waits until the first is
  // over, and neither may push the other out.
  TakesLesson("mail");
  TakesLesson("dugout");
}

/// The connection was lost on the map, and the greeting waits for the city.
TEST_F(LessonStory, NoGreetingTakesAFingerAway) {
  const auto isConnected = [] { return ServiceManager::Instance().IsLyrReady(); };
  player.GoTo("KingdomScene");
  // The app is out of focus while the connection drops, and gets its focus back only after the
  // loss has been noticed.
  engine::AppEvents::Focus()(false);
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  // The loss has to be seen before the return is waited for. Otherwise the old connection, still
  // counted as ready, would pass for the new one.
  player.Until("the loss is noticed", [=] { return !isConnected(); });
  engine::AppEvents::Focus()(true);
  player.Until("it is back", isConnected);
  ModuleRefer::GuideModule().Execute("goto_expedition");
  // The finger is looked for before and after the pause, so a greeting that comes late and takes
  // it away is noticed too.
  player.Sees("p_finger_icon").Wait(2s).Sees("p_finger_icon").SeesNo("DailySigninUIMediator");
  // With the hint gone nothing holds the greeting back, and it must open without being asked for
  // again.
  ModuleRefer::GuideModule().DeattachHint();
  player.Sees("DailySigninUIMediator");
}

TEST_F(LessonStory, OneThatFollowsAnAnswerWaitsForThePlayer) {
  const NewbieModule& lessons = ModuleRefer::NewbieModule();
  player.TapBuilding("university").Tap("city_building_research").Tap("p_btn_recommend");
  // Between Hurry and Calm the player doesn't wait for the answer to Research:Start. He is on his
  // way to the map when it comes, so the lesson falls due outside the city.
  player.Hurry("Research:Start").Tap("p_btn_research").CloseWindows().Tap("p_btn_kingdom").Wait(3s).Calm();
  player.Arrive().Wait(1s);
  // The lesson is about the city, so it must not start on the map. It must not be lost either, and
  // comes once he is back.
  EXPECT_FALSE(lessons.IsRunning());
  player.GoTo("CityScene");
  TakesLesson("research_speed_up");
}

TEST_F(LessonStory, OneOnTheWayIntoTheCityLetsTheWindowsThereGoFirst) {
  player.GoTo("KingdomScene");
  // The command arrives while he is still on the map, so its window and the lesson both become due
  // on the way into the city.
  server.Control("command", Json::Object({{"as", Uid()}, {"command", "need_start_wounded_task"}}));
  // A second is enough for both to show up, and only the window may. The balloon has to wait until
  // the windows are closed.
  player.GoTo("CityScene").Wait(1s).Sees("WoundedCompensationUIMediator").SeesNo("p_talk");
  player.CloseWindows();
  TakesLesson("resistance_donation");
}

TEST_F(LessonStory, OneThatFollowsAnAnswerTakesNoFingerAway) {
  // Replaces the empty row from SetUp. With these two known, neither can start by itself and be
  // mistaken for the lesson that follows the research.
  const Json known = Json::Object({{"dugout", 1}, {"resistance_donation", 1}});
  player.Put("user_info_ext", Json::Object({{"uid", 5001}, {"feature_tutorial", known}}));
  player.TapBuilding("university").Tap("city_building_research").Tap("p_btn_recommend");
  // The finger is called up while the answer to Research:Start is still out, so the lesson falls
  // due with a finger already on the screen.
  player.Hurry("Research:Start").Tap("p_btn_research").CloseWindows().Tap("p_btn_trial").Wait(1s).Calm();
  // The finger must outlast the answer by a second and still lead to the expedition building,
  // which is then tapped as it asks.
  player.Wait(1s).Sees("p_finger_icon").Tap("citybuilding_expedition").Arrive();
  EXPECT_FALSE(ModuleRefer::NewbieModule().IsRunning());
}

/// All kinds of work teach the same. The second began while a finger kept the first one's lesson waiting.
TEST_F(LessonStory, OneAboutSpeedUpsIsEnough) {
  player.TapBuilding("university").Tap("city_building_research").Tap("p_btn_recommend").Tap("p_btn_research");
  // Research is under way by now and its lesson is due, but the finger that this command puts up
  // keeps it waiting while the training begins.
  ModuleRefer::GuideModule().Execute("goto_train");
  player.Tap("city_building_training").Tap("p_btn_train").CloseWindows();
  // The training's lesson is the one given, although the research began earlier.
  TakesLesson("train_speed_up");
  // A research lesson that was still queued would begin in this pause. None may, since both teach
  // the use of speed-ups.
  player.Wait(2s);
  EXPECT_FALSE(ModuleRefer::NewbieModule().IsRunning());
}

/// GO was tapped before the answer came.
TEST_F(LessonStory, TheFirstLetterTakesNoFingerAway) {
  const Json known = Json::Object({{"dugout", 1}, {"resistance_donation", 1}});
  player.Put("user_info_ext", Json::Object({{"uid", 5001}, {"feature_tutorial", known}}));
  // Requests that match ChapterQuest:Collect are answered with success, so the quest claimed below
  // need not be finished first.
  server.Faults(R"([{"kind": "answer", "match": "ChapterQuest:Collect", "ok": 1, "code": 0, "msg": ""}])");
  player.Tap("p_btn_trial").Sees("p_finger_icon");
  const int32_t quest = ConfigRefer::ChapterQuestMainConfig().s2i("chapter_quest_1_25");
  // The claim is sent through the module and not by a tap, since the finger is on the screen and a
  // tap elsewhere could disturb it.
  ModuleRefer::ChapterQuestModule().RequestQuestReward(quest, {});
  // By now the answer is in and the mail lesson is due, but the finger must still be there and no
  // lesson may run.
  player.Wait(1s).Sees("p_finger_icon");
  EXPECT_FALSE(ModuleRefer::NewbieModule().IsRunning());
  // He follows the finger out of the city and comes back. Only then is he free, and the letter's
  // lesson begins.
  player.Tap("citybuilding_expedition").Arrive().GoTo("CityScene");
  TakesLesson("mail");
}

/// Another one may still have something to say, such as the first of all during the first fight.
TEST_F(LessonStory, TheFirstLetterWaitsForAnotherLesson) {
  server.Faults(R"([{"kind": "answer", "match": "ChapterQuest:Collect", "ok": 1, "code": 0, "msg": ""}])");
  EXPECT_TRUE(ModuleRefer::NewbieModule().Begin("dugout"));
  player.Open("ChapterQuestUIMediator");
  const int32_t quest = ConfigRefer::ChapterQuestMainConfig().s2i("chapter_quest_1_25");
  ModuleRefer::ChapterQuestModule().RequestQuestReward(quest, {});
  // Lets the answer come while dugout is still running, so that the mail lesson has to queue
  // behind it.
  player.Wait(1s);
  TakesLesson("dugout");
  TakesLesson("mail");
}

TEST_F(LessonStory, WhoeverLeavesTheCityInTheMiddleIsFree) {
  EXPECT_TRUE(ModuleRefer::NewbieModule().Begin("dugout"));
  // The balloon has come along to the map and can still be tapped. One second later the map's own
  // buttons must work, so nothing of the lesson may lie over them.
  player.GoTo("KingdomScene").Tap("p_talk").Wait(1s).Tap("p_btn_quick_search").Sees("QuickSearchUIMediator");
  // The lesson has to end by itself, for nothing here cancels it.
  player.Until("it is over", [] { return !ModuleRefer::NewbieModule().IsRunning(); });
}

TEST_F(LessonStory, OneThatMissesItsTargetBlocksNobodyAndIsOver) {
  const NewbieModule& lessons = ModuleRefer::NewbieModule();
  EXPECT_TRUE(ModuleRefer::NewbieModule().Begin("arsenal"));  // without the forge's menu
  // He goes to the barracks instead, and its buttons must react although the lesson is still
  // looking for its target.
  player.Tap("p_talk").TapBuilding("barracks").Tap("city_building_training").Sees("TrainingUIMediator");
  // Giving up counts as finished too, so the lesson isn't left open. TakesLesson would not do
  // here, since it also wants the last node saved.
  player.Until(
      "it is over", [&] { return !lessons.IsRunning() && lessons.CheckFinished("arsenal"); }, 5s);
}

TEST_F(LessonStory, WhoeverIsQuickerThanTheHandSeesNoneThroughHisWindow) {
  EXPECT_TRUE(ModuleRefer::NewbieModule().Begin("mail"));
  // The mail button is tapped directly after the balloon, before the hand has come to point at it.
  player.Tap("p_talk").Tap("p_btn_mail").Sees("MailMainUIMediator");
  for (int checks = 0; ModuleRefer::NewbieModule().IsRunning(); ++checks) {
    // Bounds the loop. With 0.1 s after each look, a lesson that never ends fails after about ten
    // seconds instead of hanging the test.
    ASSERT_LT(checks, 100);
    player.SeesNo("p_tutorial_click").Wait(0.1s);
  }
}

/// The forge opens at the seventh level.
TEST_F(LessonStory, NoneIsGivenBeforeItsButtonIsThere) {
  // The row to change is keyed by slot, so the slot of the highest stronghold is looked up first.
  const int32_t stronghold = DBRefer::CityTileDatabase().GetMaxLevelCell(CityConstant::STRONGHOLD)->i_slot;
  // Level 6 is the last one at which the forge is still closed. Tapping it must then start
  // nothing.
  player.Put("city_tile", Json::Object({{"uid", 5001}, {"i_slot", stronghold}, {"level", 6}}));
  player.TapBuilding("forge");
  EXPECT_FALSE(ModuleRefer::NewbieModule().IsRunning());
}

TEST_F(LessonStory, AtAFullBuildersQueue) {
  // Takes the free early queue away, so that a single upgrade is enough to occupy the builders.
  player.Put("user_status", Json::Object({{"uid", 5001}, {"early_free_build_queue", 0}}));
  ModuleRefer::CityModule().FirstUsingExtraBuildingQueue = true;
  player.TapBuilding("barracks").Tap("city_building_upgrade").Tap("p_btn_build");
  TakesLesson("build_speed_up");
  // The barracks still keep the builder busy, so this second upgrade opens the window for an extra
  // builder instead of starting.
  player.TapBuilding("embassy")
      .Tap("city_building_upgrade")
      .Tap("p_btn_build")
      .Sees("ExtraBuilderUIMediator");
  TakesLesson("second_queue");
  // Following the hand must really have unlocked the queue, not just shown where that is done.
  EXPECT_TRUE(ModuleRefer::JobModule().IsPaidBuildQueueUnlock());
}

TEST_F(LessonStory, WithAHealedBeastAndAMap) {
  player.TapBuilding("dinosaur_hospital").Tap("city_building_beast_healing").Tap("p_btn_select[Stegosaurus]");
  // The clock is moved on 50 minutes so that the healing is over, and the short wait lets the city
  // show its bubble.
  player.Tap("[id_uppercase_confirm]").Wait(1s).CloseWindows().Skip(50min).Wait(2s);
  const int32_t hospital = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::DINOSAUR_HOSPITAL);
  const int32_t slot = DBRefer::CityTileDatabase().GetByBuildingType(hospital)->i_slot;
  // The bubble is reached through the tile in the hospital's slot. What gets tapped is the parent
  // of the bubble view, not the view itself.
  player.Tap(SceneRefer::CityScene()
                 ->CityTilesDict.at(slot)
                 ->GetView()
                 ->GetBubbleView()
                 ->Transform()
                 ->Parent()
                 ->Object());
  TakesLesson("collect_beast");

  // Writes the find into the player's intelligence row, so that the second half doesn't depend on
  // what the station would come up with.
  player.Put(
      "intelligence",
      Json::Object(
          {{"uid", 5001}, {"i_intelligence", ConfigRefer::IntelligenceRefreshConfig().s2i("parcel_grove")}}));
  player.Skip(1min).Wait(3s);
  CityIntelligence& station = *SceneRefer::CityScene()->CityIntelligence;
  // The station's click handler is called directly with its own object, so no tap has to hit the
  // bubble on the screen.
  station.OnClickBubble(station.Object());
  player.Tap("p_btn_collect");
  TakesLesson("treasury");
}

TEST_F(LessonStory, OnTheWayHome) {
  player.Tap("citybuilding_expedition").Arrive();
  // This lesson belongs outside the city, so he goes to the expedition first. The next one is
  // begun only after he has reached the map.
  Begin("city_pve_out");
  player.Arrive().GoTo("KingdomScene");
  Begin("back_city");
}

/// He may have more to do on the map.
TEST_F(LessonStory, TheWayHomeIsOfferedOnceTheFightIsOver) {
  const Coordinate home = ModuleRefer::PlayerModule().City()->Location();
  Coordinate lair = home;
  player.GoTo("KingdomScene");
  // Captures lair by reference, so each call looks at the place that the loop has just moved to. A
  // place without a tile counts as taken, and so does one of a type other than None.
  const auto isTaken = [&] {
    const MapTile* tile = SceneRefer::KingdomScene()->GridMap()->GetReferenceAt(lair);
    return !tile || tile->Type() != TileType::None;
  };
  // The search starts four tiles beside the city and goes on in the same row. With the city at X
  // 100 it tries 104 first, then 105, and so on until a place is free.
  for (lair.X += 4; isTaken();) {
    ++lair.X;
  }
  player.Put("kingdom_map", Json::Object({{"kid", 1},
                                          {"map_x", lair.X},
                                          {"map_y", lair.Y},
                                          {"resource_type", static_cast<int>(TileType::Monster)},
                                          {"resource_id", ConfigRefer::MonsterConfig().s2i("monster_1")},
                                          {"size_x", 1},
                                          {"size_y", 1}}));
  player.TapTile(lair.X, lair.Y).Tap("p_btn_attack").Tap("p_btn_equalize_1").Tap("p_btn_march_1");
  // Looks the march up anew at each call, so the state is the current one. There may be none yet,
  // so the result is checked before it is used.
  const auto march = [] {
    return DBRefer::MarchDatabase().First([](const auto& row) { return row.uid == Uid(); });
  };
  player.Until(
      "they are on their way home",
      [&] { return march() && march()->state == MarchDatabaseCell::EnumState::goHome; }, 120s);
  EXPECT_FALSE(ModuleRefer::NewbieModule().IsRunning());
  player.Wait(5s);
  EXPECT_FALSE(ModuleRefer::NewbieModule().IsRunning()) << "they still fight";
  // Turns the first chapter quest into a hunt for three, of which the given number are slain. This
  // decides whether he still has something to do on the map.
  const auto askForHunt = [](int64_t slain) {
    const auto quest = DBRefer::UserQuestDatabase().GetChapterQuests().front();
    return Json::Object({{"uid", Uid()},
                         {"i_quest", quest->i_quest},
                         {"type", "hunting"},
                         {"show_complete_num", slain},
                         {"show_need_total_num", 3}});
  };
  const auto isShown = [] { return ModuleRefer::GuideModule().IsGuiding(); };
  // At 2 of 3 the balloon comes and can be tapped away, but no finger may follow within two
  // seconds.
  player.Put("user_quest", askForHunt(2)).Tap("p_talk").Wait(2s);
  EXPECT_FALSE(isShown()) << "there is more to hunt";
  // At 3 of 3 nothing is left to hunt, and the finger appears without a further tap.
  player.Put("user_quest", askForHunt(3)).Until("the way home is shown", isShown).Sees("p_finger_icon");
  // The finger only offers the way. The map's other buttons must still work.
  player.Tap("p_btn_quick_search").Sees("QuickSearchUIMediator");
}

}  // namespace
