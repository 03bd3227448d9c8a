// Buildings in the slots of a city: lookups by type, their jobs, and what waits in them.
#include "data/db/city_tile.h"

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/db/json_columns.h"
#include "data/db/row_time.h"
#include "framework/core/n_logger.h"

namespace {

/// The member of `in_building` that says when a resource building was last emptied.
constexpr const char* CollectTime = "update_time";

// Type names are translated to the ids that the tiles store, so the overloads taking a name can
// share the code of those taking an id.
int32_t TypeOf(const std::string& name) {
  return ConfigRefer::BuildingTypeConfig().s2i(name);
}

}  // namespace

std::string CityTileDatabaseCell::TypeName() const {
  return ConfigRefer::BuildingTypeConfig().i2s(i_building_type);
}

int32_t CityTileDatabaseCell::MaxConfiguredLevel() const {
  if (const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(i_building_type))
    return type->MaxLevel;
  // A missing type is logged and then treated as having a maximum level of 0.
  NLogger::Error("BuildingTypeConfigCell not found by type {0}", i_building_type);
  return 0;
}

bool CityTileDatabaseCell::IsBasicResource() const {
  const std::string type = TypeName();
  return type == "ammo_plant" || type == "energy_plant" || type == "material_plant" || type == "house";
}

bool CityTileDatabaseCell::CanCollectRightnow() const {
  // A tile with a running job can't be collected, whatever time has passed.
  if (IsLocked() || job_id != 0 || !IsBasicResource()) return false;
  const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(i_building);
  // The later of the server's and the client's time counts, so a tile just emptied isn't offered
  // again before its row is updated.
  const int64_t last = std::max(_dbLastCollectTime, _clientLastCollect);
  // The wait must be exceeded, not just reached: with a last collection at 1500 and a CollectMin
  // of 300, the tile is ready from 1801 on.
  return building && ServerTime::Now() - last > building->CollectMin;
}

void CityTileDatabaseCell::UpdateClientCollectTime() {
  _clientLastCollect = ServerTime::Now();
}

int64_t CityTileDatabaseCell::LastCollectTime() const {
  const auto held = GetForgeInBuilding();
  const int64_t* time = held ? held->Find(CollectTime) : nullptr;
  // Without a time in the column the result is 0, even if the client has noted a collection.
  return time ? std::max(*time, _clientLastCollect) : 0;
}

// Reads the column with numeric keys; GetForgeInBuilding reads the same column with text keys.
// Both give null when it isn't an object.
std::shared_ptr<OrderedMap<int32_t, int64_t>> CityTileDatabaseCell::GetInBuilding() const {
  return in_building.IsObject() ? JsonColumn::Decode<OrderedMap<int32_t, int64_t>>(in_building) : nullptr;
}

std::shared_ptr<OrderedMap<std::string, int64_t>> CityTileDatabaseCell::GetForgeInBuilding() const {
  return in_building.IsObject() ? JsonColumn::Decode<OrderedMap<std::string, int64_t>>(in_building) : nullptr;
}

void CityTileDatabaseCell::OnPropertyChanged() {
  // If the column holds no object, the time read earlier stays in force.
  if (const auto held = GetForgeInBuilding()) _dbLastCollectTime = held->Get(CollectTime);
}

std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::FirstOfType(int64_t uid,
                                                                    const std::string& typeName) const {
  const int32_t type = TypeOf(typeName);
  // Takes the first match whatever its level; GetMaxLevelCell is the one that compares levels.
  return First(
      [=](const CityTileDatabaseCell& tile) { return tile.uid == uid && tile.i_building_type == type; });
}

std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::GetByJobId(int64_t jobId) const {
  // Needs a real job id: idle tiles have job_id 0, so 0 would match one of them.
  return First([jobId](const CityTileDatabaseCell& tile) { return tile.job_id == jobId; });
}

bool CityTileDatabase::IsBadgeInserted(int32_t badgeInternalId) const {
  return Any([=](const CityTileDatabaseCell& tile) { return tile.i_badge == badgeInternalId; });
}

int32_t CityTileDatabase::GetBuildingsCountByType(int32_t i_building_type, bool includeTransforming) const {
  return static_cast<int32_t>(GetListByBuildingType(i_building_type, includeTransforming).size());
}

std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::GetByBuildingType(int32_t i_building_type) const {
  const RowList tiles = GetListByBuildingType(i_building_type, false);
  return tiles.empty() ? nullptr : tiles.front();
}

int32_t CityTileDatabase::GetMaxLevelOf(int32_t i_building_type) const {
  const auto highest = GetMaxLevelCell(i_building_type);
  // Negative levels are raised to 0, the same answer as for a type without tiles.
  return highest ? std::max(0, highest->level) : 0;
}

int32_t CityTileDatabase::GetMaxLevelOf(const std::string& buildingTypeName) const {
  return GetMaxLevelOf(TypeOf(buildingTypeName));
}

std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::GetMaxLevelCell(int32_t i_building_type) const {
  const RowList tiles = GetListByBuildingType(i_building_type, false);
  // Among tiles of equal level the first in the list is chosen. For an empty list the search
  // returns its end, which must not be dereferenced.
  const auto highest = std::ranges::max_element(tiles, {}, &CityTileDatabaseCell::level);
  return highest == tiles.end() ? nullptr : *highest;
}

std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::GetMaxLevelCell(
    const std::string& s_building_type) const {
  return GetMaxLevelCell(TypeOf(s_building_type));
}

// Finds the highest tile that is still below the given level, and prefers an idle one among
// equals. For level 5 and tiles of level 3, 4 with a job, 4 without a job and 5, it returns the
// idle tile of level 4.
std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::GetClosest(int32_t i_building_type,
                                                                   int32_t level) const {
  RowPointer closest;
  for (const RowPointer& tile : GetListByBuildingType(i_building_type, false)) {
    // Lets an idle tile replace a busy one of the same level, but not the other way round, so the
    // result doesn't depend on which of the two comes first.
    const bool isIdler =
        closest && tile->level == closest->level && closest->job_id != 0 && tile->job_id == 0;
    // As long as nothing is chosen the level to beat is 0, so tiles of level 0 are never returned
    // and the result may be null.
    if (tile->level < level && (isIdler || tile->level > (closest ? closest->level : 0))) closest = tile;
  }
  return closest;
}

std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::GetClosest(const std::string& s_building_type,
                                                                   int32_t level) const {
  return GetClosest(TypeOf(s_building_type), level);
}
