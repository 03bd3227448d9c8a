// WebUtils: sends something to a server, whatever it says to that.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "base/delegate.h"
#include "engine/scene/routine.h"

namespace WebUtils {

using Headers = std::vector<std::pair<std::string, std::string>>;
const Headers& HTTP_JSON_HEADER();

/// A routine that lasts as long as the request, but not longer than the limit: so many whole seconds of the
/// server's clock after `startTimestamp`, whatever the parameter's name says. `onEnd` hears whether the server
/// has answered.
engine::Routine SendPost(std::string url, std::string bytes, Headers headers, int64_t startTimestamp,
                         int64_t timeOutMilliseconds, Delegate<void(bool)> onEnd = {});

}  // namespace WebUtils
