// What the windows about marches are opened with. The troop selection is opened through MarchModule.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/ui/kit/window_parameter.h"

class EventFallenKnightMainConfigCell;
class KingdomMapDatabaseCell;
class MarchDatabaseCell;

using MarchRow = std::shared_ptr<MarchDatabaseCell>;

struct MarchSpeedUpParameter {
  MarchRow march;
};
DECLARE_WINDOW(MarchSpeedUpMediator, MarchSpeedUpParameter);

struct MarchDetailParameter {
  MarchRow marchCell;
};
DECLARE_WINDOW(MarchDetailUIMediator, MarchDetailParameter);

struct MarchDetailRebelParameter {
  const EventFallenKnightMainConfigCell* rebelConfig = nullptr;
  MarchRow marchCell;  // tells how many have come; without it, the wave's table does
};
DECLARE_WINDOW(MarchDetailRebelUIMediator, MarchDetailRebelParameter);

struct MarchReinforceConfirmParameter {
  int64_t oppUid = 0;
};
DECLARE_WINDOW(MarchReinforceConfirmMediator, MarchReinforceConfirmParameter);

struct MarchReinforceDetailParameter {
  std::shared_ptr<KingdomMapDatabaseCell> mapDataCell;  // a city
  std::string titleKey;
  int64_t troopCapacity = 0;  // until the server has told it
};
DECLARE_WINDOW(MarchReinforceDetailMediator, MarchReinforceDetailParameter);

DECLARE_WINDOW(EmbassyUIMediator, void);
DECLARE_WINDOW(HudCityMarchMediator, void);
