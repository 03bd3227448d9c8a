// Codes of the failures that are reported to the log server, and that the restart dialogs carry.
#pragma once

#include <cstdint>

namespace Brimwork::LogException {

inline constexpr int64_t ERROR_ASSET_FAILED = 10000;
inline constexpr int64_t ERROR_LOADER_FAILED = 10001;
inline constexpr int64_t ERROR_REQUEST_FAILED = 10002;
inline constexpr int64_t ERROR_CALLINIT_FAILED = 20000;
inline constexpr int64_t ERROR_LOGIN_ACCOUNT_FAILED = 30000;
inline constexpr int64_t ERROR_CHECK_USER_FAILED = 40000;
inline constexpr int64_t ERROR_MANIFEST_FAILED = 50000;
inline constexpr int64_t ERROR_SYNC_BUNDLE_FAILED = 60000;
inline constexpr int64_t ERROR_SYNC_CONFIG_VERSION_FAILED = 70000;
inline constexpr int64_t ERROR_SYNC_CONFIG_FILE_FAILED = 70001;
inline constexpr int64_t ERROR_SYNC_LANGUAGE_FAILED = 80000;
inline constexpr int64_t ERROR_JOIN_ALLIANCE_PUSH_FAILED = 90000;
inline constexpr int64_t ERROR_JOIN_ALLIANCE_CHAT_FAILED = 90001;
inline constexpr int64_t ERROR_GET_ALLIANCE_CHAT_FAILED = 90002;
inline constexpr int64_t ERROR_JOIN_KINGDOM_PUSH_FAILED = 100000;
inline constexpr int64_t ERROR_JOIN_KINGDOM_CHAT_FAILED = 100001;
inline constexpr int64_t ERROR_GET_KINGDOM_CHAT_FAILED = 100002;
inline constexpr int64_t ERROR_LYR_DISCONNECT = 110000;
inline constexpr int64_t ERROR_EXCEPTION_RESTART = 120000;
inline constexpr int64_t ERROR_EXCEPTION_BUNDLE_ERROR = 130000;

}  // namespace Brimwork::LogException
