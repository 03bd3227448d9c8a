// The cells follow the time of their sale; buying goes through the shop's own window.
#include "game/features/daily/packages/hot_sale_page.h"

#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/shop.h"
#include "game/base/common_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/goods/store_groups.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/costs/currency_bar.h"
#include "game/ui/icons/icon_of.h"

// Lists the item shop's limited goods with stock, price and remaining time. Enter shows what the
// store module already knows and requests fresh data; ShowGoods then filters the goods, fills the
// list and notes when the next sale change falls. The page's Tick passes the second on to the
// cells and, once that change has gone by, asks for the next sales. A cell picks its way of
// counting time when it is fed, and from then on each tick updates its countdown and buy button.
class DailyPackageHotCell : public ListCell<ShopCellData> {
 public:
  using Self = DailyPackageHotCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  /// A sale of type One includes both its ends.
  enum class TimeType { None = 0, One = 1, Two = 2 };

  void OnFeed(const ShopCellData& goods) override;
  void OnTick() override;
  void UpdateSale(const ShopItemInfo& sale);
  void UpdateRestocking(const ShopItemInfo& sale);
  void UpdatePrice(const ShopLinkConfigCell& link);
  void UpdateStock(const ShopLinkConfigCell& link);
  void ShowLock(const ShopLinkConfigCell& link);
  void OnClick_btn_price();

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Image> _discountImage;
  Ref<engine::Text> _valueDiscount;
  Ref<engine::Text> _textName;
  Ref<engine::SceneObject> _lock;
  Ref<engine::Text> _textLock;
  Ref<engine::Text> _textStock;
  Ref<engine::Text> _textRemainingTime;
  Ref<engine::SceneObject> _soldOutGO;
  Ref<engine::Button> _btnPrice;
  Ref<engine::SceneObject> _priceBefore;
  Ref<engine::Text> _valuePriceBefore;
  Ref<PriceTag> _price;

  // Chosen by OnFeed from the goods' sale type. While it is None, OnTick does nothing, so a cell
  // without goods is not asked for its sale record.
  TimeType timeType = TimeType::None;
};

REGISTER_PART(DailyPackageHotComponent);
REGISTER_PART(DailyPackageHotCell);

void DailyPackageHotComponent::Describe(WindowDescription<Self>& part) {
  Pane top = part.Row();
  top.Text("iap_hot_sale_description").Bold();
  top.Part(BIND(_currencyBar, "p_currency_bar"));
  part.List<DailyPackageHotCell>(BIND(_itemTable, "p_item_table"), 2).Empty("store_no_goods").Awaited();
}

void DailyPackageHotComponent::Release() {
  BaseComponent::Release();
  // The currency bar is fed in Enter, outside the list, and is released together with the page.
  _currencyBar->Release();
}

void DailyPackageHotComponent::Enter() {
  _currencyBar->FeedData(CurrencyUtils::Diamond());
  // Known goods appear at once, without waiting for the request below. If there are none yet, the
  // list isn't filled with nothing, which would look like an empty shop before the answer is in.
  if (!ModuleRefer::StoreModule().AllShopItems(ShopGroupName::ITEM_SHOP).empty()) {
    ShowGoods();
  }
  ModuleRefer::StoreModule().RequestData(ShopGroupName::ITEM_SHOP);
}

void DailyPackageHotComponent::ShowGoods() {
  std::vector<ShopCellData> goods = ModuleRefer::StoreModule().AllShopItems(ShopGroupName::ITEM_SHOP);
  // Keeps goods that are visible, belong to the limited shop and have a sale record. The last
  // condition is a precondition of the cells, which dereference runTimeInfo without a test.
  std::erase_if(goods, [](const ShopCellData& cell) {
    return cell.baseConfig->Visible != 1 || !cell.baseConfig->IsLimitShop || !cell.runTimeInfo;
  });
  _itemTable->SetItems(goods);
  // Reckoned from the filtered goods, so a change in goods that aren't listed here leads to no
  // request.
  _nextChange = NextChangeOf(goods, ServerTime::Now());
}

