// The circle menu over a tile or a march of the kingdom map: its buttons in a half circle, and a bar that
// tells what lies there.
#pragma once

#include "framework/ui/kit/window_parameter.h"
#include "game/ui/scene/touch_circle_window.h"
#include "util/coordinate.h"

class MapTile;
class MarchDatabaseCell;

enum class CircleMode { TILE = 0, TROOP = 1 };

/// Whatever moves keeps the parameter, and writes its new place into `mountPoint`.
struct KingdomTouchCircleParameter : TouchCircleUIMediator::TouchCircleUIParameter {
  CircleMode circleMode = CircleMode::TILE;
  Coordinate location;
  std::shared_ptr<MarchDatabaseCell> marchData;
  Delegate<void()> onClose;
};
DECLARE_WINDOW(KingdomTouchCircleUIMediator, KingdomTouchCircleParameter);

/// Opens the menu for a tile; returns the window's runtime id.
int OpenKingdomTouchCircle(std::vector<std::shared_ptr<SceneUIButtonComponentData>> buttons, MapTile& tile);
/// The same menu, for whoever aims a skill.
int OpenKingdomSkillTouchCircle(KingdomTouchCircleParameter menu);
