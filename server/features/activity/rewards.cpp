// Rewards that are collected later, and expire.
#include "server/features/activity/rewards.h"

#include "server/db/alliance_reward_center.h"
#include "server/db/reward_center.h"
#include "server/features/alliance/alliances.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/reward_center.h"
#include "server/table/itemlist.h"
#include "server/table/reward_center.h"

namespace server {
namespace {

// Keeps rewards as rows that wait until their owner takes them or their time runs out. PutAside
// writes a row for one player, PutAsideForAlliance a single row for a whole alliance, and
// GainReward copies the shared row for the member before it pays out. A player's own row carries a
// lifetime beside its expiration_time: nonzero means that it came while he was away, and its time
// starts anew at his login. The handlers registered here deal with rows that fall due and with new
// players, new worlds and logins.
template <class Reward>
void Fill(Call& call, Reward& row, const table::RewardCenter& kind, const Amounts& reward) {
  row.i_reward_center = kind.InternalId;
  row.reward = reward;
  row.expiration_time = call.Now() + kind.OutDate;
}

void Expire(Call& call, db::RewardCenter& reward) {
  if (reward.lifetime != 0) {  // its player has been away since it came
    // Moves the deadline on by a full lifetime and keeps the lifetime, so this repeats until he
    // logs in. With 100, a row due at 1100 is next due at 1200.
    reward.expiration_time = call.Now() + reward.lifetime;
  } else {
    call.Remove(reward);
  }
}

/// The alliance's reward becomes the member's own when he takes it.
db::RewardCenter& WaitingReward(Call& call, int64_t id) {
  // The copy keeps the shared id, so a second try finds the member's own row, already marked as
  // taken, instead of copying again.
  if (call.Find<db::RewardCenter>(call.uid, id) == nullptr) {
    const auto& shared = call.Get<db::AllianceRewardCenter>(AllianceOf(call), id);
    db::RewardCenter& own = call.Own<db::RewardCenter>(id);
    own.i_reward_center = shared.i_reward_center;
    own.param = shared.param;
    own.reward = shared.reward;
    // The copy must not go before the shared row, or the reward could be copied and taken once
    // more.
    own.expiration_time = shared.expiration_time;
  }
  return call.Edit<db::RewardCenter>(call.uid, id);
}

void GiveFirstRewards(Call& call, Account account) {
  if (account != Account::Seasoned || IsNeighbour(call, call.uid)) {
    return;
  }
  const auto item = [](const char* id) { return IdOf<table::Itemlist>(id); };
  PutAside(call, "amends", {{item("item_diamond_100"), 2}, {item("item_energy_10k"), 3}}, {"lord"});
  PutAside(call, "gold_event_step", {{item("item_training_speedup_1h"), 2}}, {"250"});
}

const OnNewPlayer firstRewards(&GiveFirstRewards);
const OnNewWorld firstFeast([](Call& call) {
  constexpr int64_t RoundTable = 1;
  PutAsideForAlliance(call, RoundTable, "alliance_feast",
                      {{IdOf<table::Itemlist>("item_chest_supplies"), 1}});
});
const OnLogin beginRewardsAnew(&BeginRewardsAnew);
const OnDue<db::RewardCenter> expire(&db::RewardCenter::expiration_time, &Expire);
const OnDue<db::AllianceRewardCenter> expireShared(&db::AllianceRewardCenter::expiration_time,
                                                   [](Call& call, db::AllianceRewardCenter& reward) {
                                                     call.Remove(reward);
                                                   });

}  // namespace

void PutAside(Call& call, std::string_view kind, const Amounts& reward,
              const std::vector<std::string>& values) {
  const auto& config = Row<table::RewardCenter>(kind);
  db::RewardCenter& row = call.Own<db::RewardCenter>(call.NextId("reward_center"));
  Fill(call, row, config, reward);
  row.param.assign(values.begin(), values.end());
  row.lifetime = IsOnline(call, call.uid) ? 0 : config.OutDate;
}

void BeginRewardsAnew(Call& call) {
  for (const db::RewardCenter* reward : call.All<db::RewardCenter>(call.uid)) {
    if (reward->lifetime != 0) {
      db::RewardCenter& own = call.Edit(*reward);
      // The exchange clears the lifetime as it reads it, so a later login gives no further time.
      own.expiration_time = call.Now() + std::exchange(own.lifetime, 0);
    }
  }
}

void PutAsideForAlliance(Call& call, int64_t allianceId, std::string_view kind, const Amounts& reward) {
  // Ids come from the same sequence as in PutAside, because GainReward gets a bare id and
  // WaitingReward looks among the player's own rows first.
  Fill(call, call.Make<db::AllianceRewardCenter>(allianceId, call.NextId("reward_center")),
       Row<table::RewardCenter>(kind), reward);
}

OPERATION(RewardCenter, GainReward) {
  Require(!in.reward_ids.empty(), refusal::BadArgument);
  for (const int64_t id : in.reward_ids) {
    db::RewardCenter& reward = WaitingReward(call, id);
    // An id listed twice in one request is refused here on its second turn.
    Require(reward.status == 0, refusal::AlreadyDone);
    reward.status = 1;
    // Otherwise Expire would keep renewing a taken row instead of removing it.
    reward.lifetime = 0;
    Grant(call, reward.reward);
  }
}

}  // namespace server
