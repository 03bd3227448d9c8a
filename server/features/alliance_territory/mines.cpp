// Super mines: an alliance takes one from its monster or from another alliance. Its members guard it for a
// share, and gather there for themselves and for the alliance's vault.
#include "server/features/alliance_territory/mines.h"

#include <cmath>

#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/alliance_territory/vault.h"
#include "server/features/economy/benefits.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/mail/mail.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/op/super_mine.h"
#include "server/table/block_tile.h"
#include "server/table/resource_main.h"
#include "server/table/super_mine_refresh.h"

namespace server {
namespace {

using Mine = db::SuperMine;

const table::SuperMineRefresh& KindOf(const Mine& mine) {
  return Row<table::SuperMineRefresh>(mine.building_id);
}

/// Its members know of it wherever they look.
const Shared<Mine> mineOfAlliance([](const Mine& mine, Sharing& sharing) {
  sharing.With(Audience::Alliance(mine.owner_alliance_id));
  sharing.Bring<db::Alliance>(mine.owner_alliance_id);
});

Tile PlaceOfMine(const Mine& mine) {
  return {mine.kid, mine.map_x, mine.map_y};
}

// Gives null for an empty tile and for a thing of another type, so callers can pass on whatever
// ThingAt found.
const Mine* MineOn(Call& call, const db::KingdomMap* thing) {
  return thing && thing->resource_type == tile_type::SuperMine
             ? call.Find<Mine>(thing->kid, thing->map_x, thing->map_y)
             : nullptr;
}

// Time stops counting at end_time, so a harvest doesn't grow further if the march is dealt with
// later than that.
double SecondsOf(Call& call, const db::March& march) {
  return static_cast<double>(std::min(call.Now(), march.end_time) - march.start_time);
}

// What one guard earns per second. It doesn't depend on whether somebody gathers: a rate of 10
// with a share of 0.2 gives 2.
double TaxOf(const Mine& mine) {
  return KindOf(mine).GatherRate * KindOf(mine).HoldRate;
}

/// As much of the mine's resource as the troops can carry.
int64_t RoomFor(Call& call, const db::March& march, const Mine& mine) {
  // The load is worked out for the march's owner, because another player may be the one who asks,
  // as in GetInfo.
  Call owner = call.As(march.uid);
  return LoadOf(owner, march) /
         std::max<int64_t>(1, Row<table::ResourceMain>(KindOf(mine).ResourceType).Weight);
}

// At 2 per second, 600 seconds bring 1200, but troops with room for 1000 get 1000.
int64_t GuardRewardOf(Call& call, const db::March& march, const Mine& mine) {
  return std::min(RoomFor(call, march, mine), std::lround(TaxOf(mine) * SecondsOf(call, march)));
}

// The harvest isn't stored while the march gathers. It follows from the rate that Gather wrote
// into the march's log and from the time, so whoever changes one of them changes the result.
int64_t HarvestOf(Call& call, const db::March& march, const Mine& mine) {
  return std::min(RoomFor(call, march, mine),
                  std::lround(march.battle_log["gather_rate"].AsDouble() * SecondsOf(call, march)));
}

/// When the troops are full or the mine is spent.
int64_t EndOfGathering(Call& call, const db::March& march, const Mine& mine) {
  // Rounded up, so that the load is full at the end: room for 1000 at 3 per second takes 334
  // seconds.
  const double secondsToFill =
      std::ceil(static_cast<double>(RoomFor(call, march, mine)) / march.battle_log["gather_rate"].AsDouble());
  // The mine's own end is when its gathering time, counted from the moment it was taken, has run
  // out.
  return std::min(mine.start_gather_time + mine.remain_gather_time,
                  march.start_time + static_cast<int64_t>(secondsToFill));
}

/// Of the harvest of a march, for the vault as it is now.
int64_t PointsFor(const Mine& mine, const db::March& march, int64_t harvest) {
  // What LeavePointsBehind has marked as counted gives no more points. With a harvest of 500, of
  // which 200 are counted, and 0.5 points for each, 150 points remain.
  const int64_t counted = march.battle_log["counted_harvest"].AsLong();
  return std::lround(static_cast<double>(harvest - counted) * KindOf(mine).RobPoint);
}

// ---- Members come and go ----

bool IsOwnMine(Call& call, const db::KingdomMap* thing) {
  const Mine* mine = MineOn(call, thing);
  // Without the test for zero, a free mine would count as the own one of a player who has no
  // alliance.
  return mine && mine->owner_alliance_id != 0 && mine->owner_alliance_id == AllianceOf(call);
}

void RequireFreePlace(Call& call, const Amounts& troops, const char* constant) {
  // Who already has an entry may come even when the places are taken, since his troops need no new
  // one.
  Require(troops.contains(call.uid) || std::ssize(troops) < WholeConstant(constant),
          "There is no place left at this mine.");
}

bool HasRoomForGuard(const Mine& mine) {
  return std::ssize(mine.troops) < WholeConstant("super_mine_defend_max_people_num");
}

/// A player either guards a mine, also with march after march, or gathers there with one.
void RequireOneRole(Call& call, const db::March& march) {
  for (const db::March* other : MarchesAt(call, EndOf(march))) {
    const bool isOwn = other->uid == call.uid && other->march_id != march.march_id;
    // Scouts are no hindrance. A guard may send further guards, but a second march to gather is
    // refused, and so is guarding while gathering.
    const bool goesTogether = other->type == MarchType::scout ||
                              (march.type == MarchType::reinforce && other->sub_type == march.sub_type);
    Require(!isOwn || goesTogether, "You already have troops there.");
  }
  RequirePlaceForTroops(call, march);
}

/// Others were faster.
void LeaveFullMine(Call& call, const db::March& march) {
  Call owner = call.As(march.uid);
  ReportVain(owner, "mine_full", EndOf(march));
}

void Guard(Call& call, db::March& march) {
  const Mine* mine = MineOn(call, ThingAt(call, EndOf(march)));
  // Asked before the room is checked, because troops that join a march already there don't take
  // another place.
  if (JoinOwnTroops(call, march, mine->troops)) {
    return;
  }
  // The place was checked at the start but not reserved. Others may have arrived while this march
  // was on its way.
  if (!HasRoomForGuard(*mine)) {
    LeaveFullMine(call, march);
    return TurnBack(call, march);
  }
  call.Edit(*mine).troops[march.uid] = march.march_id;
  Stay(call, march, MarchState::holding_super_mine);
}

void Gather(Call& call, db::March& march) {
  const Mine* mine = MineOn(call, ThingAt(call, EndOf(march)));
  if (std::ssize(mine->gatherer_troops) >= WholeConstant("super_mine_gather_max_people_num")) {
    LeaveFullMine(call, march);
    return TurnBack(call, march);
  }
  // From here on the mine names this march as a gatherer, which is how TakeShare later tells its
  // role.
  call.Edit(*mine).gatherer_troops[march.uid] = march.march_id;
  // The rate has to be in the log before EndOfGathering divides by it. Replacing the whole log
  // also drops an earlier counted harvest.
  march.battle_log =
      Json::Object({{"gather_rate", Boosted(call, "calc_gather_speed", KindOf(*mine).GatherRate)}});
  Stay(call, march, MarchState::gathering_super_mine);
  // At least a second from now, even if the mine is spent or the troops have no room.
  march.end_time = std::max(call.Now() + 1, EndOfGathering(call, march, *mine));
}

void FollowBenefits(Call& call) {
  for (const db::March* march : call.All<db::March>(KingdomOf(call), call.uid)) {
    const Mine* mine = march->state == MarchState::gathering_super_mine
                           ? MineOn(call, ThingAt(call, EndOf(*march)))
                           : nullptr;
    if (mine == nullptr) {
      continue;
    }
    // The new rate is set first, because EndOfGathering reads it from the march.
    ChangeGatherRate(call, *march, Boosted(call, "calc_gather_speed", KindOf(*mine).GatherRate));
    GatherUntil(call, *march, EndOfGathering(call, *march, *mine));
  }
}

// Runs when a guard or a gatherer leaves. The mine's two maps decide which of them he was, by
// march id and not by player, so a march that neither map names gets nothing. The entry is erased
// with the payment, so a second run pays nothing.
void TakeShare(Call& call, db::March& march) {
  const Mine* row = MineOn(call, ThingAt(call, EndOf(march)));
  if (row == nullptr) {
    return;
  }
  Mine& mine = call.Edit(*row);
  const int64_t resource = KindOf(mine).ResourceType;
  if (mine.troops.Get(march.uid) == march.march_id) {
    march.resources[resource] += GuardRewardOf(call, march, mine);
    mine.troops.erase(march.uid);
  } else if (mine.gatherer_troops.Get(march.uid) == march.march_id) {
    const int64_t harvest = HarvestOf(call, march, mine);
    march.resources[resource] += harvest;
    mine.gatherer_troops.erase(march.uid);
    // The march keeps the whole harvest, and the vault gets points for the part that hasn't been
    // counted yet.
    AddVaultPoints(call, mine.owner_alliance_id, PointsFor(mine, march, harvest));
    if (harvest > 0) {
      Report(call, deed::Gathered, resource, harvest);
      ReportHarvest(call, march, "gather_super_mine", mine.building_id);
    }
  }
  // Adding a share of zero leaves an entry behind, which is taken out again here.
  if (march.resources.Get(resource) == 0) {
    march.resources.erase(resource);
  }
}

const MarchKind guarding({.type = MarchType::reinforce,
                          .subType = MarchSubType::super_mine_reinforce,
                          .suits = &IsOwnMine,
                          .start =
                              [](Call& call, db::March& march) {
                                RequireOneRole(call, march);
                                // This looks at those who have already arrived, so more may set
                                // out than find a place. Guard checks again at the mine.
                                RequireFreePlace(call, MineOn(call, ThingAt(call, EndOf(march)))->troops,
                                                 "super_mine_defend_max_people_num");
                              },
                          .arrive = &Guard,
                          .leave = &TakeShare,
                          .speedRate = "super_mine_attack_speed_rate"});
const OnBenefitsChanged followBenefitsAtMine(&FollowBenefits);
const MarchKind gatheringAtMine({.type = MarchType::gather,
                                 .subType = MarchSubType::super_mine_gather,
                                 .suits = &IsOwnMine,
                                 .start =
                                     [](Call& call, db::March& march) {
                                       RequireOneRole(call, march);
                                       RequireFreePlace(
                                           call, MineOn(call, ThingAt(call, EndOf(march)))->gatherer_troops,
                                           "super_mine_gather_max_people_num");
                                     },
                                 .arrive = &Gather,
                                 .leave = &TakeShare,
                                 .speedRate = "super_mine_gather_speed_rate"});

// ---- Fights for a mine ----

void SendAllHome(Call& call, const Mine& mine) {
  // Both maps are copied first, since TakeShare erases entries from them as the marches leave.
  for (const Amounts& marches : {Amounts(mine.troops), Amounts(mine.gatherer_troops)}) {
    for (const db::March* march : GarrisonOf(call, mine.kid, marches)) {
      GoHome(call, *march);
    }
  }
}

/// The monster comes back to a mine that nobody holds, and the mine's other clock runs on.
void Abandon(Call& call, Mine& mine) {
  // The marches leave while the mine still has its owner, because TakeShare gives the vault points
  // to owner_alliance_id.
  SendAllHome(call, mine);
  // Keeps what is left of the gathering time: taken at 1000 with 500 seconds and abandoned at
  // 1200, the mine has 300 left for its next holder.
  mine.remain_gather_time =
      std::max<int64_t>(0, mine.start_gather_time + mine.remain_gather_time - call.Now());
  mine.start_idle_time = call.Now();
  mine.owner_alliance_id = mine.owner_uid = 0;
  // The tile repeats the mine's owner, so both have to change together, here as in Take.
  call.Edit(*ThingAt(call, PlaceOfMine(mine))).alliance_id = 0;
}

void Take(Call& call, Mine& mine, db::March& march) {
  const int64_t alliance = march.owner_alliance_id;
  // The idle clock stops with what it has left, and at least one second, so that a mine abandoned
  // later doesn't end in that same moment.
  mine.remain_idle_time = std::max<int64_t>(1, mine.start_idle_time + mine.remain_idle_time - call.Now());
  mine.start_gather_time = call.Now();
  mine.owner_alliance_id = alliance;
  mine.owner_uid = march.uid;
  call.Edit(*ThingAt(call, PlaceOfMine(mine))).alliance_id = alliance;
  for (db::March* guard :
       SettleAfterFight(call, march, MarchType::reinforce, MarchSubType::super_mine_reinforce)) {
    Stay(call, *guard, MarchState::holding_super_mine);
    // A rally may bring more marches than there are places. They get in by the order of the
    // settled marches, and the rest go home with a report.
    if (HasRoomForGuard(mine)) {
      mine.troops[guard->uid] = guard->march_id;
    } else {
      LeaveFullMine(call, *guard);
      GoHome(call, *guard);
    }
  }
  WriteLog(call, alliance, LogCategory::Battle, "super_mine_occupy_success", {},
           PlaceInLog(PlaceOfMine(mine)));
  // The neighbours are called in the name of the new owner, so they come from his alliance. At
  // most two set out to gather.
  Call leader = call.As(mine.owner_uid);
  CallNeighboursTo(leader, PlaceOfMine(mine), "gather", 2);
}

bool IsWorthTaking(Call& call, const db::KingdomMap* thing) {
  const Mine* mine = MineOn(call, thing);
  const int64_t alliance = AllianceOf(call);
  // True for a free mine as well as for one of another alliance, but not for a player without an
  // alliance.
  return mine && alliance != 0 && mine->owner_alliance_id != alliance;
}

bool IsHeldByOthers(Call& call, const db::KingdomMap* thing) {
  return IsWorthTaking(call, thing) && MineOn(call, thing)->owner_alliance_id != 0;
}

void LogFight(Call& call, const Mine& mine, const db::March& march, bool isWon) {
  const Json place = PlaceInLog(PlaceOfMine(mine));
  const std::string name = NameOf(call, march.uid);
  // Both alliances read the attacker's name, and the outcome is told from the side of each.
  WriteLog(call, march.owner_alliance_id, LogCategory::Battle,
           isWon ? "super_mine_attack_success" : "super_mine_attack_fail", {name}, place);
  WriteLog(call, mine.owner_alliance_id, LogCategory::Battle,
           isWon ? "super_mine_defense_fail" : "super_mine_defense_success", {name}, place);
}

/// Gives whether the mine has fallen.
bool Storm(Call& call, db::March& march, const Mine& mine) {
  if (mine.owner_alliance_id == 0) {
    const Battle battle = FightMarch(call, march, ArmyOfMonster(KindOf(mine).NpcDefender));
    ReportHunt(call, march, battle, {.npc = KindOf(mine).NpcDefender, .isGuard = true});
    return battle.isAttackerWin;
  }
  const auto guards = GarrisonOf(call, mine.kid, mine.troops);
  // A held mine without guards falls without a battle, even if somebody is gathering there.
  if (guards.empty()) {
    return true;
  }
  const Battle battle = Assault(call, march, {.marches = guards});
  ReportRaid(call, march, battle);
  return battle.isAttackerWin;
}

/// An alliance holds one mine. It may still drive others out of theirs, but has no use for a free one.
void RequireUseForMine(Call& call, db::Rally& rally) {
  // A target with an alliance is a held mine. Whether the attackers may keep it is settled after
  // the fight, in FightForMine.
  Require(rally.opp_alliance_id != 0 || MineOfAlliance(call, rally.alliance_id) == nullptr,
          "Your alliance already holds a super mine.");
}

void FightForMine(Call& call, db::March& march) {
  const Mine* row = MineOn(call, ThingAt(call, EndOf(march)));
  // The mine may have collapsed while the march was on its way.
  if (row == nullptr) {
    return TurnBack(call, march);
  }
  Mine& mine = call.Edit(*row);
  const bool isWon = Storm(call, march, mine);
  // Logged before Abandon and Take, which change the owner that the defender's entry is written
  // for.
  LogFight(call, mine, march, isWon);
  if (!isWon) {
    return WithdrawFromFight(call, march);
  }
  // The holders are driven out even if the winners can't keep the mine. Abandon also sets the idle
  // clock to now, so Take finds its remaining time unchanged.
  if (mine.owner_alliance_id != 0) {
    Abandon(call, mine);
  }
  // An alliance that already has a mine leaves this one free behind it, and its troops go home.
  if (MineOfAlliance(call, march.owner_alliance_id) != nullptr) {
    return WithdrawFromFight(call, march);
  }
  Take(call, mine, march);
}

// A single march suits a mine that others hold. The monster of a free one is fought by a rally.
const MarchKind stormingSuperMine({.type = MarchType::attack,
                                   .subType = MarchSubType::super_mine_attack,
                                   .suits = &IsHeldByOthers,
                                   .arrive = &FightForMine,
                                   .isHostile = true,
                                   .speedRate = "super_mine_attack_speed_rate"});

// The check is a template argument, so the lambda below can use it without capturing anything.
template <bool (*suits)(Call&, const db::KingdomMap*)>
RallyTarget RallyOnMine(bool isHostile) {
  return RallyTarget(
      {.type = rally_type::Pvp,
       .suits = [](Call& call, const db::KingdomMap& thing) { return suits(call, &thing); },
       .start = &RequireUseForMine,
       .fight = &FightForMine,
       .nameOfTarget = [](Call&, const db::Rally&) { return Row<table::BlockTile>("super_mine").TileName; },
       .isHostile = isHostile});
}

const RallyTarget rallyOnHeldMine = RallyOnMine<&IsHeldByOthers>(true);
const RallyTarget rallyOnFreeMine = RallyOnMine<&IsWorthTaking>(false);  // against its monsters

// ---- A mine's end ----

int64_t EndOfMine(const Mine& mine) {
  return mine.owner_alliance_id != 0 ? mine.start_gather_time + mine.remain_gather_time
                                     : mine.start_idle_time + mine.remain_idle_time;
}

/// A new one of its kind opens elsewhere.
void Collapse(Call& call, Mine& mine) {
  // The place is copied, because it is still needed after the mine's row has been removed.
  const Tile place = PlaceOfMine(mine);
  const auto& kind = KindOf(mine);
  // Comes before the removals, since TakeShare finds the mine through its tile and pays nothing
  // once either is gone.
  SendAllHome(call, mine);
  if (const db::KingdomMap* thing = ThingAt(call, PlaceOfMine(mine))) {
    call.Remove(*thing);
  }
  call.Remove(mine);
  CallOffRallies(call, place);
  RaiseSuperMine(call, place.kid, kind.InternalId);
}

const OnDue<Mine> collapse(&EndOfMine, &Collapse);
const OnDeed loseMine(deed::Disbanded, [](Call& call, const Deed& disbanded) {
  if (const Mine* mine = MineOfAlliance(call, disbanded.subject)) {
    // The mine outlives the alliance: it becomes free, with its remaining gathering time kept.
    Abandon(call, call.Edit(*mine));
  }
});

}  // namespace

const db::SuperMine* MineOfAlliance(Call& call, int64_t allianceId) {
  const auto mines = call.All<Mine>();
  const auto found = std::ranges::find(mines, allianceId, &Mine::owner_alliance_id);
  // Free mines have the owner 0, so without this test a player who has no alliance would be given
  // one of them.
  return allianceId == 0 || found == mines.end() ? nullptr : *found;
}

// Points of harvests that are still at the mine. They reach the vault later, when TakeShare runs
// for the march.
int64_t PointsUnderWay(Call& call, int64_t allianceId) {
  const Mine* mine = MineOfAlliance(call, allianceId);
  int64_t points = 0;
  if (mine != nullptr) {
    for (const db::March* march : GarrisonOf(call, mine->kid, mine->gatherer_troops)) {
      points += PointsFor(*mine, *march, HarvestOf(call, *march, *mine));
    }
  }
  return points;
}

// Marks the present harvest as counted without taking it from the marches. If a march has 500 now
// and leaves with 800, the vault gets points for 300.
void LeavePointsBehind(Call& call, int64_t allianceId) {
  if (const Mine* mine = MineOfAlliance(call, allianceId)) {
    for (const db::March* march : GarrisonOf(call, mine->kid, mine->gatherer_troops)) {
      call.Edit(*march).battle_log.Set("counted_harvest", HarvestOf(call, *march, *mine));
    }
  }
}

OPERATION(SuperMine, GetInfo) {
  const Mine& mine = call.Get<Mine>(in.kingdom_id, in.map_x, in.map_y);
  int64_t harvest = 0;
  double speed = 0;
  for (const db::March* march : GarrisonOf(call, mine.kid, mine.gatherer_troops)) {
    harvest += HarvestOf(call, *march, mine);
    speed += march->battle_log["gather_rate"].AsDouble();
  }
  // Looks among the guards, so a player who gathers or has no troops there sees no tax.
  const auto* own = call.Find<db::March>(mine.kid, call.uid, mine.troops.Get(call.uid));
  call.payload = Json::Object({{"capacity", WholeConstant("kingdom_building_garrison_capacity")},
                               {"gathering_resources", harvest},
                               {"holding_tax", own ? GuardRewardOf(call, *own, mine) : 0},
                               {"gathering_speed", std::lround(speed)},
                               {"holding_tax_speed", own ? TaxOf(mine) : 0.0}});
}

}  // namespace server
