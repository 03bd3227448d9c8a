/*
 * Holds the choice of the chip window and raises an event when it changes. One setter covers piece
 * and slot, the other the chip or drawing, each with its own event and only on a real change, so a
 * view may set the same choice again while refreshing. A new slot does not clear the former chip
 * or drawing; that stays until SetOpration or ReSet.
 */
#include "game/features/equipment/chips/chip_selection.h"

#include <algorithm>

#include "data/config/equipment.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "framework/core/event_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/player/player_module.h"

void EQChipSelectData::ReSet() {
  _equipment = 0;
  _index = 0;
  _operation = 0;
  _isAtlas = false;
  _isEquipped = false;
}

void EQChipSelectData::SetGemTypeOrEquipment(int32_t i_equipment, int32_t index) {
  if (_equipment == i_equipment && _index == index) {
    return;
  }
  // Stored before the event is raised, because listeners read the new slot back from here.
  _equipment = i_equipment;
  _index = index;
  RaiseEvent(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_TYPE_UPDATA);
}

void EQChipSelectData::SetOpration(int32_t i_oprationID, bool isAtlas, bool equipped) {
  if (_operation == i_oprationID && _isAtlas == isAtlas && _isEquipped == equipped) {
    return;
  }
  _operation = i_oprationID;
  _isAtlas = isAtlas;
  _isEquipped = equipped;
  RaiseEvent(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_ITEM);
}

int32_t EQChipSelectData::InlaidChip() const {
  // Asks with the slot counted from 1, so index 0 goes out as 1.
  return ModuleRefer::EquipmentStoneModule().ChipIn(_equipment, Slot());
}

bool EQChipSelectData::HaveEquipemnt() {
  // Takes null, as a worn id may not be found in the configuration.
  const auto hasSlots = [](const EquipmentMainConfigCell* piece) { return piece && !piece->GemType.empty(); };
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // Worn pieces come first: they are found at once, and each slot in a window asks.
  return (lord && std::ranges::any_of(lord->EquipmentMap(),
                                      [&](const auto& worn) {
                                        return hasSlots(ConfigRefer::EquipmentMainConfig().Find(worn.second));
                                      })) ||
         std::ranges::any_of(ModuleRefer::EquipmentModule().OrderAndReturnDepotData(),
                             [&](const auto& owned) {
                               return hasSlots(owned->EquipmentGroupConfig()->DefaultEquipment2Cell());
                             });
}
