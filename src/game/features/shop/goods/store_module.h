// StoreModule: the goods of the item shops, their limits, and buying them.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/shop/goods/shop_cells.h"

class IStoreGroup;
class ItemBuyAndUseGoodsParameter;
class ShopGroupConfigCell;
class ShopMainConfigCell;

class StoreModule : public BaseModule {
 public:
  /// The shops of the list of shops.
  std::vector<ShopGroupConfigCell*> AllShops() const;
  /// Asks for a shop's limited goods; ShopChangedEvent follows.
  void RequestData(const std::string& shopGroup);
  /// The same when a sale has ended or begun.
  void RequestNextSales(const std::string& shopGroup);
  /// As they were last arranged; empty before the shop's first answer.
  const std::vector<ShopCellData>& AllShopItems(int32_t shopGroup) { return allShopItems[shopGroup]; }
  const std::vector<ShopCellData>& AllShopItems(const std::string& shopGroup);

  /// `price` is what the player has seen for one: he never pays more.
  SentRequest BuyItem(int32_t shopId, int64_t count, int64_t price);
  SentRequest BuyAndUseItem(std::shared_ptr<ItemBuyAndUseGoodsParameter> request, Lockable lockable);

  // The tier of the goods `id` that the player has reached: null, -1 and 0 below the first.
  ShopMainConfigCell* GetShopMainConfigCell(int32_t shopGroup, int32_t id) const;
  ShopMainConfigCell* GetShopMainConfigCell(const IStoreGroup& group, int32_t id) const;
  int32_t GetMaxBuyCellIndex(int32_t shopGroup, int32_t id) const;
  int64_t GetMaxBuyNumber(int32_t shopGroup, int32_t id) const;
  /// All its tiers, lowest first.
  std::vector<ShopMainConfigCell*> GetAllCells(int32_t id) const;
  /// Opens the window that lists them.
  void ShowItemInfo(const ShopCellData& cell) const;

  void OnRegister() override;
  void OnRemove() override { allShopItems.clear(); }

 private:
  struct ItemGetShopInfoUserData {
    std::string shopGroup;
    int64_t purchases = 0;  // that had been answered when it was asked
  };
  struct BuyItemUserData {
    int32_t shopID = 0;
    int64_t buyCount = 0;
  };
  using BuyUseUserData = BuyItemUserData;

  ItemGetShopInfoUserData Question(const std::string& shopGroup) const { return {shopGroup, _purchases}; }
  void OnShopInfo(const BaseServiceResponse& response);
  void OnBought(const BaseServiceResponse& response);
  void OnBoughtAndUsed(const BaseServiceResponse& response);
  void UpdateShopData(int32_t shopGroup);

  std::map<int32_t, std::vector<ShopCellData>> allShopItems;
  std::map<int32_t, ShopItemInfo::List> storeDataDB;  // by the shops
  int64_t _purchases = 0;
};
