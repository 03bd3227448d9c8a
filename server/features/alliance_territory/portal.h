// The boss whom an alliance has called through its portal.
#pragma once

#include "server/db/alliance_portal.h"
#include "server/rules/call.h"

namespace server {

/// The portal is about to go: whoever has fought its boss gets his reward.
void SendBossAway(Call& call, db::AlliancePortal& portal);

}  // namespace server
