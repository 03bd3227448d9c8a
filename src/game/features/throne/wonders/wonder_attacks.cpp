/*
 * Follows the recovery time in the player's row and turns it into numbers of attacks. A change of
 * the row raises an event at once and sets the timer for the end of the recovery, when the event
 * is raised again. The numbers themselves stay as they are until Calc is run.
 */
#include "game/features/throne/wonders/wonder_attacks.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/db/row_time.h"
#include "data/db/user_info_ext.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/wonders/wonder_module.h"

int32_t AttackTimesData::Recovering(int64_t recoverTime) {
  const int32_t secondsForOne = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::KINGDOM_BOSS_ATTACK_TIMES_RECOVER_SPEED, 0);
  const int64_t seconds = RowTime::Until(recoverTime);
  // Rounds up, so an attack that is partly recovered still counts as missing: at 600 seconds each,
  // 601 seconds give (601 + 599) / 600 = 2. A speed of 0 gives 0 instead of a division by zero.
  return secondsForOne > 0 ? static_cast<int32_t>((seconds + secondsForOne - 1) / secondsForOne) : 0;
}

void AttackTimesData::CheckInit() {
  _listeners.On(DBRefer::UserInfoExtDatabase().OnBatchChanged, &AttackTimesData::OnUserChanged);
  // The row may have come before the listener was set, so it is read once by hand.
  OnUserChanged();
}

void AttackTimesData::OnUserChanged() {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // Changes of the row that leave the recovery time alone end here and raise no event.
  if (!user || user->wonder_monster_recover_time == _last_wonder_monster_recover_time) {
    return;
  }
  _last_wonder_monster_recover_time = user->wonder_monster_recover_time;
  OnTrigger();
  if (_last_wonder_monster_recover_time > ServerTime::Now()) {
    SetTriggerTime(_last_wonder_monster_recover_time);
  }
}

void AttackTimesData::OnTrigger() {
  RaiseEvent(EventConstant::WONDER_ATTACK_DATA_CHANGED);
}

void AttackTimesData::Calc(State present) {
  state = present;
  const Number2I attacks =
      state == State::Default ? Number2I{} : ModuleRefer::WonderModule().GetAttackTimesInfo();
  used = attacks.First;
  total = attacks.Second;
  time = state == State::Default ? 0 : Recovering(_last_wonder_monster_recover_time);
}
