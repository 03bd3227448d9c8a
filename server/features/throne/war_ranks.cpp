// The rankings of the war for the throne, as clients ask for them.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/throne_ranking.h"
#include "server/db/user_info.h"
#include "server/db/wonder.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/throne/points.h"
#include "server/op/kingdom_war.h"
#include "server/rules/ranking.h"

namespace server {
namespace {

// Answers the two ranking requests by reckoning the lists anew each time; nothing is stored here.
// HuntRanking and WarRanking give the players, the caller's own rank is looked up in that full
// ranking, and TellPlayers cuts only the list that is sent. Alliances have no scores of their own:
// RankedAlliances adds up their members' points and sorts the sums.
constexpr size_t PlacesTold = 20;

using Ranking = std::vector<RankedPlayer>;

Json TellPlayers(Call& call, const Ranking& ranking) {
  Json list = Json::Array();
  for (size_t place = 0; place < std::min(PlacesTold, ranking.size()); ++place) {
    const auto& user = call.Get<db::UserInfo>(ranking[place].uid);
    const auto* alliance = call.Find<db::Alliance>(user.alliance_id);
    list.Add(Json::Object({{"uid", user.uid},
                           {"rank", place + 1},
                           {"name", user.name},
                           {"portrait", user.portrait},
                           {"icon", user.icon},
                           {"acronym", alliance ? alliance->acronym : ""},
                           {"score", ranking[place].points}}));
  }
  return list;
}

struct RankedAlliance {
  const db::Alliance* alliance;
  int64_t points;
};

/// An alliance has the points of its members.
std::vector<RankedAlliance> RankedAlliances(Call& call, const Ranking& players) {
  std::vector<RankedAlliance> ranking;
  for (const RankedPlayer& player : players) {
    const auto* alliance = call.Find<db::Alliance>(call.Get<db::UserInfo>(player.uid).alliance_id);
    if (alliance == nullptr) {
      continue;
    }
    // Rows are compared by address, so each lookup of an alliance must give the same object.
    // Players of X with 50, Y with 40 and Y with 30 become X 50 and Y 70.
    const auto known = std::ranges::find(ranking, alliance, &RankedAlliance::alliance);
    if (known == ranking.end()) {
      ranking.push_back({alliance, player.points});
    } else {
      known->points += player.points;
    }
  }
  // Needed because the order of the best players isn't the order of the sums: Y with 70 now goes
  // before X with 50. Being stable, it leaves equal sums in the order in which their first members
  // were ranked.
  std::ranges::stable_sort(ranking, std::greater(), &RankedAlliance::points);
  return ranking;
}

/// The best day of any hunter.
db::ThroneScore BestHunt(Call& call, int64_t kid) {
  db::ThroneScore best;
  for (const db::ThroneScore* score : call.All<db::ThroneScore>(kid)) {
    // Strictly more, so of equal hunts the first row found stays. If no row beats the default one,
    // that is what the caller gets.
    if (score->best_hunt > best.best_hunt) {
      best = *score;
    }
  }
  return best;
}

}  // namespace

/// The monsters of the locks and the daily one are never there at the same time.
OPERATION(KingdomWar, GetPveRank) {
  const int64_t kid = KingdomOf(call);
  // True if the boss ranking is asked for while locks remain, or the other one when none do. The
  // two remaining combinations get an empty ranking instead of the scores for the wrong monsters.
  const bool isMeant = in.is_boss_rank == (call.Get<db::Wonder>(kid).lock_num > 0);
  const Ranking ranking = isMeant ? HuntRanking(call, kid) : Ranking();
  const db::ThroneScore best = isMeant ? BestHunt(call, kid) : db::ThroneScore();
  const int64_t rank = RankIn(ranking, call.uid, &RankedPlayer::uid);
  call.payload = Json::Object({{"is_boss_rank", in.is_boss_rank},
                               {"end_time", call.Get<db::ThroneRanking>(kid).end_time},
                               {"self_score", rank > 0 ? ranking[static_cast<size_t>(rank - 1)].points : 0},
                               {"self_rank", rank},
                               {"max_total_score", best.best_hunt},
                               {"max_score_leader_uid", best.uid},
                               {"list", TellPlayers(call, ranking)}});
}

OPERATION(KingdomWar, GetPvpRank) {
  const Ranking ranking = WarRanking(call, KingdomOf(call));
  const db::ThroneScore own = WarPointsOf(call, KingdomOf(call), call.uid);
  const int64_t allianceId = call.Get<db::UserInfo>(call.uid).alliance_id;
  Json alliances = Json::Array();
  // Stays at 0 points, with rank 0, if the player's alliance isn't in the ranking.
  RankedAlliance ownAlliance{};
  int64_t ownAllianceRank = 0;
  for (const RankedAlliance& entry : RankedAlliances(call, ranking)) {
    const auto& [alliance, points] = entry;
    // The rank is the size before this entry is added, plus 1. Afterwards the size itself is the
    // rank, as used below for the player's own alliance: the third entry has 2 + 1, then 3.
    alliances.Add(Json::Object({{"alliance_id", alliance->alliance_id},
                                {"rank", alliances.Size() + 1},
                                {"name", alliance->name},
                                {"acronym", alliance->acronym},
                                {"icon", alliance->symbol_code},
                                {"score", points}}));
    if (alliance->alliance_id == allianceId) {
      ownAlliance = entry;
      ownAllianceRank = static_cast<int64_t>(alliances.Size());
    }
  }
  call.payload = Json::Object({{"died_score", own.died},
                               {"kill_score", own.kill},
                               {"hold_score", own.hold},
                               {"self_user_score", SumOfWar(own)},
                               {"self_user_rank", RankIn(ranking, call.uid, &RankedPlayer::uid)},
                               {"self_alliance_score", ownAlliance.points},
                               {"self_alliance_rank", ownAllianceRank},
                               {"user_list", TellPlayers(call, ranking)},
                               {"alliance_list", std::move(alliances)}});
}

}  // namespace server
