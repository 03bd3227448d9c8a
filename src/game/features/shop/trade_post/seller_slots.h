// The rows of the sell page.
#pragma once

#include "game/ui/kit.h"

// Describes a stall as data and declares the parts that draw it. The page fills a SellerSlotData
// for each stall, and SellerSlotCell hands it to one of its two parts. What kind of entry a stall
// is and how its goods are doing are kept as two separate statuses.
class BaseIcon;
class TradeSellSlotDatabaseCell;

// Chosen by the page when it builds its list, and not read from a row.
enum class SellerSlotStatus { None = 0, OnSale = 1, Available = 2, DiamondLocked = 3, BenefitLocked = 4 };

/// The status of a row of "trade_sell_slot".
enum class SellerStatus {
  // Stands for a status not yet known; ChangeToStatus does not accept it as a new one.
  None = 0,
  OnSale = 1,
  Unshelved = 2,
  Expired = 3,
  Soldout = 4,
  SaleOnTheWay = 5,
  RetrieveOnTheWay = 6
};

struct SellerSlotData {
  int32_t slotId = 0;  // from 1; 0 for the stall that can be bought
  SellerSlotStatus status = SellerSlotStatus::None;
  // Null for a stall without goods, which is what makes SellerSlotCell show the vacant part.
  std::shared_ptr<TradeSellSlotDatabaseCell> cell;
};

/// A stall without goods: free, or yet to be opened.
class SellerVacantSlot : public Part<SellerSlotData> {
 public:
  using Self = SellerVacantSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const SellerSlotData& slot) override;
  void OnListClick();
  void OnDiamondUnlockClick();
  void OnBenefitUnlockClick() { Toast("_增益解锁_"); }  // opened by a benefit

  Ref<engine::Image> _picture;
  Ref<engine::Text> _title;
  Ref<engine::Text> _hint;
  Ref<engine::Button> _listButton;
  Ref<engine::Button> _diamondButton;
  Ref<PriceTag> _diamondPrice;
  Ref<engine::Button> _benefitButton;
};

class SellerOnSaleSlot : public Part<SellerSlotData> {
 public:
  using Self = SellerOnSaleSlot;
  static void Describe(WindowDescription<Self>& part);
  // Public because SellerSlotCell drives it on each frame; it needs a stall that has been fed.
  void OnTick();

 private:
  // Valid just while the fed stall has a row, which SellerSlotCell checks before feeding.
  const TradeSellSlotDatabaseCell& Row() const { return *Item().cell; }
  void OnFeed(const SellerSlotData& slot) override;
  void ChangeToStatus(SellerStatus status);
  std::string ExpiryText() const;
  void OnDelistClick();
  void OnRelistClick();
  void OnRetrieveClick();

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _title;
  Ref<engine::Text> _expiry;
  Ref<engine::SceneObject> _figures;
  Ref<engine::Text> _unitPrice;
  Ref<engine::Text> _sold;
  Ref<engine::Text> _acquired;
  Ref<StateSwitch> _actions;
  Ref<engine::Button> _delistButton;
  Ref<engine::Button> _relistButton;
  Ref<engine::Text> _hint;
  Ref<engine::Text> _tradeTime;

  int32_t _slotId = 0;  // that _goodsStatus belongs to
  // Can run ahead of the row: OnTick sets Expired when the countdown ends, before the row says so.
  SellerStatus _goodsStatus = SellerStatus::None;
  bool isForbidden = false;
};

class SellerSlotCell : public ListCell<SellerSlotData> {
 public:
  using Self = SellerSlotCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // The order must follow that of the parts in SellerSlotCell::Describe.
  enum class Case { Vacant, OnSale };
  void OnFeed(const SellerSlotData& slot) override;

  Ref<StateSwitch> _cases;
  Ref<SellerVacantSlot> _vacant;
  Ref<SellerOnSaleSlot> _onSale;
};
