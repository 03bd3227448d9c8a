// What the windows about chips are opened with. Slots count from 1 on.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/kit/window_parameter.h"

class LordGemMainConfigCell;

struct EQChipParameter {
  int32_t i_equipment = 0;  // the piece to choose; the first one for 0 or less
};
DECLARE_WINDOW(EQChipUIMediator, std::optional<EQChipParameter>);

DECLARE_WINDOW(EquipmentsStoneUIMediator, void);
DECLARE_WINDOW(EquipmentStoneHandbookUIMediator, void);

/// A chip that sits in a piece, to be raised or removed.
struct EquipmentStoneOperationParameter {
  int32_t i_item = 0;
  int32_t i_equipment = 0;
  int32_t slot = 0;
};
DECLARE_WINDOW(EquipmentStoneOperationUIMediator, EquipmentStoneOperationParameter);

/// Chooses a chip for a slot.
struct EquipmentGemInstallParameter {
  std::string gem_type;  // the Id of the slot's type
  int32_t i_equipment = 0;
  int32_t slot = 0;
};
DECLARE_WINDOW(EquipmentGemInstallUIMediator, EquipmentGemInstallParameter);

/// From the bag.
struct EquipmentStoneSellParameter {
  int32_t i_item = 0;
};
DECLARE_WINDOW(EquipmentStoneSellUIMediator, EquipmentStoneSellParameter);

struct EquipmentStoneUpGradeParameter {
  const LordGemMainConfigCell* config_cell = nullptr;
};
DECLARE_WINDOW(EquipmentStoneUpGradeUIMediator, EquipmentStoneUpGradeParameter);
