// VIP: a level that follows from points, and counts only while its time runs.
#pragma once

#include "server/rules/call.h"

namespace server {

/// 0 while VIP is not active.
int64_t ActiveVipLevel(Call& call);

}  // namespace server
