// Constants of the kingdom map, the mini map and marches.
#pragma once

namespace KingdomConstant {
// Being inline constexpr, each constant is a single object shared by all the source files that
// include this header, so no separate definition in a .cpp is needed.
inline constexpr const char* TERRAIN_CONFIG_PATH = "";
inline constexpr const char* BUILDING_CONFIG_PATH = "";
inline constexpr const char* GROUND_PATH = "";
inline constexpr const char* TILE_PATH = "";
inline constexpr const char* BUILDING_PATH = "";
inline constexpr const char* MONSTER_PATH = "";
inline constexpr const char* UI_PATH = "";
inline constexpr const char* MASTER_ATLAS_NAME = "master_tileset";
inline constexpr const char* SERVER_ATLAS_NAME = "server_tileset";
inline constexpr const char* SERVER_BANNER_NAME = "server_banner";
// MiniMapConstant has a PARAM_NAME too, with another value. Keep the namespace in front, because
// using-directives for both would make the bare name ambiguous.
inline constexpr const char* PARAM_NAME = "KingdomParamName";
}  // namespace KingdomConstant

namespace MiniMapConstant {
inline constexpr const char* PARAM_NAME = "MiniMapParamName";
}  // namespace MiniMapConstant

// Seconds.
namespace MarchConstant {
// A float in seconds: a timer that counts milliseconds needs 10.0f * 1000 = 10000.
inline constexpr float MARCH_FIGHTING_SHOW_TIME_DURATION = 10.0f;
inline constexpr float MARCH_MONSTER_DEATH_DURATION = 5.0f;
}  // namespace MarchConstant
