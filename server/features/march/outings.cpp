// Neighbours hunt and gather near their cities, so that the map shows other marches than the player's.
#include "server/db/city_ext.h"
#include "server/features/battle/battle_sections.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/march.h"
#include "server/table/monster.h"
#include "server/table/npc_monster.h"

namespace server {
namespace {

constexpr int64_t OutingReach = 15;    // tiles
constexpr int64_t OutingTroops = 300;  // of each kind

/// The others would only fill his hospital.
bool CanBeat(const Amounts& troops, const db::KingdomMap& lair) {
  // If 500 is recommended, the troops need a power of 1000.
  constexpr int64_t Advantage = 2;
  const auto& monster = Row<table::Monster>(lair.resource_id);
  return PowerOf(troops) >= Advantage * Row<table::NpcMonster>(monster.MonsterInfo).RecommendedPower;
}

const db::KingdomMap* AnyNearHome(Call& call, int64_t type, int64_t highestLevel) {
  const Tile home = HomeOf(call);
  std::vector<const db::KingdomMap*> near;
  for (int64_t x = home.x - OutingReach; x <= home.x + OutingReach; ++x) {
    // The map is read column by column, so the distance in y is still to be checked. Things with
    // an owner are passed over, which leaves out mines where somebody gathers.
    for (const db::KingdomMap* thing : call.All<db::KingdomMap>(home.kid, x)) {
      if (thing->resource_type == type && thing->resource_level <= highestLevel && thing->owner_id == 0 &&
          std::abs(thing->map_y - home.y) <= OutingReach) {
        near.push_back(thing);
      }
    }
  }
  return near.empty() ? nullptr : near[static_cast<size_t>(call.Random(std::ssize(near)))];
}

void GoOnOuting(Call& call, const char* marchType, int64_t tileType, int64_t highestLevel = MaxCount) {
  const db::KingdomMap* goal = AnyNearHome(call, tileType, highestLevel);
  // A neighbour has one march out at a time, and this also rules out null before the goal is used.
  Require(goal != nullptr && OwnMarches(call).empty(), refusal::Busy);
  // No tile type is given, so StartMarch accepts whatever is there. The order isn't confirmed
  // either: if others are on their way to a mine, StartMarch only asks, and nobody sets out.
  op::MarchStartMarch order{.x = goal->map_x, .y = goal->map_y, .type = marchType};
  for (const auto& [unit, count] : call.Get<db::CityExt>(call.uid).city_troop) {
    // Of 1000 units 300 go, of 120 all.
    order.troops[unit] = std::min(count, OutingTroops);
  }
  // This comes after the troops are counted, as it weighs their power. A mine's guard is not
  // considered.
  Require(tileType != tile_type::Monster || CanBeat(order.troops, *goal), refusal::LackOfTroops);
  call.Run(order);
}

const Habit goHunting("go_hunting", 3 * Minute,
                      [](Call& call) { GoOnOuting(call, "attack", tile_type::Monster, HighestPrey(call)); });
// Without a highest level the default MaxCount applies, while hunters are held to HighestPrey.
const Habit goGathering("go_gathering", 2 * Minute,
                        [](Call& call) { GoOnOuting(call, "gather", tile_type::Mine); });

}  // namespace
}  // namespace server
