// Alliances' buildings under work: members build and repair them, and enemies tear fortresses and towers
// down. The more troops are inside, the faster it goes; the durability is brought up to date whenever
// somebody comes or goes.
#include <cmath>

#include "server/db/alliance_fortress.h"
#include "server/db/alliance_hospital.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/alliance_territory/hospital.h"
#include "server/features/alliance_territory/portal.h"
#include "server/features/alliance_territory/territory.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_building.h"
#include "server/table/block_tile.h"

namespace server {
namespace {

using Fortress = db::AllianceFortress;
using FortressState = Fortress::EnumState;

const table::AllianceBuildings& KindOf(const auto& building) {
  return Row<table::AllianceBuildings>(building.i_alliance_building);
}

Tile PlaceOfBuilding(const auto& building) {
  return {building.kid, building.map_x, building.map_y};
}

/// Calls a function with the row of the building that stands on a thing of the map. A building that was taken
/// back meanwhile has none.
template <class Visit>
void WithBuilding(Call& call, const db::KingdomMap& thing, Visit visit) {
  // Portal and hospital are found by their alliance alone, fortresses and towers by the
  // resource_id as well. Any other type would end up in the last branch, so callers make sure
  // beforehand that the thing is a building. The visitor is compiled for all three kinds of row,
  // and gets an editable one even if it only reads.
  if (thing.resource_type == tile_type::AlliancePortal) {
    if (const auto* portal = call.Find<db::AlliancePortal>(thing.alliance_id)) {
      visit(call.Edit(*portal));
    }
  } else if (thing.resource_type == tile_type::AllianceHospital) {
    if (const auto* hospital = call.Find<db::AllianceHospital>(thing.alliance_id)) {
      visit(call.Edit(*hospital));
    }
  } else if (const auto* fortress = call.Find<Fortress>(thing.alliance_id, thing.resource_id)) {
    visit(call.Edit(*fortress));
  }
}

/// Also a site on which enemies are at work.
bool IsUnfinished(const auto& building) {
  // FinishWork sets complete_time when the first build ends, and damage doesn't reset it: a worn
  // fortress is broken, not unfinished.
  return building.complete_time == 0;
}

bool IsTornDown(const Fortress& fortress) {
  return fortress.state == FortressState::demolishing;
}
// Portal and hospital have no such state. This overload lets the templates below ask the question
// of any building.
bool IsTornDown(const auto&) {
  return false;
}

/// Whether the troops inside change the durability.
template <class Building>
bool IsWorkedOn(const Building& building) {
  // Replan sets both to 0 when there is nothing to do, and StartTimer puts the end at least 1
  // after the start.
  return building.timer_end > building.timer_start;
}

// Durability moves in a straight line from its value at timer_start to the target at timer_end.
// With 400 of 1000 and a timer from 100 to 400, at 200 a third of the missing 600 is done, which
// makes 600. The timer itself isn't moved, so a Replan has to follow, or the next call would count
// the same time twice.
template <class Building>
void BringUpToDate(Call& call, Building& building) {
  if (!IsWorkedOn(building)) {
    return;
  }
  // The direction depends on the state, so this has to run before the state is changed.
  const double target = IsTornDown(building) ? 0 : static_cast<double>(KindOf(building).MaxDurability);
  const double share = std::clamp(static_cast<double>(call.Now() - building.timer_start) /
                                      static_cast<double>(building.timer_end - building.timer_start),
                                  0.0, 1.0);
  building.durability += std::lround(share * (target - static_cast<double>(building.durability)));
}

// The pace is durability per second. With 600 missing and 2000 troops at 0.001 each, the pace is 2
// and the work takes 300 seconds; 500 troops would make 0.5, which is raised to 1. The work lasts
// at least 1 second, as IsWorkedOn takes a timer of no length for none.
template <class Building>
void StartTimer(Call& call, Building& building, int64_t missing) {
  int64_t troops = 0;
  for (const db::March* march : GarrisonOf(call, building.kid, building.troops)) {
    troops += Sum(march->troops);
  }
  const double pace =
      std::max(1.0, static_cast<double>(troops) * Constant("alliance_building_speed_per_troop"));
  building.timer_start = call.Now();
  building.timer_end = call.Now() + std::max<int64_t>(1, std::lround(static_cast<double>(missing) / pace));
}

// Depends on the fortress's state alone, so it is right only after ChooseState. Whatever isn't
// work counts as defending.
MarchState StateOfGarrison(const Fortress& fortress) {
  switch (fortress.state) {
    case FortressState::building:
      return MarchState::building;
    case FortressState::repairing:
      return MarchState::repairing;
    case FortressState::demolishing:
      return MarchState::demolishing;
    default:
      return MarchState::defending;
  }
}
// Builders are sent home once a portal or hospital is complete, so there is no other state for
// them.
MarchState StateOfGarrison(const auto&) {
  return MarchState::building;
}

void ChooseState(Fortress& fortress) {
  const bool isEmpty = fortress.troops.empty();
  // Tearing down goes on as long as somebody is inside. When the last one has left, the state is
  // chosen afresh: a finished fortress with 700 of 1000 becomes broken, and repairing when its own
  // members come.
  if (IsTornDown(fortress) && !isEmpty) {
    return;
  }
  if (IsUnfinished(fortress)) {
    fortress.state = isEmpty ? FortressState::un_complete : FortressState::building;
  } else if (fortress.durability < KindOf(fortress).MaxDurability) {
    fortress.state = isEmpty ? FortressState::broken : FortressState::repairing;
  } else {
    fortress.state = isEmpty ? FortressState::un_defend : FortressState::defending;
  }
}
// Portal and hospital change their state only until they are complete; after that, FinishWork's
// state stays.
template <class Building>
void ChooseState(Building& building) {
  if (IsUnfinished(building)) {
    building.state =
        building.troops.empty() ? Building::EnumState::un_complete : Building::EnumState::building;
  }
}

/// The garrison has changed: what happens now, and for how long.
template <class Building>
void Replan(Call& call, Building& building) {
  // Comes first, because the target, the timer and the states of the marches all follow from the
  // building's state.
  ChooseState(building);
  // Without this, a building whose garrison has left would keep its old end and come due with
  // nobody inside.
  building.timer_start = building.timer_end = 0;
  const int64_t target = IsTornDown(building) ? 0 : KindOf(building).MaxDurability;
  if (!building.troops.empty() && building.durability != target) {
    // Only the rest is timed, so the durability has to be up to date: at 600 of 1000, repairing
    // has 400 to go and tearing down 600.
    StartTimer(call, building, std::abs(target - building.durability));
  }
  for (const db::March* march : GarrisonOf(call, building.kid, building.troops)) {
    // Marches that are in the right state already are left as they are.
    if (const MarchState state = StateOfGarrison(building); march->state != state) {
      Stay(call, call.Edit(*march), state);
    }
  }
}

template <class Building>
void Join(Call& call, Building& building, db::March& march) {
  // The time up to now is counted at the pace of those who were inside, before the newcomers speed
  // it up.
  BringUpToDate(call, building);
  if (!JoinOwnTroops(call, march, building.troops)) {
    // The garrison has one entry for each player, from his uid to his march. The state given here
    // can be provisional: on an empty site it is still defending, until Replan turns site and
    // march to building.
    building.troops[march.uid] = march.march_id;
    Stay(call, march, StateOfGarrison(building));
  }
  Replan(call, building);
}

void JoinGarrison(Call& call, db::March& march) {
  WithBuilding(call, *ThingAt(call, EndOf(march)), [&](auto& building) { Join(call, building, march); });
}

/// Enemies who leave a building that they were tearing down give it back to its alliance.
void LeaveGarrison(Call& call, db::March& march) {
  const db::KingdomMap* thing = ThingAt(call, EndOf(march));
  // Erase may have removed the building already.
  if (thing == nullptr) {
    return;
  }
  WithBuilding(call, *thing, [&](auto& building) {
    // Only the march that is the player's entry changes the garrison by leaving.
    if (building.troops.Get(march.uid) != march.march_id) {
      return;
    }
    BringUpToDate(call, building);
    building.troops.erase(march.uid);
    Replan(call, building);
    // While enemies tear a building down, owner_id names one of them. If he leaves, the first of
    // the others takes his place: with 5 and 9 inside and 5 as owner, it passes to 9. With nobody
    // left it becomes 0.
    if (thing->owner_id == march.uid) {
      call.Edit(*thing).owner_id = building.troops.empty() ? 0 : building.troops.begin()->first;
    }
  });
}

void SendGarrisonHome(Call& call, int64_t kid, const Amounts& troops) {
  // Works on a copy, since callers pass the building's own troops, from which LeaveGarrison
  // erases.
  for (const db::March* march : GarrisonOf(call, kid, Amounts(troops))) {
    GoHome(call, *march);
  }
}

// After this the row is gone, so callers do whatever needs the building, such as writing the log,
// beforehand.
template <class Building>
void Erase(Call& call, Building& building) {
  // Copied now, because the rallies are called off after the row has been removed.
  const Tile place = PlaceOfBuilding(building);
  if constexpr (std::is_same_v<Building, db::AlliancePortal>) {
    SendBossAway(call, building);
  }
  // While thing and row still exist, as LeaveGarrison needs both to take a march out.
  SendGarrisonHome(call, building.kid, building.troops);
  if (const db::KingdomMap* thing = ThingAt(call, place)) {
    call.Remove(*thing);
  }
  call.Remove(building);
  CallOffRallies(call, place);
}

// Each side gets its own entry: the owners read who did it, and the wrecker's alliance also whose
// building it was.
void LogRuin(Call& call, int64_t owners, int64_t wrecker, const Json& place) {
  const std::string name = NameOf(call, wrecker);
  WriteLog(call, owners, LogCategory::Battle, "building_demolished", {name}, place);
  WriteLog(call, call.Get<db::UserInfo>(wrecker).alliance_id, LogCategory::Battle, "building_demolish",
           {name, call.Get<db::Alliance>(owners).name}, place);
}

/// Builders of a fortress stay as its garrison, unless they are neighbours, and those of the other buildings go
/// home.
template <class Building>
void FinishWork(Call& call, Building& building) {
  const int64_t alliance = building.alliance_id;
  const Tile place = PlaceOfBuilding(building);
  if (IsTornDown(building)) {
    // Somebody is inside, since a timer runs only with troops. The wrecker has to be read before
    // Erase sends them home.
    LogRuin(call, alliance, building.troops.begin()->first, PlaceInLog(place));
    return Erase(call, building);
  }
  // Remembered before complete_time is set. Finished repairs come through here too, but aren't
  // logged.
  const bool isNew = IsUnfinished(building);
  building.durability = KindOf(building).MaxDurability;
  if (isNew) {
    building.complete_time = call.Now();
    // Lasts for portal and hospital. A fortress with its builders inside is turned to defending by
    // the Replan below.
    building.state = Building::EnumState::complete;
    WriteLog(call, alliance, LogCategory::Building, "building_complete", {building.i_alliance_building},
             PlaceInLog(place));
  }
  // The durability has reached its target, so this clears the timer; otherwise the work would stay
  // due.
  Replan(call, building);
  for (const db::March* builder : GarrisonOf(call, building.kid, Amounts(building.troops))) {
    if (!std::is_same_v<Building, Fortress> || IsNeighbour(call, builder->uid)) {
      GoHome(call, *builder);
    }
  }
}

// An idle building has a timer_end of 0, which would count as long past, hence Never.
template <class Building>
int64_t EndOfWork(const Building& building) {
  return IsWorkedOn(building) ? building.timer_end : Never;
}

const OnDue<Fortress> finishFortress(&EndOfWork<Fortress>, &FinishWork<Fortress>);
const OnDue<db::AlliancePortal> finishPortal(&EndOfWork<db::AlliancePortal>, &FinishWork<db::AlliancePortal>);
const OnDue<db::AllianceHospital> finishHospital(&EndOfWork<db::AllianceHospital>,
                                                 &FinishWork<db::AllianceHospital>);

// ---- Marches of members ----

bool IsFortress(const db::KingdomMap& thing) {
  return thing.resource_type == tile_type::AllianceFortress ||
         thing.resource_type == tile_type::AllianceTower;
}

bool IsBuilding(const db::KingdomMap* thing) {
  return thing && (IsFortress(*thing) || thing->resource_type == tile_type::AlliancePortal ||
                   thing->resource_type == tile_type::AllianceHospital);
}

/// The player himself, or an ally, leads the troops inside.
bool IsHeldByFriends(Call& call, const auto& building) {
  // The first march of the garrison speaks for all of them; an empty building is held by nobody.
  const auto garrison = GarrisonOf(call, building.kid, building.troops);
  return !garrison.empty() && (garrison.front()->uid == call.uid || IsAlly(call, garrison.front()->uid));
}

/// Fortresses take a garrison at any time; portal and hospital only have to be built. Those who tear an
/// enemy's fortress down can be helped, too.
bool TakesMembers(Call& call, const db::KingdomMap* thing) {
  // Stays false if the row is gone. A finished tower takes members of its alliance, a finished
  // hospital doesn't. The alliance's own fortress takes none while enemies tear it down: it has to
  // be stormed first.
  bool takes = false;
  if (IsBuilding(thing)) {
    WithBuilding(call, *thing, [&](const auto& building) {
      const bool isOwn = thing->alliance_id == AllianceOf(call);
      takes = IsTornDown(building) ? !isOwn && IsHeldByFriends(call, building)
                                   : isOwn && (IsUnfinished(building) || IsFortress(*thing));
    });
  }
  return takes;
}

MarchKind GarrisonKind(MarchType type) {
  return MarchKind({.type = type,
                    .subType = MarchSubType::alliance_building_reinforce,
                    .suits = &TakesMembers,
                    .start = [](Call& call, db::March& march) { RequirePlaceForTroops(call, march); },
                    .arrive = &JoinGarrison,
                    .leave = &LeaveGarrison});
}
// Both types behave alike, whether the building is a new site or a finished fortress.
const MarchKind garrisonMarches[] = {GarrisonKind(MarchType::build), GarrisonKind(MarchType::reinforce)};

// ---- Attacks ----

const Fortress* FortressOn(Call& call, const db::KingdomMap* thing) {
  return thing && IsFortress(*thing) ? call.Find<Fortress>(thing->alliance_id, thing->resource_id) : nullptr;
}

/// An enemy's fortress, or the alliance's own while enemies tear it down.
bool IsWorthStorming(Call& call, const db::KingdomMap* thing) {
  const Fortress* fortress = FortressOn(call, thing);
  return fortress && (fortress->alliance_id != AllianceOf(call) || IsTornDown(*fortress));
}

// Attackers who find friends inside join them without a fight, so there has to be room for them.
// Relies on IsWorthStorming having found a fortress on the tile.
void RequirePlaceAmongFriends(Call& call, db::March& march) {
  if (IsHeldByFriends(call, *FortressOn(call, ThingAt(call, EndOf(march))))) {
    RequirePlaceForTroops(call, march);
  }
}

void LogStorming(Call& call, const Fortress& fortress, const db::March& march, bool isWon) {
  const Json place = PlaceInLog(PlaceOfBuilding(fortress));
  const auto& owner = call.Get<db::Alliance>(fortress.alliance_id);
  // Winning back one's own fortress isn't logged here.
  if (march.owner_alliance_id == fortress.alliance_id) {
    return;
  }
  WriteLog(call, march.owner_alliance_id, LogCategory::Battle,
           isWon ? "alliance_building_attack_success" : "alliance_building_attack_fail",
           {NameOf(call, march.uid), owner.name, fortress.i_alliance_building}, place);
  WriteLog(call, fortress.alliance_id, LogCategory::Battle,
           isWon ? "alliance_building_defense_fail" : "alliance_building_defense_success",
           {fortress.i_alliance_building, NameOf(call, march.uid)}, place);
}

/// The fortress is now its attackers': they tear it down, or its alliance has saved it.
void TakeFortress(Call& call, Fortress& fortress, db::March& march) {
  const bool isSaved = march.owner_alliance_id == fortress.alliance_id;
  // Before the state changes: the time so far belongs to the old work, and with the new state it
  // would be counted towards the wrong target.
  BringUpToDate(call, fortress);
  // The state has to leave demolishing here, because ChooseState keeps that one while troops are
  // inside. For a saved fortress, broken is provisional, and Replan picks building, repairing or
  // defending.
  fortress.state = isSaved ? FortressState::broken : FortressState::demolishing;
  const MarchType type = isSaved ? MarchType::reinforce : MarchType::attack;
  const MarchSubType subType =
      isSaved ? MarchSubType::alliance_building_reinforce : MarchSubType::alliance_building_attack;
  db::KingdomMap& thing = call.Edit(*ThingAt(call, PlaceOfBuilding(fortress)));
  // Names the latest attacker while the fortress is torn down; 0 leaves it to its alliance.
  thing.owner_id = isSaved ? 0 : march.uid;
  for (db::March* settler : SettleAfterFight(call, march, type, subType)) {
    if (!JoinOwnTroops(call, *settler, fortress.troops)) {
      fortress.troops[settler->uid] = settler->march_id;
      Stay(call, *settler, StateOfGarrison(fortress));
    }
  }
  Replan(call, fortress);
}

void StormFortress(Call& call, db::March& march) {
  const Fortress* row = FortressOn(call, ThingAt(call, EndOf(march)));
  // The fortress can have disappeared while the march was on its way.
  if (row == nullptr) {
    return TurnBack(call, march);
  }
  Fortress& fortress = call.Edit(*row);
  // Asked before any battle, so that friends inside are joined instead of fought.
  if (IsHeldByFriends(call, fortress)) {
    return TakeFortress(call, fortress, march);
  }
  const auto garrison = GarrisonOf(call, fortress.kid, fortress.troops);
  // Nobody defends it, so it falls without a battle or a report, but the log still has a victory.
  if (garrison.empty()) {
    LogStorming(call, fortress, march, true);
    return TakeFortress(call, fortress, march);
  }
  const Battle battle = Assault(call, march, {.marches = garrison});
  LogStorming(call, fortress, march, battle.isAttackerWin);
  ReportRaid(call, march, battle);
  if (battle.isAttackerWin) {
    // The beaten have to be out before TakeFortress enters the winners into the same garrison.
    SendGarrisonHome(call, fortress.kid, fortress.troops);
    TakeFortress(call, fortress, march);
  } else {
    WithdrawFromFight(call, march);
  }
}

const MarchKind storming({.type = MarchType::attack,
                          .subType = MarchSubType::alliance_building_attack,
                          .suits = &IsWorthStorming,
                          .start = &RequirePlaceAmongFriends,
                          .arrive = &StormFortress,
                          .leave = &LeaveGarrison,
                          .isHostile = true});
// A rally ends in the same StormFortress as a single attack, and asks the same question about its
// target.
const RallyTarget rallyOnFortress(
    {.type = rally_type::Pvp,
     .suits = [](Call& call, const db::KingdomMap& thing) { return IsWorthStorming(call, &thing); },
     .start = [](Call&, db::Rally& rally) { rally.fortress_id = rally.opp_resource_id; },
     .fight = &StormFortress,
     .nameOfTarget =
         [](Call&, const db::Rally& rally) {
           // The resource id of a building is the key of its kind, and the name stands in the
           // BlockTile row that the kind refers to.
           const auto& kind = Row<table::AllianceBuildings>(rally.opp_resource_id);
           return Row<table::BlockTile>(kind.KingdomBuildingInfo).TileName;
         },
     .isHostile = true});

// ---- Operations ----

const db::KingdomMap& BuildingAt(Call& call, const Tile& tile) {
  // The coordinates come from the request, so they are checked before the lookup. An empty tile
  // and a thing that is no building are both NotFound.
  const db::KingdomMap* thing = IsOnMap(tile) ? ThingAt(call, tile) : nullptr;
  Require(IsBuilding(thing), refusal::NotFound);
  return *thing;
}

void TakeBack(Call& call, int64_t x, int64_t y, int64_t leastTitle, std::initializer_list<int64_t> types) {
  const auto& alliance = RequireTitle(call, leastTitle);
  const db::KingdomMap& thing = BuildingAt(call, {alliance.kid, x, y});
  // The types tie an operation to its title: a portal can't be taken back through
  // TakeBackFortress, which asks for another title.
  Require(thing.alliance_id == alliance.alliance_id && std::ranges::count(types, thing.resource_type) == 1,
          refusal::NotAllowed);
  // Logged first, because Erase removes the thing that is read here.
  WriteLog(call, alliance.alliance_id, LogCategory::Building, "building_destroy",
           {NameOf(call, call.uid), thing.resource_id}, PlaceInLog({thing.kid, thing.map_x, thing.map_y}));
  WithBuilding(call, thing, [&](auto& building) {
    if constexpr (std::is_same_v<std::decay_t<decltype(building)>, db::AllianceHospital>) {
      // Before Erase, which removes the hospital's row.
      SendWoundedHome(call, building);
    }
    Erase(call, building);
  });
}

template <class Building>
void EraseAll(Call& call, int64_t alliance) {
  for (const Building* building : call.All<Building>(alliance)) {
    Erase(call, call.Edit(*building));
  }
}

const OnDeed loseLand(deed::Disbanded, [](Call& call, const Deed& disbanded) {
  EraseAll<Fortress>(call, disbanded.subject);
  EraseAll<db::AlliancePortal>(call, disbanded.subject);
  EraseAll<db::AllianceHospital>(call, disbanded.subject);
});

}  // namespace

OPERATION(AllianceBuilding, TakeBackFortress) {
  TakeBack(call, in.map_x, in.map_y, title::Lord, {tile_type::AllianceFortress, tile_type::AllianceTower});
}

OPERATION(AllianceBuilding, TakeBackPortal) {
  TakeBack(call, in.map_x, in.map_y, title::Duke, {tile_type::AlliancePortal});
}

OPERATION(AllianceBuilding, TakeBackHospital) {
  TakeBack(call, in.map_x, in.map_y, title::Lord, {tile_type::AllianceHospital});
}

/// Clients ask again whenever a building changes, so the answer must not carry its row.
OPERATION(AllianceBuilding, GetInfo) {
  // Called for its refusal only. The capacity is one constant, whichever building it is.
  BuildingAt(call, {in.kingdom_id, in.map_x, in.map_y});
  call.payload.Set("capacity", WholeConstant("kingdom_building_garrison_capacity"));
}

/// Members have the rows of their alliance's buildings from the login on.
OPERATION(AllianceBuilding, GetList) {
  // Only checks the title and leaves the payload alone.
  RequireTitle(call, title::Vassal);
}

}  // namespace server
