// Constants that many features share: object pools, performance profiles, colours of rich text, common icons.
#pragma once

#include <cstdint>

// Names of the object pools: what an area of the game takes is given back to the pool of that name.
namespace PoolUsage {
inline constexpr const char* MAP = "map";
inline constexpr const char* CITY = "city";
inline constexpr const char* HUD = "hud";
inline constexpr const char* MARCH = "march";
inline constexpr const char* BATTLE = "battle";
inline constexpr const char* DUNGEON = "dungeon";
}  // namespace PoolUsage

namespace PerformanceConstant {
inline constexpr const char* LOAD_DEFAULT_PATH = "TextAsset/Performance/PerformanceDefault";
inline constexpr const char* LOAD_REMOTE_PATH = "TextAsset/_Static/Performance/Performance";
}  // namespace PerformanceConstant

// Red, green, blue and alpha, for colour tags. Qualities go from 0, the lowest, to 6.
namespace ColorConstant {
inline constexpr const char* TEXT_GREEN = "#00FF00FF";
inline constexpr const char* TEXT_RED = "#FF0000FF";
inline constexpr const char* TEXT_GOLD = "#FFFF00FF";
inline constexpr const char* TEXT_BLUE = "#1E90FFFF";
inline constexpr const char* TEXT_WHITE = "#FFFFFFFF";
inline constexpr const char* TEXT_ORANGE = "#FF9900FF";
inline constexpr const char* TEXT_BLACK = "#000000FF";
inline constexpr const char* QUALITY_COLOR_0 = "#BCB5ACFF";
inline constexpr const char* QUALITY_COLOR_1 = "#D5DED4FF";
inline constexpr const char* QUALITY_COLOR_2 = "#29BE19FF";
inline constexpr const char* QUALITY_COLOR_3 = "#1786DDFF";
inline constexpr const char* QUALITY_COLOR_4 = "#C01BD2FF";
inline constexpr const char* QUALITY_COLOR_5 = "#DE7F13FF";
inline constexpr const char* QUALITY_COLOR_6 = "#FFCC19FF";
}  // namespace ColorConstant

namespace CommonConstant {
inline constexpr const char* RANK_SYMBOL_1 = "sp_icon_no1";
inline constexpr const char* RANK_SYMBOL_2 = "sp_icon_no2";
inline constexpr const char* RANK_SYMBOL_3 = "sp_icon_no3";
}  // namespace CommonConstant

// Function groups with which the common lock window explains how a daily limit can be raised.
namespace CommonLockConstant {
inline constexpr const char* KINGDOMWAR_PVE = "kingdomg_war_pve_times_max";
inline constexpr const char* BEAST_DUNGEON = "dungeon_times_max";
}  // namespace CommonLockConstant

namespace ErrorCodeConstant {
inline constexpr int64_t ALLIANCE_VAULT_NEW_MEMBER_ERROR = 4000010;  // the member joined too recently
}  // namespace ErrorCodeConstant
