// Scrolls and gem slots of equipment.
#include "data/config/equipment.h"

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/package.h"

namespace {

/// The standard offer of an item when it is paid in diamonds, otherwise null.
const ShopLinkConfigCell* DiamondOffer(int32_t item) {
  const ShopLinkConfigCell* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(item);
  // Null covers three cases: no offer, no currency row, or another currency.
  const ResourceMainConfigCell* currency = offer ? offer->CurrencyType2Cell() : nullptr;
  return currency && currency->Id == "resource_diamond" ? offer : nullptr;
}

}  // namespace

// What the player would still have to pay in diamonds for a scroll. The result 0 also stands for
// "cannot be had for diamonds", so it alone does not prove that the scroll is owned.
int64_t EquipmentMainConfigCell::GetScrollDiamond(const ItemlistConfigCell& scroll) {
  const PackageDatabase& package = DBRefer::PackageDatabase();
  if (package.GetUserItemCount(scroll.InternalId) > 0) return 0;
  // A scroll with a standard offer is priced by that offer alone; its recipe is not looked at,
  // even when the offer is in another currency.
  if (ConfigRefer::ShopLinkConfig().GetNormalByItemId(scroll.InternalId)) {
    const ShopLinkConfigCell* offer = DiamondOffer(scroll.InternalId);
    return offer ? offer->Price : 0;
  }
  const ItemComposeConfigCell* recipe = scroll.BeComposed2Cell();
  if (!recipe) return 0;
  int64_t sum = 0;
  for (const auto& [item, count] : recipe->CostItem) {
    const ShopLinkConfigCell* offer = DiamondOffer(item);
    // One ingredient without a diamond offer makes the whole answer 0, even if the player holds
    // enough of it.
    if (!offer) return 0;
    // Only the lacking pieces are paid for: of 5 needed with 2 owned at a price of 10, 30 is
    // added. With 7 owned, the max keeps the surplus from lowering the sum.
    sum += offer->Price * std::max<int64_t>(0, count - package.GetUserItemCount(item));
  }
  return sum;
}

bool EquipmentMainConfigCell::ForgeScrollIsNotSell() const {
  return !ConfigRefer::ShopLinkConfig().GetNormalByItemId(ForgeScroll);
}

LordGemTypeConfigCell* EquipmentMainConfigCell::GetGemSlotByIndex(int32_t index) const {
  if (index < 0 || index >= static_cast<int32_t>(GemType.size())) return nullptr;
  return ConfigRefer::LordGemTypeConfig().Find(GemType[static_cast<size_t>(index)]);
}

bool EquipmentMainConfigCell::ShopHaveComposedGoods(const ItemComposeConfigCell* compose) {
  // A recipe without ingredients passes, since all_of is true for an empty list.
  return compose &&
         std::ranges::all_of(compose->CostItem, [](const auto& cost) { return DiamondOffer(cost.first); });
}

EquipmentMainConfigCell* EquipmentMainConfig::GetEquipmentByScroll(int32_t scroll_id) const {
  return First([scroll_id](const EquipmentMainConfigCell& row) { return row.ForgeScroll == scroll_id; });
}
