// DeepLinkUtil: acts on the link with which the game was opened: pellorantav://open?code=A1B2&goto=event_center
#pragma once

#include <map>
#include <string>
#include <string_view>

namespace DeepLinkUtil {

/// Names in small letters; several values of one name are joined by commas.
using Params = std::map<std::string, std::string>;

/// What stands behind the "?" of one of the game's own links; nothing for other links.
Params ParseDeepLink(std::string_view link);

/// The parameters of the present link, read on first use and kept until Reset.
const Params& DeepLinkParams();
void Reset();

void ExecuteAll();
/// Asks the server for what the code is worth.
void ExecuteCodeExchange();
/// Opens the window that the link names. Returns whether there is one.
bool ExecuteGoto();
/// Developers' switches, in development builds only.
void ExecuteDebugTricks();

}  // namespace DeepLinkUtil
