// What an order has brought may stand in its answer only. A game that starts again before its player has seen
// it finds the last such answer in that to its login.
#pragma once

#include <string>

#include "server/rules/operation.h"

namespace server {

/// Keeps the call's payload as it is now.
void KeepResult(Call& call, const std::string& kind);

}  // namespace server
