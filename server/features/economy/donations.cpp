// Donations to the resistance, in rounds of fixed length. What a round has brought waits until it is taken.
#include <algorithm>
#include <optional>
#include <set>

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

// At least 1, since RoundAt divides by it.
int64_t RoundLength() {
  return std::max<int64_t>(1, WholeConstant("subsidize_defiance_rank_cd"));
}

int64_t RoundAt(int64_t time) {
  return (time - FirstRound) / RoundLength();
}

// The end already belongs to the next round: with a length of 100, round 2 ends at FirstRound +
// 300, for which RoundAt gives 3.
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
  const auto count = [&](int64_t alliance, int64_t score) {
    // One entry for each alliance, in the order in which they first turn up among the donations.
    const auto known = std::ranges::find(ranking, alliance, &AllianceScore::alliance);
    known == ranking.end() ? void(ranking.push_back({alliance, score})) : void(known->score += score);
  };
  // A player's row counts for his alliance of the moment, and through `earlier` also for those he
  // gave with before in the same round.
  for (const db::Donation* given : call.All<db::Donation>(round)) {
    count(given->alliance_id, given->score);
    for (const auto& [alliance, score] : given->earlier) {
      count(alliance, score);
    }
  }
  // Stable, so alliances with equal scores keep the order in which they turned up.
  std::ranges::stable_sort(ranking, std::greater(), &AllianceScore::score);
  return ranking;
}

int64_t RankOf(int64_t alliance, const std::vector<AllianceScore>& ranking) {
  return RankIn(ranking, alliance, &AllianceScore::alliance);
}

// One more than the number of members with a higher score, so equals share a rank: 50, 50 and 30
// points give 1, 1 and 3. Points that lie in `earlier` don't count here, though they do for the
// alliance.
int64_t RankInAlliance(Call& call, const db::Donation& own) {
  const auto given = call.All<db::Donation>(own.round);
  return 1 + std::ranges::count_if(given, [&own](const db::Donation* other) {
           return other->alliance_id == own.alliance_id && other->score > own.score;
         });
}

