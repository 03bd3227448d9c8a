// The daily sign-in: seven rewards, one for each day on which the player signs in.
#include "server/db/sign_in.h"

#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/lots.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/daily_sign_in_group.h"
#include "server/table/daily_sign_in_main.h"

namespace server {
namespace {

// Hands each player one of seven drawn rewards a day. Both operations fetch the cycle through
// PresentCycle, which first draws a new one where none exists or the old one is over, so the
// rewards shown and the reward granted come from the same stored list. The row keeps how many days
// are signed and when the last signing was; a missed day delays the cycle but doesn't reset it.
constexpr int64_t DaysOfCycle = 7;

// The level picks one group, and all seven days are drawn from it. Since the ids are stored, a
// level gained later counts only from the next cycle.
std::vector<int64_t> DrawRewards(Call& call) {
  const int64_t level = StrongholdLevel(call);
  const auto& group = DrawLot<table::DailySignInGroup>(call, [level](const auto& row) {
    return row.MinLevel <= level && level <= row.MaxLevel ? row.Weight : 0;
  });
  std::vector<int64_t> rewards;
  for (int64_t day = 1; day <= DaysOfCycle; ++day) {
    rewards.push_back(DrawLot<table::DailySignInMain>(call, [&](const auto& row) {
                        return row.Group == group.InternalId && row.Date == day ? row.Weight : 0;
                      }).InternalId);
  }
  return rewards;
}

db::SignIn& PresentCycle(Call& call) {
  auto& cycle = call.Own<db::SignIn>();
  // On the day of the seventh signing the full cycle stays, so that GetSignIn still shows seven
  // days and status 1.
  const bool isOver = cycle.signed_days == DaysOfCycle && cycle.last_day < call.Today();
  if (cycle.rewards.empty() || isOver) {
    cycle.rewards = DrawRewards(call);
    cycle.signed_days = 0;
  }
  return cycle;
}

/// The seasoned player has signed in on the last two days.
void GiveFirstCycle(Call& call, Account account) {
  if (account == Account::Seasoned && !IsNeighbour(call, call.uid)) {
    auto& cycle = PresentCycle(call);
    cycle.signed_days = 2;
    // With yesterday as the last day, today's signing is still open and brings the third reward.
    cycle.last_day = call.Today() - Day;
  }
}

const OnLoader tellSignIn(Loader::Main, "Player:GetSignIn");
const OnNewPlayer firstCycle(&GiveFirstCycle);

}  // namespace

OPERATION(Player, GetSignIn) {
  const auto& cycle = PresentCycle(call);
  call.payload = Json::Object(
      {{"sign_in_day_num", cycle.signed_days}, {"status", cycle.last_day == call.Today() ? 1 : 0}});
  for (int64_t day = 1; day <= DaysOfCycle; ++day) {
    call.payload.Set("day_" + std::to_string(day), cycle.rewards[static_cast<size_t>(day - 1)]);
  }
}

OPERATION(Player, SignIn) {
  auto& cycle = PresentCycle(call);
  Require(cycle.last_day < call.Today(), refusal::AlreadyDone);
  // The count of signed days is also the index of the next reward: after 2 days, index 2 is day_3.
  // It stays below 7 here, because a full cycle is either replaced by PresentCycle or refused
  // above.
  Grant(call, Row<table::DailySignInMain>(cycle.rewards[static_cast<size_t>(cycle.signed_days)]).ItemReward);
  ++cycle.signed_days;
  cycle.last_day = call.Today();
}

}  // namespace server
