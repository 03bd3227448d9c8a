// FoundTile: a monster, camp or mine that a search has found, and the way to it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/db/kingdom_map.h"
#include "framework/service/service_response.h"

namespace FoundTile {

using List = std::vector<std::shared_ptr<KingdomMapDatabaseCell>>;

/// The tiles of an answer, the nearest first; none for anything else.
List Read(const Json& payload);
/// Its level and name.
std::string NameOf(const KingdomMapDatabaseCell& tile);
std::string IconOf(const KingdomMapDatabaseCell& tile);
/// In tiles, from the player's city.
int32_t DistanceTo(const KingdomMapDatabaseCell& tile);
/// Turns the map to the tile and marks it.
void GoTo(const KingdomMapDatabaseCell& tile);

}  // namespace FoundTile
