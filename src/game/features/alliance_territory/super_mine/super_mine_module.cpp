// Keeps the mines in step with their rows and marches.
#include "game/features/alliance_territory/super_mine/super_mine_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/config/map_block.h"
#include "data/db/kingdom_map.h"
#include "data/db/super_mine.h"
#include "data/tile_type.h"
#include "framework/core/n_logger.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/march.h"

// Keeps one SuperMineData for each place, by kingdom and then by position, and passes changes in
// the databases on to it. Rows create, refresh and remove mines, while marches that stay at a mine
// refresh its queues and resources. Lookups start from the row and go through AddCell, which makes
// the mine if need be, so callers don't depend on OnAdded having run first. The remaining methods
// answer questions about the player's alliance and word the countdowns for the windows.
REGISTER_MODULE(SuperMineModule, Wake::AtFirstScene);

namespace {

constexpr const char* BLOCK_TILE_CELL_ID = "super_mine";
constexpr const char* REMAIN_GATHER_TIME = "alliance_vault_gather_time_remaining";
constexpr const char* REMAIN_ABANDON_TIME = "alliance_vault_access_time_remaining";
constexpr const char* PAUSE_TIME = "alliance_vault_time_out";

// Marches on their way don't count here. The gathering state is enough by itself, but a holding
// march must also have a super mine as its target.
bool StaysAtSuperMine(const MarchDatabaseCell& march) {
  using enum MarchDatabaseCell::EnumState;
  return march.state == gathering_super_mine ||
         (march.state == holding_super_mine &&
          static_cast<TileType>(march.opp_resource_type) == TileType::SuperMine);
}

void Log(const char* what, const SuperMineDatabaseCell& row) {
  NLogger::LogChannel("SuperMine", "{0}[{1},{2},{3}]", what, row.kid, row.map_x, row.map_y);
}

std::string TimeAfter(const char* label, int64_t seconds, const std::string& suffix = "") {
  return Utils::GetDisplayTime(seconds, Utils::I18N(label) + " ", suffix);
}

}  // namespace

void SuperMineModule::OnRegister() {
  Listen().On(DBRefer::SuperMineDatabase().OnAdd, &Self::OnAdded);
  Listen().On(DBRefer::SuperMineDatabase().OnModify, &Self::OnModified);
  Listen().On(DBRefer::SuperMineDatabase().OnDelete, &Self::OnDeleted);
  Listen().On(DBRefer::MarchDatabase().OnBatchChanged, &Self::OnMarchesChanged);
  Listen().Success<MarchMyRelatedMarchesParameter>([this] {
    // The answer isn't examined for the mines it concerns, so all known mines rebuild their
    // queues.
    for (const auto& [kid, mines] : _kingdomMines) {
      for (const auto& [place, mine] : mines) mine->RefreshTroopsQueue();
    }
  });
}

// Finds or makes the mine of a row. A mine that exists already is returned untouched, without
// taking over the row; only OnModified does that through RefreshCell.
SuperMineModule::Mine SuperMineModule::AddCell(const std::shared_ptr<SuperMineDatabaseCell>& row) {
  // Such a row gets no mine, so callers must be ready for null. If a later change brings a
  // building_id, OnModified creates the mine then.
  if (row->building_id == 0) {
    NLogger::LogChannel("SuperMine", "SuperMineDatabase cell building_id ==0: [k,x,y]=[{0},{1},{2}]",
                        row->kid, row->map_x, row->map_y);
    return nullptr;
  }
  // A reference into the map: a new place starts as null, and the assignment below stores the mine
  // right there.
  Mine& mine = _kingdomMines[row->kid][{row->map_x, row->map_y}];
  if (!mine) mine = std::make_shared<SuperMineData>(row);
  return mine;
}

void SuperMineModule::OnAdded(const std::shared_ptr<SuperMineDatabaseCell>& row) {
  Log("OnSuperMineDatabaseAdd:", *row);
  AddCell(row);
}

void SuperMineModule::OnModified(const std::shared_ptr<SuperMineDatabaseCell>& row) {
  Log("OnSuperMineDatabaseOnModify:", *row);
  if (const Mine mine = AddCell(row)) mine->RefreshCell(row);
}

void SuperMineModule::OnDeleted(const std::shared_ptr<SuperMineDatabaseCell>& row) {
  Log("OnSuperMineDatabaseDelete:", *row);
  if (const auto found = _kingdomMines.find(row->kid); found != _kingdomMines.end()) {
    // Drops only the module's share; a window that still holds the mine keeps it alive. The
    // kingdom's entry stays, even when it has become empty.
    found->second.erase({row->map_x, row->map_y});
  }
}

