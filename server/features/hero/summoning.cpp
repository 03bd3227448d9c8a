// Summoning: pools that are paid for or free at times, and a bonus for every tenth summon.
#include "server/db/hero_parliament.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/hero/heroes.h"
#include "server/features/login/results.h"
#include "server/op/hero.h"
#include "server/rules/operation.h"
#include "server/table/hero_recruit.h"
#include "server/table/summon_odds.h"

namespace server {
namespace {

constexpr int64_t SummonsForBonus = 10;
constexpr int64_t Always = 100 * 365 * Day;

/// Up to the last second.
struct Sale {
  int64_t start = 0;
  int64_t end = Always;
};

/// The present sale of a pool, or the next one. A weekly pool names its first and its last day, Monday
/// being 1.
Sale SaleOf(Call& call, const table::HeroRecruit& pool, int64_t weeksLater = 0) {
  if (pool.PeriodType != "week") {
    return {};
  }
  // Day 0 of the Unix calendar was a Thursday, three days after a Monday, hence the 3. Day 4, a
  // Monday, gives (4 + 3) % 7 = 0.
  const int64_t daysSinceMonday = (call.Today() / Day + 3) % 7;
  const int64_t monday = call.Today() - (daysSinceMonday - 7 * weeksLater) * Day;
  // The first day counts from its start and the last one to its final second. A pool from 2 to 4
  // runs from the start of Tuesday to the end of Thursday.
  const Sale sale{monday + (std::stoll(pool.PeriodStart) - 1) * Day,
                  monday + std::stoll(pool.PeriodEnd) * Day - 1};
  // A sale that is over gives way to that of the following week. One that is still ahead is
  // returned as it is, with a start in the future.
  return sale.end < call.Now() ? SaleOf(call, pool, weeksLater + 1) : sale;
}

// Draws one item of a group, with a chance in proportion to its weight.
Amounts Draw(Call& call, int64_t group) {
  int64_t sum = 0;
  for (const auto& odds : Rows<table::SummonOdds>()) {
    sum += odds.Pool == group ? odds.Weight : 0;
  }
  // Keeps a group without any weight from reaching the draw.
  Require(sum > 0, refusal::NotFound);
  int64_t lot = call.Random(sum);
  for (const auto& odds : Rows<table::SummonOdds>()) {
    // Walks through the group and takes weights off the lot until it falls below zero. With
    // weights 70 and 30, a lot of 75 becomes 5 after the first and negative at the second, which
    // wins. Rows of other groups take nothing off, because the comparison comes first.
    if (odds.Pool == group && (lot -= odds.Weight) < 0) {
      return {{odds.Item, odds.Count}};
    }
  }
  return {};
}

void PayForSummon(Call& call, const table::HeroRecruit& pool, bool isTenTimes) {
  int64_t& lastFree = call.Own<db::HeroParliament>().free_summon_last_time[pool.InternalId];
  // Only a single summon can be free, and only when CanFree has passed since the last free one. A
  // pool with CanFree 0 always costs something.
  if (!isTenTimes && pool.CanFree > 0 && lastFree + pool.CanFree <= call.Now()) {
    lastFree = call.Now();
    return;
  }
  constexpr int64_t PaidInResources = 2;
  const bool isResource = pool.Type == PaidInResources;
  Pay(call, isTenTimes ? (isResource ? pool.TenTimeResourceCost : pool.TenTimeItemCost)
                       : (isResource ? pool.OneTimeResourceCost : pool.OneTimeItemCost));
}

}  // namespace

OPERATION(Hero, GetInfo) {
  Json pools = Json::Array();
  for (const auto& pool : Rows<table::HeroRecruit>()) {
    const Sale now = SaleOf(call, pool), next = SaleOf(call, pool, 1);
    pools.Add(Json::Object({{"id", pool.InternalId},
                            {"startAt", now.start},
                            {"endAt", now.end},
                            {"nextStartAt", next.start},
                            {"nextEndAt", next.end}}));
  }
  call.payload.Set("summonInfo", pools);
}

OPERATION(Hero, Summon) {
  RequireFeature(call, "hero");
  const auto& pool = Row<table::HeroRecruit>(in.i_group_id);
  // Only a start in the future has to be refused, since SaleOf never returns a sale that has
  // ended.
  Require(SaleOf(call, pool).start <= call.Now(), refusal::NotReady);
  PayForSummon(call, pool, in.is_ten_times);

  int64_t& count = call.Own<db::HeroParliament>().group_summon_count[pool.InternalId];
  Json gains = Json::Array();
  const int64_t times = in.is_ten_times ? SummonsForBonus : 1;
  for (int64_t n = 0; n < times; ++n) {
    // The count goes up with each summon, whether or not the pool has a first reward. Only the
    // very first summon from a pool draws from the FirstLotteryReward group.
    const bool isFirst = count++ == 0 && pool.FirstLotteryReward != 0;
    const Amounts gain = Draw(call, isFirst ? pool.FirstLotteryReward : pool.HeroRandomGroup);
    gains.Add(ToJson(gain));
    Grant(call, gain);
    // The count is kept between requests, so single summons add up to the bonus too. From 7, ten
    // summons reach 17 and pass the bonus once, at 10; next_reward_times is then 3.
    if (count % SummonsForBonus == 0 && !pool.TenTimesGetItem.empty()) {
      Grant(call, pool.TenTimesGetItem);
      call.payload.Set("ten_times_reward", ToJson(pool.TenTimesGetItem));
    }
  }
  call.payload.Set("gain_items", gains);
  call.payload.Set("next_reward_times", SummonsForBonus - count % SummonsForBonus);
  call.payload.Set("i_group_id", pool.InternalId);
  KeepResult(call, "summon");
  Report(call, deed::Summoned, pool.InternalId, times);
}

}  // namespace server
