// The lord's stamina, which grows back by itself.
#pragma once

#include "server/rules/call.h"

namespace server {

int64_t Stamina(Call& call);
/// Adds stamina, also beyond its usual maximum, or takes it. Refuses to take more than there is.
void ChangeStamina(Call& call, int64_t change);

}  // namespace server
