// StoreCell: one kind of goods in a shop's list, limited or not.
#pragma once

#include "game/features/shop/goods/shop_cells.h"
#include "game/ui/kit.h"

class BaseIcon;

/// What both kinds of goods show: the item, its lock or its price, and the way to its limits.
class StoreCellFace : public Part<ShopCellData> {
 public:
  using Self = StoreCellFace;
  /// Further lines go into the pane "lines".
  static void Describe(WindowDescription<Self>& part);

 protected:
  /// False for goods of an unknown item or shop.
  bool ShowGoods(const ShopCellData& cell, int32_t price);

  Ref<engine::Button> buyBtn;

 private:
  void OnBuyBtn();
  void OnClickInfoButton();

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::SceneObject> _lockIcon;
  Ref<engine::Text> _lockTextHint;
  Ref<engine::Button> _btnInfo;
  Ref<PriceTag> _price;
};

/// Goods that only the table knows.
class StoreCellCommon : public StoreCellFace {
 public:
  using Self = StoreCellCommon;
  static void Describe(WindowDescription<Self>& part) { part.Base<StoreCellFace>(); }
  /// A discount that is over is sold at its old price.
  static int32_t GetPrice(const ShopLinkConfigCell& link);

 private:
  void OnFeed(const ShopCellData& cell) override { ShowGoods(cell, GetPrice(*cell.baseConfig)); }
};

/// Goods with a stock and a time of sale.
class StoreCellLimited : public StoreCellFace {
 public:
  using Self = StoreCellLimited;
  static void Describe(WindowDescription<Self>& part);
  void Tick();

 private:
  void OnFeed(const ShopCellData& cell) override;
  void ShowStock(int64_t count);
  void UpdateSaleTime(const ShopItemInfo& sale);
  void UpdateRestockTime(const ShopItemInfo& sale);

  Ref<engine::Text> _stock;
  Ref<engine::Text> _remainingTime;
  Ref<engine::SceneObject> _cornerGO;
  Ref<engine::Text> _cornerText;
  Ref<engine::SceneObject> _discount;
  Ref<engine::Text> _discountBefore;
};

class StoreCell : public ListCell<ShopCellData> {
 public:
  using Self = StoreCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  enum class Case { Common, Limited };
  void OnFeed(const ShopCellData& cell) override;

  Ref<StateSwitch> _cases;
  Ref<StoreCellCommon> _itemCommon;
  Ref<StoreCellLimited> _itemLimited;
};
