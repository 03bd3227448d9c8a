// The VIP level follows from the player's points.
#include "game/features/player/vip/vip_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/config/resources.h"
#include "data/db/user_info_ext.h"
#include "data/job.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/own_rows.h"

REGISTER_MODULE(VipModule);

// The reward constants are read once, here, so the configuration has to be loaded before. A
// constant that is missing counts as 0.
void VipModule::OnRegister() {
  const auto& constants = ConfigRefer::GameConfigsConfig();
  VipBasePointReward = constants.GetIntValue(GameConfigNameConstant::VIP_BASE_POINT_REWARD, 0);
  VipIncrementalPointReward = constants.GetIntValue(GameConfigNameConstant::VIP_INCREMENTAL_POINT_REWARD, 0);
  VipMaxPointReward = constants.GetIntValue(GameConfigNameConstant::VIP_POINT_REWARD_MAX, 0);
  OnOwnRows(Listen(), DBRefer::UserInfoExtDatabase(), [] { RaiseEvent(EventConstant::VIP_INFO_CHANGED); });
  Listen().On(DBRefer::UserProfileDatabase().OnChanged, &VipModule::OnProfileChanged);
}

/// Another day counts at midnight, too, for whoever plays on.
void VipModule::OnProfileChanged(const std::shared_ptr<UserProfileDatabaseCell>& profile) {
  if (profile->uid == ModuleRefer::PlayerModule().Uid() &&
      std::exchange(ConsecutiveLoginDays, profile->consecutive_login_days) != ConsecutiveLoginDays) {
    RaiseEvent(EventConstant::VIP_INFO_CHANGED);
  }
}

int64_t VipModule::UserVipPoints() const {
  const auto& info = ModuleRefer::PlayerModule().UserInfoExt();
  return info ? info->vip_points : 0;
}

// Depends on the points alone, so the level remains when the VIP time has run out. Whether it
// counts now is for IsVipActive to say.
int32_t VipModule::UserVipLevel() const {
  return ConfigRefer::VipConfig().GetVipLevel(UserVipPoints());
}

// Gives 0 when the row or the job is missing and when the job's time has passed, so IsVipActive
// needs no checks of its own.
int64_t VipModule::VipActiveLeftTime() const {
  const auto& info = ModuleRefer::PlayerModule().UserInfoExt();
  const auto job = info ? ModuleRefer::JobModule().GetUserJob(info->vip_job_id) : nullptr;
  return job ? std::max<int64_t>(0, job->LeftTime()) : 0;
}

// The number of rows serves as the top level, which holds as long as levels run from 1 without a
// gap.
int32_t VipModule::MaxVipLevel() const {
  return static_cast<int32_t>(ConfigRefer::VipConfig().Lv2CellDict().size());
}

// With a base of 10, a step of 5 and a maximum of 30, day 1 brings 10, day 3 brings 20, and day 8
// would bring 45 but is held to 30. Zero days count like the first.
int64_t VipModule::ConsecutiveLoginRewards() const {
  const int64_t more = std::max<int64_t>(0, ConsecutiveLoginDays - 1) * VipIncrementalPointReward;
  return std::min<int64_t>(VipBasePointReward + more, VipMaxPointReward);
}
