// What a builder could begin now. The answers need the game's modules.
#pragma once

class BuildingTypeConfigCell;
class BuildingsConfigCell;
class CityTileDatabaseCell;

namespace NextBuilding {

/// Whether nothing is lacking that this level needs.
bool CanBegin(const BuildingsConfigCell& level);
/// Whether the player may build one more, and has a free slot for it.
bool HasRoomFor(const BuildingTypeConfigCell& type);
/// Neither locked nor busy. Boosts of plants go on while builders are there.
bool IsFreeForBuilders(const CityTileDatabaseCell& building);

}  // namespace NextBuilding
