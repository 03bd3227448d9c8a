// Sections of a report that compare the sides of a battle. The reader's own side always comes first.
#pragma once

#include "server/features/battle/battle.h"
#include "server/features/kingdom/map.h"

namespace server {

/// The fighters of the viewer's side.
const std::vector<Fighter>& OwnSide(const Battle& battle, Role viewer);

/// Who has fought, from where and to where, and what it has cost them.
Json WarOverview(Call& call, const Battle& battle, Role viewer, const Tile& from, const Tile& to);
/// Kills, losses, wounded and survivors.
Json TroopsSummary(const Battle& battle, Role viewer);
/// The benefits with which the sides have fought. The client shows nothing for monsters.
Json BoostSummary(Call& call, const Battle& battle, Role viewer);
/// The button that opens the account of every fighter's troops.
Json DetailsButton(const Battle& battle, Role viewer);

int64_t PowerOf(const Amounts& troops);

}  // namespace server
