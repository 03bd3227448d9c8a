// The shrines of a kingdom, for which alliances fight every few weeks.
#pragma once

#include "server/rules/operation.h"

namespace server {

/// They have a past when the first player comes: the alliances of the neighbours took turns.
void RememberOwners(Call& call, int64_t kid);

}  // namespace server
