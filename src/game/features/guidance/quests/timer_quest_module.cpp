// When timer quests open.
#include "game/features/guidance/quests/timer_quest_module.h"

#include "data/config/game_configs.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(TimerQuestModule);

int32_t TimerQuestModule::UnlockLevel() const {
  if (_unlockLevel <= 0) {
    _unlockLevel = ConfigRefer::GameConfigsConfig().GetIntValue(
        GameConfigNameConstant::LIMIT_TIME_MISSION_UNLOCK_LEVEL, _unlockLevel);
  }
  return _unlockLevel;
}

bool TimerQuestModule::IsTimerQuestUnlock() const {
  return ModuleRefer::PlayerModule().StrongholdLevel() >= UnlockLevel();
}
