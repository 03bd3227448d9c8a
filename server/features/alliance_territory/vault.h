// The vault of an alliance, which fills while its members gather at the super mine.
#pragma once

#include "server/rules/call.h"

namespace server {

/// Tells the members.
void AddVaultPoints(Call& call, int64_t allianceId, int64_t points);

}  // namespace server
