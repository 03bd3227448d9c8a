// What the windows of training are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/city/window_parameters.h"

// Ties three windows to the parameters they are opened with. The fields declared here default to
// zero, so a caller using designated initialisers can leave out what isn't needed.
DECLARE_WINDOW(TrainingUIMediator, BuildingWorkParameter);

struct TrainingTroopInfoParameter {
  int32_t UnitInternalId = 0;
};
DECLARE_WINDOW(TrainingTroopInfoUIMediator, TrainingTroopInfoParameter);

struct TrainingCancelParameter {
  int64_t buildingSlotId = 0;
  int32_t unitInternalId = 0;
  int32_t unitCount = 0;
};
DECLARE_WINDOW(TrainingCancelUIMediator, TrainingCancelParameter);
