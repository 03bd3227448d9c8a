// Marches against other players: attacks on cities, camps and gatherers.
#include <algorithm>

#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/buildings/healing.h"
#include "server/features/buildings/walls.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/march/combat.h"
#include "server/features/march/peace_shield.h"
#include "server/features/march/reinforcement.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

constexpr int64_t PlunderedOneIn = 10;  // of each basic resource that isn't safe in the storehouse
constexpr int64_t DamagedOneIn = 2;     // of what is taken, so much is found damaged in the ruins

bool IsEnemys(Call& call, const db::KingdomMap& thing) {
  // An owner of 0 means that nobody holds the thing, so a mine that its gatherers have left can't
  // be attacked.
  return thing.owner_id != 0 && thing.owner_id != call.uid && !IsAlly(call, thing.owner_id);
}

// The suits hook is a plain function pointer and can't carry a tile type along, so each type gets
// its own function.
template <int64_t TileType>
bool IsEnemyOn(Call& call, const db::KingdomMap* target) {
  return target && target->resource_type == TileType && IsEnemys(call, *target);
}

bool IsShieldedCity(Call& call, const db::March& march) {
  return march.opp_resource_type == tile_type::City && HasPeaceShield(call, march.opp_uid);
}

// This holds only for the moment of departure. StormCity asks again on arrival, since a shield may
// be raised in between.
void RequireNoShield(Call& call, db::March& march) {
  Require(!IsShieldedCity(call, march), "This city lies under a peace shield.");
}

Amounts Plunder(Call& victim, int64_t load) {
  std::vector<const table::ResourceMain*> kinds;
  for (const auto& resource : Rows<table::ResourceMain>()) {
    if (resource.Type == "basic_resource" && resource.Weight > 0) {
      kinds.push_back(&resource);
    }
  }
  const int64_t safe = BoostedDown(victim, "calc_storage_protect");
  Amounts loot;
  for (const table::ResourceMain* kind : kinds) {
    // The load is split evenly by weight, and what one resource leaves unused isn't passed on to
    // another. A load of 12000 over four kinds gives 3000 each, or 1000 units of weight 3.
    const int64_t carried = load / std::ssize(kinds) / kind->Weight;
    // The protection is a weight, too: 6000 keeps 2000 units of weight 3 safe. Of 50000 units
    // 48000 are then exposed, and a tenth of them, 4800, is the most that can be lost.
    const int64_t exposed = Owned(victim, kind->InternalId) - safe / kind->Weight;
    // Whoever owns less than the protected amount gets a negative figure here, and that resource
    // is left out.
    if (const int64_t amount = std::min(carried, exposed / PlunderedOneIn); amount > 0) {
      loot[kind->InternalId] = amount;
    }
  }
  Pay(victim, loot);
  return loot;
}

/// The alliances of both sides read of it.
void LogStorming(Call& call, const db::March& march, int64_t victimsAlliance, bool isWon) {
  const Json place = PlaceInLog(EndOf(march));
  const std::string attacker = NameOf(call, march.uid), victim = NameOf(call, march.opp_uid);
  // Each alliance reads its own side's name first, so the names and the result are swapped for the
  // defenders.
  WriteLog(call, march.owner_alliance_id, LogCategory::Battle, isWon ? "city_attack_win" : "city_attack_fail",
           {attacker, victim}, place);
  WriteLog(call, victimsAlliance, LogCategory::Battle, isWon ? "city_defend_fail" : "city_defend_win",
           {victim, attacker}, place);
}

/// The shield has been raised since they left.
void TellOfShield(Call& call, const db::March& march) {
  for (const db::March* part : PartsOf(call, march)) {
    // In a rally the troops belong to several players, and each gets the report under his own
    // call.
    Call owner = call.As(part->uid);
    ReportVain(owner, "met_shield", EndOf(march));
  }
}

// Serves both a single march and a rally, whose fight hook it is.
void StormCity(Call& call, db::March& march) {
  if (IsShieldedCity(call, march)) {
    TellOfShield(call, march);
    return TurnBack(call, march);
  }
  Call victim = call.As(march.opp_uid);
  const Battle battle = Assault(call, march, {victim.uid, ReinforcementsOf(victim)});
  LogStorming(call, march, AllianceOf(victim), battle.isAttackerWin);
  if (battle.isAttackerWin) {
    const Amounts loot = Plunder(victim, LoadOf(call, march));
    // The loot is on the march before it withdraws and before the raid is reported, as both are
    // handed the march.
    march.resources += loot;
    // This doesn't reduce the attackers' share: of 1000 units taken they keep 1000, and 500 are
    // admitted for the victim as damaged.
    AdmitDamaged(victim, loot / DamagedOneIn);
    SetWallOnFire(victim);
  }
  WithdrawFromFight(call, march);
  ReportRaid(call, march, battle);
}

