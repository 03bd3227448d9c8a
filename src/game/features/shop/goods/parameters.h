// What the shops' windows are opened with.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/ref.h"
#include "framework/ui/kit/window_parameter.h"

class ShopLinkConfigCell;
class ShopMainConfigCell;
struct ShopItemInfo;

struct CommonStoreParameter {
  std::string shopGroup;
  std::string startCatgory;  // empty for all goods
};
DECLARE_WINDOW(CommonStoreMediator, CommonStoreParameter);

struct StoreMainPageParameter {
  Ref<UIMediator> preMediator;  // a shop's window changes to the chosen shop
};
DECLARE_WINDOW(StoreMainPageUIMediator, std::optional<StoreMainPageParameter>);

enum class StoreBuyType { Buy = 0, BuyAndUse = 1 };

struct StoreBuyParameter {
  const ShopLinkConfigCell* baseConfig = nullptr;
  std::shared_ptr<const ShopItemInfo> runTimeInfo;  // of limited goods
  int32_t price = 0;                                // of one
  StoreBuyType buyType = StoreBuyType::Buy;
  int32_t currencyType = 0;  // a resource; 0 for diamonds
};
DECLARE_WINDOW(StoreBuyMediator, StoreBuyParameter);

struct StoreInfoParameter {
  std::string title;
  std::string levelText;  // names what the tiers are levels of
  std::vector<ShopMainConfigCell*> datalist;
  int32_t current = -1;  // the tier that the player has reached
  int32_t storeGroup = 0;
};
DECLARE_WINDOW(StoreInfoMediator, StoreInfoParameter);

struct QuickUseParameter {
  std::string resType;  // the Para1 of the items to list
  bool isEmptyShowGoToStore = false;
};
DECLARE_WINDOW(QuickUseUIMediator, QuickUseParameter);
