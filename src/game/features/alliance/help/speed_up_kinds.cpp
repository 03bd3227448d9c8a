// Counts the player's alliance speed-ups.
#include "game/features/alliance/help/speed_up_kinds.h"

#include "base/format.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"

int64_t SpeedUpKind::Held() const {
  return DBRefer::PackageDatabase().GetItemCountByPara2(Format("{0}_speedup", name), "disable_with_quest");
}

int64_t SpeedUpKind::Benefit(std::string_view ending) const {
  return ModuleRefer::BenefitModule().GetValueInt64(Format("calc_alliance_{0}_{1}", name, ending), 0);
}
