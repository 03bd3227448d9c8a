// The values of an answer's "ok".
#pragma once

namespace ServiceResponseCode {

inline constexpr int ERROR = 0;
inline constexpr int SUCCESS = 1;
inline constexpr int MAINTENANCE = 2;
inline constexpr int RESTART_GAME = 3;
inline constexpr int LOCKED = 4;
inline constexpr int BE_BANNED = 5;
inline constexpr int GAME_CONFIG_UPDATE = 6;
inline constexpr int CLIENT_NEED_UPGRADE = 7;

}  // namespace ServiceResponseCode
