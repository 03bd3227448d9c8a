// What the player has researched.
#pragma once

#include <vector>

#include "server/rules/call.h"

namespace server {

/// Whether each of these rows of research_main is finished, or a higher level of its group.
bool HasResearched(Call& call, const std::vector<int64_t>& levels);
/// How many levels of all groups aren't finished.
int64_t ResearchesLeft(Call& call);

}  // namespace server
