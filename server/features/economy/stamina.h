// The lord's stamina, which grows back by itself.
#pragma once

#include "server/rules/call.h"

namespace server {

int64_t Stamina(Call& call);
/// Adds stamina, also beyond its usual maximum, or takes it. Refuses to take more than there is.
void ChangeStamina(Call& call, int64_t change);

/// When nothing is missing any more of what grows back one by one. The next one goes on from where it is.
int64_t RecoverTime(Call& call, int64_t formerTime, int64_t missing, int64_t secondsForEach);

}  // namespace server
