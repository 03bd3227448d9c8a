// ServerControl: the local server's addresses below /control, by which a story moves its world.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/json.h"

namespace ServerControl {

/// Posts to the server that GAME_SERVER names and waits for its answer; none when it has no such control.
std::optional<Json> Ask(std::string_view control, const Json& question = Json::Object());

}  // namespace ServerControl