/// A sale includes the second at which it ends.
void DailyPackageHotComponent::Tick() {
  _itemTable->TickAllData();
  // Strictly later: with a change at 1000 nothing is asked at 1000, and the request becomes
  // possible at 1001. IsDue is consulted just after that moment has passed, as the first test cuts
  // it off before.
  if (ServerTime::Now() > _nextChange && _nextSales.IsDue(_nextChange)) {
    ModuleRefer::StoreModule().RequestNextSales(ShopGroupName::ITEM_SHOP);
  }
}

void DailyPackageHotCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 132).CardRow().Grow();
  card.Part(BIND(_baseIcon, "p_child_item")).Size(92, 92);
  Pane lines = card.Column().Spacing(0);
  lines.Text(BIND(_textName, "p_text_name")).Bold();
  Pane lock = lines.Row(BIND(_lock));
  lock.Image("sp_icon_lock").Size(24, 24);
  lock.Text(BIND(_textLock, "p_text_lock")).Small();
  lines.Text(BIND(_textStock, "p_text_stock")).Small();
  lines.Text(BIND(_textRemainingTime, "p_text_remaining_time")).Small();
  Pane deal = card.Column().Size(140, 0).Spacing(2);
  Pane before = deal.Stack(BIND(_priceBefore)).Size(0, 24);
  before.Text(BIND(_valuePriceBefore, "p_value_price_before")).Small().Centered();
  before.Image("sp_shop_strike").Size(60, 12).At(Edge::Middle);
  deal.Button(BIND(_btnPrice, "p_btn_price"), "id_uppercase_buy", &Self::OnClick_btn_price)
      .Green()
      .Price(BIND(_price, "p_value_price_after"));
  Pane tag = card.Stack().Size(64, 36).At(Edge::TopLeft, engine::Vector2(3));
  tag.Cover(BIND(_discountImage, "p_tag_item_discount"), "sp_shop_ribbon");
  tag.Text(BIND(_valueDiscount, "p_value_item_discount")).Small().Light().Bold().Centered();
  Pane soldOut = card.Stack(BIND(_soldOutGO, "p_sold_out")).Size(104, 34).At(Edge::Left, {11, 0});
  soldOut.Cover({}, "sp_panel_dark");
  soldOut.Text("iap_sold_out").Small().Light().Bold().Centered().Size(96, 30).At(Edge::Middle, {0, 0});
}

void DailyPackageHotCell::OnFeed(const ShopCellData& goods) {
  const ShopLinkConfigCell& link = *goods.baseConfig;
  const ItemlistConfigCell* item = link.Itemid2Cell();
  if (item == nullptr) {
    NLogger::Error("ItemlistConfig NOT FOUND:{0}", link.Itemid);
    return;
  }
  const bool isSale = link.SaleType == ShopConstant::saleType_limitdiscount ||
                      link.SaleType == ShopConstant::saleType_limitsale;
  // The two limited sale types run once between a start and an end; all other goods are treated as
  // restocking, with a next start to wait for.
  timeType = isSale ? TimeType::One : TimeType::Two;
  // The cell may have shown other goods before.
  _textRemainingTime->SetText("");
  // Disabled until the tick below decides. UpdateRestocking may match neither of its cases, and
  // then the blank time and the disabled button set here remain.
  BrimGUIUtils::ButtonEnable(*_btnPrice, false);
  _baseIcon->FeedData(IconOf::Item(item->InternalId));
  _textName->SetText(item->LocColorName());
  UpdatePrice(link);
  UpdateStock(link);
  ShowLock(link);
  // Fills in time and button at once and not a second later. It has to follow the resets above,
  // which would otherwise wipe its result.
  OnTick();
}

// The lock row stands in for stock, time and buy button. The hint comes from the goods' store
// group, which is looked up just for locked goods; without a group the hint stays empty.
void DailyPackageHotCell::ShowLock(const ShopLinkConfigCell& link) {
  const bool isLocked = Item().locked;
  const IStoreGroup* shop = isLocked ? StoreGroupUtils::GetStoreGroup(link.Group) : nullptr;
  _textLock->SetText(shop ? shop->GetLockHintText(link) : "");
  SetVisible(_lock, isLocked);
  SetVisible(_textStock, !isLocked);
  SetVisible(_textRemainingTime, !isLocked);
  SetVisible(_btnPrice, !isLocked);
}

