// VipShopUIMediator: the items that add VIP points or VIP time, to use or to buy.
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

namespace {

int64_t OwnedOf(const ShopLinkConfigCell& goods) {
  return DBRefer::PackageDatabase().GetUserItemCount(goods.Itemid);
}

// Goods with any other value of Visible stay off the list. Those with 2 drop out once the last one
// owned is gone.
bool IsListed(const ShopLinkConfigCell& goods) {
  constexpr int32_t VisibleWhenOwned = 2;
  constexpr int32_t AlwaysVisible = 3;
  return goods.Visible == AlwaysVisible || (goods.Visible == VisibleWhenOwned && OwnedOf(goods) > 0);
}

}  // namespace

class VipShopItemCell : public ListCell<ShopLinkConfigCell> {
 public:
  using Self = VipShopItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ShopLinkConfigCell& goods) override;
  // The count is read at the click, so the limit is what the player owns then, not what he owned
  // when the cell was filled.
  void OnUseClicked() { Open<InventoryUseMediator>({.itemId = Item().Itemid, .maxCount = OwnedOf(Item())}); }
  void OnBuyAndUseClicked();

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _description;
  Ref<engine::Button> _useButton;
  Ref<engine::Button> _buyAndUseButton;
  Ref<PriceTag> _price;
};

REGISTER_PART(VipShopItemCell);

void VipShopItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 116).CardRow();
  card.Part(BIND(_icon)).Size(84, 84);
  Pane texts = card.Column();
  texts.Text(BIND(_name)).Bold();
  texts.Paragraph(BIND(_description)).Small().Lines(2);
  card.Button(BIND(_useButton), "id_uppercase_use", &Self::OnUseClicked).Green().Size(200, 0);
  card.Button(BIND(_buyAndUseButton), "id_uppercase_get_and_use", &Self::OnBuyAndUseClicked)
      .Yellow()
      .Size(200, 0)
      .Price(BIND(_price));
}

// Exactly one of the two buttons shows: use while the player owns the item, get and use when he
// has none. The icon carries a count only in the first case.
void VipShopItemCell::OnFeed(const ShopLinkConfigCell& goods) {
  const int64_t owned = OwnedOf(goods);
  _icon->FeedData(owned > 0 ? IconOf::Item(goods.Itemid, owned) : IconOf::Item(goods.Itemid));
  SetVisible(_useButton, owned > 0);
  SetVisible(_buyAndUseButton, owned <= 0);
  _price->ShowDiamonds(goods.Price);
  const ItemlistConfigCell* item = goods.Itemid2Cell();
  // Goods whose item isn't in the configuration get empty texts, so a cell that is fed anew
  // doesn't keep those of its former row.
  _name->SetText(item ? item->LocColorName() : "");
  _description->SetText(item ? item->LocDescription() : "");
}

// The price is the row's own, the same that OnFeed put on the button.
void VipShopItemCell::OnBuyAndUseClicked() {
  Open<StoreBuyMediator>({.baseConfig = &Item(), .price = Item().Price, .buyType = StoreBuyType::BuyAndUse});
}

// The shop location it is opened with picks both the title and the goods. Once something from that
// location has been used or bought, the window closes itself.
class VipShopUIMediator : public Window<std::optional<VipShopParameter>> {
 public:
  using Self = VipShopUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const VipShopParameter& given) override;
  void ListGoods();
  /// Goods from elsewhere are also bought and used.
  void GoBackIfSold(const Delegate<bool(const ShopLinkConfigCell& goods)>& isSold);

  Ref<engine::Text> _title;
  Ref<TableView> _table;
};

REGISTER_WINDOW(VipShopUIMediator);

void VipShopUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title)).Size(860, 620).Sample([] {
    return VipShopParameter{.shopLocation = VipShopParameter::Points};
  });
  window.List<VipShopItemCell>(BIND(_table)).Empty("vip_shop_empty");
}

void VipShopUIMediator::OnOpen(const VipShopParameter& given) {
  // Opened without a parameter, the window has no location to list, so it sets up neither title,
  // goods nor listeners. ListGoods and GoBackIfSold read Given() and are reached only past this
  // point.
  if (!WasGiven()) {
    return;
  }
  Listen().Event<ItemUseEvent>([this](const ItemUseEvent& use) {
    // A use names the item and a purchase names the shop row, so the two listeners compare
    // different ids. Capturing the event by reference works because GoBackIfSold calls the test
    // before it returns.
    GoBackIfSold([&use](const ShopLinkConfigCell& goods) { return goods.Itemid == use.i_item; });
  });
  Listen().Event<ShopBuyEvent>([this](const ShopBuyEvent& purchase) {
    GoBackIfSold(
        [&purchase](const ShopLinkConfigCell& goods) { return goods.InternalId == purchase.i_shop; });
  });
  // Any location other than Time gets the title for points.
  _title->SetText(
      Utils::I18N(given.shopLocation == VipShopParameter::Time ? "vip_time_title" : "vip_points_title"));
  ListGoods();
  // Owned counts decide which goods are listed and which button a cell shows, so the list is built
  // again after a change.
  Listen().Event<GoodsChangedEvent>(&Self::ListGoods);
}

// Searches the whole location, not just the goods on display: an item whose last piece has just
// been used may no longer pass IsListed, yet must still close the window.
void VipShopUIMediator::GoBackIfSold(const Delegate<bool(const ShopLinkConfigCell& goods)>& isSold) {
  const auto goods = ConfigRefer::ShopLinkConfig().GetByShopLocation(Given().shopLocation);
  if (std::ranges::any_of(goods, [&isSold](const ShopLinkConfigCell* row) { return isSold(*row); })) {
    UIManager::Instance().Close(RuntimeId, nullptr, false);
  }
}

void VipShopUIMediator::ListGoods() {
  // A list of its own, so erasing the hidden rows leaves the configuration as it is.
  auto goods = ConfigRefer::ShopLinkConfig().GetByShopLocation(Given().shopLocation);
  std::erase_if(goods, [](const ShopLinkConfigCell* row) { return !IsListed(*row); });
  _table->SetItems(goods);
}
