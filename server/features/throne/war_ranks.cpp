// The rankings of the war for the throne.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/throne_score.h"
#include "server/db/user_info.h"
#include "server/features/kingdom/map.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/kingdom_war.h"

namespace server {
namespace {

constexpr size_t PlacesTold = 20;

using Points = int64_t (*)(const db::ThroneScore&);

int64_t PvePoints(const db::ThroneScore& score) {
  return score.pve;
}
int64_t PvpPoints(const db::ThroneScore& score) {
  return score.died + score.kill + score.hold;
}

std::vector<const db::ThroneScore*> Ranking(Call& call, Points points) {
  auto scores = call.All<db::ThroneScore>(HomeKingdom);
  std::erase_if(scores, [points](const db::ThroneScore* score) { return points(*score) == 0; });
  std::ranges::stable_sort(scores, std::greater(), [points](const auto* score) { return points(*score); });
  return scores;
}

int64_t RankOf(const std::vector<const db::ThroneScore*>& ranking, int64_t uid) {
  const auto own = std::ranges::find(ranking, uid, &db::ThroneScore::uid);
  return own == ranking.end() ? 0 : own - ranking.begin() + 1;
}

Json TellPlayers(Call& call, const std::vector<const db::ThroneScore*>& ranking, Points points) {
  Json list = Json::Array();
  for (const db::ThroneScore* score : ranking) {
    const auto& user = call.Get<db::UserInfo>(score->uid);
    const auto* alliance = call.Find<db::Alliance>(user.alliance_id);
    if (list.Size() < PlacesTold) {
      list.Add(Json::Object({{"uid", user.uid},
                             {"rank", list.Size() + 1},
                             {"name", user.name},
                             {"portrait", user.portrait},
                             {"icon", user.icon},
                             {"acronym", alliance ? alliance->acronym : ""},
                             {"score", points(*score)}}));
    }
  }
  return list;
}

struct AllianceScore {
  const db::Alliance* alliance;
  int64_t score;
};

std::vector<AllianceScore> RankedAlliances(Call& call) {
  std::vector<AllianceScore> ranking;
  for (const db::Alliance* alliance : call.All<db::Alliance>()) {
    ranking.push_back({alliance, 0});
    for (const db::ThroneScore* score : call.All<db::ThroneScore>(HomeKingdom)) {
      const bool isMember = call.Get<db::UserInfo>(score->uid).alliance_id == alliance->alliance_id;
      ranking.back().score += isMember ? PvpPoints(*score) : 0;
    }
  }
  std::erase_if(ranking, [](const AllianceScore& entry) { return entry.score == 0; });
  std::ranges::stable_sort(ranking, std::greater(), &AllianceScore::score);
  return ranking;
}

/// The last war has left its marks.
const OnNewWorld pastWar([](Call& call) {
  for (const int64_t uid : Neighbours(call)) {
    auto& score = call.Make<db::ThroneScore>(HomeKingdom, uid);
    score.pve = 50 * call.Random(60);
    score.died = 10 * call.Random(90);
    score.kill = 10 * call.Random(200);
    score.hold = uid % 3 == 0 ? 10 * call.Random(60) : 0;
  }
});
const OnNewPlayer ownPart([](Call& call, Account account) {
  if (account == Account::Seasoned && !IsNeighbour(call, call.uid)) {
    auto& score = call.Make<db::ThroneScore>(HomeKingdom, call.uid);
    score.pve = 950;
    score.died = 240;
    score.kill = 610;
    score.hold = 90;
  }
});

}  // namespace

OPERATION(KingdomWar, GetPveRank) {
  const auto ranking = Ranking(call, &PvePoints);
  const auto* own = call.Find<db::ThroneScore>(HomeKingdom, call.uid);
  call.payload = Json::Object({{"is_boss_rank", in.is_boss_rank},
                               {"end_time", call.Today() + Day},
                               {"self_score", own ? own->pve : 0},
                               {"self_rank", RankOf(ranking, call.uid)},
                               {"max_total_score", ranking.empty() ? 0 : ranking.front()->pve},
                               {"max_score_leader_uid", ranking.empty() ? 0 : ranking.front()->uid},
                               {"list", TellPlayers(call, ranking, &PvePoints)}});
}

OPERATION(KingdomWar, GetPvpRank) {
  const auto ranking = Ranking(call, &PvpPoints);
  const db::ThroneScore none;
  const auto* found = call.Find<db::ThroneScore>(HomeKingdom, call.uid);
  const db::ThroneScore& own = found ? *found : none;
  call.payload = Json::Object({{"died_score", own.died},
                               {"kill_score", own.kill},
                               {"hold_score", own.hold},
                               {"self_user_score", PvpPoints(own)},
                               {"self_user_rank", RankOf(ranking, call.uid)},
                               {"self_alliance_score", 0},
                               {"self_alliance_rank", 0},
                               {"user_list", TellPlayers(call, ranking, &PvpPoints)},
                               {"alliance_list", Json::Array()}});
  for (const auto& [alliance, score] : RankedAlliances(call)) {
    Json& list = *call.payload.Find("alliance_list");
    list.Add(Json::Object({{"alliance_id", alliance->alliance_id},
                           {"rank", list.Size() + 1},
                           {"name", alliance->name},
                           {"acronym", alliance->acronym},
                           {"icon", alliance->symbol_code},
                           {"score", score}}));
    if (alliance->alliance_id == call.Get<db::UserInfo>(call.uid).alliance_id) {
      call.payload.Set("self_alliance_score", score);
      call.payload.Set("self_alliance_rank", call.payload["alliance_list"].Size());
    }
  }
}

}  // namespace server
