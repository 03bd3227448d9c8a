// Keeps the mines in step with their database.
#include "game/features/alliance_territory/super_mine/super_mine_module.h"

#include "data/config/map_block.h"
#include "data/db/super_mine.h"
#include "framework/core/n_logger.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

REGISTER_MODULE(SuperMineModule);

SuperMineData::SuperMineData(std::shared_ptr<SuperMineDatabaseCell> cell)
    : _cell(std::move(cell)), _config(ConfigRefer::SuperMineRefreshConfig().Find(_cell->building_id)) {}

int32_t SuperMineData::x() const {
  return _cell->map_x;
}

int32_t SuperMineData::y() const {
  return _cell->map_y;
}

SuperMineStatus SuperMineData::status() const {
  if (_cell->owner_alliance_id <= 0) return SuperMineStatus::MonsterOccupy;
  return _cell->owner_alliance_id == ModuleRefer::PlayerModule().AllianceID()
             ? SuperMineStatus::AllianceOccupy
             : SuperMineStatus::OthersOccupy;
}

std::string SuperMineData::GetMineLevel() const {
  return _config ? Utils::I18N("id_lv_num", "1", _config->Level) : "";
}

void SuperMineModule::OnRegister() {
  Listen().On(DBRefer::SuperMineDatabase().OnAdd, &SuperMineModule::AddCell);
  Listen().On(DBRefer::SuperMineDatabase().OnDelete, &SuperMineModule::RemoveCell);
}

const SuperMineModule::Mines* SuperMineModule::GetKingdomMines(int64_t kid) const {
  const auto found = _kingdomMines.find(kid);
  return found == _kingdomMines.end() ? nullptr : &found->second;
}

void SuperMineModule::OnGetAllSuperMine(int64_t) {
  const SuperMineDatabase& mines = DBRefer::SuperMineDatabase();
  for (const auto* row : mines.Rows()) AddCell(mines.FindCell(row->kid, row->map_x, row->map_y));
}

void SuperMineModule::AddCell(const std::shared_ptr<SuperMineDatabaseCell>& row) {
  if (row->building_id == 0) {
    NLogger::LogChannel("SuperMine", "SuperMineDatabase cell building_id ==0: [k,x,y]=[{0},{1},{2}]",
                        row->kid, row->map_x, row->map_y);
    return;
  }
  auto& mine = _kingdomMines[row->kid][{row->map_x, row->map_y}];
  if (!mine) mine = std::make_shared<SuperMineData>(row);
}

void SuperMineModule::RemoveCell(const std::shared_ptr<SuperMineDatabaseCell>& row) {
  if (const auto found = _kingdomMines.find(row->kid); found != _kingdomMines.end()) {
    found->second.erase({row->map_x, row->map_y});
  }
}
