// EquipmentDataExtensions: the item that a piece of equipment is, for its name, icon and quality.
#pragma once

#include <cstdint>

class EquipmentMainConfigCell;
class ItemlistConfigCell;

namespace EquipmentDataExtensions {

/// The piece's id as a number; 0 when it is none.
int32_t GetItemInternalID(const EquipmentMainConfigCell& config);
const ItemlistConfigCell* GetEquipmentItem(const EquipmentMainConfigCell& config);

}  // namespace EquipmentDataExtensions
