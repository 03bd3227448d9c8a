// What forging and enhancing equipment costs in diamonds.
#include "data/config/equipment.h"

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/inventory/items/single_item_use_module.h"

namespace {

/// The standard offer of an item when it is paid in diamonds, otherwise null.
const ShopLinkConfigCell* DiamondOffer(int32_t item) {
  const ShopLinkConfigCell* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(item);
  const ResourceMainConfigCell* currency = offer ? offer->CurrencyType2Cell() : nullptr;
  return currency && currency->Id == "resource_diamond" ? offer : nullptr;
}

int64_t LackingDiamond(const OrderedMap<int32_t, int64_t>& resources,
                       const OrderedMap<int32_t, int64_t>& items) {
  return FormulaHelper::Resources2Diamond(ModuleRefer::ResourceModule().GetLackResources(resources)) +
         FormulaHelper::Items2Diamond(ModuleRefer::SingleItemUseModule().GetLackItems(items));
}

}  // namespace

int64_t EquipmentMainConfigCell::InstantDiamondNoResource() const {
  const auto seconds =
      static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue("calc_forge_time", ForgeTime));
  return FormulaHelper::Time2Diamond(static_cast<float>(seconds), TimeCategory::Forge);
}

int64_t EquipmentMainConfigCell::InstantDiamondNoTime() const {
  return LackingDiamond(ItemEquipmentForgeMaterial, ItemEquipmentForge);
}

int64_t EquipmentMainConfigCell::EnhanceDiamond() const {
  return LackingDiamond(ResourceEquipmentUpgrade, ItemEquipmentUpgrade);
}

int64_t EquipmentMainConfigCell::GetScrollDiamond(const ItemlistConfigCell& scroll) {
  const PackageDatabase& package = DBRefer::PackageDatabase();
  if (package.GetUserItemCount(scroll.InternalId) > 0) return 0;
  if (ConfigRefer::ShopLinkConfig().GetNormalByItemId(scroll.InternalId)) {
    const ShopLinkConfigCell* offer = DiamondOffer(scroll.InternalId);
    return offer ? offer->Price : 0;
  }
  const ItemComposeConfigCell* recipe = scroll.BeComposed2Cell();
  if (!recipe) return 0;
  int64_t sum = 0;
  for (const auto& [item, count] : recipe->CostItem) {
    const ShopLinkConfigCell* offer = DiamondOffer(item);
    if (!offer) return 0;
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
  return compose &&
         std::ranges::all_of(compose->CostItem, [](const auto& cost) { return DiamondOffer(cost.first); });
}

EquipmentMainConfigCell* EquipmentMainConfig::GetEquipmentByScroll(int32_t scroll_id) const {
  return First([scroll_id](const EquipmentMainConfigCell& row) { return row.ForgeScroll == scroll_id; });
}