void DriveAway(Call& call, db::March& march) {
  // The thing exists, since the march arrives only while IsEnemyOn still holds. The march that
  // holds it is looked up separately and may be missing.
  const db::March* holder = MarchOn(call, *ThingAt(call, EndOf(march)));
  if (holder == nullptr) {
    ReportVain(call, "came_too_late", EndOf(march));
    return TurnBack(call, march);
  }
  const Battle battle = Assault(call, march, {.marches = {holder}});
  WithdrawFromFight(call, march);
  // The attackers leave in either case and don't take the tile over. Beaten gatherers go home with
  // what they have dug, through EndGathering. If the holder wins, his harvest is shortened to what
  // the remaining troops can carry; for a camp that does nothing.
  battle.isAttackerWin ? GoHome(call, *holder) : ShortenHarvest(call, *holder);
  ReportRaid(call, march, battle);
}

/// From afar, as the map shows it: which arms, and about how many. The scouts and the watchtower tell the rest.
Json SeenFromAfar(const Json& troops) {
  Amounts seen;
  for (const auto& [id, count] : FromJson<Amounts>(troops)) {
    const auto isOfItsArm = [arm = Row<table::UnitStats>(id).TroopClass](const table::UnitStats& unit) {
      return unit.TroopClass == arm;
    };
    // Every unit counts as the first one listed of its class, so the exact kind stays hidden while
    // the numbers of a class add up.
    seen[FindRow<table::UnitStats>(isOfItsArm)->InternalId] += count;
  }
  for (auto& [id, count] : seen) {
    int64_t step = 1;
    while (count / step >= 10) step *= 10;
    // Rounds up to the leading digit: 347 becomes 400, 95 becomes 100, and 7 stays 7.
    count = (count + step - 1) / step * step;
  }
  return ToJson(seen);
}

/// Whoever attacks a camp or a mine shall scout it first, as its owner needs his watchtower. Rebels hide nothing.
const Personal<db::March> troopsOfOthers([](Json& march, int64_t viewer) {
  static constexpr MarchSubType hidden[] = {MarchSubType::city_attack, MarchSubType::encamp_attack,
                                            MarchSubType::gather_attack, MarchSubType::encamp,
                                            MarchSubType::gather};
  const int64_t owner = march["uid"].AsLong();
  // Allies of the owner get the rough numbers as well; only he himself sees the exact ones.
  if (owner != viewer && owner < NoPlayer &&
      std::ranges::count(hidden, static_cast<MarchSubType>(march["sub_type"].AsLong())) > 0) {
    march.Set("troops", SeenFromAfar(march["troops"]));
    // These two fields go altogether, as they would tell more about the troops than the rounded
    // numbers.
    march.Remove("start_troops");
    march.Remove("troops_sentto_hospital");
  }
});

const MarchKind stormingCity({.type = MarchType::attack,
                              .subType = MarchSubType::city_attack,
                              .suits = &IsEnemyOn<tile_type::City>,
                              .start = &RequireNoShield,
                              .arrive = &StormCity,
                              .isHostile = true});
const RallyTarget rallyOnCity(
    {.type = rally_type::Pvp,
     .suits = [](Call& call,
                 const db::KingdomMap& target) { return IsEnemyOn<tile_type::City>(call, &target); },
     .start =
         [](Call& call, db::Rally& rally) {
           // The same check as RequireNoShield, but on the rally's own target, since the hook is
           // given a rally and no march.
           Require(!HasPeaceShield(call, rally.opp_uid), "This city lies under a peace shield.");
         },
     .fight = &StormCity,
     .isHostile = true});
// Neither this kind nor the next has a start hook: a peace shield covers the city, not its owner's
// camps and gatherers.
const MarchKind stormingCamp({.type = MarchType::attack,
                              .subType = MarchSubType::encamp_attack,
                              .suits = &IsEnemyOn<tile_type::Camp>,
                              .arrive = &DriveAway,
                              .isHostile = true});
const MarchKind stormingMine({.type = MarchType::attack,
                              .subType = MarchSubType::gather_attack,
                              .suits = &IsEnemyOn<tile_type::Mine>,
                              .arrive = &DriveAway,
                              .isHostile = true});

}  // namespace
}  // namespace server
