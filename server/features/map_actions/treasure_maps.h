// The treasures whose maps a player has opened.
#pragma once

#include "server/rules/call.h"

namespace server {

/// The player's city has moved: his treasures now lie near its new place.
void BringTreasuresAlong(Call& call);

}  // namespace server
