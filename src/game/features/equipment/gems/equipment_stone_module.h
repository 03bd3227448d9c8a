// EquipmentStoneModule: chips that are set into equipment.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class ItemlistConfigCell;
class LordGemMainConfigCell;

class EquipmentStoneModule : public BaseModule {
 public:
  /// The row of a chip by its item; null when the item is no chip.
  LordGemMainConfigCell* GetGemConfigCellByItem(const ItemlistConfigCell* item) const;
  LordGemMainConfigCell* GetGemConfigCellByItem(int32_t i_item) const;
  /// The highest level that the chip can be brought to.
  LordGemMainConfigCell* GetGemUpMaxConfigCellByItem(const ItemlistConfigCell* item) const;
};
