// The lottery from the first reward in the pool to the second pool.
#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Plays the lottery by taps on its windows, while rows in the database and faults on the server
// are set from the side. Tests that draw go through FillPool, confirm the pool and then open slots
// one at a time, with tokens put in place before the draws that cost them. What the player sees is
// read from the widgets, but draws are also counted in the server's own row.
class LotteryStory : public Story {
 protected:
  void FillPool() {
    player.Tap("p_btn_diy_lottery");
    // The places count from 1 again in each tier, so 2 + 3 + 4 picks make the nine prizes behind
    // slots 1 to 9.
    for (const int choices : {2, 3, 4}) {  // each full tier leads to the next one
      for (int place = 1; place <= choices; ++place) {
        player.Tap("p_item_table_right/p_btn_item#" + std::to_string(place));
      }
      // The tiers share their widget names, so without the pause a tap meant for the next tier
      // could land on the one just filled.
      player.Wait(1s);
    }
  }
  void HaveTokens(int64_t count) { Own("item_lottery_token", count); }
};

TEST_F(LotteryStory, NinePrizesAreDrawnAndTheNextPoolBeginsWithThem) {
  player.Tap("p_btn_diy_lottery")
      .Tap("p_btn_confirm")
      .Sees("[toast_lucky_draw_rewards_not_complete]")
      .CloseWindows();
  FillPool();
  player.Tap("DiyLotteryCreateUIMediator/p_btn_confirm").Tap("MessageBoxOneMediator/[CONFIRM]");
  player.Sees("DiyLotteryRaffleUIMediator/p_value_item", "FREE");
  HaveTokens(1);
  player.Tap("item_slot_base#1").Wait(2s).Tap("item_slot_base#2").Wait(2s);
  HaveTokens(0);
  player.Put(
      "user_info_ext",
      Json::Object({{"uid", Uid()}, {"daily_point", Json::Object({{"date", "2030-01-07"}, {"point", 60}})}}));
  // Without tokens a tap on a covered slot opens the window for getting more instead of drawing,
  // so slot 3 stays covered and is tapped again below.
  player.Tap("item_slot_base#3").Tap("p_btn_daily_claim").Sees("p_text_go_to", "COLLECTED").Wait(4s);
  player.Tap("DiyLotteryGetMoreUIMediator/p_comp_btn_close")
      .Sees("DiyLotteryRaffleUIMediator/p_value_currency", "5");
  player.Tap("p_btn_record").Sees("DiyLotteryRecordHistoryUIMediator/p_value_step", "2");
  player.Tap("DiyLotteryRecordHistoryUIMediator/p_comp_btn_close");
  HaveTokens(100);
  for (int slot = 3; slot <= 9; ++slot) {
    player.Tap("item_slot_base#" + std::to_string(slot)).Wait(2s);
  }
  // Nothing has been chosen in the new pool yet, so a full first tier of 2/2 can only come from
  // the old prizes.
  player.Tap("MessageBoxOneMediator/[PLAY AGAIN]")
      .Sees("DiyLotteryCreateUIMediator/p_text_choose_hint", "2/2");
}

TEST_F(LotteryStory, ADrawCountsOnceThoughItsAnswerIsLostOrTheGameRestarts) {
  FillPool();
  player.Tap("DiyLotteryCreateUIMediator/p_btn_confirm").Tap("MessageBoxOneMediator/[CONFIRM]");
  player.Tap("item_slot_base#1").Wait(2s);  // the free one
  HaveTokens(50);
  const auto draws = [this] { return server.Rows("lottery")[0]["open_list"].Size(); };
  // Hands back a predicate for Until. It captures by copy, since the parameter is gone by the time
  // the predicate runs.
  const auto areCovered = [this](int slots) {
    return [=, this] { return player.Count("p_item_undrawwed") == slots; };
  };

  // Only one request is cut, so a repeated one gets through. The free draw and this one must make
  // 2, not 3.
  server.Faults(R"([{"kind": "cut", "match": "DiyLottery:Open", "times": 1}])");
  player.Tap("item_slot_base#2").Until("the slot is open", areCovered(7)).Wait(2s);
  EXPECT_EQ(draws(), 2);

  player.Hurry("DiyLottery:Open").Tap("item_slot_base#4").Back().SeesNo("DiyLotteryRaffleUIMediator").Calm();
  player.Tap("p_btn_diy_lottery").Until("the slot has stayed open", areCovered(6)).Wait(2s);

  // Without "times" this fault lasts until the empty list replaces it after the restart.
  server.Faults(R"([{"kind": "cut", "match": "DiyLottery:Open"}])");
  player.Frames().SetImpatient(true);
  player.Tap("item_slot_base#3");
  Utils::RestartGame();
  server.Faults("[]");
  player.Frames().SetImpatient(false);
  ASSERT_TRUE(LeavesAndArrives());
  EXPECT_EQ(draws(), 4);
  player.CloseWindows().Hurry("DiyLottery:GetInfo").Tap("p_btn_diy_lottery");
  player.Until("four slots are open", areCovered(5)).Tap("item_slot_base#5");
  player.Until("the slot is open", areCovered(4)).Calm().Wait(1s);
  // Until is content with a single moment. This second look, a second later, catches a late answer
  // that covers slot 5 again.
  EXPECT_TRUE(areCovered(4)()) << "a state that was asked for before the draw doesn't count";
}

TEST_F(LotteryStory, TodaysPointsBringCurrencyAtOnceAndNoneTomorrow) {
  ModuleRefer::DiyLotteryModule().OpenDiyLotteryGetMoreUI();
  player.SeesNo("p_btn_daily_claim");
  player.Put(
      "user_info_ext",
      Json::Object({{"uid", Uid()}, {"daily_point", Json::Object({{"date", "2030-01-07"}, {"point", 60}})}}));
  player.Sees("p_btn_daily_claim").Skip(18h).SeesNo("p_btn_daily_claim");
  player.Sees("p_text_daily_rewards", "0/50");
}

TEST_F(LotteryStory, APauseClosesItsWindows) {
  player.Tap("p_btn_diy_lottery").Sees("DiyLotteryCreateUIMediator");
  player.Put("lottery_clock", Json::Object({{"id", 1}, {"next_change", 1}, {"is_paused", true}}));
  player.Wait(2s).Tap("MessageBoxOneMediator/[CONFIRM]").SeesNo("DiyLotteryCreateUIMediator");
  player.SeesNo("p_btn_diy_lottery");
}

TEST_F(LotteryStory, PackagesPromiseItsCurrencyOnlyWhileItRuns) {
  player.Tap("p_btn_package").Sees("IAPRecommendUIMediator/[Lucky token]");
  // The two skips end on either side of a change: after 161 hours the token is gone, and one hour
  // more brings it back.
  player.Skip(7 * 24h - 7h).Wait(2s).SeesNo("IAPRecommendUIMediator/[Lucky token]");
  player.Skip(1h).Sees("IAPRecommendUIMediator/[Lucky token]");
}
