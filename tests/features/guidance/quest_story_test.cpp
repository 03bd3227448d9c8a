// Finished quests are claimed as quickly as somebody taps.
#include <gmock/gmock.h>

#include "data/config/limit_time_mission.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "engine/ui/event_system.h"
#include "engine/ui/quick_taps.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/driver/reach.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "support/story.h"

namespace {

using QuestStory = Story;

// Looks only at the chapter quests in the client's own database, so it shows what the game itself
// believes to be claimed.
int64_t CountClaimed() {
  return std::ranges::count_if(DBRefer::UserQuestDatabase().GetChapterQuests(),
                               [](const auto& quest) { return quest->Claimed(); });
}

TEST_F(QuestStory, TheSecondIsClaimedWithoutAWaitForTheFirst) {
  // Without waiting for answers, #1 is tapped twice and #2 once. Three taps must make two claims,
  // so the repeated one neither counts nor gets in the way.
  player.Open("ChapterQuestUIMediator")
      .Hurry()
      .Tap("p_btn_claim#1")
      .Tap("p_btn_claim#1")
      .Tap("p_btn_claim#2")
      .Calm();
  EXPECT_EQ(CountClaimed(), 2);
  const auto gains = engine::FindActive("HudItemCollectionMediator");
  ASSERT_TRUE(gains);
  // Goes through everything under the point, not just the topmost object, so no part of the gains
  // window may be there to catch a tap.
  for (const auto& hit : engine::EventSystem::RaycastAll({640, 400})) {
    EXPECT_FALSE(hit.object->Place().IsChildOf(gains->Place())) << "what flies in takes no taps";
  }
}

/// The list moves up while the second claim is under way.
TEST_F(QuestStory, AClaimUnderWayLocksNoOtherQuest) {
  player.Open("ChapterQuestUIMediator").Sees("p_btn_claim#2");
  const auto quests = DBRefer::UserQuestDatabase().GetChapterQuests();
  // Finished but not yet claimed: 3 of 3 qualifies, 2 of 3 doesn't.
  const auto isDone = [](const auto& quest) {
    return !quest->Claimed() && quest->show_complete_num >= quest->show_need_total_num;
  };
  const auto first = std::ranges::find_if(quests, isDone);
  // Must stop the test here, because the iterator is dereferenced below.
  ASSERT_NE(first, quests.end());
  // The claim of the second is sent, and its answer stays out until Calm.
  player.Hurry("ChapterQuest:").Tap("p_btn_claim#2").Wait(std::chrono::seconds(1));
  // The first quest is marked as claimed by a change of its row instead of a tap, so the list
  // moves while the other claim is still open.
  player.Put("user_quest", Json::Object({{"uid", Uid()}, {"i_quest", (*first)->i_quest}, {"status", 2}}));
  // The button of a quest that isn't being claimed must work at once. That the window closes shows
  // that the tap was taken.
  player.Wait(std::chrono::seconds(1)).Tap("p_btn_go_to#1").SeesNo("ChapterQuestUIMediator").Calm();
}

TEST_F(QuestStory, AQuickTapIsMeantForTheOneThatHasMovedUp) {
  constexpr int64_t Left = 2;
  const auto quests = DBRefer::UserQuestDatabase().GetChapterQuests();
  int64_t finished = std::ranges::count_if(quests, [](const auto& quest) { return quest->status == 1; });
  for (const auto& quest : quests) {
    // Sets finished quests back until two are left. With five finished, the first three lose their
    // progress and the last two stay.
    if (quest->status == 1 && finished > Left) {
      player.Put("user_quest",
                 Json::Object(
                     {{"uid", Uid()}, {"i_quest", quest->i_quest}, {"status", 0}, {"show_complete_num", 0}}));
      --finished;
    }
  }
  player.Open("ChapterQuestUIMediator").Sees("p_btn_claim#2").SeesNo("p_btn_claim#3");
  // The place is noted while the first quest's button is there. After the claim the second quest's
  // button moves up to the same place.
  const engine::Vector2 place = Reach::ForTap(*engine::FindActive("p_btn_claim")).point;
  player.Tap("p_btn_claim#1");
  // The same kind of button is there again, so a quick second tap still does what he means.
  EXPECT_FALSE(engine::QuickTaps::WouldStray(place));
  // TapAt counts y from the opposite edge of the 720 high screen, so a y of 300 becomes 420.
  player.TapAt({place.x, 720 - place.y});
  EXPECT_EQ(CountClaimed(), 2);
  EXPECT_TRUE(engine::QuickTaps::WouldStray(place)) << "GO is something else";
}

TEST_F(QuestStory, AChaptersLastWordsWaitForWhoHasGoneOn) {
  // All quests of the chapter become claimed and its group row gets status 1, so that the chapter
  // itself can be claimed.
  for (const auto& quest : DBRefer::UserQuestDatabase().GetChapterQuests()) {
    player.Put("user_quest", Json::Object({{"uid", Uid()}, {"i_quest", quest->i_quest}, {"status", 2}}));
  }
  player.Put("chapter_quest_group", Json::Object({{"uid", Uid()}, {"status", 1}}));
  player.Open("ChapterQuestUIMediator").Hurry("ChapterQuest:").Tap("p_btn_claim_chapter");
  // He closes the quests and opens his bag before the answer is in. Calm then lets it arrive, and
  // the chapter's words must not open over the bag.
  player.Back().Tap("[Bag]").Sees("InventoryMediator").Calm().Wait(std::chrono::seconds(1));
  EXPECT_EQ(player.Count("ChapterQuestGuideUIMediator"), 0);
  player.Back().Sees("ChapterQuestGuideUIMediator");
  EXPECT_EQ(player.Count("HudItemCollectionMediator"), 0) << "he reads first what he has gained";
}

TEST_F(QuestStory, OnlyWindowsThatThePlayerOpensSendHisGainsAway) {
  // Opens the gains, then after the pause another window, and returns how many gains windows are
  // left one second later.
  const auto openWithGains = [this](std::chrono::milliseconds pause) {
    UIManager::Instance().Open("HudItemCollectionMediator",
                               AsParameter(HudItemCollectionParameter{.allResources = {{1, 1}}}));
    player.Wait(pause);
    UIManager::Instance().Open("VipUIMediator");
    player.Wait(std::chrono::seconds(1));
    return player.Count("HudItemCollectionMediator");
  };
  // Without a pause the two count as one event, so the gains stay.
  EXPECT_EQ(openWithGains(std::chrono::milliseconds(0)), 1) << "it came with them";
  // Gives the first gains time to go, so that they aren't counted in the second round.
  player.CloseWindows().Wait(std::chrono::seconds(2));
  // After 400 ms the new window counts as opened by the player, and the gains make way for it.
  EXPECT_EQ(openWithGains(std::chrono::milliseconds(400)), 0);
}

TEST_F(QuestStory, NoHandComesBetweenThePlayersGainsAndTheWindowThatWaitsForThem) {
  player.Sees("GuideUIMediator").Open("VipUIMediator").SeesNo("GuideUIMediator");
  UIManager::Instance().Open("HudItemCollectionMediator",
                             AsParameter(HudItemCollectionParameter{.allResources = {{1, 1}}}));
  // Closing the window would bring the hand back, but the gains are still shown two seconds later
  // and keep it away.
  player.Close("VipUIMediator").Wait(std::chrono::seconds(2));
  EXPECT_EQ(player.Count("GuideUIMediator"), 0);
  player.Sees("GuideUIMediator");
}

TEST_F(QuestStory, TheResistanceThanksThePlayerOnceHeIsFree) {
  // Any valid pair of ids will do, so the first row of each table is taken.
  const Json done =
      Json::Object({{"i_timer_quest", ConfigRefer::LimitTimeMissionMainConfig().Rows()[0]->InternalId},
                    {"i_reward_id", ConfigRefer::LimitTimeMissionGradeRewardConfig().Rows()[0]->InternalId}});
  // The open bag makes him busy when the message comes, so the thanks must wait until he goes
  // back.
  player.Tap("[Bag]").Sees("InventoryMediator");
  server.Control("command",
                 Json::Object({{"as", Uid()}, {"command", "timer_quest_complete"}, {"payload", done}}));
  player.Wait(std::chrono::seconds(1));
  EXPECT_EQ(player.Count("TimerQuestUIMediator"), 0);
  player.Back().Sees("TimerQuestUIMediator/[id_uppercase_task_complete]");

  const auto isConnected = [] { return ServiceManager::Instance().IsLyrReady(); };
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  // Only after the loss has been seen does a ready connection mean a new one. The thanks must
  // still be there after it.
  player.Until("the loss is noticed", [=] { return !isConnected(); }).Until("it is back", isConnected);
  player.Wait(std::chrono::seconds(1)).Sees("TimerQuestUIMediator/[id_uppercase_task_complete]");
}

TEST_F(QuestStory, TheResistanceDoesNotAskForGoodsThatItHasGot) {
  const auto open = [this] {
    ModuleRefer::TimerQuestModule().TryOpenTimerQuestUIMediator({});
    player.Tap("p_btn_submit").Sees("TimerQuestSubmitUIMediator");
  };
  // The clock is moved on before the quest's window is opened for the first time.
  player.Skip(std::chrono::minutes(21));
  open();
  // He confirms and leaves without waiting for the answer to TimerQuest:Complete.
  player.Hurry("TimerQuest:Complete").Tap("p_btn_confirm").SeesNo("TimerQuestSubmitUIMediator").Back();
  // The goods are on their way but not yet acknowledged, so the window for handing them in can
  // still be opened again.
  open();
  // Once the answer is in, that window must close by itself and show the task as complete, instead
  // of offering the goods a second time.
  player.Calm().SeesNo("TimerQuestSubmitUIMediator").Sees("[id_uppercase_task_complete]");
}

}  // namespace
