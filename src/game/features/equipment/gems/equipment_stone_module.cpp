// Chips by item.
#include "game/features/equipment/gems/equipment_stone_module.h"

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(EquipmentStoneModule);

LordGemMainConfigCell* EquipmentStoneModule::GetGemConfigCellByItem(const ItemlistConfigCell* item) const {
  return item ? ConfigRefer::LordGemMainConfig().Find(std::to_string(item->InternalId)) : nullptr;
}

LordGemMainConfigCell* EquipmentStoneModule::GetGemConfigCellByItem(int32_t i_item) const {
  return GetGemConfigCellByItem(ConfigRefer::ItemlistConfig().Find(i_item));
}

LordGemMainConfigCell* EquipmentStoneModule::GetGemUpMaxConfigCellByItem(
    const ItemlistConfigCell* item) const {
  auto* gem = GetGemConfigCellByItem(item);
  for (size_t steps = 0; gem && steps < ConfigRefer::LordGemMainConfig().Count(); ++steps) {
    auto* next = GetGemConfigCellByItem(gem->Next);
    if (!next) {
      break;
    }
    gem = next;
  }
  return gem;
}
