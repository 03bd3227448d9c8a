// What the alliance store's window is opened with.
#pragma once

#include <optional>

#include "framework/ui/kit/window_parameter.h"

struct AllianceStoreParameter {
  bool isHonorPage = false;
};
DECLARE_WINDOW(AllianceStoreUIMediator, std::optional<AllianceStoreParameter>);
