// GveModule: the rebel camps on the map, whose bosses alliances fight in rallies.
#pragma once

#include "base/json.h"
#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/ui/base_icon.h"
#include "util/coordinate.h"

/// What the server tells of one camp. Times are in seconds.
struct GveCampData {
  int64_t kid = 0;
  int32_t map_x = 0;
  int32_t map_y = 0;
  int64_t block_id = 0;
  int64_t death_time = 0;  // when the camp goes; 0 as long as no boss was killed
  int64_t start_time = 0;
  int32_t knight_amount = 0;
  OrderedMap<int32_t, int32_t> boss;  // rows of gve_boss by the boss's number in the camp

  static GveCampData Of(const Json& payload);
  Coordinate Location() const { return {static_cast<int32_t>(kid), map_x, map_y}; }
};

class GveModule : public BaseModule {
 public:
  SentRequest RequestGveCampData(int64_t k, int64_t x, int64_t y) const;
  std::shared_ptr<BaseIcon::BaseIconData> GetIconData(int32_t id, int64_t count, bool isResource) const;
};
