// Buffs that last for a time, from the king or as a reward.
#pragma once

#include "server/db/user_timer_buff.h"
#include "server/rules/call.h"

namespace server {

/// The source of the king's buffs. Clients read what these bring from their rows, and what all others bring
/// from user_benefit.
inline const std::string KingSkillBuff = "king_skill";

/// The player has earned a buff. If the same source has given it before, it lasts so much longer.
void StartBuff(Call& call, int64_t buff, const std::string& source, int64_t seconds);

}  // namespace server
