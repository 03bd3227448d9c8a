// The lottery: the player fills a pool with nine rewards of three tiers and draws them one by one, at rising
// prices.
#include "server/features/daily/lottery.h"

#include "server/db/lottery.h"
#include "server/db/lottery_clock.h"
#include "server/db/user_info.h"
#include "server/features/buildings/buildings.h"
#include "server/features/daily/tasks.h"
#include "server/features/economy/goods.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/lots.h"
#include "server/features/shop/orders.h"
#include "server/op/diy_lottery.h"
#include "server/rules/operation.h"
#include "server/rules/weeks.h"
#include "server/table/diy_lottery_group.h"
#include "server/table/diy_lottery_main.h"
#include "server/table/iap_gold_package.h"
#include "server/table/iap_platform.h"

namespace server {
namespace {

using LotteryGroup = table::DiyLotteryGroup;
using LotteryPrize = table::DiyLotteryMain;

// Also the number of prices in PriceOfDraw; the two must change together.
constexpr int64_t PoolSize = 9;
// The last hour of each week belongs to no event, so the lottery is closed then.
constexpr int64_t LengthOfEvent = Week - Hour;

// The numbers of both enums are sent to the client, so they must not be reordered.
enum class LotteryStatus { Closed = 0, Going = 1, Paused = 2 };
enum class DailyOffer { Waiting = 0, Taken = 1, OutOfReach = 2 };

// The end is exclusive: at that very second the event is over. The group is a reference into the
// table and not a copy.
struct LotteryEvent {
  const LotteryGroup& group;
  int64_t start;
  int64_t end;
};

/// The groups take turns.
const LotteryGroup& GroupOfEvent(int64_t start) {
  const auto& groups = Rows<LotteryGroup>();
  // The number of the week picks the group: with four groups, week 10 gets index 2, the third, and
  // week 12 begins again with the first.
  return groups[static_cast<size_t>(start / Week) % groups.size()];
}

// Works for any time, past ones too, which lets a late payment be judged by the event in which it
// was ordered. In the closed hour it still gives the event that has just ended.
LotteryEvent EventAt(int64_t time) {
  const int64_t start = StartOfPeriod(time, Week);
  return {GroupOfEvent(start), start, start + LengthOfEvent};
}

LotteryEvent LatestEvent(Call& call) {
  return EventAt(call.Now());
}

// A pause takes precedence over the calendar, so a paused lottery is reported as Paused even in
// the closed hour.
LotteryStatus StatusOfLottery(Call& call) {
  if (call.Get<db::LotteryClock>(1).is_paused) {
    return LotteryStatus::Paused;
  }
  return call.Now() < LatestEvent(call).end ? LotteryStatus::Going : LotteryStatus::Closed;
}

/// A payment may arrive when the event is over or paused: what was promised with its order holds.
bool WasGoing(Call& call, int64_t time) {
  const auto& clock = call.Get<db::LotteryClock>(1);
  // With a pause that began at 500, an order from 400 still counts and one from 600 does not.
  return time < EventAt(time).end && (!clock.is_paused || time < clock.paused_at);
}

void RequireLottery(Call& call) {
  RequireFeature(call, "diy_lottery");
  Require(StatusOfLottery(call) == LotteryStatus::Going, "The lucky draw is closed at present.");
}

// Takes the group from the row's own start and not from the present week, so that it is also right
// for a row of an earlier event. Dividing first counts full steps alone: at 5 tokens for each 100
// diamonds, 250 diamonds earn 10. The other 50 stay in bought_diamonds and count towards the next
// step.
int64_t EarnedByTopUps(const db::Lottery& lottery) {
  const LotteryGroup& group = GroupOfEvent(lottery.start_time);
  return lottery.bought_diamonds / group.GetItemDiamond * group.GetItemNumber;
}

/// A letter brings what the player has paid for and not collected in time.
void SendUncollected(Call& call, const db::Lottery& lottery) {
  if (const int64_t waiting = EarnedByTopUps(lottery) - lottery.top_up_taken; waiting > 0) {
    constexpr int64_t Lifetime = 30 * Day;
    AttachGift(call, DeliverMail(call, "lottery_tokens"),
               {{GroupOfEvent(lottery.start_time).ActivityItem, waiting}}, Lifetime);
  }
}

/// What the player has done in an earlier event is forgotten.
db::Lottery& OwnLottery(Call& call) {
  auto& lottery = call.Own<db::Lottery>();
  if (const int64_t start = LatestEvent(call).start; lottery.start_time != start) {
    // This must come before the reset, which wipes the diamonds and the start time from which the
    // uncollected amount is worked out.
    SendUncollected(call, lottery);
    // Everything not named here falls back to its default: the pool, the draws, the daily offer
    // and the count towards an extra reward.
    lottery = db::Lottery{.uid = call.uid, .start_time = start};
  }
  return lottery;
}

// Takes the number of draws already made, so 0 gives the first price and 8 the ninth. A ninth draw
// fills the pool, and Open refuses an index that has been opened, which keeps the array from being
// read past its end.
int64_t PriceOfDraw(const LotteryGroup& group, size_t drawsBefore) {
  const int64_t prices[] = {group.SpendNumber_1, group.SpendNumber_2, group.SpendNumber_3,
                            group.SpendNumber_4, group.SpendNumber_5, group.SpendNumber_6,
                            group.SpendNumber_7, group.SpendNumber_8, group.SpendNumber_9};
  return prices[drawsBefore];
}

// ---- Ways to more currency ----

DailyOffer StateOfDailyOffer(Call& call) {
  // The stored value is the day on which the offer was taken, so it opens again the next day
  // without a reset.
  if (OwnLottery(call).daily_taken == call.Today()) {
    return DailyOffer::Taken;
  }
  return DailyPoints(call) >= LatestEvent(call).group.GetItemDailyScore ? DailyOffer::Waiting
                                                                        : DailyOffer::OutOfReach;
}

// ---- Draws ----

const LotteryPrize& DrawPrize(Call& call, const db::Lottery& lottery) {
  return DrawLot<LotteryPrize>(call, [&lottery](const LotteryPrize& prize) {
    const bool isDrawn = std::ranges::count(lottery.open_list, prize.InternalId, &RaffleRecord::i_main) > 0;
    // A drawn prize and one outside the pool weigh nothing, so the chances of the rest grow as the
    // pool empties. With weights 50, 30 and 20, the second has 30 of 100; once the first is drawn,
    // 30 of 50.
    return isDrawn ? 0 : std::ranges::count(lottery.main_list, prize.InternalId) * prize.Weight;
  });
}

/// The longer a player has waited for an extra reward, the likelier it comes.
int64_t DrawExtra(Call& call, const LotteryGroup& group, int64_t& drawsSinceLast) {
  struct Step {
    double rate;
    int64_t least, most;
  };
  const Step steps[] = {
      {group.GetItemRolling_1Rate, group.GetItemRolling_1NumberMin, group.GetItemRolling_1NumberMax},
      {group.GetItemRolling_2Rate, group.GetItemRolling_2NumberMin, group.GetItemRolling_2NumberMax},
      {group.GetItemRolling_3Rate, group.GetItemRolling_3NumberMin, group.GetItemRolling_3NumberMax},
      {group.GetItemRolling_4Rate, group.GetItemRolling_4NumberMin, group.GetItemRolling_4NumberMax}};
  constexpr int64_t Certain = 10000;
  // The old count picks the step and is then raised: 0 gives the first step, 3 and above the
  // fourth. The count is a reference to the player's rolling_index, so it lasts from one call to
  // the next.
  const Step& step = steps[std::min<int64_t>(drawsSinceLast++, std::ssize(steps) - 1)];
  // At a rate of 0.25 the numbers 0 to 2499 win and 2500 to 9999 lose.
  if (static_cast<double>(call.Random(Certain)) >= step.rate * Certain) {
    return 0;
  }
  drawsSinceLast = 0;
  // The 1 added makes the largest amount possible too: for 2 to 5, Random(4) adds 0 to 3.
  return step.least + call.Random(step.most - step.least + 1);
}

// ---- What the client is told ----

Json StateOfLottery(Call& call) {
  const LotteryEvent event = LatestEvent(call);
  // Goes through OwnLottery, so even a mere question for the state moves the row on to the present
  // event.
  const auto& lottery = OwnLottery(call);
  const Json topUp = Json::Object({{"diamond", lottery.bought_diamonds},
                                   {"amount", EarnedByTopUps(lottery)},
                                   {"num", lottery.top_up_taken}});
  const Json daily = Json::Object({{"data", ""}, {"state", static_cast<int64_t>(StateOfDailyOffer(call))}});
  return Json::Object({{"i_group", event.group.InternalId},
                       {"start_time", event.start},
                       {"end_time", event.end},
                       {"main_list", ToJson(lottery.main_list)},
                       {"open_list", ToJson(lottery.open_list)},
                       {"rolling_index", lottery.rolling_index},
                       {"free_reward", Json::Object({{"buy_diamond", topUp}, {"daily_reward", daily}})}});
}

/// Grants a reward, and answers with it and the state after it.
void AnswerWith(Call& call, int64_t currency) {
  Amounts reward;
  // DrawExtra gives zero when no extra reward came. The answer then has an empty reward, but still
  // the new state.
  if (currency > 0) {
    reward[LatestEvent(call).group.ActivityItem] = currency;
  }
  Grant(call, reward);
  call.payload = Json::Object({{"reward", ToJson(reward)}, {"info", StateOfLottery(call)}});
}

void TellStatus(Call& call) {
  call.Push("diy_lottery", Json::Object({{"status", static_cast<int64_t>(StatusOfLottery(call))}}));
}

void AnnounceLottery(Call& call, db::LotteryClock& clock) {
  const LotteryEvent event = LatestEvent(call);
  // Runs at both edges of an event: while one goes on, it is next due at its end, and in the
  // closed hour at the start of the following week.
  clock.next_change = call.Now() < event.end ? event.end : event.start + Week;
  // The time of a pause is noted once and kept for as long as the pause lasts; if later runs moved
  // it on, WasGoing would accept orders made during the pause. It is cleared when the pause is
  // over.
  if (!clock.is_paused || clock.paused_at == 0) {
    clock.paused_at = clock.is_paused ? call.Now() : 0;
  }
  for (const auto* player : call.All<db::UserInfo>()) {
    if (!IsNeighbour(call, player->uid)) {
      Call told = call.As(player->uid);
      TellStatus(told);
      // Moving the row on here sends the letter for uncollected tokens to a player who does not
      // open the lottery again. Those without a row have nothing to collect, and none is made for
      // them.
      if (told.Find<db::Lottery>(player->uid) != nullptr) {
        OwnLottery(told);
      }
    }
  }
}

// The lottery has a single clock, row 1, which StatusOfLottery and WasGoing read; it has to exist
// from the start of the world.
const OnNewWorld openLottery([](Call& call) { AnnounceLottery(call, call.Make<db::LotteryClock>(1)); });
const OnDue<db::LotteryClock> announceLottery(&db::LotteryClock::next_change, &AnnounceLottery);
const OnLoader tellLottery(Loader::Branch, &TellStatus);

}  // namespace

Json LotteryEventInfo(Call& call) {
  if (StatusOfLottery(call) != LotteryStatus::Going) {
    return {};
  }
  const LotteryEvent event = LatestEvent(call);
  return Json::Object(
      {{"i_group", event.group.InternalId}, {"start_time", event.start}, {"end_time", event.end}});
}

void GiveLotteryRebate(Call& call, int64_t payment, int64_t orderedAt) {
  if (WasGoing(call, orderedAt)) {
    // The group is that of the order's week, so a late payment brings the currency of the event in
    // which it was ordered.
    const auto& group = EventAt(orderedAt).group;
    const double rate = Row<table::IapPlatform>(payment).ChargeRebateCurrencyRate;
    const auto rebate = static_cast<int64_t>(rate * static_cast<double>(group.ActivityItemNumBase));
    // The cast drops fractions, and one token is the least: a rate of 0.25 on a base of 10 gives
    // 2, a rate of 0.05 gives 1 and not 0.
    Grant(call, group.ActivityItem, std::max<int64_t>(1, rebate));
  }
}

void CountLotteryTopUp(Call& call, int64_t payment, int64_t orderedAt) {
  const auto* diamonds = FindRow<table::IapGoldPackage>(
      [&](const table::IapGoldPackage& pack) { return pack.PayId == payment; });
  // A payment without a matching pack adds no diamonds, but still gets the rebate below, which
  // checks the time of the order for itself.
  if (diamonds != nullptr && WasGoing(call, orderedAt)) {
    OwnLottery(call).bought_diamonds += diamonds->Diamond;
  }
  GiveLotteryRebate(call, payment, orderedAt);
}

OPERATION(DiyLottery, GetInfo) {
  call.payload = StateOfLottery(call);
}

OPERATION(DiyLottery, Confirm) {
  RequireLottery(call);
  auto& lottery = OwnLottery(call);
  const auto& group = LatestEvent(call).group;
  // A pool can be chosen when there is none yet, or when all nine of the last one are drawn;
  // otherwise a player could swap a half-drawn pool for a new one at the first price.
  Require(lottery.main_list.empty() || std::ssize(lottery.open_list) == PoolSize, refusal::Busy);
  Require(std::ssize(in.i_main) == PoolSize, refusal::BadArgument);
  Amounts ofTier;
  for (const int64_t id : in.i_main) {
    const auto& prize = Row<LotteryPrize>(id);
    // Each prize must belong to the present group and be named once. DrawPrize relies on this,
    // since a prize named twice would weigh double.
    Require(prize.Group == group.InternalId && std::ranges::count(in.i_main, id) == 1, refusal::BadArgument);
    ++ofTier[prize.Rank];
  }
  const Amounts most{{1, group.Rank_1Max}, {2, group.Rank_2Max}, {3, group.Rank_3Max}};
  Require(Covers(most, ofTier), refusal::TooMany);
  lottery.main_list = in.i_main;
  // Starts the prices again from the first. The count towards an extra reward is not touched, so
  // the wait carries over into the new pool.
  lottery.open_list.clear();
  call.payload = StateOfLottery(call);
}

OPERATION(DiyLottery, Open) {
  RequireLottery(call);
  RequireCount(in.index, PoolSize);
  auto& lottery = OwnLottery(call);
  Require(!lottery.main_list.empty(), refusal::NotFound);
  Require(std::ranges::count(lottery.open_list, in.index, &RaffleRecord::index) == 0, refusal::AlreadyDone);
  const auto& group = LatestEvent(call).group;
  // The price depends on the draws made so far, so it is taken before the new one is recorded.
  Pay(call, {{group.ActivityItem, PriceOfDraw(group, lottery.open_list.size())}});
  const LotteryPrize& prize = DrawPrize(call, lottery);
  // The index is merely the place that the player tapped and has no part in the draw. The record
  // keeps both the place and the prize from coming up again.
  lottery.open_list.push_back({.index = in.index, .i_main = prize.InternalId});
  Grant(call, prize.RewardItem, prize.Number);
  // The prize is already granted, and the client finds it in open_list; the reward in the answer
  // is the extra alone.
  AnswerWith(call, DrawExtra(call, group, lottery.rolling_index));
}

OPERATION(DiyLottery, FreeReward) {
  RequireLottery(call);
  auto& lottery = OwnLottery(call);
  if (in.type == "daily_reward") {
    Require(StateOfDailyOffer(call) == DailyOffer::Waiting, refusal::NotReady);
    // Marked before the answer is built, since that reports the state of the offer.
    lottery.daily_taken = call.Today();
    AnswerWith(call, LatestEvent(call).group.GetItemDailyNumber);
  } else {
    Require(in.type == "buy_diamond", refusal::BadArgument);
    // What was earned minus what was taken, so each token is paid out once: with 10 earned and 5
    // taken, 5 are due.
    const int64_t waiting = EarnedByTopUps(lottery) - lottery.top_up_taken;
    Require(waiting > 0, refusal::NotReady);
    lottery.top_up_taken += waiting;
    AnswerWith(call, waiting);
  }
}

}  // namespace server
