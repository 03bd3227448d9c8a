// Points and chests of the wounded compensation.
#include "data/config/battle.h"

#include "game/base/module_refer.h"
#include "game/features/activity/compensation/wounded_compensation_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"

std::string WoundedTaskConfigCell::LocDesc() const {
  return Utils::I18N(Description, "0", Value, "1", Score, "2", MaxScore);
}

int32_t WoundedTaskConfigCell::GetCurScore() const {
  if (Value == 0) return 0;
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  return Score * (ModuleRefer::WoundedCompensationModule().GetTaskProgress(uid, InternalId) / Value);
}

int32_t WoundedTaskConfigCell::GetTaskStateValue() const {
  if (ModuleRefer::PlayerModule().StrongholdLevel() < UnlockLevel) return -1;
  return GetCurScore() < MaxScore ? 1 : 0;
}

bool WoundedStepRewardConfigCell::IsActivityClaimed() const {
  return ModuleRefer::WoundedCompensationModule().IsActivityClaimed(Step);
}

bool WoundedStepRewardConfigCell::IsActivityCanClaim() const {
  return ModuleRefer::WoundedCompensationModule().GetAllTaskScore() >= Score && !IsActivityClaimed();
}

std::string WoundedStepRewardConfigCell::GetStateHint() const {
  return Utils::I18N("id_requires_num_points", "0", Score);
}

std::vector<WoundedStepRewardConfigCell*> WoundedStepRewardConfig::GetStepByLevel(int32_t level) const {
  return All([level](const WoundedStepRewardConfigCell& row) { return row.Level == level; });
}
