// What the windows of scouting and of the radar are opened with.
#pragma once

#include <memory>

#include "framework/ui/kit/window_parameter.h"

class KingdomMapDatabaseCell;

struct ScoutConfirmParameter {
  std::shared_ptr<KingdomMapDatabaseCell> mapData;  // the target
  float speedRate = 1;
};
DECLARE_WINDOW(ScoutConfirmUIMediator, ScoutConfirmParameter);

DECLARE_WINDOW(RadarMainUIMediator, void);

struct RadarInfoItemData;
struct RadarDetailParameter {
  std::shared_ptr<RadarInfoItemData> data;
};
DECLARE_WINDOW(RadarDetailUIMediator, RadarDetailParameter);
