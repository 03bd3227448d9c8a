// What the windows of the workshops are opened with.
#pragma once

#include <cstdint>

#include "base/delegate.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/features/city/window_parameters.h"

// Ties each workshop window to the type of argument it is opened with. The structs name a resource
// by its id and, where an amount belongs to the step, a count that starts at 0; cancelling also
// takes a callback.
DECLARE_WINDOW(ResourceCompositeUIMediator, BuildingWorkParameter);

struct ResourceCompositeCancelParameter {
  int32_t i_resource = 0;
  int64_t count = 0;
  Delegate<void()> onCancelCallback;
};
DECLARE_WINDOW(ResourceCompositeCancelUIMediator, ResourceCompositeCancelParameter);

struct ResourceDecomposeParameter {
  int32_t i_resource = 0;
};
DECLARE_WINDOW(ResourceDecomposeUIMediator, ResourceDecomposeParameter);

struct ResourceDecomposeConfirmParameter {
  int32_t i_resource = 0;
  int64_t count = 0;
};
DECLARE_WINDOW(ResourceDecomposeConfirmUIMediator, ResourceDecomposeConfirmParameter);