void DailyPackageHotCell::OnTick() {
  if (timeType == TimeType::One) {
    UpdateSale(*Item().runTimeInfo);
  } else if (timeType == TimeType::Two) {
    UpdateRestocking(*Item().runTimeInfo);
  }
}

// Works in milliseconds, so the second-based sale times are multiplied by 1000. A sale from 100 to
// 200 runs from 100000 to 200000; at 150500 there are 49500 left. Outside those bounds the text
// shows 0 and the button is disabled, as it also is when the stock is used up.
void DailyPackageHotCell::UpdateSale(const ShopItemInfo& sale) {
  const int64_t now = ServerTime::Instance().ServerTimestampInMilliseconds();
  const bool isRunning = sale.start_time * 1000 <= now && now <= sale.end_time * 1000;
  const int64_t left = isRunning ? sale.end_time * 1000 - now : 0;
  _textRemainingTime->SetText(Utils::I18N("id_time_remaining_num", "0", Utils::FormattedMilliseconds(left)));
  BrimGUIUtils::ButtonEnable(*_btnPrice, isRunning && sale.remainder > 0);
}

void DailyPackageHotCell::UpdateRestocking(const ShopItemInfo& sale) {
  const int64_t now = ServerTime::Now();
  if (sale.IsOnSale(now)) {
    const int64_t left = sale.end_time - now;
    // Below the configured limit the time turns red. With a limit of 3600, 3599 seconds left are
    // red and 3600 are still plain.
    const bool isUrgent = left < ConfigRefer::GameConfigsConfig().GetIntValue(
                                     GameConfigNameConstant::LIMIT_SHOP_ENDING_TIME, 0);
    const std::string time = Utils::FormatSimpleTime(left);
    _textRemainingTime->SetText(
        Utils::I18N("id_time_remaining_num", "0",
                    isUrgent ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, time) : time));
    BrimGUIUtils::ButtonEnable(*_btnPrice, true);
  } else if (now < sale.next_start_time) {
    _textRemainingTime->SetText(
        Utils::I18N("id_refreshes_in_num", "0", Utils::FormatSimpleTime(sale.next_start_time - now)));
    BrimGUIUtils::ButtonEnable(*_btnPrice, false);
  }
}

void DailyPackageHotCell::UpdatePrice(const ShopLinkConfigCell& link) {
  const bool isDiscounted = link.IsShowLimitUI() && link.Discount > 0;
  SetVisible(_discountImage, isDiscounted);
  SetVisible(_valueDiscount, isDiscounted);
  // Also hidden for locked goods, because the buy button beneath it is hidden by ShowLock and a
  // struck price would stand alone. The discount tag stays.
  SetVisible(_priceBefore, isDiscounted && !Item().locked);
  if (isDiscounted) {
    ShowSprite(_discountImage, link.DiscountIcon);
    _valueDiscount->SetText(Utils::I18N("iap_sale_percent", "0", link.DiscountPercent()));
    _valuePriceBefore->SetText(AmountFormat::Whole(link.InitPrice));
  }
  const auto currency = CurrencyUtils::GetCurrency(Item().currencyType);
  // The balance is handed over as a function and not as a number, so the price tag can ask for the
  // current value whenever it needs it. The lambda holds its own copy of currency for that.
  _price->Show(currency->GetIcon(), link.Price, [currency] { return currency->GetValue(); });
}

void DailyPackageHotCell::UpdateStock(const ShopLinkConfigCell& link) {
  const int32_t left = Item().runTimeInfo->remainder;
  const int64_t most = ModuleRefer::StoreModule().GetMaxBuyNumber(link.Group, link.InternalId);
  // Reads as left over most: with 3 remaining of at most 5 it shows "3/5". Below 1 the sold-out
  // banner covers the cell's icon.
  _textStock->SetText(Utils::I18N("id_remaining_num", "0", Format("{0}/{1}", left, most)));
  SetVisible(_soldOutGO, left < 1);
}

/// With the sale's record, so that no more is offered than is left.
void DailyPackageHotCell::OnClick_btn_price() {
  Open<StoreBuyMediator>({.baseConfig = Item().baseConfig,
                          .runTimeInfo = Item().runTimeInfo,
                          .price = Item().baseConfig->Price,
                          .currencyType = CurrencyType::Diamond()});
}
