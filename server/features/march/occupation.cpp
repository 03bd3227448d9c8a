// Marches that hold a tile: a camp on bare ground, or gatherers in a mine.
#include <cmath>

#include "server/features/economy/benefits.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/march/combat.h"
#include "server/features/march/reports.h"
#include "server/table/block_resource_tile.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

// Writes the march's owner, alliance and id on the tile; EndGathering passes an empty march to
// clear them. The march id ties the two together: IsFreeMine, StrikeCamp and EndGathering test it.
void Occupy(db::KingdomMap& thing, const db::March& march) {
  thing.owner_id = march.uid;
  thing.alliance_id = march.owner_alliance_id;
  thing.march_id = march.march_id;
}

bool IsBareGround(Call&, const db::KingdomMap* target) {
  return target == nullptr;
}

// IsBareGround only knows that nothing stands on the tile, so the ground itself is checked here,
// when the march is made.
void RequireFirmGround(Call& call, db::March& march) {
  Require(IsFree(call, EndOf(march), 1) && !IsBlackEarth(EndOf(march)), "Your troops can't camp there.");
}

void PitchCamp(Call& call, db::March& march) {
  Stay(call, march, MarchState::encamping);
  Occupy(PutOnMap(call, EndOf(march), tile_type::Camp), march);
}

// The camp may be gone or the tile taken by something else when the march leaves. Comparing the
// ids keeps it from removing what isn't its own.
void StrikeCamp(Call& call, db::March& march) {
  if (const auto* camp = ThingAt(call, EndOf(march)); camp && camp->march_id == march.march_id) {
    call.Remove(*camp);
  }
}

const MarchKind camping({.type = MarchType::encamp,
                         .subType = MarchSubType::encamp,
                         .suits = &IsBareGround,
                         .start = &RequireFirmGround,
                         .arrive = &PitchCamp,
                         .leave = &StrikeCamp,
                         .isContested = true});

bool IsFreeMine(Call&, const db::KingdomMap* target) {
  return target && target->resource_type == tile_type::Mine && target->march_id == 0;
}

/// As much of the mine's resource as is there and the troops can carry.
int64_t FullHarvest(Call& call, const db::March& march, const db::KingdomMap& mine) {
  const auto& resource =
      Row<table::ResourceMain>(Row<table::BlockResourceTile>(mine.resource_id).ResourceType);
  // With a load of 1000 and a weight of 4 the troops can take 250, but only 200 if the mine holds
  // no more. The lower bound of 1 avoids a division by zero for a weightless resource.
  return std::min(mine.resource_amt, LoadOf(call, march) / std::max<int64_t>(1, resource.Weight));
}

int64_t SecondsToGather(Call& call, const db::March& march, const db::KingdomMap& mine) {
  // The rate must already be in the battle log, in units per second. The result covers the whole
  // harvest, counted from the march's start time, not from now: 1000 units at 3 a second take 334
  // seconds.
  const double rate = march.battle_log["gather_rate"].AsDouble();
  return static_cast<int64_t>(std::ceil(static_cast<double>(FullHarvest(call, march, mine)) / rate));
}

/// Some mines have a monster, which comes back whenever the mine is left.
bool DefeatGuard(Call& call, db::March& march, int64_t monster) {
  const Battle battle = FightMarch(call, march, ArmyOfMonster(monster));
  // Only losers withdraw here. After a win the same troops go on to gather, so BeginGathering
  // continues with them.
  if (!battle.isAttackerWin) {
    WithdrawFromFight(call, march);
  }
  ReportHunt(call, march, battle, {.npc = monster, .isGuard = true});
  return battle.isAttackerWin;
}

void BeginGathering(Call& call, db::March& march) {
  // The arrive hook runs only while the goal still suits the march, and IsFreeMine rejects null,
  // so there is a mine to edit.
  db::KingdomMap& mine = call.Edit(*ThingAt(call, EndOf(march)));
  const auto& kind = Row<table::BlockResourceTile>(mine.resource_id);
  if (kind.Monster != 0 && !DefeatGuard(call, march, kind.Monster)) {
    return;
  }
  Amounts loads;
  for (const auto& [unit, count] : march.troops) {
    loads[unit] = Row<table::UnitStats>(unit).Load;
  }
  // This replaces the whole battle log and has to come before Stay, since SecondsToGather reads
  // the rate from it. The loads are those of a single unit of each kind.
  march.battle_log = Json::Object({{"gather_rate", Boosted(call, "calc_gather_speed", kind.GatherRate)},
                                   {"unit_troop_load", ToJson(loads)}});
  Stay(call, march, MarchState::gathering, SecondsToGather(call, march, mine));
  Occupy(mine, march);
}

