// Members of this feature's table and database rows that need the game's modules.
#include "data/config/daily_reward.h"
#include "data/db/rewards.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/features/daily/tasks/daily_activity_module.h"
#include "game/features/player/player_module.h"

// Joins the rows of the daily rewards with the player's present state, which the modules hold, so
// the answers can change from call to call.
int32_t DailyRewardTypeConfigCell::GetCurScore() const {
  return ModuleRefer::DailyActivityModule().GetScore(InternalId);
}

int32_t DailyRewardTypeConfigCell::GetTaskStateValue() const {
  // The result is -1 while locked, 1 while points can still be earned and 0 at the maximum: with a
  // MaxScore of 20, a score of 19 gives 1 and 20 gives 0.
  if (ModuleRefer::PlayerModule().StrongholdLevel() < UnlockLevel) return -1;
  return GetCurScore() < MaxScore ? 1 : 0;
}

bool DailyRewardConfigCell::IsActivityClaimed() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  return player && player->IsDailyRewardClaimed(InternalId);
}

bool DailyRewardConfigCell::IsActivityCanClaim() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  // IsActivityClaimed also returns false when the player's row is missing, so the row is tested
  // here on its own, before it is read.
  return player && !IsActivityClaimed() && player->UserDailyPoint() >= ReqScore;
}

int32_t DailyRewardDatabase::GetRawScoreByType(int32_t i_type) const {
  const auto task = FindCell(ModuleRefer::PlayerModule().Uid(), i_type);
  return task ? task->progress : 0;
}
