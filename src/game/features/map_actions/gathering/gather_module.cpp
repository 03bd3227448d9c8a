/*
 * Answers questions about a resource tile from the config tables and the march database. It keeps
 * no state, so each call looks its rows up again. MarchOn searches by the tile's kid, owner and
 * march number, and whether it finds a march decides if the figures are those of the march or of
 * the tile alone.
 */
#include "game/features/map_actions/gathering/gather_module.h"

#include <algorithm>
#include <cmath>

#include "data/config/map_block.h"
#include "data/config/resources.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(GatherModule);

namespace {

std::shared_ptr<MarchDatabaseCell> MarchOn(const KingdomMapDatabaseCell& tile) {
  return DBRefer::MarchDatabase().FindCell(tile.kid, tile.owner_id, tile.march_id);
}

// Null if the config has no such row, which is logged; the callers then give an empty text or 0.
const BlockResourceTileConfigCell* ResourceOf(const KingdomMapDatabaseCell& tile) {
  const auto* resource = ConfigRefer::BlockResourceTileConfig().Find(tile.resource_id);
  if (!resource) NLogger::Error("can not find any block resource cell");
  return resource;
}

// A template because the two config tables have different row types, which share
// ResourceType2Cell.
template <class Row>
std::string IconOf(const Row* row) {
  const auto* resource = row ? row->ResourceType2Cell() : nullptr;
  return resource ? resource->Icon : "";
}

}  // namespace

std::string GatherModule::GetResourceName(const KingdomMapDatabaseCell& tile) const {
  const auto* resource = ResourceOf(tile);
  const auto* picture = resource ? resource->BlockTileType2Cell() : nullptr;
  return picture ? picture->LocName() : "";
}

std::string GatherModule::GetResourceIcon(const KingdomMapDatabaseCell& tile) const {
  return IconOf(ResourceOf(tile));
}

std::string GatherModule::GetSuperMineResourceIcon(const KingdomMapDatabaseCell& tile) const {
  return IconOf(ConfigRefer::SuperMineRefreshConfig().Find(tile.resource_id));
}

double GatherModule::GetBaseGatherSpeed(const KingdomMapDatabaseCell& tile) const {
  const auto* resource = ResourceOf(tile);
  return resource ? resource->GatherRate : 0;
}

double GatherModule::GetGatherSpeed(const KingdomMapDatabaseCell& tile) const {
  const auto march = MarchOn(tile);
  return march ? march->GetGatherRate() : 0;
}

double GatherModule::GetGatherResource(const KingdomMapDatabaseCell& tile) const {
  const auto march = MarchOn(tile);
  // An elapsed time of 100 at a rate of 2.505 gives 250.5, rounded up to 251. The tile's amount
  // doesn't limit it.
  return march ? std::ceil(static_cast<double>(march->Elapsed()) * march->GetGatherRate())
               : static_cast<double>(tile.resource_amt);
}

int64_t GatherModule::GetRemainTime(const KingdomMapDatabaseCell& tile) const {
  const auto march = MarchOn(tile);
  return march ? march->end_time - ServerTime::Now() : 0;
}

double GatherModule::GetRemainResource(const KingdomMapDatabaseCell& tile) const {
  const auto amount = static_cast<double>(tile.resource_amt);
  // With 1000 on the tile and 251 taken, 749 remain, and never less than 0. The test for a march
  // is needed because GetGatherResource gives the whole amount without one, which would leave 0.
  return MarchOn(tile) ? std::max(0.0, amount - GetGatherResource(tile)) : amount;
}
