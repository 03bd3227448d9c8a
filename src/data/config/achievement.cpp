// The goals of achievements.
#include "data/config/achievement.h"

#include "base/parse_number.h"
#include "base/split.h"

// Splits a row's Param at '|' and parses the numbers once, on first use; MaxCount then picks the
// one at ParamBar, which counts from 1.
void AchievementMainConfigCell::TryParse() const {
  param_valus.emplace();
  for (const std::string& part : Split(Param, '|')) param_valus->push_back(ParseInt(part));
}

const std::vector<int32_t>& AchievementMainConfigCell::ParamValues() const {
  if (!param_valus) TryParse();
  return *param_valus;
}

int32_t AchievementMainConfigCell::MaxCount() const {
  const std::vector<int32_t>& values = ParamValues();
  // With Param "5|10|20" and ParamBar 2, the place is 1 and the result 10.
  const size_t place = static_cast<size_t>(ParamBar) - 1;  // 0 and less come out beyond the end
  return place < values.size() ? values[place] : 0;
}