void SuperMineModule::OnMarchesChanged(const std::vector<std::shared_ptr<MarchDatabaseCell>>& marches) {
  std::vector<Mine> changed;
  for (const auto& march : marches) {
    const Mine mine =
        StaysAtSuperMine(*march) ? GetMineData(march->kid, march->end_x, march->end_y) : nullptr;
    // Each mine is listed once, so three marches at the same mine cause one refresh. Comparing
    // pointers is enough because a place has a single object.
    if (mine && std::ranges::count(changed, mine) == 0) changed.push_back(mine);
  }
  NLogger::LogChannel("SuperMine", "OnMarchDatabaseBatchChanged: cells={0}, mines={1}", marches.size(),
                      changed.size());
  for (const Mine& mine : changed) {
    mine->RefreshTroopsQueue();
    mine->RefreshResources();
  }
}

// ---- Mines ----

SuperMineModule::Mine SuperMineModule::GetMineData(const KingdomMapDatabaseCell& tile) {
  return GetMineData(tile.kid, tile.map_x, tile.map_y);
}

// Null if the database has no row for the place or AddCell turns the row down. Asking the database
// first keeps a mine whose row is gone from being handed out.
SuperMineModule::Mine SuperMineModule::GetMineData(int64_t kid, int32_t x, int32_t y) {
  const auto row = DBRefer::SuperMineDatabase().FindCell(kid, x, y);
  if (!row) {
    NLogger::WarnChannel("SuperMine", "SuperMineDatabase cell not found: [k,x,y]=[{0},{1},{2}]", kid, x, y);
    return nullptr;
  }
  return AddCell(row);
}

// Lends the module's own map, which changes with later rows. Null means no mine was ever entered
// for the kingdom; an empty map means that they are all gone.
const SuperMineModule::Mines* SuperMineModule::GetKingdomMines(int64_t kid) const {
  const auto found = _kingdomMines.find(kid);
  return found == _kingdomMines.end() ? nullptr : &found->second;
}

void SuperMineModule::OnGetAllSuperMine(int64_t) {
  const SuperMineDatabase& mines = DBRefer::SuperMineDatabase();
  // Covers the rows of all kingdoms, whatever id was passed. Rows gives plain pointers, so each
  // row is looked up again for the shared one that AddCell needs.
  for (const auto* row : mines.Rows()) AddCell(mines.FindCell(row->kid, row->map_x, row->map_y));
}

std::string SuperMineModule::GetDisplayFullName(const KingdomMapDatabaseCell& tile) {
  const Mine mine = GetMineData(tile);
  return mine ? mine->GetDisplayFullName() : "";
}

int32_t SuperMineModule::maxRallyMember() const {
  return ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::SUPER_MINE_DEFEND_MAX_PEOPLE_NUM, 0);
}

const BlockTileConfigCell* SuperMineModule::tileConfig() const {
  const auto* look = ConfigRefer::BlockTileConfig().Find(BLOCK_TILE_CELL_ID);
  if (!look) NLogger::WarnChannel("SuperMine", "no row {0} in block_tile", BLOCK_TILE_CELL_ID);
  return look;
}

bool SuperMineModule::IsAllianceOccupyMine() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // The membership test comes first, so no mine is searched for a player without an alliance.
  return player.IsInAllince() && DBRefer::SuperMineDatabase().GetSuperMineDatabaseCell(player.AllianceID());
}

// An alliance that already holds a mine can't rally for another.
bool SuperMineModule::CanRally() const {
  return ModuleRefer::PlayerModule().AllianceID() > 0 && !IsAllianceOccupyMine();
}

// ---- Countdowns ----

std::string SuperMineModule::GetGatherRemainTimeDisplayText(const SuperMineData& mine) const {
  return TimeAfter(REMAIN_GATHER_TIME, mine.gatherRemainTime());
}

std::string SuperMineModule::GetAbandonRemainTimeDisplayText(const SuperMineData& mine) const {
  return TimeAfter(REMAIN_ABANDON_TIME, mine.abandonRemainTime());
}

std::string SuperMineModule::GetAbandonPuaseTimeDisplayText(const SuperMineData& mine) const {
  // The remaining time is shown as it stands, followed by the translated pause note in brackets,
  // because this clock doesn't run while the mine is held.
  return TimeAfter(REMAIN_ABANDON_TIME, mine.abandonRemainTime(), " (" + Utils::I18N(PAUSE_TIME) + ")");
}

std::string SuperMineModule::GetGatherMarchRemainTimeDisplayText(const SuperMineData& mine) const {
  return TimeAfter(REMAIN_GATHER_TIME, mine.GetGatherMarchRemainTime());
}
