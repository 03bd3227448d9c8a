// The cells of a shop's list. Their price tags follow the player's purse by themselves.
#include "game/features/shop/goods/store_cell.h"

#include "data/config/items.h"
#include "data/config/shop.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/goods/store_groups.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/icons/icon_of.h"

// Draws one entry of a shop's list and keeps it current. StoreCell picks one of two faces by
// whether the fed data carries a runTimeInfo, and passes the data on to it. Both faces fill their
// shared widgets through ShowGoods; the limited one adds stock, ribbon, old price and a clock.
// StoreCell drives that clock by calling Tick every frame, and Tick reads the data last fed, so
// feeding has to come first.
REGISTER_PART(StoreCellCommon);
REGISTER_PART(StoreCellLimited);
REGISTER_PART(StoreCell);

void StoreCellFace::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow().Name("card").Grow();
  card.Part(BIND(_baseIcon)).Size(80, 80);
  Pane lines = card.Column().Name("lines").Spacing(0);
  lines.Text(BIND(_itemName, "p_text_name")).Bold();
  Pane lock = lines.Row(BIND(_lockIcon));
  lock.Image("sp_icon_lock").Size(24, 24);
  lock.Text(BIND(_lockTextHint, "p_text_lock")).Small();
  card.Button(BIND(buyBtn, "p_btn_buy"), "id_uppercase_buy", &Self::OnBuyBtn)
      .Green()
      .Size(140, 0)
      .Price(BIND(_price));
  card.IconButton(BIND(_btnInfo, "p_btn_info"), "sp_icon_info", &Self::OnClickInfoButton)
      .Size(32, 32)
      .At(Edge::TopRight, engine::Vector2(4));
}

// Looks up the item and the shop's group before it touches a widget, so on false nothing has been
// filled in. The price is a parameter because the two faces choose it differently.
bool StoreCellFace::ShowGoods(const ShopCellData& cell, int32_t price) {
  const ShopLinkConfigCell& link = *cell.baseConfig;
  const ItemlistConfigCell* item = link.Itemid2Cell();
  const IStoreGroup* group = StoreGroupUtils::GetStoreGroup(link.Group);
  if (item == nullptr) {
    NLogger::Error("ItemlistConfig NOT FOUND id:{0}", link.Itemid);
    return false;
  }
  if (group == nullptr) {
    NLogger::Error("IStoreGroup not found for ShopConfigCell.id:{0}", link.Id);
    return false;
  }
  _baseIcon->FeedData(IconOf::Item(link.Itemid));
  _itemName->SetText(item->LocColorName());
  SetVisible(_btnInfo, link.IsDisplayMore);
  SetVisible(_lockIcon, cell.locked);
  // The group words the hint, since each shop unlocks its goods by another value. Open goods set
  // it to empty so that no earlier hint stays in the text.
  _lockTextHint->SetText(cell.locked ? group->GetLockHintText(link) : "");
  SetVisible(buyBtn, !cell.locked);
  const auto currency = CurrencyUtils::GetCurrency(cell.currencyType);
  // The tag gets a function instead of a number, so it can ask for the player's amount again
  // later. The lambda copies currency because the local variable ends with this call.
  _price->Show(currency->GetIcon(), price, [currency] { return currency->GetValue(); });
  return true;
}

void StoreCellFace::OnBuyBtn() {
  // The price comes from the tag and not from the table, so the window starts from the number on
  // the button, whichever face chose it.
  Open<StoreBuyMediator>({.baseConfig = Item().baseConfig,
                          .runTimeInfo = Item().runTimeInfo,
                          .price = static_cast<int32_t>(_price->Price()),
                          .currencyType = Item().currencyType});
}

void StoreCellFace::OnClickInfoButton() {
  ModuleRefer::StoreModule().ShowItemInfo(Item());
}

// Prices goods that have no runtime data. With an InitPrice of 100 and a Price of 80, goods of the
// limited discount type cost 100 here, while the limited face would pass on 80.
int32_t StoreCellCommon::GetPrice(const ShopLinkConfigCell& link) {
  return link.SaleType == ShopConstant::saleType_limitdiscount ? link.InitPrice : link.Price;
}

void StoreCellLimited::Describe(WindowDescription<Self>& part) {
  // The base has to be described first: the panes "lines" and "card" that are looked up below get
  // their names there.
  part.Base<StoreCellFace>();
  Pane lines = part.In("lines");
  lines.Text(BIND(_stock, "p_text_stock")).Small();
  lines.Text(BIND(_remainingTime, "p_text_time")).Small();
  Pane card = part.In("card");
  Pane corner = card.Row(BIND(_cornerGO)).On("sp_shop_ribbon").Size(176, 26).At(Edge::TopLeft, {0, 0});
  corner.Text(BIND(_cornerText)).Small().Light().Centered();
  Pane before = card.Stack(BIND(_discount)).Size(60, 24).At(Edge::TopRight, {56, 8});
  before.Text(BIND(_discountBefore, "p_value_before")).Small().Centered();
  before.Image("sp_shop_strike").Size(52, 12).At(Edge::Middle);
}

