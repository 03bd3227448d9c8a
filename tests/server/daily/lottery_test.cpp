// The lottery's pool, its draws and its currency.
#include "server/db/lottery.h"
#include "server/db/lottery_clock.h"
#include "server/db/mail.h"
#include "server/features/shop/orders.h"
#include "server/op/diy_lottery.h"
#include "server/op/mail.h"
#include "server/op/player.h"
#include "server/rules/tables.h"
#include "server/rules/weeks.h"
#include "server/table/diy_lottery_main.h"
#include "server/table/mail.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// The lucky draw is played through a whole weekly event: a pool is confirmed, its slots are
// opened, and tokens come from payments. Pool builds a valid or invalid choice from the table rows
// of the current group. Confirm has to come before Open, and a new pool is accepted once the old
// one is fully drawn. Orders are created and delivered separately, so that the time of ordering
// and the time of payment can lie on different sides of an event's end.
class LotteryTest : public SeasonedServerTest {
 protected:
  // This lands one hour after the start of the next week, wherever the clock stood before.
  // Skipping Week - 2 * Hour from here therefore reaches the last hour of the week, when the draw
  // is closed.
  LotteryTest() { Skip(StartOfPeriod(Now(), Week) + Week + Hour - Now()); }  // an event has just begun

  /// So many rewards of each tier.
  std::vector<int64_t> Pool(int64_t first, int64_t second, int64_t third) {
    // Rewards of other groups wouldn't fit the current event, so the group is asked for first.
    const int64_t group = Do(op::DiyLotteryGetInfo{})["i_group"].AsLong();
    const int64_t wanted[] = {first, second, third};
    std::vector<int64_t> pool;
    for (int64_t tier = 1; tier <= 3; ++tier) {
      int64_t left = wanted[tier - 1];
      for (const auto& prize : Rows<table::DiyLotteryMain>()) {
        // The counter comes last in the condition, so it falls for matching rows alone.
        if (prize.Group == group && prize.Rank == tier && left-- > 0) {
          pool.push_back(prize.InternalId);
        }
      }
    }
    return pool;
  }
};

TEST_F(LotteryTest, APoolNeedsNineRewardsWithinTheLimitsOfTheirTiers) {
  // 2 + 3 + 3 is one short of nine. 3 + 2 + 4 does make nine, but exceeds the limit of the first
  // tier, since 2, 3 and 4 are accepted below.
  EXPECT_TRUE(IsRefused(op::DiyLotteryConfirm{Pool(2, 3, 3)}, refusal::BadArgument));
  EXPECT_TRUE(IsRefused(op::DiyLotteryConfirm{Pool(3, 2, 4)}, refusal::TooMany));
  EXPECT_TRUE(IsRefused(op::DiyLotteryOpen{1}, refusal::NotFound));
  Do(op::DiyLotteryConfirm{Pool(2, 3, 4)});
  EXPECT_TRUE(IsRefused(op::DiyLotteryConfirm{Pool(2, 3, 4)}, refusal::Busy));
}

TEST_F(LotteryTest, NineDrawsGiveTheWholePoolOnceAtRisingPrices) {
  const auto pool = Pool(2, 3, 4);
  Do(op::DiyLotteryConfirm{pool});
  TakeAll("item_lottery_token");
  Do(op::DiyLotteryOpen{5});  // the first one is free
  // The purse is emptied again in case the first draw brought tokens. The next refusal then surely
  // comes from the price.
  TakeAll("item_lottery_token");
  EXPECT_TRUE(IsRefused(op::DiyLotteryOpen{6}, refusal::LackOfItems));
  Give("item_lottery_token", 100);
  // With 100 tokens at hand, this refusal concerns the slot, which was opened before.
  EXPECT_TRUE(IsRefused(op::DiyLotteryOpen{5}, refusal::AlreadyDone));
  for (const int64_t slot : {1, 2, 3, 4, 6, 7, 8, 9}) {
    Do(op::DiyLotteryOpen{slot});
  }
  std::vector<int64_t> drawn;
  for (const auto& draw : Own<db::Lottery>().open_list) {
    drawn.push_back(draw.i_main);
  }
  // The order of the draws is random, but each chosen reward must appear exactly once.
  EXPECT_THAT(drawn, testing::UnorderedElementsAreArray(pool));
  Do(op::DiyLotteryConfirm{pool});
  EXPECT_TRUE(Own<db::Lottery>().open_list.empty());
}

