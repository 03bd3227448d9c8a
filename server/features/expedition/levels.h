// What the expedition's levels and its treasures share: the battle, the rewards and the player's record.
#pragma once

#include <vector>

#include "server/db/expedition.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"

namespace server {

namespace deed {
inline constexpr DeedKind WonLevel{
    "won_level"};  // the row of city_pve_main or, for a treasure, of city_pve_main_special; 1
}

/// Fights a row of npc_monster with the best troops that the player's buildings train, as many as a march
/// takes and in the level's proportions, by the rows of unit_type. Nobody falls: they are lent for the
/// battle. Puts its report into the answer.
bool WinsLevel(Call& call, int64_t monsterId, const OrderedMap<int64_t, double>& weights, int64_t beastId);

/// Grants what a victory has brought, and puts it into the answer.
void GrantSpoils(Call& call, const Amounts& spoils);

bool IsWon(const db::Expedition& run, int64_t level);
/// Begins to offer treasures, once a level has been won behind which one can lie.
void ExpectTreasures(Call& call);

}  // namespace server
