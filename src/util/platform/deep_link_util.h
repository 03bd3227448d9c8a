// DeepLinkUtil: acts on the link with which the game was opened:
// pellorantav://open?code=A1B2&goto=event_center
#pragma once

#include <string>
#include <string_view>

#include "base/ordered_map.h"

namespace DeepLinkUtil {

inline constexpr const char* ACTION_CODE = "code";
inline constexpr const char* ACTION_GOTO = "goto";
inline constexpr const char* ACTION_ENABLE_PROXY = "enable_proxy";
inline constexpr const char* ACTION_PROXY_IP = "proxy_ip";
inline constexpr const char* ACTION_PROXY_PORT = "proxy_port";
inline constexpr const char* ACTION_USE_LOG = "use_log";
// Windows that "goto" may name.
inline constexpr const char* PARAM_EVENT_CENTER = "event_center";
inline constexpr const char* PARAM_ALLIANCE_UI = "alliance_ui";

/// Names in small letters; several values of one name are joined by commas.
using Params = OrderedMap<std::string, std::string>;

/// What stands behind the "?" of one of the game's own links; nothing for other links.
Params ParseDeepLink(std::string_view link);

/// The parameters of the present link that aren't used up, read on first use and kept until Reset.
const Params& DeepLinkParams();
void Reset();
/// A parameter does its work once, even if the game starts anew. One link may arrive again.
void UseUp(const std::string& name);

void ExecuteAll();
/// Asks the server for what the code is worth. Its answer uses the code up.
void ExecuteCodeExchange();
/// Opens the window that the link names. Returns whether there is one.
bool ExecuteGoto();
/// Developers' switches, in development builds only.
void ExecuteDebugTricks();

}  // namespace DeepLinkUtil
