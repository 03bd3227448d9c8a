// What the city's houses and plants bring.
#pragma once

#include "server/rules/call.h"

namespace server {

/// What all of them make in some time, whatever lies in them now.
Amounts ProductionIn(Call& call, int64_t seconds);
/// What lies in them and can be collected.
Amounts WaitingInPlants(Call& call);

}  // namespace server
