// What the windows that help out with resources and diamonds are opened with.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/kit/window_parameter.h"
#include "game/base/amounts.h"

/// The ways to get more of a resource.
struct ResourceUseOrBuyParameter {
  std::string resType;  // text id of the resource
};
DECLARE_WINDOW(ResourceUseOrBuyUIMediator, ResourceUseOrBuyParameter);

/// What is missing for something, and its price in diamonds.
class ResourceNotEnoughParameter {
 public:
  // Told whether the player has agreed, and what that costs. Either or both may be set.
  Delegate<void(bool)> callback;
  Delegate<void(bool, int64_t)> callback2;
  // In the player's language; empty keeps the window's own texts.
  std::string LocTitle;
  std::string LocDescription;
  std::string LocSecondryTitle;
  std::string LocBtnText;

  // Missing amounts by id.
  const Amounts& AllLackResources() const { return _allLackResources; }
  const Amounts& AllNeedShopItems() const { return _allNeedShopItems; }
  const Amounts& AllNeedIapItems() const { return _allNeedIapItems; }
  void AddLackResource(int32_t i_resource, int64_t count) { _allLackResources[i_resource] += count; }
  /// An offer of the shop.
  void AddLackShopItem(int32_t i_shop, int64_t count) { _allNeedShopItems[i_shop] += count; }
  /// An item that is listed with its price but not bought here.
  void AddLackIapItem(int32_t i_item, int64_t count) { _allNeedIapItems[i_item] += count; }

  void SetCallback(Delegate<void(bool)> told) { callback = std::move(told); }
  void SetCallback(Delegate<void(bool, int64_t)> told) { callback2 = std::move(told); }
  void Invoke(bool result, int64_t diamond) const;

 private:
  Amounts _allLackResources;
  Amounts _allNeedShopItems;
  Amounts _allNeedIapItems;
};
DECLARE_WINDOW(ResourceNotEnoughMediator, ResourceNotEnoughParameter);
