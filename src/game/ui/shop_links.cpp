// Opens the shop and the windows that lead there.
#include "game/ui/shop_links.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "framework/ui/waiting_popups.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/parameters.h"
#include "game/ui/message_boxes.h"
#include "game/ui/messages.h"
#include "util/localization/i18n.h"

namespace Utils {
namespace {

// Leads a player who lacks something to a place where it can be bought. For items and resources,
// the config is asked whether every missing id is sold, where an id without a row counts as not
// sold; then either the shortage window opens or a toast appears. Both kinds share OpenShortage,
// and the overloads with a plain callback wrap it and pass it to the fuller ones. A lack of
// diamonds goes through a message box, whose button by default opens the shop on the page that the
// settings choose.
bool IsItemSold(int32_t id) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(id);
  return item && item->IfShop == 1;
}

bool IsResourceSold(int32_t id) {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(id);
  return resource && resource->IfShop == 1;
}

using Shortage = ResourceNotEnoughParameter;

// The member pointer decides whether the entries are added as items or as resources, so it has to
// fit the kind of ids in the map. Whether they are sold isn't checked here; callers do that first.
void OpenShortage(const std::string& title, const std::string& description, const std::string& button,
                  const Amounts& missing, void (Shortage::*add)(int32_t, int64_t), ShortageAnswer callBack) {
  Shortage parameter;
  parameter.LocSecondryTitle = title;
  parameter.LocDescription = description;
  parameter.LocBtnText = button;
  for (const auto& [id, amount] : missing) {
    (parameter.*add)(id, amount);
  }
  parameter.SetCallback(std::move(callBack));
  Open<ResourceNotEnoughMediator>(std::move(parameter));
}

// Turns a plain callback into a ShortageAnswer that drops the price and ignores a refusal. An
// empty callback is allowed and does nothing.
ShortageAnswer OnlyAgreed(Delegate<void()> callBack) {
  return [callBack = std::move(callBack)](bool isAgreed, int64_t) {
    if (isAgreed && callBack) {
      callBack();
    }
  };
}

/// Who lacks diamonds comes back to what he was about to buy.
void OpenShop(IAPPage page) {
  // The page is captured by value, since the function may run after OpenShop has returned.
  ComeBackAfter([page] { Open<IAPStoreUIMediator>({.page = page}); });
}

}  // namespace

bool ItemsAllInShopLink(const Amounts& itemMap) {
  return std::all_of(itemMap.begin(), itemMap.end(),
                     [](const auto& entry) { return IsItemSold(entry.first); });
}

bool ResourceAllInShopLink(const Amounts& itemMap) {
  return std::all_of(itemMap.begin(), itemMap.end(),
                     [](const auto& entry) { return IsResourceSold(entry.first); });
}

bool ResourceAllInShopLink(const std::vector<int32_t>& resource) {
  return std::all_of(resource.begin(), resource.end(), &IsResourceSold);
}

void OpenItemNotEnoughMediator(const std::string& title, const std::string& description,
                               const std::string& button, const Amounts& itemMap, ShortageAnswer callBack) {
  // One id that isn't sold is enough for the toast, even if the others are. In that case callBack
  // is never called, so callers must not wait for an answer. An empty map passes the check and
  // opens the window with no entries.
  if (ItemsAllInShopLink(itemMap)) {
    OpenShortage(title, description, button, itemMap, &Shortage::AddLackIapItem, std::move(callBack));
  } else {
    Toast("toast_not_enough_material");
  }
}

void OpenItemNotEnoughMediator(const std::string& title, const std::string& description,
                               const std::string& button, const Amounts& itemMap, Delegate<void()> callBack) {
  // OnlyAgreed returns a ShortageAnswer, which selects the other overload; passing callBack on
  // directly would make this function call itself.
  OpenItemNotEnoughMediator(title, description, button, itemMap, OnlyAgreed(std::move(callBack)));
}

void OpenResourceNotEnoughMediator(const std::string& title, const std::string& description,
                                   const std::string& button, const Amounts& itemMap,
                                   ShortageAnswer callBack) {
  // The same rule as for items: all or nothing, and no answer after the toast.
  if (ResourceAllInShopLink(itemMap)) {
    OpenShortage(title, description, button, itemMap, &Shortage::AddLackResource, std::move(callBack));
  } else {
    Toast("toast_not_enough_material");
  }
}

void OpenResourceNotEnoughMediator(const std::string& title, const std::string& description,
                                   const std::string& button, const Amounts& itemMap,
                                   Delegate<void()> callBack) {
  OpenResourceNotEnoughMediator(title, description, button, itemMap, OnlyAgreed(std::move(callBack)));
}

void ShowGetMoreDiamond() {
  // Closing the box without confirming has no effect of its own here, as the second callback is
  // empty.
  ShowGetMoreDiamond(&OpenIAPDefaultShop, {});
}

void ShowGetMoreDiamond(Delegate<void()> confirmBack, Delegate<void()> closeBack) {
  Open<MessageBoxOneMediator>({.Title = I18N("id_uppercase_insufficient_diamonds"),
                               .Content = I18N("diamonds_insufficient_description"),
                               .ButtonText = I18N("id_uppercase_get_more"),
                               .CloseCallback = std::move(closeBack),
                               .ConfirmCallback = std::move(confirmBack)});
}

void OpenIAPDefaultShop() {
  // Only the value 1 selects the packages. A missing setting counts as 0 and leads to the diamond
  // page, as does any other number.
  const bool isPackages =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::DEFAULT_IAP_LABEL, 0) == 1;
  OpenShop(isPackages ? IAPPage::Package : IAPPage::Diamond);
}

void OpenIAPPackageShop() {
  OpenShop(IAPPage::Package);
}

void OpenIAPDiamondShop() {
  OpenShop(IAPPage::Diamond);
}

void OpenIapPackageAllianceGroup(bool backToPrevious) {
  const auto& packages = ModuleRefer::IAPModule().PackageList;
  // Without a list the loop runs over an empty one. The first package of the group is taken, and
  // the rest are not looked at.
  for (const auto& package : packages.value_or(IAPPackageData::List())) {
    if (package->s_iap_package_group == "iap_package_alliance_group_1") {
      Open<IAPRecommendUIMediator>({.activePackageData = package, .backToPrevious = backToPrevious});
      return;
    }
  }
  // Reached only when no package matched. The toast needs a list that is there but lacks the
  // group; while there is no list at all, nothing can be said about what was bought, so the call
  // ends silently.
  if (packages) {
    Toast("toast_alliance_packages_bought");
  }
}

}  // namespace Utils
