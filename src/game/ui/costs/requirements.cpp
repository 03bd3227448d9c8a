// The resource module knows what is owned and what can be bought.
#include "game/ui/costs/requirements.h"

#include "data/config/config_refer.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/messages.h"
#include "util/localization/i18n.h"

int64_t OwnedAmount(int32_t id) {
  return ConfigRefer::IsResource(id) ? ModuleRefer::ResourceModule().GetResourceAmount(id)
                                     : DBRefer::PackageDatabase().GetUserItemCount(id);
}

Affordability AffordabilityOf(const Amounts& cost) {
  bool isBuyable = false;
  if (ModuleRefer::ResourceModule().HasEnoughResourceAndItem(cost, isBuyable)) {
    return Affordability::Owned;
  }
  return isBuyable ? Affordability::Buyable : Affordability::Lacking;
}

void WhenAffordable(const Amounts& cost, PaidAction action, const std::string& deed) {
  switch (AffordabilityOf(cost)) {
    case Affordability::Owned:
      return action(0);
    case Affordability::Buyable:
      return OfferShortfall(cost, std::move(action), deed);
    case Affordability::Lacking:
      return Toast("toast_not_enough_material");
  }
}

void OfferShortfall(const Amounts& cost, PaidAction action, const std::string& deed) {
  ResourceNotEnoughParameter shortfall;
  if (!deed.empty()) {
    shortfall.LocSecondryTitle = Utils::I18N("construction_build_resource_not_enough");
    shortfall.LocBtnText = deed;
  }
  shortfall.callback2 = [action = std::move(action)](bool isAgreed, int64_t diamond) {
    if (isAgreed) {
      action(diamond);
    }
  };
  ModuleRefer::ResourceModule().ShowRequirementNotEnough(cost, std::move(shortfall));
}
