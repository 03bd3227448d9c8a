// Opens the shop and the windows that lead there.
#include "game/ui/shop_links.h"

#include <algorithm>

#include "data/config/config_refer.h"
#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/iap/iap_store_ui_mediator.h"
#include "game/features/resource/resource_not_enough_mediator.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"

namespace Utils {
namespace {

bool IsItemSold(int32_t id) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(id);
  return item && item->IfShop == 1;
}

bool IsResourceSold(int32_t id) {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(id);
  return resource && resource->IfShop == 1;
}

std::shared_ptr<ResourceNotEnoughMediator::Parameter> Shortage(const std::string& title,
                                                               const std::string& description,
                                                               const std::string& button) {
  const auto parameter = std::make_shared<ResourceNotEnoughMediator::Parameter>();
  parameter->LocSecondryTitle = title;
  parameter->LocDescription = description;
  parameter->LocBtnText = button;
  return parameter;
}

void SayNotEnough() {
  ModuleRefer::ToastModule().AddSimpleToast(I18N("toast_not_enough_material"));
}

ShortageAnswer OnlyAgreed(Delegate<void()> callBack) {
  return [callBack = std::move(callBack)](bool isAgreed, int64_t) {
    if (isAgreed && callBack) {
      callBack();
    }
  };
}

void OpenStore(IAPStoreUIMediator::Page page) {
  const auto parameter = std::make_shared<IAPStoreUIMediator::Parameter>();
  parameter->page = page;
  UIManager::Instance().Open(UINameConstant::IAPStoreUIMediator, parameter);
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
  if (!ItemsAllInShopLink(itemMap)) {
    SayNotEnough();
    return;
  }
  const auto parameter = Shortage(title, description, button);
  for (const auto& [id, amount] : itemMap) {
    parameter->AddLackIapItem(id, amount);
  }
  parameter->SetCallback(std::move(callBack));
  UIManager::Instance().Open(UINameConstant::ResourceNotEnoughMediator, parameter);
}

void OpenResourceNotEnoughMediator(const std::string& title, const std::string& description,
                                   const std::string& button, const Amounts& itemMap,
                                   ShortageAnswer callBack) {
  if (!ResourceAllInShopLink(itemMap)) {
    SayNotEnough();
    return;
  }
  const auto parameter = Shortage(title, description, button);
  for (const auto& [id, amount] : itemMap) {
    parameter->AddLackResource(id, amount);
  }
  parameter->SetCallback(std::move(callBack));
  UIManager::Instance().Open(UINameConstant::ResourceNotEnoughMediator, parameter);
}

void OpenItemNotEnoughMediator(const std::string& title, const std::string& description,
                               const std::string& button, const Amounts& itemMap, Delegate<void()> callBack) {
  OpenItemNotEnoughMediator(title, description, button, itemMap, OnlyAgreed(std::move(callBack)));
}

void OpenResourceNotEnoughMediator(const std::string& title, const std::string& description,
                                   const std::string& button, const Amounts& itemMap,
                                   Delegate<void()> callBack) {
  OpenResourceNotEnoughMediator(title, description, button, itemMap, OnlyAgreed(std::move(callBack)));
}

void ShowGetMoreDiamond() {
  ShowGetMoreDiamond(&OpenIAPDefaultShop, {});
}

void ShowGetMoreDiamond(Delegate<void()> confirmBack, Delegate<void()> closeBack) {
  const auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = I18N("id_uppercase_insufficient_diamonds");
  box->Content = I18N("diamonds_insufficient_description");
  box->ButtonText = I18N("id_uppercase_get_more");
  box->ConfirmCallback = std::move(confirmBack);
  box->CloseCallback = std::move(closeBack);
  UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
}

void OpenIAPDefaultShop() {
  const bool isPackages = ConfigRefer::GameConfigsConfig().GetIntValue("default_iap_label", 0) == 1;
  OpenStore(isPackages ? IAPStoreUIMediator::Page::Package : IAPStoreUIMediator::Page::Diamond);
}

void OpenIAPPackageShop() {
  OpenStore(IAPStoreUIMediator::Page::Package);
}

void OpenIAPDiamondShop() {
  OpenStore(IAPStoreUIMediator::Page::Diamond);
}

}  // namespace Utils
