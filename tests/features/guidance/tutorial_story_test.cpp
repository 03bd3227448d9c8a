// The first minutes of a new player: he taps only where the hand points, and what he has done stays done.
#include "data/db/city_tile.h"
#include "data/db/march.h"
#include "features/guidance/follow_the_hand.h"
#include "features/guidance/new_player.h"
#include "game/base/activity_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"

namespace {

using namespace std::chrono_literals;
using TutorialStory = NewPlayerStory;

TEST_F(TutorialStory, TheHandLeadsFromAnEmptyPlotToTheFirstMarchAndTheFirstChapter) {
  constexpr engine::Vector2 LeftSpeaker(300, 350), RightSpeaker(980, 350);
  // Two taps on the left and one on the right must lead to the fourth text. The pauses leave each
  // text time to be written out before the next tap.
  player.Sees("p_talk_text").Wait(5s).TapAt(LeftSpeaker).Wait(5s).TapAt(LeftSpeaker).Wait(5s);
  player.TapAt(RightSpeaker).Sees("p_talk_text", "game_intro_dialog_4").Tap("p_btn_skip");
  // The hand is followed only until this node is saved. The condition compares with the last saved
  // node, so the test can look around at a known point of the tutorial.
  FollowTheHand(player, [] { return LastNode() == "default_train_start"; });
  player.SeesNo("TrainingUIMediator");  // it would cover the barracks, to which the hand points next
  EXPECT_FALSE(ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_GOLD_EVENT))
      << "the device's recording knows nothing of the world's events";
  FollowTheHand(player, [] { return LastNode() == "default_6_5"; });
  // He leaves the hand's path and joins an alliance. The default sequence must still be the
  // current one afterwards.
  player.Tap("p_btn_alliance")
      .Tap("AllianceGuideUIMediator/p_btn_join")
      .Tap("p_alliance_slot")
      .Tap("p_btn_join");
  player.Sees("AllianceUIMediator").CloseWindows();
  EXPECT_EQ(Tutorial().CurrentSequence(), NewbieModule::SequenceDefault) << "he only looks around meanwhile";
  // The mini map stays open while the fight ends, so the tutorial has to go on correctly after a
  // window was in its way.
  player.Tap("p_btn_mini_map");
  player.Until(
      "the fight is over", [] { return !NewbieModule::IsFightAhead(); }, 60s);
  player.Wait(1s).Tap("KingdomMiniMapMediator/p_comp_btn_close");
  FollowTheHand(player, [] { return UIManager::Instance().IsOpened("HudCloudScreen"); });
  // Looks shortly after the clouds have come up, when a farewell that starts too early would
  // already show.
  player.Wait(100ms);
  EXPECT_FALSE(engine::FindActive("p_talk_ex")) << "nobody says farewell before the city is there";
  FollowTheHand(player);
  player.Arrive();
  // The server's city must have what he built before it knew him, so the level has to survive the
  // change.
  EXPECT_EQ(ModuleRefer::PlayerModule().StrongholdLevel(), 2);
  EXPECT_TRUE(DBRefer::MarchDatabase().First([](const auto& march) {
    return march.uid == ModuleRefer::PlayerModule().Uid();
  })) << "the first march";
  // Until the server knows him his uid is 0, so tiles that still carry it would be left over from
  // the device's own city.
  EXPECT_TRUE(DBRefer::CityTileDatabase().All([](const auto& tile) { return tile.uid == 0; }).empty())
      << "what the device had made up is gone";

  // The guide may need several taps before it opens the chapter, and their number isn't fixed
  // here.
  while (player.Count("ChapterQuestUIMediator") == 0) {
    player.Tap("p_btn_response");
  }
  // Moves the clock on while the hand is already showing, so that the march reaches its monster in
  // the meantime.
  player.Tap("p_talk").Sees("p_tutorial_click").Skip(1min);
  player.Sees("ChapterQuestUIMediator/p_btn_claim#2");  // the monster is slain, and the ways move down
  FollowTheHand(player);
  player.Tap("PlayerLevelupUIMediator/[id_uppercase_confirm]");  // it would cover what the guide points at
  player.Until("the guide opens the building's menu",
               [] { return UIManager::Instance().IsOpened("CityTouchCircleUIMediator"); });
}

