// Asks for two tables. They and all others have been read ahead since the tables are up to date.
#include "game/startup/load_states/parse_configs_state.h"

#include "data/config/buildings.h"
#include "data/config/daily_reward.h"
#include "framework/core/time_utils.h"

void ParseConfigsState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("ParseConfigsState Enter");
  ConfigRefer::BuildingsConfig();
  ConfigRefer::DailyRewardTypeConfig();
  Finish();
}

void ParseConfigsState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("ParseConfigsState Exit");
}
