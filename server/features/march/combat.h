// Fights at the end of a march: against monsters, or against the troops of one or more players.
#pragma once

#include <vector>

#include "server/features/battle/battle.h"
#include "server/features/march/marches.h"

namespace server {

constexpr int64_t FightSeconds = 10;  // as long as clients show one

/// The call's march fights an army, loses its fallen, and tells the map how it went. A monster that it beats
/// counts for everybody who has taken part.
Battle FightMarch(Call& call, db::March& march, const Army& defender);
/// The soldiers of players or rebels that one side of a battle has killed. Who has killed whom can't be told:
/// those who fight side by side share by their numbers.
void ReportKills(Call& call, const std::vector<Fighter>& fighters, const Amounts& killed);
/// Sends a march home that has just fought. It sets out when the fight has been shown.
void WithdrawFromFight(Call& call, db::March& march);

/// Those who defend a place together. The first of them leads.
struct Garrison {
  int64_t cityOwner = 0;  // whose troops at home take part; 0 for nobody's
  std::vector<const db::March*> marches;
};

/// As FightMarch, and the defenders share their losses by their numbers.
Battle Assault(Call& call, db::March& march, const Garrison& garrison);
/// The same for an attacker who is no player, and loses nothing that somebody owns.
Battle Withstand(Call& call, const Army& attacker, const Garrison& garrison);

}  // namespace server
