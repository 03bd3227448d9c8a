/*
 * Works out how fast an army is, how long its way takes and where on that way it is at a given
 * time. A march stores just its two ends and its start and end times; its place is derived from
 * them whenever it is asked for. Speeding a march up therefore means moving these times, not the
 * march. Ways are treated as straight lines, and the same interpolation serves for the place of a
 * march and for finding who can see it pass.
 */
#include "server/features/march/travel.h"

#include <algorithm>

#include "base/march_way.h"
#include "server/features/beast/beasts.h"
#include "server/features/economy/benefits.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

// Things are measured by their middle, not their corner: one of 2 by 2 tiles at (10, 20) gives
// (11, 21), an empty tile there (10.5, 20.5).
glm::vec2 MiddleOfThingAt(Call& call, const Tile& tile) {
  const db::KingdomMap* thing = ThingAt(call, tile);
  const db::KingdomMap ground{.map_x = tile.x, .map_y = tile.y, .size_x = 1, .size_y = 1};
  const db::KingdomMap& area = thing ? *thing : ground;
  return glm::vec2(2 * area.map_x + area.size_x, 2 * area.map_y + area.size_y) / 2.0F;
}

// Multiplies before it divides, as whole numbers would lose the fraction otherwise: from 10 to 20
// with part 3 of 4 gives 10 + 30 / 4 = 17. `whole` must not be 0.
Tile Between(const Tile& from, const Tile& to, int64_t part, int64_t whole) {
  return {from.kid, from.x + (to.x - from.x) * part / whole, from.y + (to.y - from.y) * part / whole};
}

}  // namespace

double SpeedOf(Call& call, const Amounts& troops, int64_t beastId, bool isAgainstMonsters) {
  const std::vector<Benefit> ofBeast = BenefitsOfBeast(call, beastId);
  std::vector<double> speeds;
  for (const auto& [unit, count] : troops) {
    speeds.push_back(Boosted(call, isAgainstMonsters ? "calc_army_pve_speed" : "calc_army_speed",
                             Row<table::UnitStats>(unit).Speed, ofBeast));
  }
  return speeds.empty() ? 1 : std::ranges::min(speeds);
}

int64_t TravelTime(Call& call, const Tile& from, const Tile& to, double speed) {
  return static_cast<int64_t>(MapUtils::GetTimeOfWay(
      MiddleOfThingAt(call, from), MiddleOfThingAt(call, to), static_cast<float>(speed),
      static_cast<float>(Constant("black_land_march_speeddown"))));
}

Tile PlaceOf(const db::March& march, int64_t time) {
  const Tile end{march.kid, march.end_x, march.end_y};
  if (march.state != db::March::EnumState::marching && march.state != db::March::EnumState::goHome) {
    return end;
  }
  // At least 1, so that a march without duration doesn't divide by zero. The clamp below keeps
  // times before the start or after the end on the way.
  const int64_t whole = std::max<int64_t>(1, march.end_time - march.start_time);
  return Between({march.kid, march.start_x, march.start_y}, end,
                 std::clamp<int64_t>(time - march.start_time, 0, whole), whole);
}

void Hurry(Call& call, db::March& march, int64_t percent) {
  // Both ends draw nearer, so that the share of the way that lies behind the march stays the same.
  const int64_t now = call.Now();
  // With 100 percent, a start 100 seconds ago and an end in 300 become 50 ago and 150 ahead: a
  // quarter of the way is done before and after. The end stays at least a second ahead.
  const auto shortened = [&](int64_t time) { return now + (time - now) * 100 / (100 + percent); };
  march.start_time = shortened(march.start_time);
  march.end_time = std::max(now + 1, shortened(march.end_time));
}

std::vector<Audience> ViewersAlong(const Tile& from, const Tile& to) {
  // One step for each tile along the longer axis, so no tile on that axis is skipped; 1 if both
  // ends are the same tile.
  const int64_t steps = std::max({std::abs(to.x - from.x), std::abs(to.y - from.y), int64_t{1}});
  std::vector<Audience> viewers;
  for (int64_t step = 0; step <= steps; ++step) {
    const Audience block = ViewersOf(Between(from, to, step, steps));
    // Compares with the last block alone, which is enough to drop repeats while the way runs
    // through one block.
    if (viewers.empty() || viewers.back() != block) {
      viewers.push_back(block);
    }
  }
  return viewers;
}

}  // namespace server
