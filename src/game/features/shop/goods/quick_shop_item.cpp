// A row of shop_quick leads through shop_main to the offer.
#include "game/features/shop/goods/quick_shop_item.h"

#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/shop/goods/store_module.h"

// Resolves an item's text id to its numeric id, its amount in the bag and its shop offer, and
// passes finished requests on to the inventory or shop module. The header's templates build those
// requests, so the modules are needed only here.
int32_t QuickShopItem::InternalId() const {
  return ConfigRefer::ItemlistConfig().s2i(_itemId);
}

int64_t QuickShopItem::Owned() const {
  return DBRefer::PackageDatabase().GetUserItemCount(InternalId());
}

const ShopLinkConfigCell* QuickShopItem::Offer() const {
  // Each link of the chain may be null, and a gap anywhere gives null: OfferId() then returns 0,
  // on which BuyAndUse() sends nothing.
  const auto* quick = ConfigRefer::ShopQuickConfig().Find("shop_quick_" + _itemId);
  const auto* goods = quick ? quick->ShopId2Cell() : nullptr;
  return goods ? goods->Group2Cell() : nullptr;
}

int32_t QuickShopItem::OfferId() const {
  const auto* offer = Offer();
  return offer ? offer->InternalId : 0;
}

int64_t QuickShopItem::Price() const {
  const auto* offer = Offer();
  return offer ? offer->Price : 0;
}

SentRequest QuickShopItem::SendUse(std::shared_ptr<ItemUseItemParameter> request, const Lockable& lockable) {
  return ModuleRefer::InventoryModule().UseItemNotBagView(std::move(request), lockable);
}

SentRequest QuickShopItem::SendBuyAndUse(std::shared_ptr<ItemBuyAndUseGoodsParameter> request,
                                         const Lockable& lockable) {
  return ModuleRefer::StoreModule().BuyAndUseItem(std::move(request), lockable);
}
