// Troops that stay in what their alliance holds on the map: buildings and super mines.
#pragma once

#include <string>
#include <vector>

#include "server/features/march/combat.h"

namespace server {

/// For the alliance's log.
std::string NameOf(Call& call, int64_t uid);
Json PlaceInLog(const Tile& tile);

/// Refuses more troops than the place takes.
void RequirePlaceForTroops(Call& call, const db::March& march);
/// A player has one march in a garrison: more of his troops join it. Gives whether he had one there; then the
/// arriving march may be gone.
bool JoinOwnTroops(Call& call, db::March& march, const Amounts& garrison);
/// The marches of a garrison, which a building's row has by player.
std::vector<const db::March*> GarrisonOf(Call& call, int64_t kid, const Amounts& marches);

/// After a won fight the troops stay where they have fought, as marches of that kind: those of a rally's
/// members, else the march itself.
std::vector<db::March*> SettleAfterFight(Call& call, db::March& march, MarchType type, MarchSubType subType);

/// Neighbours who are members of the call's alliance follow him there, one after the other: first those who
/// have no troops there yet.
void CallNeighboursTo(Call& call, const Tile& goal, const char* marchType, size_t most);

}  // namespace server
