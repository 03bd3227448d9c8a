// What the windows of equipment are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/equipment/equipment_module.h"

struct EquipmentParameter {
  int32_t index = 1;  // the tab: 0 depot, 1 battle suits, 2 economic suits
  EquipmentModule::SlotType slotType = EquipmentModule::SlotType::_NUM;  // whose pieces the depot shows first
};
DECLARE_WINDOW(EquipmentMediator, std::optional<EquipmentParameter>);

DECLARE_WINDOW(PlayerBenefitDetailsMeditor, void);
