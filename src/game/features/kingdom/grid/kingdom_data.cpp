// Puts a kingdom's ground in its place.
#include "game/features/kingdom/grid/kingdom_data.h"

#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"

KingdomData::KingdomData(const WorldCoordinate& kingdomCoords, const GridMapSystem& gridMap)
    : _gridMap(gridMap), _kingdomCoords(kingdomCoords) {}

// The ground comes from the shared pool and may be null, in which case nothing is placed.
void KingdomData::Show() {
  _ground = GridMapSystem::Pool().Create(_gridMap.StaticTerrains().GroundPrefab, _gridMap.Parent());
  if (_ground) _ground->Place().SetLocalPosition(OriginWorldPosition());
}

void KingdomData::Hide() {
  // Empties the reference as the object goes back, so none is kept to something the pool may hand
  // out again.
  GridMapSystem::Pool().Destroy(std::exchange(_ground, nullptr).Get());
}

int32_t KingdomData::KingdomID() const {
  // Zone (0, 0) gives kingdom 1, and (1, 0) gives 9 - 7 - 0 = 2.
  return HelixArrayCalaculater::GetIndex(_kingdomCoords.X, _kingdomCoords.Y);
}

AABB KingdomData::GetKingdomBounds() const {
  const MapDimensions& map = _gridMap.StaticTerrains();
  return MapUtils::CalculateAABB(_kingdomCoords, map.UnitsPerMapX, map.UnitsPerMapY);
}
