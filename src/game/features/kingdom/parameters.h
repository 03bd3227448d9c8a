// What the windows of the three maps are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"
#include "game/features/kingdom/mini_map/mini_map_param.h"
#include "game/ui/scene/scene_ui_mediator.h"

// Defines the parameters of these windows and ties each window to its parameter type, with void
// for those that take none.
struct KingdomMiniMapParameter {
  MiniMapParam miniMapParam;
};
DECLARE_WINDOW(KingdomMiniMapMediator, KingdomMiniMapParameter);

DECLARE_WINDOW(WorldMapUIMediator, void);
DECLARE_WINDOW(WorldMapSelectUIMediator, void);

struct KingdomSkillTargetParameter : SceneUIMediator::SceneUIParameter {
  KingdomSkillTargetParameter(engine::Vector3 city, int32_t skill, int64_t target)
      : skillId(skill), uid(target) {
    // Belongs to the base class, so it can't stand in the initializer list above.
    mountPoint = city;
  }

  int32_t skillId;
  int64_t uid;
};
DECLARE_WINDOW(KingdomSkillChooseCastleTouchUIMediator, KingdomSkillTargetParameter);
