// Saved formations: how many a player may have.
#pragma once

#include "server/rules/call.h"

namespace server {

/// To be called when VIP or the month card begins or ends: each of them opens a formation.
void UpdateFormations(Call& call);

}  // namespace server
