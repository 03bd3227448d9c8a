// Tells a decided battle round by round, in the form that clients replay.
#pragma once

#include "server/features/battle/battle.h"

namespace server {

/// The rows of unit_stats among `troops` in the order in which they fall: class by class from the front to
/// the back, and the lower tiers of a class first.
std::vector<int64_t> InOrderOfFalling(const Amounts& troops);

Json WriteBattleLog(const Army& attacker, const Army& defender, const Battle& battle);

}  // namespace server
