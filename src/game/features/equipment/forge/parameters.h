// What the windows of the forge are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"
#include "game/base/amounts.h"

class EquipmentGroupConfigCell;
class EquipmentMainConfigCell;

struct EquipmentSynthesizeParameter {
  int32_t itemId = 0;   // the material to compose
  int64_t maxNeed = 0;  // how many of it are lacking
};
DECLARE_WINDOW(EquipmentSynthesizeUIMediator, EquipmentSynthesizeParameter);

/// Shows a new piece, and offers to wear it.
struct ForgeSuccessfullyParameter {
  const EquipmentMainConfigCell* Item = nullptr;
};
DECLARE_WINDOW(ForgeSuccessfullyMediator, ForgeSuccessfullyParameter);

struct EquipmentEnhanceParameter {
  const EquipmentMainConfigCell* equipmentMain = nullptr;
};
DECLARE_WINDOW(EquipmentEnhanceMediator, EquipmentEnhanceParameter);

/// Asks before a piece is taken apart, or its forging is cancelled.
struct EquipmentDismantleParameter {
  enum class Operation { op_dismantle = 0, op_cancel = 1, op_enough = 2 };  // the last one only shows
  Operation operation = Operation::op_dismantle;
  const EquipmentGroupConfigCell* equipmentGroup = nullptr;
  Amounts dismantleItem;  // what comes back
  Amounts dismantleResource;
};
DECLARE_WINDOW(EquipmentDismantleMediator, EquipmentDismantleParameter);

DECLARE_WINDOW(EquipmentHandBookUIMediator, void);
