// The rankings of the donors, and the weekly rewards.
#include "server/db/alliance_donation.h"
#include "server/db/user_info.h"
#include "server/db/user_status.h"
#include "server/features/activity/rewards.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/donations.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_rank.h"
#include "server/rules/weeks.h"
#include "server/table/alliance_donate_reward.h"
#include "server/table/alliance_levels.h"

namespace server {
namespace {

// Keeps a running sum of donations per alliance, period length, period start and donor, and draws
// the ranked lists and weekly rewards from these rows. Because the start is part of the key, a new
// day or week simply opens new rows, and last week's rows stay as they were for the claim. Ranks
// aren't stored: the lists, the claim, the payment on leaving and the day change sort the rows
// anew. The mark is_rewarded on a weekly row keeps its reward from being paid twice.
constexpr int64_t AllTime = 0;
/// In the order of the client's tabs.
constexpr int64_t Lengths[] = {Day, Week, AllTime};
/// What the three figures of each length are called.
constexpr const char* Prefixes[] = {"day_", "week_", "history_"};

// All time begins at 0, so its rows share one key for good, and StartOfPeriod isn't asked for a
// period without length.
int64_t StartOf(Call& call, int64_t length) {
  return length == AllTime ? 0 : StartOfPeriod(call.Now(), length);
}

int64_t LastWeek(Call& call) {
  return StartOf(call, Week) - Week;
}

// Books the gift to the call's own player, so whoever counts for another member must pass a call
// made with As.
void Count(Call& call, int64_t allianceId, int64_t length, int64_t since, const Contribution& gift) {
  auto& sum = call.Make<db::AllianceDonation>(allianceId, length, since, call.uid);
  sum.donation += gift.donation;
  sum.alliance_exp += gift.allianceExp;
  sum.honor += gift.honor;
}

/// The most generous first.
std::vector<const db::AllianceDonation*> Donors(Call& call, int64_t allianceId, int64_t length,
                                                int64_t since) {
  // The key without its last part, the uid, finds the rows of all donors of this one period.
  auto donors = call.All<db::AllianceDonation>(allianceId, length, since);
  // Stable, so that equal donations keep the order in which the rows were found, and the list
  // shown and the claim agree on the rank.
  std::ranges::stable_sort(donors, std::greater(), &db::AllianceDonation::donation);
  return donors;
}

// The figures are those of the running day, the running week and all time, even where the rank
// comes from last week's list. A member without a row for a length gets zeros.
Json EntryFor(Call& call, int64_t allianceId, int64_t uid, int64_t rank) {
  const auto& user = call.Get<db::UserInfo>(uid);
  Json entry = Json::Object(
      {{"uid", uid}, {"rank", rank}, {"name", user.name}, {"portrait", user.portrait}, {"icon", user.icon}});
  for (size_t i = 0; i < std::size(Lengths); ++i) {
    const auto* sum = call.Find<db::AllianceDonation>(allianceId, Lengths[i], StartOf(call, Lengths[i]), uid);
    const std::string prefix = Prefixes[i];
    entry.Set(prefix + "donation", sum ? sum->donation : 0);
    entry.Set(prefix + "alliance_exp", sum ? sum->alliance_exp : 0);
    entry.Set(prefix + "honor", sum ? sum->honor : 0);
  }
  return entry;
}

/// The members who have given enough in a week, in their order.
std::vector<const db::AllianceDonation*> WinnersOf(Call& call, const db::Alliance& alliance, int64_t week) {
  // The minimum is that of the alliance's present level, not of its level in that week. Without a
  // level row everybody in the list wins. The list is sorted, so only its tail falls away: of 900,
  // 700 and 300 with a minimum of 500, ranks 1 and 2 remain.
  const auto* level = AllianceLevel(alliance.level);
  auto donors = Donors(call, alliance.alliance_id, Week, week);
  std::erase_if(donors, [&](const auto* donor) { return level && donor->donation < level->MinDonate; });
  return donors;
}

std::vector<const db::AllianceDonation*> Winners(Call& call, const db::Alliance& alliance) {
  return WinnersOf(call, alliance, LastWeek(call));
}

/// 0 for a player who isn't among them.
int64_t RankAmong(const std::vector<const db::AllianceDonation*>& winners, int64_t uid) {
  const auto own = std::ranges::find(winners, uid, &db::AllianceDonation::uid);
  return own == winners.end() ? 0 : own - winners.begin() + 1;
}

// The first three ranks have rows of their own and the others share row 0: rank 2 reads
// alliance_reward_2, rank 7 reads alliance_reward_0. Rank 0, which means no winner, would read the
// shared row too, so callers must check for it first.
Amounts RewardOfRank(int64_t rank) {
  const auto& reward =
      Row<table::AllianceDonateReward>("alliance_reward_" + std::to_string(rank <= 3 ? rank : 0));
  return reward.Resource + reward.RewardItem;
}

/// Whoever leaves gets the reward that he hasn't claimed yet.
void PayLeaver(Call& call, const Deed& left) {
  // Takes the alliance from the deed. The row isn't marked as rewarded here, as the caller removes
  // it right after.
  const auto winners = Winners(call, call.Get<db::Alliance>(left.subject));
  if (const int64_t rank = RankAmong(winners, call.uid);
      rank > 0 && !winners[static_cast<size_t>(rank - 1)]->is_rewarded) {
    Grant(call, RewardOfRank(rank));
  }
}

// Pays first, because the rank is counted from the very rows that are removed next. All lengths
// go, all time included, so who comes back starts from nothing, and those behind him in a list
// move up.
void ForgetDonationsOfLeaver(Call& call, const Deed& left) {
  PayLeaver(call, left);
  for (const auto* sum : call.All<db::AllianceDonation>(left.subject)) {
    if (sum->uid == call.uid) {
      call.Remove(*sum);
    }
  }
}

/// Who has been away for as long as a week's reward could be claimed finds it in the hall.
void KeepDonorsReward(Call& call) {
  // If this week began on day 21, this is the week from day 7 to 13, whose reward could be claimed
  // from day 14 to 20.
  const int64_t week = LastWeek(call) - Week;
  const auto* own = call.Find<db::AllianceDonation>(AllianceOf(call), Week, week, call.uid);
  // A login since the start of last week means that he could have claimed it himself, so it
  // lapses. Neighbours get nothing here.
  if (own == nullptr || own->is_rewarded || IsNeighbour(call, call.uid) ||
      call.Get<db::UserStatus>(call.uid).last_login_day >= LastWeek(call)) {
    return;
  }
  const auto& alliance = call.Get<db::Alliance>(AllianceOf(call));
  if (const int64_t rank = RankAmong(WinnersOf(call, alliance, week), call.uid); rank > 0) {
    // The row outlives this day change, so without the mark the next one would put the same reward
    // aside again.
    call.Edit(*own).is_rewarded = true;
    PutAside(call, "donor_rank", RewardOfRank(rank), {std::to_string(rank)});
  }
}

/// Those of the week before the last one still tell the rank of who has been away.
void ForgetOldDonations(Call& call) {
  for (const auto* sum : call.All<db::AllianceDonation>(AllianceOf(call))) {
    // Keeps the running week, the last one and the one before. All time has to be excepted by
    // name, since its start of 0 lies before any bound.
    if (sum->uid == call.uid && sum->length != AllTime && sum->since < LastWeek(call) - Week) {
      call.Remove(*sum);
    }
  }
}

/// Its badge shows whether there is a reward to claim.
void TellOfReward(Call& call) {
  // GetRank demands a title in an alliance, so it isn't run for a player without one. The state of
  // the reward in its answer is the same for each index.
  if (AllianceOf(call) != 0) {
    call.Push("AllianceRank:GetRank", call.Run(op::AllianceRankGetRank{}));
  }
}

/// Who is in the game when a week begins hears of it, too.
void TellOfRewardOfWeek(Call& call) {
  // Passes only at the day change that falls exactly on the start of a week, not on the other
  // days.
  if (call.Now() == StartOf(call, Week)) {
    TellOfReward(call);
  }
}

const OnLoader tellOfReward(Loader::Branch, &TellOfReward);
const OnDeed forgetDonationsOfLeaver(deed::LeftAlliance, &ForgetDonationsOfLeaver);
// The order of this one and the next doesn't matter: the week looked at here is the oldest that
// the other still keeps.
const OnDayChange keepDonorsReward(&KeepDonorsReward);
const OnDayChange forgetOldDonations(&ForgetOldDonations);
const OnDayChange tellOfRewardOfWeek(&TellOfRewardOfWeek);

}  // namespace

void CountContribution(Call& call, int64_t allianceId, const Contribution& gift) {
  for (const int64_t length : Lengths) {
    Count(call, allianceId, length, StartOf(call, length), gift);
  }
}

// Leaves out the day, as it isn't known on which one the gift was made. The start of 0 must equal
// what StartOf gives for all time, or the sum would split in two.
void CountLastWeek(Call& call, int64_t allianceId, const Contribution& gift) {
  Count(call, allianceId, Week, LastWeek(call), gift);
  Count(call, allianceId, AllTime, 0, gift);
}

OPERATION(AllianceRank, GetRank) {
  const db::Alliance& alliance = RequireTitle(call, title::Vassal);
  Require(in.index < std::ssize(Lengths), refusal::BadArgument);
  const int64_t length = Lengths[in.index];
  Json entries = Json::Array();
  for (const auto* donor : Donors(call, alliance.alliance_id, length, StartOf(call, length))) {
    // The size is read before the entry is added, so the first donor gets rank 1.
    entries.Add(EntryFor(call, alliance.alliance_id, donor->uid, static_cast<int64_t>(entries.Size()) + 1));
  }
  const bool isWinner = RankAmong(Winners(call, alliance), call.uid) > 0;
  // Null for who gave nothing last week. It is only read below for a winner, and a winner has this
  // row by definition.
  const auto* lastWeek =
      call.Find<db::AllianceDonation>(alliance.alliance_id, Week, LastWeek(call), call.uid);
  // In spite of its name, countdown holds the time at which the period ends: for a week that began
  // on day 14, that of day 21. All time has no end and gives 0.
  call.payload = Json::Object({{"countdown", length == AllTime ? 0 : StartOf(call, length) + length},
                               {"reward", !isWinner               ? ""
                                          : lastWeek->is_rewarded ? "claimed"
                                                                  : "unclaimed"},
                               {"rank", entries}});
}

OPERATION(AllianceRank, GetAwardsList) {
  const db::Alliance& alliance = RequireTitle(call, title::Vassal);
  call.payload = Json::Array();
  for (const auto* winner : Winners(call, alliance)) {
    call.payload.Add(
        EntryFor(call, alliance.alliance_id, winner->uid, static_cast<int64_t>(call.payload.Size()) + 1));
  }
}

OPERATION(AllianceRank, ClaimReward) {
  const db::Alliance& alliance = RequireTitle(call, title::Vassal);
  const int64_t rank = RankAmong(Winners(call, alliance), call.uid);
  Require(rank > 0, "There is no reward for you this week.");
  // The rank is checked before, so the row that is edited here exists.
  auto& own = call.Edit<db::AllianceDonation>(alliance.alliance_id, Week, LastWeek(call), call.uid);
  // Sets the mark and looks at its former value in one step, so a second claim is refused before
  // anything is granted.
  Require(!std::exchange(own.is_rewarded, true), refusal::AlreadyDone);
  Grant(call, RewardOfRank(rank));
}

}  // namespace server
