// Where the ground lies in the city and on the kingdom map, and how chosen tiles of the map look.
#pragma once

#include "engine/math/shapes.h"
#include "engine/render/color.h"

namespace CityConstant {
inline const engine::Plane GROUND_PLANE{{0, 0, -1}, engine::Vector3(0)};  // z = 0
}

namespace KingdomConstant {
inline const engine::Plane GROUND_PLANE{{0, 1, 0}, engine::Vector3(0)};  // y = 0
inline constexpr engine::Color TILE_HIGHLIGHT_NORMAL{engine::Color32{255, 247, 144, 255}};
inline constexpr engine::Color TILE_HIGHLIGHT_ABNORMAL{1, 0, 0, 1};
}  // namespace KingdomConstant
