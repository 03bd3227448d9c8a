// What the windows of scouting are opened with.
#pragma once

#include <memory>

#include "framework/ui/kit/window_parameter.h"

class KingdomMapDatabaseCell;

struct ScoutConfirmParameter {
  std::shared_ptr<KingdomMapDatabaseCell> mapData;  // the target
  float speedRate = 1;
};
DECLARE_WINDOW(ScoutConfirmUIMediator, ScoutConfirmParameter);
