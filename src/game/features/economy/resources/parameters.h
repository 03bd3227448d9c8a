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

  // What is missing by now, by id.
  Amounts AllLackResources() const;
  Amounts AllNeedShopItems() const;
  Amounts AllNeedIapItems() const;
  void AddLackResource(int32_t i_resource, int64_t count);
  /// An offer of the shop.
  void AddLackShopItem(int32_t i_shop, int64_t count);
  /// An item that is listed with its price but not bought here.
  void AddLackIapItem(int32_t i_item, int64_t count);

  void SetCallback(Delegate<void(bool)> told) { callback = std::move(told); }
  void SetCallback(Delegate<void(bool, int64_t)> told) { callback2 = std::move(told); }
  void Invoke(bool result, int64_t diamond) const;

 private:
  // With what the player has of each already.
  Amounts _neededResources;
  Amounts _neededShopItems;
  Amounts _neededIapItems;
};
DECLARE_WINDOW(ResourceNotEnoughMediator, ResourceNotEnoughParameter);