void FollowBenefits(Call& call) {
  for (const db::March* march : call.All<db::March>(KingdomOf(call), call.uid)) {
    const db::KingdomMap* mine =
        march->state == MarchState::gathering ? ThingAt(call, EndOf(*march)) : nullptr;
    if (mine == nullptr) {
      continue;
    }
    const double base = Row<table::BlockResourceTile>(mine->resource_id).GatherRate;
    // The boost is applied to the table's rate, so repeated changes don't pile up. The rate goes
    // first, because the next line needs the new rate and the start time that was moved with it.
    ChangeGatherRate(call, *march, Boosted(call, "calc_gather_speed", base));
    GatherUntil(call, *march, march->start_time + SecondsToGather(call, *march, *mine));
  }
}

/// The mine's amount falls only now; until then clients work it out from the march's rate.
void EndGathering(Call& call, db::March& march) {
  const db::KingdomMap* held = ThingAt(call, EndOf(march));
  // The mine may no longer be held by this march, and then there is nothing to take or to release.
  if (held == nullptr || held->march_id != march.march_id) {
    return;
  }
  db::KingdomMap& mine = call.Edit(*held);
  const double dug =
      static_cast<double>(call.Now() - march.start_time) * march.battle_log["gather_rate"].AsDouble();
  // Time is rounded up to whole seconds, so the product can exceed the harvest: 334 seconds at 3 a
  // second make 1002, of which 1000 are taken. The cap also keeps the mine's amount from falling
  // below zero.
  const int64_t amount = std::min(FullHarvest(call, march, mine), static_cast<int64_t>(std::ceil(dug)));
  if (amount > 0) {
    const int64_t resource = Row<table::BlockResourceTile>(mine.resource_id).ResourceType;
    march.resources[resource] += amount;
    mine.resource_amt -= amount;
    Report(call, deed::Gathered, resource, amount);
    ReportHarvest(call, march, "gather_res", mine.resource_id);
  }
  // The mine is released even if nothing was dug, or it would never count as free again.
  Occupy(mine, {});
  if (mine.resource_amt == 0) {
    ReplaceOnMap(call, mine);
  }
}

const OnBenefitsChanged followBenefits(&FollowBenefits);
// There is no endStay hook: a full march simply goes home, and the leave hook takes the harvest
// just as after a recall.
const MarchKind gathering({.type = MarchType::gather,
                           .subType = MarchSubType::gather,
                           .suits = &IsFreeMine,
                           .arrive = &BeginGathering,
                           .leave = &EndGathering,
                           .isContested = true});

}  // namespace

void ChangeGatherRate(Call& call, const db::March& row, double rate) {
  const double before = row.battle_log["gather_rate"].AsDouble();
  if (rate == before) {
    return;
  }
  // Clients work out what has been dug from the rate and the start.
  db::March& march = call.Edit(row);
  const double dug = static_cast<double>(call.Now() - march.start_time) * before;
  // The start is moved so that the new rate yields what the old one has dug. After 100 seconds at
  // 2, 200 units are dug; at a rate of 4 the start becomes 50 seconds ago.
  march.start_time = call.Now() - static_cast<int64_t>(std::ceil(dug / rate));
  march.battle_log.Set("gather_rate", rate);
}

void GatherUntil(Call& call, const db::March& march, int64_t time) {
  if (time != march.end_time) {
    // Troops that are already full get an end one second ahead instead of one in the past.
    call.Edit(march).end_time = std::max(call.Now() + 1, time);
  }
}

void ShortenHarvest(Call& call, const db::March& march) {
  const db::KingdomMap* mine = ThingAt(call, EndOf(march));
  if (march.state == MarchState::gathering && mine != nullptr) {
    // The call may be an attacker's, as in DriveAway, but the load has to be worked out for the
    // gatherers' owner.
    Call owner = call.As(march.uid);
    GatherUntil(call, march, march.start_time + SecondsToGather(owner, march, *mine));
  }
}

}  // namespace server
