// The resource module knows what is owned and what can be bought.
#include "game/ui/costs/requirements.h"

#include "data/config/config_refer.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/do_when_free.h"
#include "util/localization/i18n.h"

namespace {

// Fits a PaidAction to the two-part answer of the window. A refusal ends here, and the action
// isn't told of it.
Delegate<void(bool, int64_t)> WhenAgreed(PaidAction action) {
  return [action = std::move(action)](bool isAgreed, int64_t diamond) {
    if (isAgreed) {
      action(diamond);
    }
  };
}

/// Of the items among the missing, which the window's answer leaves out.
int64_t PriceOfItems(const Amounts& cost) {
  // Collects only what is missing: 10 needed and 4 owned give 6. Resources are skipped, because
  // the window's own answer covers them and they would be paid twice.
  Amounts missing;
  for (const auto& [id, amount] : cost) {
    if (const int64_t owned = OwnedAmount(id); owned < amount && !ConfigRefer::IsResource(id)) {
      missing[id] = amount - owned;
    }
  }
  return FormulaHelper::Items2Diamond(missing);
}

}  // namespace

int64_t OwnedAmount(int32_t id) {
  return ConfigRefer::IsResource(id) ? ModuleRefer::ResourceModule().GetResourceAmount(id)
                                     : DBRefer::PackageDatabase().GetUserItemCount(id);
}

Affordability AffordabilityOf(const Amounts& cost) {
  bool isBuyable = false;
  // The call also fills isBuyable, which matters only when something is short.
  if (ModuleRefer::ResourceModule().HasEnoughResourceAndItem(cost, isBuyable)) {
    return Affordability::Owned;
  }
  return isBuyable ? Affordability::Buyable : Affordability::Lacking;
}

// Checks entry by entry: a single short one that can't be bought quickly settles it as Lacking,
// whatever the others are. With 5 of 5 and 1 of 3 owned, the second entry decides between Buyable
// and Lacking. An empty cost counts as Owned.
Affordability AffordabilityOfWhole(const Amounts& cost) {
  bool isOwned = true;
  for (const auto& [id, amount] : cost) {
    if (OwnedAmount(id) < amount) {
      isOwned = false;
      if (!ModuleRefer::ResourceModule().IsCanQuickBuy(id)) {
        return Affordability::Lacking;
      }
    }
  }
  return isOwned ? Affordability::Owned : Affordability::Buyable;
}

void OfferShortfall(const Amounts& cost, PaidAction action, const std::string& deed) {
  ResourceNotEnoughParameter shortfall;
  if (!deed.empty()) {
    shortfall.LocSecondryTitle = Utils::I18N("construction_build_resource_not_enough");
    shortfall.LocBtnText = deed;
  }
  // The items are priced now, before the window opens, and that sum is added to its answer later:
  // 30 diamonds from the window and 20 for items give the action 50.
  const auto payAll = [action = std::move(action), items = PriceOfItems(cost)](int64_t diamond) {
    action(diamond + items);
  };
  shortfall.callback2 = WhenAgreed(payAll);
  ModuleRefer::ResourceModule().ShowRequirementNotEnough(cost, std::move(shortfall));
}

void OfferWithDeed(const Ref<engine::Button>& button, const Amounts& missing, PaidAction action,
                   const std::string& deed) {
  ResourceNotEnoughParameter shortfall;
  shortfall.LocDescription = Utils::I18N("id_not_enough_resources_tip");
  shortfall.LocBtnText = deed.empty() ? Utils::I18N("id_uppercase_get_and_use") : deed;
  // These amounts are the shortfalls themselves and are passed on as they are, whereas
  // OfferShortfall takes the whole cost.
  for (const auto& [resource, amount] : missing) {
    shortfall.AddLackResource(resource, amount);
  }
  shortfall.callback2 = WhenAgreed(std::move(action));
  OfferWhenFree(button, std::move(shortfall));
}

void OfferWhenFree(const Ref<engine::Button>& button, ResourceNotEnoughParameter shortfall) {
  // The button has to lie inside a UIMediator, since the result of the search is dereferenced at
  // once.
  DoWhenFree(*button->Object().GetInParents<UIMediator>(true), button, [shortfall = std::move(shortfall)] {
    if (shortfall.AllLackResources().empty()) {
      // With nothing lacking there is nothing to ask, so it answers yes for 0 diamonds and the
      // action runs without a window.
      shortfall.Invoke(true, 0);
    } else {
      Open<ResourceNotEnoughMediator>(shortfall);
    }
  });
}
