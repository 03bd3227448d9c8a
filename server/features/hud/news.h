// News that runs over the screens of a whole kingdom.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/rules/call.h"

namespace server {

/// `text` is the key of a text, and `param` fills its places.
void Proclaim(Call& call, int64_t kid, std::string_view text, const std::vector<std::string>& param = {});

}  // namespace server
