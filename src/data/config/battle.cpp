// Texts and steps of the wounded compensation.
#include "data/config/battle.h"

#include "util/localization/i18n.h"

// Fills localized texts with a row's numbers, given as pairs of placeholder and value, and
// collects the reward steps of a level, of which there may be several.
std::string WoundedTaskConfigCell::LocDesc() const {
  return Utils::I18N(Description, "0", Value, "1", Score, "2", MaxScore);
}

std::string WoundedStepRewardConfigCell::GetStateHint() const {
  return Utils::I18N("id_requires_num_points", "0", Score);
}

std::vector<WoundedStepRewardConfigCell*> WoundedStepRewardConfig::GetStepByLevel(int32_t level) const {
  return All([level](const WoundedStepRewardConfigCell& row) { return row.Level == level; });
}