TEST_F(LotteryTest, PaymentsBringCurrencyAtOnceAndMoreToClaimOnce) {
  EXPECT_TRUE(IsRefused(op::DiyLotteryFreeReward{"buy_diamond"}, refusal::NotReady));
  const int64_t before = Has("item_lottery_token");
  const Json order = Do(op::PlayerSubmitOrder{.id = "diamonds_2", .pay_type = pay_type::Diamonds});
  With([&](Call& call) { DeliverOrder(call, call.Get<db::GameOrder>(order["order_id"].AsText())); });
  const int64_t rebate = Has("item_lottery_token") - before;
  EXPECT_GT(rebate, 0);
  Do(op::DiyLotteryFreeReward{"buy_diamond"});
  // The payment has brought its tokens already. The claim adds a second portion on top, and it
  // can't be repeated without another payment.
  EXPECT_GT(Has("item_lottery_token"), before + rebate);
  EXPECT_TRUE(IsRefused(op::DiyLotteryFreeReward{"buy_diamond"}, refusal::NotReady));
}

TEST_F(LotteryTest, PaidCurrencyThatWasNotCollectedComesByLetter) {
  const Json order = Do(op::PlayerSubmitOrder{.id = "diamonds_2", .pay_type = pay_type::Diamonds});
  With([&](Call& call) { DeliverOrder(call, call.Get<db::GameOrder>(order["order_id"].AsText())); });
  const auto letters = [this] {
    std::vector<int64_t> ids;
    With([&](Call& call) {
      for (const auto* mail : call.All<db::Mail>(uid)) {
        if (mail->i_mail == IdOf<table::Mail>("lottery_tokens")) ids.push_back(mail->mail_id);
      }
    });
    return ids;
  };
  EXPECT_THAT(letters(), testing::IsEmpty());
  // The event is over now and the unclaimed portion arrives as a letter. Two more weeks must not
  // produce a second one.
  Skip(Week);
  EXPECT_THAT(letters(), testing::SizeIs(1));
  Skip(2 * Week);  // of absence
  ASSERT_THAT(letters(), testing::SizeIs(1));
  const int64_t tokens = Has("item_lottery_token");
  Do(op::MailGainAttachment{.mail_id = letters().front()});
  EXPECT_GT(Has("item_lottery_token"), tokens);
}

TEST_F(LotteryTest, WhatWasOrderedInTimeBringsCurrencyThoughItIsPaidLater) {
  const auto order = [this] {
    return Do(op::PlayerSubmitOrder{.id = "diamonds_2", .pay_type = pay_type::Diamonds})["order_id"].AsText();
  };
  const auto currencyOf = [this](const std::string& paid) {
    const int64_t before = Has("item_lottery_token");
    With([&](Call& call) { DeliverOrder(call, call.Get<db::GameOrder>(paid)); });
    return Has("item_lottery_token") - before;
  };
  EXPECT_FALSE(Do(op::PlayerGetIapPackages{})["diy_lottery"].IsNull());
  const auto pause = [this](bool isPaused) {
    With([&](Call& call) {
      auto& clock = call.Edit<db::LotteryClock>(1);
      clock.is_paused = isPaused;
      // With the next change due at once, the skipped second takes the clock past it.
      clock.next_change = call.Now();
    });
    Skip(1);
  };
  const std::string inTime = order(), beforePause = order();
  // This second puts both orders clearly before the pause, as times are counted in whole seconds.
  Skip(1);
  pause(true);
  // What counts is when an order was placed. One from before the pause still brings currency while
  // the event rests, and one placed during the pause brings none.
  EXPECT_GT(currencyOf(beforePause), 0);
  EXPECT_EQ(currencyOf(order()), 0);
  pause(false);
  Skip(Week - 2 * Hour);
  EXPECT_TRUE(Do(op::PlayerGetIapPackages{})["diy_lottery"].IsNull()) << "packages would promise currency";
  // The same holds at the end of the week: this order is more than five days old and is paid after
  // closing, yet it counts.
  EXPECT_GT(currencyOf(inTime), 0);
  EXPECT_GT(Own<db::Lottery>().bought_diamonds, 0);
  EXPECT_EQ(currencyOf(order()), 0);
}

TEST_F(LotteryTest, TheEventEndsAndTheNextOneBeginsAnew) {
  Do(op::DiyLotteryConfirm{Pool(2, 3, 4)});
  // Discards what has been sent so far, so that the next call shows just what the closing event
  // pushes.
  Received();
  Skip(Week - 2 * Hour);
  EXPECT_THAT(Received().Write(), testing::HasSubstr("diy_lottery"));
  EXPECT_TRUE(IsRefused(op::DiyLotteryOpen{1}, "The lucky draw is closed at present."));
  Skip(Hour);
  EXPECT_EQ(Do(op::DiyLotteryGetInfo{})["main_list"].Size(), 0);
}

TEST_F(ServerTest, TheLotteryWaitsForTheStronghold) {
  // Even an empty pool is answered with Locked, so the stronghold is checked before the choice.
  EXPECT_TRUE(IsRefused(op::DiyLotteryConfirm{}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::DiyLotteryOpen{1}, refusal::Locked));
}

}  // namespace
}  // namespace server
