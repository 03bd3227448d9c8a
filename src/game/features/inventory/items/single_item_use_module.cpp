// Shortfalls of items.
#include "game/features/inventory/items/single_item_use_module.h"

#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(SingleItemUseModule);

namespace {

template <class Need, class ItemOf>
Amounts Lacking(const OrderedMap<int32_t, Need>& needs, ItemOf itemOf) {
  Amounts lacking;
  for (const auto& [id, need] : needs) {
    const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(itemOf(id));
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
