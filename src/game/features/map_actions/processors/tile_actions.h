// What the buttons of several kinds of tiles do.
#pragma once

#include "data/db/march.h"
#include "game/features/map_actions/processors/tile_processor.h"

struct RallyPrepareParameter;

namespace TileActions {

/// Lets the player choose troops for a march to the tile. `targetId` is what stands there, or whose it is.
void OpenMarchPanel(const TappedTile& tile, MarchDatabaseCell::EnumType type, int64_t targetId);
/// An attack on whoever holds the tile.
void AttackOwner(const TappedTile& tile);
/// Opens the preparation of a rally, unless something speaks against one.
void OpenRallyPreparation(const RallyPrepareParameter& rally);
void PrepareRally(const TappedTile& tile);

void OnScout(const TappedTile& tile);
void OnPlayerProfile(const TappedTile& tile);
/// Calls back the march that stands on the tile.
void OnRecall(const TappedTile& tile);
/// A city moves only with all its troops. Tells the player when some are out.
bool AreTroopsAtHome();
/// A newcomer moves to the tile's kingdom.
void OnJoinKingdom(const TappedTile& tile);
/// Lets the player drag the city to its new place.
void OnAdvancedTeleport(const TappedTile& tile);
/// Offers the alliance's buildings.
void OnPlaceBuilding(const TappedTile& tile);

/// Whether the tile belongs to the player's alliance.
bool IsAlly(const TappedTile& tile);

}  // namespace TileActions
