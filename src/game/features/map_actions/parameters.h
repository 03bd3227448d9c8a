// What the windows about places on the map are opened with.
#pragma once

#include <memory>

#include "engine/math/vector.h"
#include "framework/ui/kit/window_parameter.h"

class KingdomMapDatabaseCell;

struct BookmarkEditParameter {
  int64_t kid = 0;
  int32_t map_x = 0;
  int32_t map_y = 0;
};
DECLARE_WINDOW(BookmarkEditUIMediator, BookmarkEditParameter);

DECLARE_WINDOW(BookmarkUIMediator, void);
DECLARE_WINDOW(KingdomSearchCoordinateUIMediator, void);

// ---- Windows about what stands on a tile ----

/// Its row. The tile itself may soon be another place's.
struct MapTileParameter {
  std::shared_ptr<KingdomMapDatabaseCell> tile;
};
DECLARE_WINDOW(KingdomMonsterDetailUIMediator, MapTileParameter);
DECLARE_WINDOW(KingdomTradePostMonsterUIMediator, MapTileParameter);
DECLARE_WINDOW(GatherDetailMediator, MapTileParameter);
DECLARE_WINDOW(GatherMonsterMediator, MapTileParameter);

struct GveCampDetailParameter {
  std::shared_ptr<KingdomMapDatabaseCell> kingdomMapDataCell;
  engine::Vector3 targetSlotPosition{0};  // the middle of the camp in the scene
};
DECLARE_WINDOW(GveCampDetailUIMediator, GveCampDetailParameter);
