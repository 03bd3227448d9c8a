// Counts the player's alliance speed-ups.
#include "game/features/alliance/help/speed_up_kinds.h"

#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"

// Stock comes from the package database and benefits from the benefit module, both read anew at
// each call, so no copy is kept.
int64_t SpeedUpKind::Held() const {
  return DBRefer::PackageDatabase().GetItemCountByPara2(itemType, "disable_with_quest");
}

int64_t SpeedUpKind::Value(const char* benefit) {
  return ModuleRefer::BenefitModule().GetValueInt64(benefit, 0);
}
