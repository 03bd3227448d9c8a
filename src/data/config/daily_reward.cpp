// Texts and scores of daily tasks and chests.
#include "data/config/daily_reward.h"

#include <stdexcept>

#include "data/config/lookups.h"
#include "data/db/user_info_ext.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"

// Builds the text of a reward kind, answers the highest score that a row asks for, and finds the
// ratio row of a level and a reward kind. The highest score is kept in the table after the first
// call.
std::string DailyRewardTypeConfigCell::LocDesc() const {
  const std::string amount = NumUtils::FormatOriginalNumbers(int64_t{Value}, RoundOffType::TRUNC_MANTISSA);
  return Utils::I18N(Description, "0", amount, "1", Score, "2", MaxScore);
}

std::string DailyRewardConfigCell::GetStateHint() const {
  throw std::logic_error("A daily chest has no hint");
}

int32_t DailyRewardConfig::TotalScore() const {
  // A negative _totalScore stands for "not counted yet". Without rows Largest gives 0, which is
  // kept too.
  if (_totalScore < 0) _totalScore = Largest(Rows(), &Row::ReqScore);
  return _totalScore;
}

DailyRewardLevelRatioConfigCell* DailyRewardLevelRatioConfig::GetByLevelAndType(int32_t level,
                                                                                int32_t i_reward_type) const {
  return First([=](const DailyRewardLevelRatioConfigCell& row) {
    // Both columns have to be equal; a level without its own row does not fall back to a lower
    // one.
    return row.StrongholdLevel == level && row.DailyRewardId == i_reward_type;
  });
}
