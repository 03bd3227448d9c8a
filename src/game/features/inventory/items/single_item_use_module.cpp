// Shortfalls of items, and the plain use of one.
#include "game/features/inventory/items/single_item_use_module.h"

#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/module_catalogue.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/shop/goods/store_module.h"
#include "net/requests/item.h"

// Compares needed amounts with the bag, and uses or buys a single item given by its configuration
// name. The GetLack methods share one helper and differ in how a key leads to an item. The use and
// buy methods translate the name into an id and pass the request on to the inventory or store
// module.
REGISTER_MODULE(SingleItemUseModule);

// The same module under its other name.
SingleItemUseModule& ModuleRefer::ItemUseModule() {
  // Within ModuleRefer this name is the accessor and not the class, so the call returns the
  // registered module and creates none.
  return SingleItemUseModule();
}

namespace {

template <class Need, class ItemOf>
Amounts Lacking(const OrderedMap<int32_t, Need>& needs, ItemOf itemOf) {
  Amounts lacking;
  for (const auto& [id, need] : needs) {
    const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(itemOf(id));
    // Needs that are covered get no entry, so an empty result means nothing is lacking. Needing 5
    // with 3 owned gives 2, under the key of the need, which for shop links is the link and not
    // the item.
    if (owned < need) {
      lacking[id] = need - owned;
    }
  }
  return lacking;
}

}  // namespace

Amounts SingleItemUseModule::GetLackItems(const Amounts& needItems) const {
  return Lacking(needItems, [](int32_t item) { return item; });
}

Amounts SingleItemUseModule::GetLackItems(const OrderedMap<int32_t, int32_t>& needItems) const {
  return Lacking(needItems, [](int32_t item) { return item; });
}

Amounts SingleItemUseModule::GetLackShopItems(const OrderedMap<int32_t, int32_t>& needShopItems) const {
  return Lacking(needShopItems, [](int32_t link) {
    const auto* row = ConfigRefer::ShopLinkConfig().Find(link);
    return row ? row->Itemid : 0;
  });
}

int32_t SingleItemUseModule::GetShopByItemSid(const std::string& s_item) const {
  const auto* offer =
      ConfigRefer::ShopLinkConfig().GetNormalByItemId(ConfigRefer::ItemlistConfig().s2i(s_item));
  return offer ? offer->InternalId : 0;
}

std::optional<SentRequest> SingleItemUseModule::OnUseItem(const std::string& s_item) const {
  return ModuleRefer::InventoryModule().UseItemInBagView(ConfigRefer::ItemlistConfig().s2i(s_item), 1, {});
}

SentRequest SingleItemUseModule::OnBuyAndUseItem(const std::string& s_item) const {
  // GetShopByItemSid gives 0 for an item without an offer and the request is built all the same,
  // so callers should make sure of an offer first.
  return ModuleRefer::StoreModule().BuyAndUseItem(
      std::make_shared<ItemBuyAndUseGoodsParameter>(GetShopByItemSid(s_item), 1), {});
}
