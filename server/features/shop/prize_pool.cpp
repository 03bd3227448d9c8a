// The prize pool. Each cent that is paid contributes a diamond, and a part of that goes into the jackpot,
// which the buyers share by their contributions when the cycle stops.
#include "server/db/pool_clock.h"
#include "server/db/pool_share.h"
#include "server/db/user_info.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/orders.h"
#include "server/op/activity.h"
#include "server/rules/operation.h"
#include "server/rules/weeks.h"
#include "server/rules/world_hooks.h"
#include "server/table/activity_cycle_diamond.h"

namespace server {
namespace {

// Just the first row of the table counts, and there must be one.
const table::ActivityCycleDiamond& PoolRules() {
  return Rows<table::ActivityCycleDiamond>().front();
}

// Cycles follow one another without a gap. Their starts are computed from this length and are the
// keys of the stored shares, so changing one of the three times detaches the shares from their
// cycles.
int64_t CycleLength() {
  return PoolRules().OpenTime + PoolRules().EndingTime + PoolRules().PrepareTime;
}

/// A cycle is known by its start.
int64_t StopOf(int64_t cycle) {
  return cycle + PoolRules().OpenTime + PoolRules().EndingTime;
}

struct PoolPhase {
  int64_t cycle;
  const char* status;
  int64_t end;
  double proportion;  // of a contribution that goes into the jackpot
};

// Each phase includes its first moment and excludes its end. With times of 100, 20 and 30, a cycle
// starting at 300 is "open" until 400, "ending" until 420 and "stop" until 450, where the next one
// starts.
PoolPhase PhaseAt(int64_t time) {
  const auto& rules = PoolRules();
  const int64_t cycle = StartOfPeriod(time, CycleLength());
  if (time < cycle + rules.OpenTime) {
    return {cycle, "open", cycle + rules.OpenTime, rules.OpenProportionThis};
  }
  return time < StopOf(cycle) ? PoolPhase{cycle, "ending", StopOf(cycle), rules.EndingProportion}
                              : PoolPhase{cycle, "stop", cycle + CycleLength(), rules.PrepareProportion};
}

struct PoolResult {
  int64_t contribution = 0;
  // The jackpot starts with a fixed sum, before any stake is added.
  int64_t jackpot = PoolRules().OpenExtraNum;
  int64_t myContribution = 0;

