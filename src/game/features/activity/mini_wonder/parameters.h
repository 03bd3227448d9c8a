// What the windows about mini wonders are opened with.
#pragma once

#include <cstdint>
#include <memory>

#include "engine/math/vector.h"
#include "framework/ui/kit/window_parameter.h"

class KingdomMapDatabaseCell;

DECLARE_WINDOW(MiniWonderUIMediator, void);

struct MiniWonderDetailParameter {
  std::shared_ptr<KingdomMapDatabaseCell> mapTile;
  engine::Vector3 center{0};  // of the tile in the scene
};
/// The troops that hold it.
DECLARE_WINDOW(MiniWonderDetailUIMediator, MiniWonderDetailParameter);

struct MiniWonderFeatureParameter {
  int32_t i_resource = 0;  // the mini wonder
  int64_t kid = 0;
};
/// What it brings, and who holds and has held it.
DECLARE_WINDOW(MiniWonderFeatureUIMediator, MiniWonderFeatureParameter);
