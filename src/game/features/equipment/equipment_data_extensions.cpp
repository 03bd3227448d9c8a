// A piece's text id is the internal id of its item.
#include "game/features/equipment/equipment_data_extensions.h"

#include <charconv>

#include "data/config/config_refer.h"
#include "data/config/equipment.h"
#include "data/config/items.h"

namespace EquipmentDataExtensions {

int32_t GetItemInternalID(const EquipmentMainConfigCell& config) {
  int32_t id = 0;
  const char* end = config.Id.data() + config.Id.size();
  return std::from_chars(config.Id.data(), end, id).ptr == end ? id : 0;
}

const ItemlistConfigCell* GetEquipmentItem(const EquipmentMainConfigCell& config) {
  return ConfigRefer::ItemlistConfig().Find(GetItemInternalID(config));
}

}  // namespace EquipmentDataExtensions
