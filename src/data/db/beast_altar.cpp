// What the level that all beasts share gives, and the study squad.
#include "data/db/beast_altar.h"

#include "data/config/beast.h"
#include "data/db/json_columns.h"

namespace {

/// A level past the table gives what its last level gives.
std::span<const Benefit> BenefitsOfLevel(int32_t beastLevel) {
  // Levels start at 1, so an altar at 0 or below gives no benefits.
  if (beastLevel <= 0) return {};
  const BeastLevelConfig& levels = ConfigRefer::BeastLevelConfig();
  const BeastLevelConfigCell* level = levels.GetByLevel(beastLevel);
  // The level count doubles as the number of the last level: with 30 levels, level 35 reads the
  // row of level 30.
  if (!level) level = levels.GetByLevel(levels.LevelCount());
  return level ? level->Benefits : std::span<const Benefit>();
}

}  // namespace

OrderedMap<int32_t, double> BeastAltarDatabaseCell::Benefits() const {
  OrderedMap<int32_t, double> benefits;
  for (const Benefit& benefit : BenefitsOfLevel(beast_level))
    benefits[benefit.benefit_id] = benefit.benefit_value;
  return benefits;
}

double BeastAltarDatabaseCell::GetValueByExclude(int32_t key, const BenefitExcludes& excludes) const {
  // All benefits here come from the level, so excluding that source leaves nothing.
  if (excludes.contains("level")) return 0;
  double value = 0;
  // The loop runs to the end so that a repeated id yields its last value, just as the map in
  // Benefits does.
  for (const Benefit& benefit : BenefitsOfLevel(beast_level))
    if (benefit.benefit_id == key) value = benefit.benefit_value;
  return value;
}

OrderedMap<int32_t, int32_t> BeastAltarDatabaseCell::GetBeastSquadDir() const {
  // Decoded anew on each call, so it follows the column without waiting for a change notification.
  return JsonColumn::FromObject<OrderedMap<int32_t, int32_t>>(squad);
}

int32_t BeastAltarDatabaseCell::GetBeastInStudySquad(int32_t beastInternalId) const {
  for (const auto& [slot, beast] : GetBeastSquadDir())
    if (beast == beastInternalId) return slot;
  // 0 means that the beast is in no slot of the study squad.
  return 0;
}
