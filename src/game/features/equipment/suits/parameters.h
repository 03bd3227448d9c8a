// What the windows about suits are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

class EquipmentSuitGroupConfigCell;

struct SuitBenefitParameter {
  const EquipmentSuitGroupConfigCell* Suit = nullptr;
};
DECLARE_WINDOW(SuitBenefitUIMediator, SuitBenefitParameter);
