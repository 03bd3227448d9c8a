// Asks for two tables, and has all others loaded while the game goes on: each would otherwise be read at its
// first use.
#include "game/startup/load_states/parse_configs_state.h"

#include "data/config/config_refer.h"
#include "data/config/table_catalogue.h"
#include "framework/core/time_utils.h"
#include "framework/service/tables_ahead.h"

void ParseConfigsState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("ParseConfigsState Enter");
  ConfigRefer::BuildingsConfig();
  ConfigRefer::DailyRewardTypeConfig();
  std::vector<ConfigType> tables;
  for (const CataloguedTable& table : TableCatalogue()) tables.push_back(table.type);
  TablesAhead::Begin(std::move(tables));
  Finish();
}

void ParseConfigsState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("ParseConfigsState Exit");
}
