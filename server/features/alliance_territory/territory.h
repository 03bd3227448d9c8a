// The buildings of alliances on the map, and the land that belongs to them.
#pragma once

#include "server/features/kingdom/map.h"
#include "server/table/alliance_buildings.h"

namespace server {

/// In tiles.
int64_t SideOf(const table::AllianceBuildings& kind);
/// Puts a building on a site that has room: complete, or to be built by the alliance's troops.
void RaiseBuilding(Call& call, int64_t allianceId, const table::AllianceBuildings& kind, const Tile& site,
                   bool isComplete);
/// The alliances that a kingdom's first player finds have land near his city, and there are super mines.
void ClaimFirstTerritories(Call& call, int64_t kid);
/// After an alliance has reached another level: its members get that level's benefits.
void RefreshLevelBenefits(Call& call, int64_t allianceId);
/// Whether a tile lies in the zone of one of the alliance's fortresses or towers.
bool IsOwnLand(Call& call, int64_t allianceId, const Tile& tile);

}  // namespace server
