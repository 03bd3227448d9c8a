// The pterosaur that circles over the city now and then, and drops what it carries when it is tapped.
#include "server/db/city_random_reward.h"

#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/lots.h"
#include "server/op/city_random_reward.h"
#include "server/rules/operation.h"
#include "server/table/city_random_reward.h"

namespace server {
namespace {

using FlyingReward = table::CityRandomReward;

/// The rewards of the highest Level that the stronghold has reached take part in the draw.
void SendNextReward(Call& call) {
  int64_t reached = 0;
  for (const auto& reward : Rows<FlyingReward>()) {
    reached = reward.Level <= StrongholdLevel(call) ? std::max(reached, reward.Level) : reached;
  }
  const auto& reward = DrawLot<FlyingReward>(
      call, [reached](const auto& row) { return row.Level == reached ? row.Weight : 0; });
  auto& waiting = call.Own<db::CityRandomReward>();
  waiting.i_reward = reward.InternalId;
  waiting.timer_start = call.Now();
  waiting.active_time = call.Now() + reward.CountDown;
}

void SendFirstReward(Call& call, Account account) {
  if (!IsNeighbour(call, call.uid)) {
    SendNextReward(call);
    call.Own<db::CityRandomReward>().active_time = call.Now() + ByAccount(account, Hour, 10 * Minute, 0L);
  }
}

const OnNewPlayer firstReward(&SendFirstReward, OnNewPlayer::Stage::Last);

}  // namespace

// The player's row reaches him without being asked for.
OPERATION(CityRandomReward, GetInfo) {}

OPERATION(CityRandomReward, ClaimReward) {
  const auto& waiting = call.Get<db::CityRandomReward>(call.uid);
  Require(waiting.active_time <= call.Now(), refusal::NotReady);
  const Amounts reward = AmountsOf(Row<FlyingReward>(waiting.i_reward).Reward);
  Grant(call, reward);
  SendNextReward(call);
  call.payload.Set("reward", ToJson(reward));
}

}  // namespace server
