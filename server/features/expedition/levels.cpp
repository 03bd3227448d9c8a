// The levels are won one after the other. What has been won can be fought again, or plundered without a
// battle.
#include "server/features/expedition/levels.h"

#include "server/features/battle/battle_sections.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/expedition/military_orders.h"
#include "server/features/inventory/items.h"
#include "server/features/login/results.h"
#include "server/features/military/troops.h"
#include "server/op/expedition.h"
#include "server/rules/operation.h"
#include "server/table/city_pve_chapter.h"
#include "server/table/city_pve_main.h"
#include "server/table/unit_stats.h"
#include "server/table/unit_type.h"

namespace server {
namespace {

using table::CityPveMain;

constexpr int64_t StrongholdType = 0;  // a level that is taken once and for all
// States of a chapter's chest in chapter_chest_list. A chapter without an entry hasn't been
// finished, which differs from Earned although Earned is 0.
constexpr int64_t Earned = 0, Opened = 1;
constexpr int64_t MostPlunders = 99;

/// The levels stand in the table in the order in which they are won. Null after the last one.
const CityPveMain* LevelAfter(const CityPveMain& level) {
  // This steps through the table's memory, so the level has to be a reference to the row in the
  // table. A copy of it would lead nowhere.
  const CityPveMain* next = &level + 1;
  return next == Rows<CityPveMain>().data() + Rows<CityPveMain>().size() ? nullptr : next;
}

bool EndsChapter(const CityPveMain& level) {
  // The last level of the table ends its chapter too, as nothing follows it.
  const CityPveMain* next = LevelAfter(level);
  return next == nullptr || next->Chapter != level.Chapter;
}

void SetOut(Call& call, Account account) {
  const int64_t chapter = IdOf<table::CityPveChapter>("chapter_1");
  auto& run = call.Own<db::Expedition>();
  // i_main is the level to be won next. An account that begins at level 8 or 23 counts as having
  // won all before it, so its treasures may be due at once.
  run.i_main = IdOf<CityPveMain>(ByAccount(account, "1", "8", "23"));
  if (account == Account::Seasoned) {
    run.chapter_chest_list[chapter] = Earned;
  }
  ExpectTreasures(call);
}

const OnNewPlayer setOut(&SetOut);

// Called for a first victory only. A repeated one would set i_main back and an opened chest to
// Earned again.
void Advance(Call& call, const CityPveMain& won) {
  auto& run = call.Own<db::Expedition>();
  if (EndsChapter(won)) {
    run.chapter_chest_list[won.Chapter] = Earned;
  }
  if (const CityPveMain* next = LevelAfter(won)) {
    run.i_main = next->InternalId;
  } else {
    // i_main stays on the last level, which IsWon wouldn't count as won without this mark.
    run.is_finish = 1;
  }
  ExpectTreasures(call);
}

// Each call draws anew, so Sweep calls it once for every round.
Amounts DrawDropsOf(Call& call, const CityPveMain& level) {
  Amounts drops = DrawRewards(call, level.RewardCollect);
  for (const int64_t group : level.FarmRewards) {
    drops += DrawDrops(call, group);
  }
  return drops;
}

}  // namespace

bool IsWon(const db::Expedition& run, int64_t level) {
  // Ids have to rise in the order of the levels. With i_main at 5, level 4 is won and 5 isn't;
  // once is_finish is set, all are.
  return level < run.i_main || run.is_finish == 1;
}

bool WinsLevel(Call& call, int64_t monsterId, const OrderedMap<int64_t, double>& weights, int64_t beastId) {
  const auto capacity = static_cast<double>(MarchCapacity(call, beastId));
  Amounts troops;
  for (const auto& [type, weight] : weights) {
    if (const auto* unit = BestUnit(call, Row<table::UnitType>(type))) {
      // Each weight is a share of the march's capacity, rounded down: 0.25 of 1,001 gives 250. A
      // type for which the player has no unit is left out, and its share isn't given to the
      // others.
      troops[unit->InternalId] = static_cast<int64_t>(capacity * weight);
    }
  }
  // Refuses if no unit is there at all, or if every share was rounded down to 0.
  Require(Sum(troops) > 0, refusal::LackOfTroops);
  const Battle battle =
      Fight(call, ArmyOfPlayer(call, troops, beastId), ArmyOfMonster(monsterId, side_type::Expedition));
  call.payload.Set("is_win", battle.isAttackerWin);
  call.payload.Set("battle_time", call.Now());
  call.payload.Set(
      "battle_result",
      Json::Array({ReplayBanner(battle, Role::Attacker), TroopsSummary(battle, Role::Attacker),
                   BoostSummary(call, battle, Role::Attacker), DetailsButton(battle, Role::Attacker)}));
  return battle.isAttackerWin;
}

void GrantSpoils(Call& call, const Amounts& spoils) {
  Grant(call, spoils);
  call.payload.Set("reward_list", ToJson(spoils));
}

OPERATION(Expedition, GetInfo) {
  call.payload = ToJson(call.Get<db::Expedition>(call.uid));
}

OPERATION(Expedition, Challenge) {
  RequireFeature(call, "city_pve");
  const auto& level = Row<CityPveMain>(in.i_main);
  const auto& run = call.Get<db::Expedition>(call.uid);
  // Kept in a variable, because Advance below moves the record on, while the rewards and the
  // advance have to go by the state before the battle.
  const bool isWonBefore = IsWon(run, level.InternalId);
  Require(isWonBefore || level.InternalId == run.i_main, refusal::Locked);
  Require(!isWonBefore || level.Type != StrongholdType, refusal::AlreadyDone);
  Require(StrongholdLevel(call) >= level.StrongholdLevelReq, refusal::Locked);
  // The orders are taken before the battle, so a defeat costs them too.
  ChangeMilitaryOrders(call, -level.StaminaCost);
  if (WinsLevel(call, level.NpcMonster, level.UnitWeight, in.i_beast)) {
    // A first victory brings the fixed rewards for the kill. Each later one brings the farm reward
    // and newly drawn drops.
    GrantSpoils(call, isWonBefore ? AmountsOf(level.FarmRewardResource) + DrawDropsOf(call, level)
                                  : AmountsOf(level.KillRewards) + AmountsOf(level.KillResourceRewards));
    if (!isWonBefore) {
      Advance(call, level);
    }
    // Repeated victories are reported as well, so they count for quests. Sweep reports none.
    Report(call, deed::WonLevel, level.InternalId);
  }
  call.payload.Set("i_main", level.InternalId);
  call.payload.Set("info", ToJson(run));
  KeepResult(call, "battle");
}

OPERATION(Expedition, Sweep) {
  const auto& level = Row<CityPveMain>(in.i_main);
  Require(IsWon(call.Get<db::Expedition>(call.uid), level.InternalId), refusal::Locked);
  Require(level.Type != StrongholdType, refusal::NotAllowed);
  Require(in.amount >= 1 && in.amount <= MostPlunders, refusal::BadArgument);
  // The cost of all rounds is taken at once, before anything is granted: 10 rounds at 5 orders
  // each take 50, or are refused as a whole.
  ChangeMilitaryOrders(call, -Times(level.StaminaCost, in.amount));
  Pay(call, level.CostPlunderTicket * in.amount);
  const Amounts reward = AmountsOf(level.FarmRewardResource);
  Json rewards = Json::Object();
  Json drops = Json::Object();
  // The fixed reward is the same in every round and the drops are drawn for each. The answer lists
  // both by the number of the round, from "1".
  for (int64_t round = 1; round <= in.amount; ++round) {
    const Amounts drop = DrawDropsOf(call, level);
    Grant(call, reward + drop);
    rewards.Set(std::to_string(round), ToJson(reward));
    drops.Set(std::to_string(round), ToJson(drop));
  }
  call.payload = Json::Object({{"reward", rewards}, {"drop", drops}});
  KeepResult(call, "sweep");
}

/// The same chest by the level behind which it stands.
OPERATION(Expedition, OpenChest) {
  const auto& level = Row<CityPveMain>(in.i_main);
  Require(EndsChapter(level), "There is no chest behind this level.");
  // The work is left to OpenChapterChest, so its checks of the chest's state hold here too.
  call.payload = call.Run(op::ExpeditionOpenChapterChest{level.Chapter});
}

OPERATION(Expedition, OpenChapterChest) {
  const auto& chapter = Row<table::CityPveChapter>(in.i_chapter);
  // Find tells a missing entry, a chapter not yet finished, from one that holds Earned. Reading
  // the value alone would confuse them, as Earned is 0.
  int64_t* chest = call.Own<db::Expedition>().chapter_chest_list.Find(chapter.InternalId);
  Require(chest != nullptr, refusal::Locked);
  Require(*chest == Earned, refusal::AlreadyDone);
  *chest = Opened;
  const Amounts reward = AmountsOf(chapter.ChapterRewardItemlist) + AmountsOf(chapter.ChapterRewardResource);
  Grant(call, reward);
  call.payload.Set("chest_reward", ToJson(reward));
}

}  // namespace server