Json TellRanking(Call& call, const std::vector<AllianceScore>& ranking) {
  Json list = Json::Array();
  for (const auto& [id, score] : ranking) {
    // An alliance that can't be found is left out. The rank is taken from the length of the list
    // so far, so those after it move up and leave no gap.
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

// Member rank 7 looks up the row of rank 4. Null means that this pair of ranks earns nothing.
const table::SubsidizeDefianceRank* RewardFor(int64_t allianceRank, int64_t memberRank) {
  return FindRow<table::SubsidizeDefianceRank>([=](const table::SubsidizeDefianceRank& row) {
    return row.AllianceRank == allianceRank && row.MemberRank == std::min(memberRank, LastMemberRank);
  });
}

/// Who changes his alliance leaves the points of the round with the old one.
void AddScore(db::Donation& own, int64_t alliance, int64_t score) {
  // With 30 points given for A, a first donation for B files the 30 under A and starts B at 0.
  // Back in A, the 30 return to `score` and leave `earlier`; if they stayed there, RankedAlliances
  // would count them twice.
  if (own.alliance_id != alliance) {
    if (own.score > 0) {
      own.earlier[own.alliance_id] = own.score;
    }
    own.alliance_id = alliance;
    own.score = own.earlier.Get(alliance);
    own.earlier.erase(alliance);
  }
  own.score += score;
}

// `given` points to the donation's row and doesn't own it. `memberRank` is the actual rank, before
// RewardFor caps it.
struct RoundReward {
  const db::Donation* given = nullptr;
  int64_t allianceRank = 0;
  int64_t allianceScore = 0;
  int64_t memberRank = 0;
  const table::SubsidizeDefianceRank* reward = nullptr;
};

/// Of a round that is over, unless it has been taken.
std::optional<RoundReward> RewardOf(Call& call, const db::Donation& given) {
  // The current round is refused because its ranks can still change. A row of DonationReward marks
  // the round as taken by this player.
  if (given.round >= RoundAt(call.Now()) || call.Find<db::DonationReward>(given.uid, given.round)) {
    return std::nullopt;
  }
  const auto ranking = RankedAlliances(call, given.round);
  const int64_t rank = RankOf(given.alliance_id, ranking);
  const int64_t memberRank = RankInAlliance(call, given);
  const auto* reward = RewardFor(rank, memberRank);
  // The donation is itself among those ranked, so its alliance has a place and the index is valid.
  return reward ? std::optional(RoundReward{&given, rank, ranking[static_cast<size_t>(rank - 1)].score,
                                            memberRank, reward})
                : std::nullopt;
}

/// Of the first round whose reward the player hasn't taken yet.
std::optional<RoundReward> WaitingReward(Call& call) {
  for (const db::Donation* given : call.All<db::Donation>()) {
    if (given->uid == call.uid) {
      if (auto reward = RewardOf(call, *given)) {
        return reward;
      }
    }
  }
  return std::nullopt;
}

/// Rounds from which nobody has anything to take. The last one can still be looked at.
void ForgetRounds(Call& call) {
  // The round before the current one. In round 10 this is 9, so only rounds up to 8 can be
  // forgotten.
  const int64_t last = RoundAt(call.Now()) - 1;
  const auto donations = call.All<db::Donation>();
  std::set<int64_t> awaited;
  for (const db::Donation* given : donations) {
    // Neighbours don't hold a round back with rewards that they leave untaken.
    if (given->round < last && !IsNeighbour(call, given->uid) && RewardOf(call, *given)) {
      // One waiting player keeps the whole round, because his ranks are worked out from the rows
      // of all who gave.
      awaited.insert(given->round);
    }
  }
  // Rows go in a second pass, once all rewards are known. Removing them during the first would
  // change the ranks that RewardOf still has to work out.
  for (const db::Donation* given : donations) {
    if (given->round < last && !awaited.contains(given->round)) {
      // The mark goes together with the donation, whose row is removed last because it names the
      // player and the round.
      if (const auto* taken = call.Find<db::DonationReward>(given->uid, given->round)) {
        call.Remove(*taken);
      }
      call.Remove(*given);
    }
  }
}

const OnDayChange forgetRounds([](Call& call) {
  if (call.uid == Neighbours(call).front()) {  // once for all players
    ForgetRounds(call);
  }
});

void GiveAsNeighbour(Call& neighbour, int64_t round) {
  // A neighbour outside an alliance gives nothing. The others get bare points: nothing is paid and
  // no parcel is counted.
  if (const int64_t alliance = AllianceOf(neighbour)) {
    AddScore(neighbour.Make<db::Donation>(round, neighbour.uid), alliance, 10 * (1 + neighbour.Random(20)));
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
  const int64_t rank = RankOf(alliance, ranking);
  const auto* own = call.Find<db::Donation>(round, call.uid);
  // After a change of alliance the row names the old one until the player gives again. Until then
  // he has no rank or score in the new one.
  const bool hasGiven = own && own->alliance_id == alliance;
  // This can be a round older than the last one. If nothing waits, `reward_id` is 0 and the ranks
  // are told as 1.
  const auto waiting = WaitingReward(call);
  call.payload =
      Json::Object({{"end_time", EndOfRound(round)},
                    {"reward_id", waiting ? waiting->given->round : 0},
                    {"last_user_rank", waiting ? waiting->memberRank : 1},
                    {"last_alliance_rank", waiting ? waiting->allianceRank : 1},
                    {"last_alliance_score", waiting ? waiting->allianceScore : 0},
                    {"subsidize_info", own ? ToJson(own->parcels) : Json::Object()},
                    {"my_alliance_rank", rank},
                    {"my_alliance_score", rank == 0 ? 0 : ranking[static_cast<size_t>(rank - 1)].score},
                    {"my_rank", hasGiven ? RankInAlliance(call, *own) : 0},
                    {"my_score", hasGiven ? own->score : 0},
                    {"alliance_ranks", TellRanking(call, ranking)}});
}

// ForgetRounds spares the previous round, so its donations are still there to be ranked.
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
  // Only these three resources can be given; the check goes by the row's Id, not by the number the
  // client sends.
  Require(resource == "resource_ammo" || resource == "resource_energy" || resource == "resource_material",
          refusal::BadArgument);
  auto& own = call.Make<db::Donation>(RoundAt(call.Now()), call.uid);
  // Times of 0 means no limit of the parcel's own. Otherwise benefits can change it, and a
  // fraction doesn't count: 3.9 allows 3.
  const int64_t limit = parcel.Times == 0 ? MaxCount
                                          : BoostedDown(call, "calc_subsidize_defiance_times",
                                                        static_cast<double>(parcel.Times));
  // The row belongs to one round, so the count starts anew with the next. With a limit of 3, the
  // fourth parcel of a kind is refused.
  Require(own.parcels.Get(parcel.InternalId) < limit, refusal::TooMany);
  Pay(call, {{in.i_resource_id, parcel.CostResource}}, {.diamonds = in.diamond});
  Grant(call, IdOf<table::ResourceMain>("resource_gold"),
        BoostedDown(call, "calc_subsidize_defiance_get_gold", static_cast<double>(parcel.GetGold)));
  // Must come before RankInAlliance below: it moves the row to the present alliance and adds the
  // points that the answer tells.
  AddScore(own, alliance, parcel.GetScore);
  ++own.parcels[parcel.InternalId];
  call.payload = Json::Object({{"rank", RankInAlliance(call, own)}, {"score", own.score}});
}

OPERATION(ResistanceDonation, GainReward) {
  const auto waiting = WaitingReward(call);
  Require(waiting.has_value(), refusal::AlreadyDone);
  // Marks the round as taken, so the next call of WaitingReward goes on to another one.
  call.Own<db::DonationReward>(waiting->given->round);
  Grant(call, waiting->reward->Reward);
  // Nothing is drawn here: each entry is granted with its `max_num`.
  for (const RandomReward& possible : waiting->reward->RewardCollect) {
    Grant(call, possible.i_id, possible.max_num);
  }
}

}  // namespace server
