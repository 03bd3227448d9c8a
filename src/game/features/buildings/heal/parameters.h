// What the windows of hospitals are opened with.
#pragma once

#include "game/features/buildings/heal/heal_module.h"
#include "game/features/city/window_parameters.h"

DECLARE_WINDOW(HospitalUIMediator, BuildingTileParameter);
DECLARE_WINDOW(RecycleUIMediator, BuildingTileParameter);

/// Takes some units off a hospital for good.
struct DismissParameter {
  int32_t unitId = 0;
  HealModule::HealType HealType = HealModule::HealType::Hospital;
};
DECLARE_WINDOW(DismissUIMediator, DismissParameter);
