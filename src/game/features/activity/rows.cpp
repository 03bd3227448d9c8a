// Members of this feature's table and database rows that need the game's modules.
#include "data/config/battle.h"
#include "game/base/module_refer.h"
#include "game/features/activity/compensation/wounded_compensation_module.h"
#include "game/features/player/player_module.h"

// Answers for the rows of the wounded compensation event what a task has scored and whether a step
// can be claimed, by asking the player's and the event's modules; a task whose Value is 0 scores
// 0, as it would be divided by.
int32_t WoundedTaskConfigCell::GetCurScore() const {
  if (Value == 0) return 0;
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  return Score * (ModuleRefer::WoundedCompensationModule().GetTaskProgress(uid, InternalId) / Value);
}

// Gives -1 below the unlock level, 1 while the score can still grow and 0 once it has reached
// MaxScore.
int32_t WoundedTaskConfigCell::GetTaskStateValue() const {
  if (ModuleRefer::PlayerModule().StrongholdLevel() < UnlockLevel) return -1;
  return GetCurScore() < MaxScore ? 1 : 0;
}

bool WoundedStepRewardConfigCell::IsActivityClaimed() const {
  return ModuleRefer::WoundedCompensationModule().IsActivityClaimed(Step);
}

// Needs time left, enough score over all tasks and a step not yet claimed. A total equal to Score
// is enough.
bool WoundedStepRewardConfigCell::IsActivityCanClaim() const {
  const WoundedCompensationModule& compensation = ModuleRefer::WoundedCompensationModule();
  return compensation.GetWoundedLeftTime() > 0 && compensation.GetAllTaskScore() >= Score &&
         !IsActivityClaimed();
}
