// Keeps the towers' garrisons.
#include "game/features/throne/wonders/wonder_tower_module.h"

#include "data/db/kingdom_map.h"
#include "framework/core/n_logger.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(WonderTowerModule);

void WonderTowerModule::OnRegister() {
  using Rows = std::vector<std::shared_ptr<WonderTowerDatabaseCell>>;
  Listen().On(DBRefer::WonderTowerDatabase().OnBatchAdd, [this](const Rows& rows) {
    // Creates the objects ahead of the first question, or updates those that are kept from
    // earlier.
    for (const auto& row : rows) Keep(row);
  });
  Listen().On(DBRefer::WonderTowerDatabase().OnModify,
              [this](const std::shared_ptr<WonderTowerDatabaseCell>& row) {
                // A tower without an object is left out here; GetTower makes one from the current
                // row when it is needed.
                if (const auto known = towers.find({row->kid, row->tower_id}); known != towers.end()) {
                  known->second->RefreshCell(row);
                }
              });
}

std::shared_ptr<WonderTowerData> WonderTowerModule::Keep(
    const std::shared_ptr<WonderTowerDatabaseCell>& row) const {
  // Kingdom and number form the key together, so tower 2 of kingdom 5 and tower 2 of kingdom 6
  // stay apart. The object is kept and refreshed in place, so earlier holders see new rows.
  auto& tower = towers[{row->kid, row->tower_id}];
  if (!tower) {
    tower = std::make_shared<WonderTowerData>(row);
  } else if (!tower->Shows(*row)) {  // at the second visit to a kingdom, its rows come anew
    tower->RefreshCell(row);
  }
  return tower;
}

std::shared_ptr<WonderTowerData> WonderTowerModule::GetTower(int64_t k, int32_t towerId) const {
  const auto row = DBRefer::WonderTowerDatabase().FindCell(k, towerId);
  if (!row) {
    NLogger::WarnChannel("WonderTower", "WonderDatabase cell not found: [k,t]=[{0}]", k);
  } else if (!towers.contains({k, towerId})) {
    NLogger::LogChannel("WonderTower", "Wonder data cache not found, create new data by cell:{0},{1}", k,
                        towerId);
  }
  return row ? Keep(row) : nullptr;
}

// On a tower's tile, resource_id is used as the tower's number. An unknown tile gives null without
// a warning; a known tile goes on to the lookup by number.
std::shared_ptr<WonderTowerData> WonderTowerModule::GetTower(int64_t k, int32_t x, int32_t y) const {
  const auto tile = DBRefer::KingdomMapDatabase().FindCell(k, x, y);
  return tile ? GetTower(k, static_cast<int32_t>(tile->resource_id)) : nullptr;
}

std::shared_ptr<ContestedSite> WonderTowerModule::SiteOn(const KingdomMapDatabaseCell& tile) const {
  // The tile is already at hand, so its number is used directly, without a search by coordinates.
  return GetTower(tile.kid, static_cast<int32_t>(tile.resource_id));
}
