// What a tap on a tile of the kingdom map offers: the buttons of its circle menu, or a window at once.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "game/ui/scene/touch_circle_window.h"

class KingdomMediator;
class MapTile;

namespace TileEventProcessors {

using Buttons = std::vector<std::shared_ptr<SceneUIButtonComponentData>>;

/// None when no menu opens.
std::optional<Buttons> OnClick(KingdomMediator& mediator, MapTile& tile);

}  // namespace TileEventProcessors
