// Donations to the resistance, in rounds of fixed length. What a round brings is told in the next one.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/donation.h"
#include "server/db/donation_reward.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/resistance_donation.h"
#include "server/rules/ranking.h"
#include "server/table/resource_main.h"
#include "server/table/subsidize_defiance.h"
#include "server/table/subsidize_defiance_rank.h"

namespace server {
namespace {

constexpr int64_t FirstRound = 1414368000;  // Monday 27 October 2014, 00:00 UTC
constexpr int64_t LastMemberRank = 4;       // which all from there on share

int64_t RoundLength() {
  return std::max<int64_t>(1, WholeConstant("subsidize_defiance_rank_cd"));
}

int64_t RoundAt(int64_t time) {
  return (time - FirstRound) / RoundLength();
}

int64_t EndOfRound(int64_t round) {
  return FirstRound + (round + 1) * RoundLength();
}

struct AllianceScore {
  int64_t alliance;
  int64_t score;
};

/// Alliances and players that have given nothing have no place.
std::vector<AllianceScore> RankedAlliances(Call& call, int64_t round) {
  std::vector<AllianceScore> ranking;
  for (const db::Donation* given : call.All<db::Donation>(round)) {
    const auto known = std::ranges::find(ranking, given->alliance_id, &AllianceScore::alliance);
    known == ranking.end() ? void(ranking.push_back({given->alliance_id, given->score}))
                           : void(known->score += given->score);
  }
  std::ranges::stable_sort(ranking, std::greater(), &AllianceScore::score);
  return ranking;
}

int64_t RankOf(int64_t alliance, const std::vector<AllianceScore>& ranking) {
  return RankIn(ranking, alliance, &AllianceScore::alliance);
}

int64_t RankInAlliance(Call& call, const db::Donation& own) {
  const auto given = call.All<db::Donation>(own.round);
  return 1 + std::ranges::count_if(given, [&own](const db::Donation* other) {
           return other->alliance_id == own.alliance_id && other->score > own.score;
         });
}

Json TellRanking(Call& call, const std::vector<AllianceScore>& ranking) {
  Json list = Json::Array();
  for (const auto& [id, score] : ranking) {
    if (const auto* alliance = call.Find<db::Alliance>(id)) {
      list.Add(Json::Object({{"alliance_id", id},
                             {"kid", alliance->kid},
                             {"rank", list.Size() + 1},
                             {"score", score},
                             {"name", alliance->name},
                             {"acronym", alliance->acronym},
                             {"tag", alliance->acronym},
                             {"symbol_code", alliance->symbol_code},
                             {"member", std::ssize(MembersOf(call, id))}}));
    }
  }
  return list;
}

const table::SubsidizeDefianceRank* RewardFor(int64_t allianceRank, int64_t memberRank) {
  return FindRow<table::SubsidizeDefianceRank>([=](const table::SubsidizeDefianceRank& row) {
    return row.AllianceRank == allianceRank && row.MemberRank == std::min(memberRank, LastMemberRank);
  });
}

void GiveAsNeighbour(Call& neighbour, int64_t round) {
  if (const int64_t alliance = AllianceOf(neighbour)) {
    auto& given = neighbour.Make<db::Donation>(round, neighbour.uid);
    given.alliance_id = alliance;
    given.score += 10 * (1 + neighbour.Random(20));
  }
}

/// The neighbours have given in the last two rounds.
const OnNewWorld firstDonations([](Call& call) {
  for (const int64_t uid : Neighbours(call)) {
    Call neighbour = call.As(uid);
    GiveAsNeighbour(neighbour, RoundAt(call.Now()));
    GiveAsNeighbour(neighbour, RoundAt(call.Now()) - 1);
  }
});
const Habit give("give_to_resistance", 30 * Minute,
                 [](Call& neighbour) { GiveAsNeighbour(neighbour, RoundAt(neighbour.Now())); });

}  // namespace

OPERATION(ResistanceDonation, GetInfo) {
  const int64_t alliance = AllianceOf(call);
  Require(alliance != 0, refusal::NotInAlliance);
  const int64_t round = RoundAt(call.Now());
  const auto ranking = RankedAlliances(call, round);
  const auto lastRanking = RankedAlliances(call, round - 1);
  const auto* own = call.Find<db::Donation>(round, call.uid);
  const auto* last = call.Find<db::Donation>(round - 1, call.uid);
  const int64_t lastRank = last ? RankOf(last->alliance_id, lastRanking) : 0;
  const bool isWaiting = last && RewardFor(lastRank, RankInAlliance(call, *last)) &&
                         !call.Find<db::DonationReward>(call.uid, round - 1);
  const auto scoreOf = [](const std::vector<AllianceScore>& list, int64_t rank) {
    return rank == 0 ? 0 : list[static_cast<size_t>(rank - 1)].score;
  };
  call.payload = Json::Object({{"end_time", EndOfRound(round)},
                               {"reward_id", isWaiting ? round - 1 : 0},
                               {"last_user_rank", last ? RankInAlliance(call, *last) : 1},
                               {"last_alliance_rank", std::max<int64_t>(1, lastRank)},
                               {"last_alliance_score", scoreOf(lastRanking, lastRank)},
                               {"subsidize_info", own ? ToJson(own->parcels) : Json::Object()},
                               {"my_alliance_rank", RankOf(alliance, ranking)},
                               {"my_alliance_score", scoreOf(ranking, RankOf(alliance, ranking))},
                               {"my_rank", own ? RankInAlliance(call, *own) : 0},
                               {"my_score", own ? own->score : 0},
                               {"alliance_ranks", TellRanking(call, ranking)}});
}

OPERATION(ResistanceDonation, GetHistoryRank) {
  call.payload =
      Json::Object({{"alliance_ranks", TellRanking(call, RankedAlliances(call, RoundAt(call.Now()) - 1))}});
}

OPERATION(ResistanceDonation, Subsidize) {
  const int64_t alliance = AllianceOf(call);
  Require(alliance != 0, refusal::NotInAlliance);
  const auto& parcel = Row<table::SubsidizeDefiance>(in.i_subsidize_id);
  Require(StrongholdLevel(call) >= parcel.UnlockLevel, refusal::Locked);
  const std::string& resource = Row<table::ResourceMain>(in.i_resource_id).Id;
  Require(resource == "resource_ammo" || resource == "resource_energy" || resource == "resource_material",
          refusal::BadArgument);
  auto& own = call.Make<db::Donation>(RoundAt(call.Now()), call.uid);
  const int64_t limit = parcel.Times == 0 ? MaxCount
                                          : BoostedDown(call, "calc_subsidize_defiance_times",
                                                        static_cast<double>(parcel.Times));
  Require(own.parcels.Get(parcel.InternalId) < limit, refusal::TooMany);
  Pay(call, {{in.i_resource_id, parcel.CostResource}}, {.diamonds = in.diamond});
  Grant(call, IdOf<table::ResourceMain>("resource_gold"),
        BoostedDown(call, "calc_subsidize_defiance_get_gold", static_cast<double>(parcel.GetGold)));
  own.alliance_id = alliance;
  own.score += parcel.GetScore;
  ++own.parcels[parcel.InternalId];
  call.payload = Json::Object({{"rank", RankInAlliance(call, own)}, {"score", own.score}});
}

OPERATION(ResistanceDonation, GainReward) {
  const int64_t round = RoundAt(call.Now()) - 1;
  const auto& last = call.Get<db::Donation>(round, call.uid);
  Require(call.Find<db::DonationReward>(call.uid, round) == nullptr, refusal::AlreadyDone);
  const auto* reward =
      RewardFor(RankOf(last.alliance_id, RankedAlliances(call, round)), RankInAlliance(call, last));
  Require(reward != nullptr, refusal::NotFound);
  call.Own<db::DonationReward>(round);
  Grant(call, reward->Reward);
  for (const RandomReward& possible : reward->RewardCollect) {
    Grant(call, possible.i_id, possible.max_num);
  }
}

}  // namespace server
