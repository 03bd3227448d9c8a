// What the player has for the beast study.
#include "game/features/beast/potential/beast_study_module.h"

#include <algorithm>

#include "data/config/beast_skill.h"
#include "data/db/beast.h"
#include "data/db/beast_altar.h"
#include "data/db/package.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"

REGISTER_MODULE(BeastStudyModule);

int64_t BeastStudyModule::ExpOwn() const {
  const auto altar = DBRefer::BeastAltarDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  return altar ? altar->study_exp : 0;
}

int32_t BeastStudyModule::GetBeastInSquad(int32_t squadIndex) const {
  const auto altar = DBRefer::BeastAltarDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  return altar ? altar->GetBeastSquadDir().Get(squadIndex) : 0;
}

bool BeastStudyModule::HasBeastStudyCanEquipOrUpgrade() const {
  const auto& types = ConfigRefer::BeastStudyTypeConfig();
  const auto hasBetterPotential = [&](const BeastStudyTypeConfigCell& type) {
    const int32_t i_beast = GetBeastInSquad(types.GetSquadIndexByStudyType(type.InternalId));
    if (i_beast == 0) {
      return false;
    }
    const auto beast = DBRefer::BeastDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), i_beast);
    const auto* learned = beast && beast->i_study > 0
                              ? ConfigRefer::BeastStudyMainConfig().Find(static_cast<int32_t>(beast->i_study))
                              : nullptr;
    return std::ranges::any_of(
        DBRefer::PackageDatabase().GetBeastStudyForStudyType(type.InternalId), [learned](const auto& item) {
          return learned == nullptr ||
                 item->GetBeastStudyMainConfigCell()->BattleBenefitPrice > learned->BattleBenefitPrice;
        });
  };
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen("beast_study") &&
         types.First(hasBetterPotential) != nullptr;
}
