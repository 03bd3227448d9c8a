#include "data/db/beast_altar.h"

#include "data/config/beast.h"
#include "framework/core/data_utils.h"

OrderedMap<int32_t, double> BeastAltarDatabaseCell::Benefits() const {
  OrderedMap<int32_t, double> benefits;
  const BeastLevelConfig& levels = ConfigRefer::BeastLevelConfig();
  const BeastLevelConfigCell* level = beast_level <= 0 ? nullptr : levels.GetByLevel(beast_level);
  if (!level && beast_level > 0) level = levels.GetByLevel(levels.LevelCount());  // past the table: its last level
  if (level)
    for (const ::Benefit& benefit : level->Benefits) benefits[benefit.benefit_id] = benefit.benefit_value;
  return benefits;
}

double BeastAltarDatabaseCell::GetValueByExclude(int32_t key, const BenefitExcludes& excludes) const {
  return excludes.contains("level") ? 0 : Benefits().Get(key);
}

OrderedMap<int32_t, int32_t> BeastAltarDatabaseCell::GetBeastSquadDir() const {
  return squad.IsObject() ? DataUtils::ToObject<OrderedMap<int32_t, int32_t>>(squad) : OrderedMap<int32_t, int32_t>();
}

int32_t BeastAltarDatabaseCell::GetBeastInStudySquad(int32_t beastInternalId) const {
  for (const auto& [slot, beast] : GetBeastSquadDir())
    if (beast == beastInternalId) return slot;
  return 0;
}
