// EquipmentGemData: a chip in a list, either a stack in the bag or one that sits in a worn piece.
#pragma once

#include <cstdint>

struct EquipmentGemData {
  int32_t i_item = 0;
  int32_t i_equipment = -1;  // the piece; -1 in the bag
  int32_t i_slot = -1;       // from 1 on; -1 in the bag
  int64_t quantity = 0;
  bool Equiped = false;
};
