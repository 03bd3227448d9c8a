// Points of the daily tasks.
#include "game/features/daily_activity/daily_activity_module.h"

#include <algorithm>

#include "data/config/daily_reward.h"
#include "data/db/rewards.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(DailyActivityModule);

int32_t DailyActivityModule::GetScore(int32_t type) const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto task = DBRefer::DailyRewardDatabase().First(
      [=](const DailyRewardDatabaseCell& row) { return row.i_type == type && row.uid == uid; });
  const auto progress = static_cast<int32_t>(task ? task->progress : 0);
  const auto* rule = ConfigRefer::DailyRewardTypeConfig().Find(type);
  // The division comes first, so only whole steps earn points: with Value 3, Score 10 and MaxScore
  // 50, progress 7 gives 20 and progress 20 is capped at 50. Without a rule, or with Value below
  // 1, the progress itself is returned.
  return rule && rule->Value >= 1 ? std::min(progress / rule->Value * rule->Score, rule->MaxScore) : progress;
}
