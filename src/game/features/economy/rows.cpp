// Members of this feature's table and database rows that need the game's modules.
#include <cmath>

#include "data/config/alliance_level.h"
#include "data/config/benefits.h"
#include "data/config/common.h"
#include "data/config/records.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/db/research.h"
#include "data/db/user_info_ext.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/player/player_module.h"

// Runs raw table values through the benefit module, so that limits, costs and times follow the
// player's present benefits. The results are worked out anew on each call and nothing is cached
// here, so a caller that keeps one must ask again after benefits change. The remaining members
// turn benefits into text or find the research rows that belong to the player.
int32_t SubsidizeDefianceConfigCell::MaxDonationTime() const {
  // A base of zero stays zero, whatever the calculation would make of it.
  if (Times == 0) return 0;
  return static_cast<int32_t>(ModuleRefer::BenefitModule().GetValue("calc_subsidize_defiance_times", Times));
}

std::string BuffConfigCell::ValueDisplay() const {
  return BenefitExtension::GetBenefitDescription(Benefit, Value, true, true);
}

std::string Benefit::BenefitValueStringNoColor() const {
  // Differs from BuffConfigCell::ValueDisplay in the third argument, which is false here.
  return BenefitExtension::GetBenefitDescription(benefit_id, benefit_value, false, true);
}

OrderedMap<int32_t, int64_t> ResearchMainConfigCell::FixedResourceCost() const {
  // Each amount is adjusted on its own and rounded up, so a result of 90.2 costs 91. A fraction is
  // never dropped in the player's favour.
  OrderedMap<int32_t, int64_t> costs;
  for (const auto& [resource, amount] : ResourceCost)
    costs[resource] = static_cast<int64_t>(std::ceil(
        ModuleRefer::BenefitModule().GetValue("calc_research_resource_cost", static_cast<double>(amount))));
  return costs;
}

// Gives the row of the research now reached in this Group, which needn't be the step directly
// before this one. An id below 1 means that there is none, and the result is null.
ResearchMainConfigCell* ResearchMainConfigCell::PreResearchCell() const {
  const int32_t learnt = ModuleRefer::ResearchModule().GetCurrentResearchId(Group);
  return learnt < 1 ? nullptr : ConfigRefer::ResearchMainConfig().Find(learnt);
}

double ResourceMainConfigCell::FinalCombineTime() const {
  const ResourceSubTypeConfigCell* kind = SubType2Cell();
  if (!kind) return CombineTime;
  const char* calculation = kind->Id == "light_weapon"   ? "calc_compose_resource_light_weapon_time"
                            : kind->Id == "heavy_weapon" ? "calc_compose_resource_heavy_weapon_time"
                            : kind->Id == "armor"        ? "calc_compose_resource_armor_time"
                                                         : nullptr;
  // A sub type outside the three weapon and armor kinds is logged and keeps the plain table time.
  // A resource with no sub type at all gets the same time without a log entry.
  if (!calculation) {
    NLogger::Error("error sub type {0}", Id);
    return CombineTime;
  }
  return ModuleRefer::BenefitModule().GetValue(calculation, CombineTime);
}

std::shared_ptr<ResearchDatabaseCell> ResearchDatabase::GetResearchDBCell(int32_t i_group) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), i_group);
}

int64_t UserInfoExtDatabaseCell::MaxMilitaryOrders() const {
  // The base is 0, so the limit comes wholly from the calculation.
  return ModuleRefer::BenefitModule().GetValueInt64("calc_military_orders_limit", 0);
}
