// Points of the daily tasks.
#include "game/features/daily/tasks/daily_activity_module.h"

#include <algorithm>

#include "data/config/daily_reward.h"
#include "data/db/rewards.h"
#include "data/db/user_info_ext.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(DailyActivityModule);

void DailyActivityModule::OnRegister() {
  DBRefer::UserInfoExtDatabase().OnChanged.Add(To<&DailyActivityModule::OnUserInfoExtChanged>(this));
}

void DailyActivityModule::OnRemove() {
  DBRefer::UserInfoExtDatabase().OnChanged.Remove(To<&DailyActivityModule::OnUserInfoExtChanged>(this));
}

void DailyActivityModule::OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row) {
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::DAILY_ACTIVIEY_CHANGED));
  }
}

int32_t DailyActivityModule::AmountCanClaim() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  const auto chests = ConfigRefer::DailyRewardConfig().All([&user](const DailyRewardConfigCell& chest) {
    return user && chest.ReqScore <= user->UserDailyPoint() && !user->IsDailyRewardClaimed(chest.InternalId);
  });
  return static_cast<int32_t>(chests.size());
}

int32_t DailyActivityModule::GetScore(int32_t type) const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto task = DBRefer::DailyRewardDatabase().First(
      [=](const DailyRewardDatabaseCell& row) { return row.i_type == type && row.uid == uid; });
  const auto progress = static_cast<int32_t>(task ? task->progress : 0);
  const auto* rule = ConfigRefer::DailyRewardTypeConfig().Find(type);
  return rule && rule->Value >= 1 ? std::min(progress / rule->Value * rule->Score, rule->MaxScore) : progress;
}