  // Multiplies before dividing, so that just the result is rounded down: 100 of 300 contributed,
  // with a jackpot of 1000, gives 333. The check also keeps an empty cycle from dividing by zero.
  int64_t MyPrize() const { return myContribution > 0 ? jackpot * myContribution / contribution : 0; }
};

// Adds up the shares anew at each call. What counts as mine follows call.uid, so the call must be
// made as the player concerned.
PoolResult ResultOf(Call& call, int64_t cycle) {
  PoolResult result;
  for (const auto* share : call.All<db::PoolShare>(cycle)) {
    result.contribution += share->contribution;
    result.jackpot += share->stake;
    result.myContribution += share->buyer == call.uid ? share->contribution : 0;
  }
  return result;
}

std::vector<const db::PoolShare*> UnclaimedShares(Call& call) {
  auto shares = call.All<db::PoolShare>();
  std::erase_if(shares, [&](const auto* share) {
    // A share can be claimed from the moment its cycle stops, and waits for that however many
    // cycles go by.
    return share->buyer != call.uid || share->is_claimed || call.Now() < StopOf(share->cycle);
  });
  return shares;
}

int64_t WaitingPrize(Call& call) {
  int64_t prize = 0;
  for (const auto* share : UnclaimedShares(call)) {
    prize += ResultOf(call, share->cycle).MyPrize();
  }
  return prize;
}

Json PoolState(Call& call) {
  // "myContribution" is that of the present cycle, while "myReward" adds up the unclaimed prizes
  // of stopped ones. A payment during "stop" shows up in the contributions when the next cycle
  // begins.
  const PoolPhase phase = PhaseAt(call.Now());
  const PoolResult result = ResultOf(call, phase.cycle);
  return Json::Object(
      {{"config", Json::Object({{"group", PoolRules().InternalId}, {"isPause", 0}})},
       {"status", phase.status},
       {"endAt", phase.end},
       {"contributeInfo", Json::Object({{"contribution", result.contribution}, {"jackpot", result.jackpot}})},
       {"myContribution", result.myContribution},
       {"myReward", WaitingPrize(call)}});
}

/// What is paid between two cycles counts for the next one.
db::PoolShare& Contribute(Call& call, int64_t time, int64_t contribution) {
  const PoolPhase phase = PhaseAt(time);
  // During "stop" the end of the phase is the start of the next cycle, and so its key: with the
  // cycle from 300 to 450, a payment at 430 goes to 450.
  db::PoolShare& share =
      call.Make<db::PoolShare>(time < StopOf(phase.cycle) ? phase.cycle : phase.end, call.uid);
  share.contribution += contribution;
  // The share of the prize follows the whole contribution; the stake is the part that makes the
  // jackpot grow, with the fraction cut off. 499 at a proportion of 0.3 adds 149.
  share.stake += static_cast<int64_t>(static_cast<double>(contribution) * phase.proportion);
  return share;
}

/// The first neighbours buy something in each cycle: nobody wins the jackpot alone.
void LetNeighboursBuy(Call& call, int64_t cycle) {
  const int64_t number = cycle / CycleLength();
  for (int64_t neighbour = 101; neighbour <= 105; ++neighbour) {
    // Whoever has a share already is passed over, so this can run again when the same cycle goes
    // from "open" to "ending".
    if (call.Find<db::PoolShare>(cycle, neighbour) == nullptr) {
      Call buyer = call.As(neighbour);
      // The amounts differ by neighbour and cycle but can be repeated. For neighbour 101 in cycle
      // number 8 it is 499 * 2 * 2 = 1996. Passing the start of the cycle as the time puts the
      // share into that cycle, even a past one.
      Contribute(buyer, cycle, 499 * (1 + (neighbour + number) % 4) * (2 + number % 4));
    }
  }
}

void AnnouncePhase(Call& call, db::PoolClock& clock) {
  const PoolPhase phase = PhaseAt(call.Now());
  // The clock has to move on to the end of the new phase, for that is the time the next
  // announcement waits for.
  clock.phase_end = phase.end;
  if (call.Now() < StopOf(phase.cycle)) {
    LetNeighboursBuy(call, phase.cycle);
  }
  for (const auto* player : call.All<db::UserInfo>()) {
    if (!IsNeighbour(call, player->uid)) {
      // The state contains the player's own contribution and prize, so each one is told through a
      // call of his own.
      Call told = call.As(player->uid);
      told.Push("activity_cycle_diamond", PoolState(told));
    }
  }
}

/// Three cycles have gone before.
void OpenPool(Call& call) {
  const PoolPhase phase = PhaseAt(call.Now());
  call.Add(db::PoolClock{1, phase.end});
  for (int64_t back = 0; back <= 3; ++back) {
    LetNeighboursBuy(call, phase.cycle - back * CycleLength());
  }
}

/// The seasoned player has yet to claim the prize of the last cycle.
void GiveFirstShares(Call& call, Account account) {
  if (account == Account::Seasoned && !IsNeighbour(call, call.uid)) {
    const int64_t cycle = PhaseAt(call.Now()).cycle;
    Contribute(call, cycle - 2 * CycleLength(), 999).is_claimed = true;
    Contribute(call, cycle - CycleLength(), 1999);
  }
}

const OnDeed contributeToPool(deed::PaidMoney, [](Call& call, const Deed& payment) {
  Contribute(call, call.Now(), payment.count);
  call.Push("activity_cycle_diamond", PoolState(call));
});
const OnDue<db::PoolClock> announcePhase(&db::PoolClock::phase_end, &AnnouncePhase);
const OnNewWorld openPool(&OpenPool);
const OnNewPlayer firstShares(&GiveFirstShares);

}  // namespace

OPERATION(Activity, GetCycleDiamondInfo) {
  call.payload = PoolState(call);
}

OPERATION(Activity, ClaimCycleDiamond) {
  // The prize must be summed up before the shares are marked, since marked ones no longer count.
  const int64_t prize = WaitingPrize(call);
  for (const auto* share : UnclaimedShares(call)) {
    call.Edit(*share).is_claimed = true;
  }
  Amounts reward;
  if (prize > 0) {
    reward[DiamondId()] = prize;
  }
  Grant(call, reward);
  call.payload.Set("reward", ToJson(reward));
}

// The latest cycle first; those in which nobody has bought anything are left out.
OPERATION(Activity, GetCycleDiamondLog) {
  const int64_t present = PhaseAt(call.Now()).cycle;
  call.payload = Json::Array();
  // The present cycle is looked at too, but is listed only once it has stopped.
  for (int64_t back = 0; back <= WholeConstant("activity_cycle_diamond_log_number"); ++back) {
    const int64_t cycle = present - back * CycleLength();
    const PoolResult result = ResultOf(call, cycle);
    if (StopOf(cycle) <= call.Now() && result.contribution > 0) {
      call.payload.Add(Json::Object({{"time", StopOf(cycle)},
                                     {"jackpot", result.jackpot},
                                     {"contribution", result.contribution},
                                     {"myContribution", result.myContribution},
                                     {"reward", result.MyPrize()}}));
    }
  }
}

}  // namespace server
