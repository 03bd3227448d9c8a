// CityBuffDetailsUIMediator: the items that start buffs of one group, those that the player has first.
#include "data/config/city_buff.h"
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/buildings/buffs/city_buff_module.h"
#include "game/features/buildings/buffs/parameters.h"
#include "game/features/economy/resources/resource_use_or_buy_cell.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"

class CityBuffItemCell : public ResourceUseOrBuyCell {
 public:
  using Self = CityBuffItemCell;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<ResourceUseOrBuyCell>(); }

 private:
  void OnUseBtnClicked() override;
  void OnBuyAndUseBtnClicked() override;
};
REGISTER_PART(CityBuffItemCell);

class CityBuffDetailsUIMediator : public Window<CityBuffDetailsParameter> {
 public:
  using Self = CityBuffDetailsUIMediator;
  static void Describe(WindowDescription<Self>& window);

  /// Asks first if the buff would replace one: also one that the order before it has yet to start.
  void Start(const ShopLinkConfigCell& offer, bool isBought, const Lockable& button);

 private:
  void OnOpen(const CityBuffDetailsParameter& given) override;
  void Order(const ShopLinkConfigCell& offer, bool isBought, const Lockable& button);
  void ListOffers();
  /// Something has been used, here or by an order that was given before.
  void OnUsed(int32_t itemId);

  Ref<engine::Text> _title;
  Ref<TableView> _items;
  int32_t _waitingOrders = 0;  // tapped while the answer to another one was under way
};
REGISTER_WINDOW(CityBuffDetailsUIMediator);

namespace {

constexpr int32_t OnlyWhenOwned = 2;  // of Visible

bool IsOwned(const ShopLinkConfigCell* offer) {
  return DBRefer::PackageDatabase().GetUserItemCount(offer->Itemid) > 0;
}

bool StartsBuffOf(const ShopLinkConfigCell& offer, int32_t groupId) {
  const auto* item = offer.Itemid2Cell();
  if (offer.SaleType != ShopConstant::saleType_normal || item == nullptr ||
      item->Type != ItemType::CITY_BUFF) {
    return false;
  }
  const auto* buff = ModuleRefer::CityBuffModule().GetBuffMainConfig(item->InternalId);
  return buff && buff->Group == groupId;
}

std::vector<ResourceUseOrBuyCellData> OffersOf(int32_t groupId) {
  auto offers = ConfigRefer::ShopLinkConfig().All([groupId](const ShopLinkConfigCell& offer) {
    return StartsBuffOf(offer, groupId) && (IsOwned(&offer) || offer.Visible != OnlyWhenOwned);
  });
  std::ranges::stable_sort(offers, {}, [](const ShopLinkConfigCell* offer) {
    return std::pair(!IsOwned(offer), offer->Priority);
  });
  std::vector<ResourceUseOrBuyCellData> shownItemList;
  for (const ShopLinkConfigCell* offer : offers) {
    shownItemList.push_back({offer});
  }
  return shownItemList;
}

/// Says so when VIP is needed, or when a march stands in the way of a shield.
bool CanStart(const ShopLinkConfigCell& offer) {
  const CityBuffModule& buffs = ModuleRefer::CityBuffModule();
  if (const auto* buff = buffs.GetBuffMainConfig(offer.Itemid); buff && buffs.IsVipLocked(*buff)) {
    Toast("base_buffs_custom_vip_tip", "0", buff->VipLevel);
    return false;
  }
  const bool canStart = !buffs.IsPeaceShield(offer.Itemid) || !buffs.HasAttackOrScoutMarch();
  if (!canStart) {
    Toast("toast_cannot_shield_when_attacking");
  }
  return canStart;
}

}  // namespace

void CityBuffItemCell::OnUseBtnClicked() {
  FindWindow<CityBuffDetailsUIMediator>()->Start(Offer(), false, useBtn);
}

void CityBuffItemCell::OnBuyAndUseBtnClicked() {
  if (AffordDiamonds(Offer().Price)) {
    FindWindow<CityBuffDetailsUIMediator>()->Start(Offer(), true, buyAndUseBtn);
  }
}

void CityBuffDetailsUIMediator::Start(const ShopLinkConfigCell& offer, bool isBought,
                                      const Lockable& button) {
  ++_waitingOrders;
  DoWhenFree(*this, button, [this, &offer, isBought, button] {
    --_waitingOrders;
    const auto order = [this, &offer, isBought, button] { Order(offer, isBought, button); };
    if (ModuleRefer::CityBuffModule().CheckBuffInProgressWithItemId(offer.Itemid)) {
      Ask("id_uppercase_buy_&_use", "buff_replacement_warning")
          .Buttons("id_uppercase_use")
          .Risky()
          .OnYes(this, order);
    } else {
      order();
    }
  });
}

void CityBuffDetailsUIMediator::Order(const ShopLinkConfigCell& offer, bool isBought,
                                      const Lockable& button) {
  if (!CanStart(offer)) {
    return;
  }
  if (isBought) {
    ModuleRefer::StoreModule().BuyAndUseItem(
        std::make_shared<ItemBuyAndUseGoodsParameter>(offer.InternalId, 1), button);
  } else {
    ModuleRefer::InventoryModule().UseItemInBagView(offer.Itemid, 1, button);
  }
}

void CityBuffDetailsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("").Title(BIND(_title)).Size(900, 620).Sample([] {
    return CityBuffDetailsParameter{ConfigRefer::CityBuffGroupConfig().Battles().front()};
  });
  window.List<CityBuffItemCell>(BIND(_items, "cellHome")).Empty("base_buffs_no_items");
  window.Text("base_buffs_item_tip").Centered().Small();
}

void CityBuffDetailsUIMediator::OnOpen(const CityBuffDetailsParameter& given) {
  if (given.groupConfigCell == nullptr) {
    CloseSelf();
    return;
  }
  _title->SetText(given.groupConfigCell->LocName());
  ListOffers();
  Listen().Event<GoodsChangedEvent>(&Self::ListOffers);
  Listen().Event<ItemUseEvent>([this](const ItemUseEvent& use) { OnUsed(use.i_item); });
  Listen().Event<ShopBuyEvent>([this](const ShopBuyEvent& purchase) {
    const auto* offer = ConfigRefer::ShopLinkConfig().Find(static_cast<int32_t>(purchase.i_shop));
    OnUsed(offer ? offer->Itemid : 0);
  });
}

void CityBuffDetailsUIMediator::OnUsed(int32_t itemId) {
  const auto* buff = ModuleRefer::CityBuffModule().GetBuffMainConfig(itemId);
  if (buff != nullptr && buff->Group == Given().groupConfigCell->InternalId && _waitingOrders == 0) {
    CloseSelf();
  }
}

void CityBuffDetailsUIMediator::ListOffers() {
  _items->SetItems(OffersOf(Given().groupConfigCell->InternalId));
}