void StoreCellLimited::OnFeed(const ShopCellData& cell) {
  const ShopLinkConfigCell& link = *cell.baseConfig;
  if (!ShowGoods(cell, link.Price)) {
    return;
  }
  SetVisible(_cornerGO, link.IsShowLimitUI());
  _cornerText->SetText(link.IsShowLimitUI() ? link.LocCornerText() : "");
  const bool showsLockedDiscount = cell.locked && link.SaleType == ShopConstant::saleType_limitdiscount;
  // For open goods an InitPrice of 0 means that there is no old price to strike out.
  const bool isDiscounted =
      link.IsShowLimitUI() && link.SaleType != ShopConstant::saleType_normal && link.InitPrice > 0;
  // Overrides what ShowGoods has set: locked goods with a limited discount keep their button, so
  // that the price stays beside the struck one. ButtonEnable below then disables it.
  SetVisible(buyBtn, !cell.locked || showsLockedDiscount);
  SetVisible(_discount, cell.locked ? showsLockedDiscount : isDiscounted);
  _discountBefore->SetText(AmountFormat::Whole(link.InitPrice));
  SetVisible(_remainingTime, !cell.locked);
  // Locked goods take their count from the table, open ones from the runtime data. That pointer is
  // not tested because StoreCell feeds this face only when it is set.
  ShowStock(cell.locked ? link.GetMinBuyLevelNumber() : cell.runTimeInfo->remainder);
  BrimGUIUtils::ButtonEnable(*buyBtn, !cell.locked);
  // Fills in the time at once instead of waiting for the next frame. It comes after ButtonEnable
  // because for open goods the clock may have to disable the button again.
  Tick();
}

void StoreCellLimited::ShowStock(int64_t count) {
  _stock->SetText(Utils::I18N("id_remaining_num", "0", AmountFormat::Whole(count)));
}

void StoreCellLimited::Tick() {
  if (Item().locked) {
    return;
  }
  // Recorded goods can also count down to their next sale, the others only to the end of the
  // present one.
  if (Item().priority == ShopCellData::Block::Recorded) {
    UpdateRestockTime(*Item().runTimeInfo);
  } else {
    UpdateSaleTime(*Item().runTimeInfo);
  }
}

/// A sale includes the millisecond at which it ends.
void StoreCellLimited::UpdateSaleTime(const ShopItemInfo& sale) {
  // The sale's times are in seconds and are scaled up, so the countdown is exact to the
  // millisecond. With an end_time of 100 and now at 99500, 500 ms are left; at 100000 the sale
  // still runs with 0 left, and at 100001 it is over.
  const int64_t now = ServerTime::Instance().ServerTimestampInMilliseconds();
  const bool isRunning = sale.start_time * 1000 <= now && now <= sale.end_time * 1000;
  const std::string left = Utils::FormattedMilliseconds(isRunning ? sale.end_time * 1000 - now : 0);
  _remainingTime->SetText(isRunning ? Utils::I18N("id_time_remaining_num", "0", left) : left);
  BrimGUIUtils::ButtonEnable(*buyBtn, isRunning);
}

void StoreCellLimited::UpdateRestockTime(const ShopItemInfo& sale) {
  // Here the times are compared in whole seconds, without scaling: an end_time of 500 at 440
  // leaves 60.
  const int64_t now = ServerTime::Now();
  if (sale.IsOnSale(now)) {
    _remainingTime->SetText(
        Utils::I18N("id_time_remaining_num", "0", Utils::FormatSimpleTime(sale.end_time - now)));
    BrimGUIUtils::ButtonEnable(*buyBtn, true);
  } else if (now < sale.next_start_time) {
    _remainingTime->SetText(
        Utils::I18N("id_refreshes_in_num", "0", Utils::FormatSimpleTime(sale.next_start_time - now)));
    BrimGUIUtils::ButtonEnable(*buyBtn, false);
    // Between two sales the stock reads 0, in place of the remainder that OnFeed wrote from the
    // record.
    ShowStock(0);
  }
}

void StoreCell::Describe(WindowDescription<Self>& cell) {
  Pane cases = cell.Size(0, 144).States(BIND(_cases)).Grow();
  // The parts are added in the order of the enum Case, whose values OnFeed hands to the switch.
  // Keep the two in step.
  cases.Part(BIND(_itemCommon));
  cases.Part(BIND(_itemLimited));
}

void StoreCell::OnFeed(const ShopCellData& cell) {
  _cases->Show(cell.runTimeInfo ? Case::Limited : Case::Common);
  if (cell.runTimeInfo) {
    _itemLimited->Feed(cell);
    // Only the limited face has a clock, so only this branch listens. Feed stands above it so that
    // the first Tick already finds its data.
    Listen().EveryFrame([this] { _itemLimited->Tick(); });
  } else {
    _itemCommon->Feed(cell);
  }
}
