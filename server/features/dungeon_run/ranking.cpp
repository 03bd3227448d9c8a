// A week begins on Monday. Its ranking stays open to be claimed until the next one ends.
#include "server/features/dungeon_run/ranking.h"

#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/beast.h"
#include "server/db/dungeon_score.h"
#include "server/db/user_info.h"
#include "server/db/user_status.h"
#include "server/features/activity/rewards.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/beast_dungeon.h"
#include "server/rules/operation.h"
#include "server/rules/ranking.h"
#include "server/rules/weeks.h"
#include "server/table/dungeon_rank_reward.h"

namespace server {
namespace {

// Week w runs from FirstMonday + w * Week up to, but not including, the start of week w + 1. The
// division drops the part of a week that has passed.
int64_t WeekOf(int64_t time) {
  return (time - FirstMonday) / Week;
}

// Sorted anew from the week's rows at each call. Equal scores keep the order in which the rows
// came, so a tie does not shuffle within the list.
std::vector<const db::DungeonScore*> Ranking(Call& call, int64_t week) {
  auto scores = call.All<db::DungeonScore>(week);
  std::ranges::stable_sort(scores, std::ranges::greater(), &db::DungeonScore::score);
  return scores;
}

/// From 1; 0 for a player without a score.
int64_t RankOf(Call& call, int64_t week) {
  return RankIn(Ranking(call, week), call.uid, &db::DungeonScore::uid);
}

// Both ends of a band belong to it: a band from 4 to 10 covers 4 as well as 10. A rank outside the
// bands gives null, which callers take as no reward.
const table::DungeonRankReward* RewardOf(int64_t rank) {
  return FindRow<table::DungeonRankReward>(
      [=](const table::DungeonRankReward& band) { return band.RankMin <= rank && rank <= band.RankMax; });
}

// The squad is the one that made the score, but rank and star of its beasts are those of now. A
// beast whose row is gone stays in "squad" and is left out of "beast".
Json ItemOf(Call& call, const db::DungeonScore& score, int64_t rank) {
  const auto& user = call.Get<db::UserInfo>(score.uid);
  const auto* alliance = call.Find<db::Alliance>(user.alliance_id);
  Json beasts = Json::Object();
  for (const int64_t id : score.squad) {
    if (const auto* beast = call.Find<db::Beast>(score.uid, id)) {
      beasts.Set(std::to_string(id), Json::Object({{"uid", score.uid},
                                                   {"i_beast", id},
                                                   {"rank", beast->rank},
                                                   {"star", beast->star}}));
    }
  }
  return Json::Object({{"uid", score.uid},
                       {"kid", user.kid},
                       {"tag", alliance ? alliance->acronym : ""},
                       {"name", user.name},
                       {"portrait", user.portrait},
                       {"icon", user.icon},
                       {"rank", rank},
                       {"score", score.score},
                       {"squad", ToJson(score.squad)},
                       {"beast", beasts}});
}

/// A neighbour's run, as good as his first two beasts make it.
void ExploreAsNeighbour(Call& neighbour, int64_t week) {
  auto& best = neighbour.Make<db::DungeonScore>(week, neighbour.uid);
  // The score can only rise within a week: a draw of 35 makes 550, which replaces 400 but not 900.
  // The squad is rebuilt either way, from the beasts unlocked by now.
  best.score = std::max(best.score, 200 + 10 * neighbour.Random(120));
  best.squad.clear();
  for (const db::Beast* beast : neighbour.All<db::Beast>(neighbour.uid)) {
    if (beast->is_unlock == 1 && best.squad.size() < 2) {
      best.squad.push_back(beast->i_beast);
    }
  }
}

/// Who has been away for as long as a ranking could be claimed finds his reward in the hall.
void KeepExplorersReward(Call& call) {
  // Two weeks back is the latest ranking that can no longer be claimed. In week 10, ClaimReward
  // still serves week 9, and week 8 has just closed.
  const int64_t week = WeekOf(call.Now()) - 2;
  const auto* own = call.Find<db::DungeonScore>(week, call.uid);
  // The last condition compares with the start of the week after the ranked one. Whoever logged in
  // since then had the chance to claim, and gets nothing here.
  if (own == nullptr || own->is_claimed || IsNeighbour(call, call.uid) ||
      call.Get<db::UserStatus>(call.uid).last_login_day >= FirstMonday + (week + 1) * Week) {
    return;
  }
  const int64_t rank = RankOf(call, week);
  if (const auto* rewards = RewardOf(rank)) {
    // Marked before the reward is put aside, because the same week is looked at again on the next
    // day change and would otherwise pay twice. A rank without a reward leaves the row unmarked.
    call.Edit(*own).is_claimed = true;
    PutAside(call, "caves_rank", AmountsOf(rewards->Reward), {std::to_string(rank)});
  }
}

const OnDayChange keepExplorersReward(&KeepExplorersReward);
// A new neighbour gets a score for the running week and for the one before, so that both rankings
// shown by PlaceInRanking have entries from the start.
const OnNewPlayer firstRuns(
    [](Call& call, Account) {
      if (IsNeighbour(call, call.uid)) {
        ExploreAsNeighbour(call, WeekOf(call.Now()));
        ExploreAsNeighbour(call, WeekOf(call.Now()) - 1);
      }
    },
    OnNewPlayer::Stage::Last);
const Habit explore("explore_dungeon", 6 * Hour,
                    [](Call& neighbour) { ExploreAsNeighbour(neighbour, WeekOf(neighbour.Now())); });

}  // namespace

// One row per player and week holds the best score with the squad that made it. An equal score
// changes nothing, so the earlier squad stays.
void EnterScore(Call& call, int64_t score, const std::vector<int64_t>& squad) {
  if (score <= 0) {
    return;  // whoever only looks in has no place, and no reward
  }
  auto& best = call.Make<db::DungeonScore>(WeekOf(call.Now()), call.uid);
  if (score > best.score) {
    best.score = score;
    best.squad = squad;
  }
}

// Without a row, rank and score are 0. "expire_time" is the start of the next week, and "reward"
// is true only while last week's place has a reward that is still unclaimed.
Json PlaceInRanking(Call& call) {
  const int64_t week = WeekOf(call.Now());
  const auto* current = call.Find<db::DungeonScore>(week, call.uid);
  const auto* last = call.Find<db::DungeonScore>(week - 1, call.uid);
  const int64_t lastRank = RankOf(call, week - 1);
  return Json::Object(
      {{"rank", RankOf(call, week)},
       {"score", current ? current->score : 0},
       {"expire_time", FirstMonday + (week + 1) * Week},
       {"rank_reward", Json::Object({{"rank", lastRank},
                                     {"score", last ? last->score : 0},
                                     {"reward", last && !last->is_claimed && RewardOf(lastRank)}})}});
}

OPERATION(BeastDungeon, GetRankList) {
  Json ranks = Json::Array();
  int64_t rank = 0;
  // Ranks follow the position in the list, so two equal scores get different ranks. "mine" is set
  // only if the player has a score this week.
  for (const db::DungeonScore* score : Ranking(call, WeekOf(call.Now()))) {
    const Json item = ItemOf(call, *score, ++rank);
    ranks.Add(item);
    if (score->uid == call.uid) {
      call.payload.Set("mine", item);
    }
  }
  call.payload.Set("ranks", ranks);
}

OPERATION(BeastDungeon, ClaimReward) {
  const int64_t week = WeekOf(call.Now()) - 1;
  auto& last = call.Edit<db::DungeonScore>(week, call.uid);
  const auto* rewards = RewardOf(RankOf(call, week));
  // A rank without a reward and a reward already claimed get the same refusal.
  Require(rewards && !last.is_claimed, refusal::AlreadyDone);
  // The same flag keeps KeepExplorersReward from paying this week's place again once its time is
  // over.
  last.is_claimed = true;
  Grant(call, rewards->Reward);
}

}  // namespace server
