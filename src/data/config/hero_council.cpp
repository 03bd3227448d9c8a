// Council positions and skill kinds by their Id.
#include "data/config/hero_council.h"

#include "framework/core/n_logger.h"

// Translates Ids into a category or a yes or no. An unknown Id is logged and gets a fallback.
HeroicCategoryType HeroParliamentTypeConfigCell::CategoryType() const {
  // The digit is the enum's value: "3" becomes 3. The size check rejects "12".
  if (Id.size() == 1 && Id[0] >= '1' && Id[0] <= '6') return static_cast<HeroicCategoryType>(Id[0] - '0');
  NLogger::Error("HeroicCategoryType ERROR:" + Id);
  return HeroicCategoryType::All;
}

bool HeroParliamentSkillTypeConfigCell::IsSpeedUp() const {
  if (Id == TRAIN_SPEEDUP || Id == BUILD_SPEEDUP || Id == RESEARCH_SPEEDUP) return true;
  // The known kinds that are no speedup are listed so that they are not logged.
  if (Id != PRODUCTION_SPEEDUP && Id != GATHER_SPEEDUP && Id != CONSCRIPTION_SPEEDUP)
    NLogger::Error("unknown HeroParliamentSkillTypeConfigCell.Id:" + Id);
  return false;
}