TEST_F(TutorialStory, NothingIsFinishedOnceMoreAfterTheFirstBattle) {
  player.Tap("p_btn_skip");
  FollowTheHand(player, [] { return LastNode() == "default_train_start"; });
  bool isFinishedAgain = false;
  // The stop condition also keeps watch. The effect may be visible only briefly, so once seen it
  // stays noted until the battle's result appears.
  FollowTheHand(player, [&] {
    isFinishedAgain = isFinishedAgain || player.Count("vfx_scene_build_leveup") > 0;
    return player.Count("PveCityBattleResultUIMediator") > 0;
  });
  EXPECT_FALSE(isFinishedAgain);
}

TEST_F(TutorialStory, WhomAQuestLeadsHomeAfterTheFirstFightIsShownNoOtherWay) {
  player.Tap("p_btn_skip");
  // From this node on the first fight is running, and he turns to his quests instead of watching
  // it.
  FollowTheHand(player, [] { return LastNode() == "default_6_5"; });
  player.Tap("p_btn_quest_chapter");
  while (player.Count("ChapterQuestUIMediator") == 0) {
    player.Tap("p_btn_response");
  }
  // The quest's button is tapped only after the fight, when the tutorial would also want to show
  // him the way home.
  player.Until(
      "the fight is over", [] { return !NewbieModule::IsFightAhead(); }, 60s);
  // The quest has already brought him home, so no balloon may offer it again. The usual guide
  // button must be back.
  player.Wait(1s).Tap("ChapterQuestUIMediator/p_btn_go_to").Arrive().SeesNo("p_talk").Sees("p_btn_response");
}

TEST_F(TutorialStory, WhoeverQuitsGoesOnInTheSameCity) {
  player.Tap("p_btn_skip");
  FollowTheHand(player, [] { return LastNode() == "default_castle_build"; });
  Utils::RestartGame();
  // The old run must have ended first. Otherwise the hand would be followed in the game that is
  // about to go.
  player.Until("the game starts again", [] { return !Tutorial().IsRunning(); });
  FollowTheHand(player, [] { return LastNode() == "default_4_1"; });
  // The upgrade was made before the restart and without a server, so the device itself must have
  // kept it.
  EXPECT_EQ(ModuleRefer::PlayerModule().StrongholdLevel(), 2);
  EXPECT_EQ(ModuleRefer::PlayerModule().Uid(), 0) << "the server still doesn't know him";
}

TEST_F(TutorialStory, ALostConnectionStopsNothing) {
  player.Tap("p_btn_skip");
  FollowTheHand(player, [] { return LastNode() == "default_battle"; });
  // The connection can't be dropped before it exists, and the Uid() below is read only once it is
  // there.
  player.Until("the server knows him", &IsConnected, std::chrono::seconds(60));
  const Json drop = Json::Object({{"action", "drop"}, {"uid", Uid()}});
  server.Ask("/control/gate", drop.Write());
  // Without this the rest could run before the loss had any effect, and the test would prove
  // nothing.
  player.Until("the loss is noticed", [] { return !IsConnected(); });
  // The hand is followed to the end from a lost connection. The test does nothing to bring it
  // back, so the game has to do that itself.
  FollowTheHand(player);
  player.Arrive();
  EXPECT_TRUE(DBRefer::MarchDatabase().First([](const auto& march) {
    return march.uid == ModuleRefer::PlayerModule().Uid();
  })) << "the last thing that the hand shows";
  EXPECT_TRUE(IsConnected());
}

}  // namespace
