// Keys of what the device keeps between runs, and of what depends on it.
#pragma once

#include <cstdint>

namespace PreferenceConstant {
inline constexpr const char* KVID = "KVID";  // account of the last login
inline constexpr const char* USE_PASSPORT = "USE_PASSPORT";
inline constexpr const char* USE_PROXY = "USE_PROXY";
inline constexpr const char* PROXY_IP = "PROXY_IP";
inline constexpr const char* PROXY_PORT = "PROXY_PORT";
inline constexpr const char* SERVER_URL = "SERVER_URL";
inline constexpr const char* EMOJI_COMMON = "EMOJI_COMMON_KEY";    // frequently used
inline constexpr const char* NEWBIE_COMPLETE = "NEWBIE_COMPLETE";  // the tutorial is finished
inline constexpr const char* NEWBIE_OPEN = "NEWBIE_OPEN";
inline constexpr const char* NEWBIE_EMPTY_CITY = "EMPTY_CITY";        // int: log in with an empty city
inline constexpr const char* NEWBIE_COMPLETE_STEP = "COMPLETE_STEP";  // of the tutorial
inline constexpr const char* NEWBIE_COMPLETE_STEP_KVID = "COMPLETE_STEP_KVID";  // the account it belongs to
inline constexpr const char* CITY_PVE_BATTLE_SPEED = "CITY_PVE_BATTLE_SPEED";
inline constexpr const char* CITY_PVE_TALKED = "CITY_PVE_TALKED";
inline constexpr const char* CACHED_KVID = "cached_kvid";
inline constexpr const char* CACHED_UID = "cached_uid";
}  // namespace PreferenceConstant

// Of the intro cinematic.
namespace CinematicConstant {
inline constexpr const char* PLAYER_PREFS_COMPELED = "CinematicPlayerPrefsCompleted";    // 1 once seen
inline constexpr const char* PLAYER_PREFS_FORCE_PLAY = "CinematicPlayerPrefsForcePlay";  // 1 plays it again
}  // namespace CinematicConstant

// The first two also name login popups; the levels are those at which binding the account is offered.
namespace AccountConstant {
inline constexpr const char* BINDING_GUIDE = "binding_guide";
inline constexpr const char* SYSTEM_NOTIFICATION_SETTING = "system_notification_setting";
inline constexpr int32_t GUIDE_TRIGGER_WALL_LEVEL = 5;
inline constexpr int32_t GUIDE_TRIGGER_STRONG_HOLD_LEVEL = 5;
}  // namespace AccountConstant
