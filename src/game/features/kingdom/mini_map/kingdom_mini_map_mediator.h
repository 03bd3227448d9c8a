// KingdomMiniMapMediator: the buttons and the legend over the mini map.
#pragma once

#include <optional>

#include "framework/ui/ui_mediator.h"
#include "game/features/kingdom/mini_map/mini_map_param.h"

class KingdomMiniMapMediator : public UIMediator {
 public:
  class Parameter : public UIParameter {
   public:
    std::optional<MiniMapParam> miniMapParam;
  };
};
