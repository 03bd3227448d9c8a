// What the windows of rallies are opened with.
#pragma once

#include <cstdint>
#include <memory>

#include "data/db/march.h"
#include "framework/ui/kit/window_parameter.h"

class IRallyData;

struct RallyPrepareParameter {
  // The target.
  int64_t K = 1;
  int32_t X = 0;
  int32_t Y = 0;
  int64_t BossIndex = -1;          // -1 for no boss
  int64_t Opponent = 0;            // the lord of a city or a camp's boss, as the player has seen him
  bool isAgainstMonsters = false;  // that hold a mine or a wonder, as he has seen
  int32_t TileType = 4;
  bool isAllanceBoss = false;

  float speedRate = 1;
  MarchDatabaseCell::EnumSubType subType{};
  int32_t time_view_max = 4;  // how many times to wait are offered
};
DECLARE_WINDOW(RallyPrepareMediator, RallyPrepareParameter);

/// Opened through RallyModule, which first loads how many troops the rally takes.
struct RallyDetailParameter {
  std::shared_ptr<IRallyData> RallyData;
};
DECLARE_WINDOW(RallyDetailMediator, RallyDetailParameter);
