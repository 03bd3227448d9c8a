// A piece's text id is the internal id of its item.
#include "game/features/equipment/equipment_data_extensions.h"

#include "base/parse_number.h"
#include "data/config/equipment.h"
#include "data/config/items.h"

namespace EquipmentDataExtensions {

int32_t GetItemInternalID(const EquipmentMainConfigCell& config) {
  return ReadNumber<int32_t>(config.Id).value_or(0);
}

const ItemlistConfigCell* GetEquipmentItem(const EquipmentMainConfigCell& config) {
  return ConfigRefer::ItemlistConfig().Find(GetItemInternalID(config));
}

}  // namespace EquipmentDataExtensions
