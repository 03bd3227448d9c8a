// What brings points in the war for the throne, and what they win.
#include "server/features/throne/points.h"

#include <algorithm>

#include "server/db/kingdom_lookup.h"
#include "server/db/throne_ranking.h"
#include "server/db/user_info.h"
#include "server/features/inventory/items.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/mail/mail.h"
#include "server/features/march/marches.h"
#include "server/features/throne/replacements.h"
#include "server/table/kingdom_war_pve_score_rank.h"
#include "server/table/kingdom_war_pve_score_reward.h"
#include "server/table/kingdom_war_pvp_score.h"
#include "server/table/kingdom_war_pvp_score_step.h"

namespace server {
namespace {

using Source = int64_t db::ThroneScore::*;

int64_t CityLevelOf(Call& call, int64_t uid) {
  return call.Get<db::UserInfo>(uid).city_level;
}

void SendPrize(Call& call, std::string_view mail, const Amounts& gift) {
  AttachGift(call, DeliverMail(call, mail), gift);
}

struct Step {
  int64_t score;
  Amounts reward;
};

// The place in this list is the step's number, which db::ThroneScore keeps in steps, so the order
// must stay from 1 to 7. A city level without a row has no steps.
std::vector<Step> StepsOfWar(int64_t cityLevel) {
  using Row = table::KingdomWarPvpScoreStep;
  const auto* row = FindRow<Row>([cityLevel](const Row& steps) { return steps.Level == cityLevel; });
  if (row == nullptr) {
    return {};
  }
  return {{row->Step_1Score, AmountsOf(row->Step_1Reward)}, {row->Step_2Score, AmountsOf(row->Step_2Reward)},
          {row->Step_3Score, AmountsOf(row->Step_3Reward)}, {row->Step_4Score, AmountsOf(row->Step_4Reward)},
          {row->Step_5Score, AmountsOf(row->Step_5Reward)}, {row->Step_6Score, AmountsOf(row->Step_6Reward)},
          {row->Step_7Score, AmountsOf(row->Step_7Reward)}};
}

/// `score` is the player's, `points` are all that he has by now.
void WinSteps(Call& call, db::ThroneScore& score, int64_t points) {
  // Steps above the highest one won so far pay. If steps is 2 and the points reach the fourth, the
  // third and fourth are sent and steps becomes 4.
  int64_t number = 0;
  for (const Step& step : StepsOfWar(CityLevelOf(call, call.uid))) {
    ++number;
    // A larger city's steps are higher, and it may pass one for the second time.
    if (step.score <= points && number > score.steps) {
      score.steps = number;
      SendPrize(call, "throne_war_points", step.reward);
    }
  }
}

// The steps go by the sum of died, kill and hold, so the addition has to come first.
void GainWarPoints(Call& call, Source source, int64_t points) {
  db::ThroneScore& score = call.Make<db::ThroneScore>(KingdomOf(call), call.uid);
  score.*source += points;
  WinSteps(call, score, SumOfWar(score));
}

/// For each minute, and up to a limit in each war.
int64_t PointsForStay(Call& call, const db::March& march, int64_t earlier) {
  const int64_t level = CityLevelOf(call, march.uid);
  const auto* rate = FindRow<table::KingdomWarPvpScore>(
      [level](const table::KingdomWarPvpScore& row) { return row.Type == "defend" && row.Param == level; });
  const int64_t minutes = (call.Now() - march.start_time) / Minute;
  // What is left below the limit, but no more than the whole minutes have earned. With a Max of
  // 100, 80 earlier points and 10 minutes at 3 points, 20 are given and not 30. Without a row it
  // is 0.
  return rate ? std::clamp<int64_t>(rate->Max - earlier, 0, minutes * rate->Score) : 0;
}

int64_t PointsForFallen(const Amounts& fallen) {
  // One point for ten soldiers, rounded down: 99 fallen bring 9.
  return Sum(fallen) / 10;
}

/// What decides his share of the kills. Whoever fires a tower at the enemy has no soldiers there.
int64_t WeightOf(const Fighter& fighter) {
  // The least weight of 1 also keeps the sum in CountSide, by which it divides, above 0.
  return std::max<int64_t>(1, Sum(fighter.told.start_troops));
}

void CountSide(Call& call, const std::vector<Fighter>& fighters, const Amounts& killed) {
  int64_t all = 0;
  for (const Fighter& fighter : fighters) {
    all += WeightOf(fighter);
  }
  for (const Fighter& fighter : fighters) {
    Call player = call.As(fighter.told.uid);
    // The division comes last, as a part of the whole would otherwise round down to 0. For 1000
    // fallen enemies, fighters with 300 and 100 soldiers get 75 and 25 of the 100 points.
    GainWarPoints(player, &db::ThroneScore::kill, PointsForFallen(killed) * WeightOf(fighter) / all);
    GainWarPoints(player, &db::ThroneScore::died, PointsForFallen(fighter.Fallen()));
  }
}

/// A stay brings points each minute, and they are only added up at its end.
void LookAtStay(Call& call, db::ThroneScore& score) {
  const bool isHolding = std::ranges::any_of(OwnMarches(call), [&](const db::March* march) {
    return march->state == MarchState::holding_wonder && march->kid == score.kid;
  });
  score.next_look = isHolding ? call.Now() + Minute : 0;
  if (isHolding) {
    // WarPointsOf adds the running stay, so a step can be won before the stay ends. The row gets
    // the new step but not these points, which CountStay adds.
    WinSteps(call, score, SumOfWar(WarPointsOf(call, score.kid, score.uid)));
  }
}

std::vector<RankedPlayer> Ranked(std::vector<RankedPlayer> players) {
  std::erase_if(players, [](const RankedPlayer& player) { return player.points == 0; });
  std::ranges::stable_sort(players, std::greater(), &RankedPlayer::points);
  return players;
}

const OnDue<db::ThroneScore> lookAtStay(&db::ThroneScore::next_look, &LookAtStay);
const OnNewWorld firstRanking([](Call& call) {
  for (const db::KingdomLookup* kingdom : call.All<db::KingdomLookup>()) {
    call.Make<db::ThroneRanking>(kingdom->kid).end_time = call.Today() + Day;
  }
});
const OnDue<db::ThroneRanking> renewRanking(&db::ThroneRanking::end_time,
                                            [](Call& call, db::ThroneRanking& ranking) {
                                              EndHuntRanking(call, ranking.kid);
                                              ranking.end_time = call.Today() + Day;
                                            });

}  // namespace

int64_t PointsForHunt(const Battle& battle, int64_t forKill) {
  // Fallen monsters count after a defeat, too: with 250 fallen and 40 for the kill, a victory
  // brings 65 and a defeat 25.
  return PointsForFallen(battle.defenderFallen) + (battle.isAttackerWin ? forKill : 0);
}

void GainHuntPoints(Call& call, int64_t points) {
  db::ThroneScore& score = call.Make<db::ThroneScore>(KingdomOf(call), call.uid);
  const int64_t before = std::exchange(score.hunt, score.hunt + points);
  score.best_hunt = std::max(score.best_hunt, score.hunt);
  for (const auto& step : Rows<table::KingdomWarPveScoreReward>()) {
    // Pays the steps crossed by just this gain: from 90 to 210 it wins those at 100 and 200.
    // EndHuntRanking sets hunt back to 0, so they can be won again in the next ranking, while
    // best_hunt stays.
    if (before < step.ReqScore && step.ReqScore <= score.hunt) {
      SendPrize(call, "throne_hunt_points", AmountsOf(step.Reward) + DrawRewards(call, step.RewardCollect));
    }
  }
}

void CountBattle(Call& call, const Battle& battle) {
  CountLostPower(call, battle);
  CountSide(call, battle.attackers, battle.defenderFallen);
  CountSide(call, battle.defenders, battle.attackerFallen);
}

void BeginStay(Call& call, const db::March& march) {
  call.Make<db::ThroneScore>(march.kid, march.uid).next_look = call.Now() + Minute;
}

void CountStay(Call& call, const db::March& march) {
  // The points of earlier stays in this war use up part of the limit. The march's start_time must
  // still be the beginning of the stay.
  const int64_t earlier = call.Make<db::ThroneScore>(KingdomOf(call), call.uid).hold;
  GainWarPoints(call, &db::ThroneScore::hold, PointsForStay(call, march, earlier));
}

void ForgetWarPoints(Call& call, int64_t kid) {
  for (const db::ThroneScore* row : call.All<db::ThroneScore>(kid)) {
    db::ThroneScore& score = call.Edit(*row);
    // With steps at 0, the prizes can be won again in the new war.
    score.died = score.kill = score.hold = score.steps = 0;
  }
}

void EndHuntRanking(Call& call, int64_t kid) {
  using Row = table::KingdomWarPveScoreRank;
  int64_t rank = 0;
  // The ranking is a copy, so setting hunt to 0 on the way doesn't change the ranks of those who
  // follow.
  for (const RankedPlayer& hunter : HuntRanking(call, kid)) {
    ++rank;
    const auto* prize = FindRow<Row>([rank](const Row& row) {
      // A row for several ranks doesn't include its RankMin: 10 to 20 covers 11 to 20, and rank 10
      // belongs to a row that ends there. A row for one rank has both alike.
      return (row.RankMin == rank && row.RankMax == rank) || (row.RankMin < rank && rank <= row.RankMax);
    });
    if (prize != nullptr) {
      Call player = call.As(hunter.uid);
      db::Mail& mail = DeliverMail(player, "throne_hunt_rank");
      mail.param.Set("subject", Json::Array({std::to_string(rank)}));
      AttachGift(player, mail, AmountsOf(prize->Reward));
    }
    call.Edit<db::ThroneScore>(kid, hunter.uid).hunt = 0;
  }
}

int64_t SumOfWar(const db::ThroneScore& score) {
  return score.died + score.kill + score.hold;
}

db::ThroneScore WarPointsOf(Call& call, int64_t kid, int64_t uid) {
  const auto* found = call.Find<db::ThroneScore>(kid, uid);
  // A copy, so the points of the unfinished stay don't get into the row and count twice at its
  // end.
  db::ThroneScore score = found ? *found : db::ThroneScore();
  Call player = call.As(uid);
  for (const db::March* march : OwnMarches(player)) {
    if (march->state == MarchState::holding_wonder && march->kid == kid) {
      // hold grows from march to march, so several marches share one limit.
      score.hold += PointsForStay(call, *march, score.hold);
    }
  }
  return score;
}

std::vector<RankedPlayer> HuntRanking(Call& call, int64_t kid) {
  std::vector<RankedPlayer> players;
  for (const db::ThroneScore* score : call.All<db::ThroneScore>(kid)) {
    players.push_back({score->uid, score->hunt});
  }
  return Ranked(std::move(players));
}

std::vector<RankedPlayer> WarRanking(Call& call, int64_t kid) {
  std::vector<RankedPlayer> players;
  for (const db::ThroneScore* score : call.All<db::ThroneScore>(kid)) {
    // The points of a running stay are counted in, so this ranking can change before the stay is
    // over.
    players.push_back({score->uid, SumOfWar(WarPointsOf(call, kid, score->uid))});
  }
  return Ranked(std::move(players));
}

}  // namespace server
