// Signs and colours of benefit values.
#include "game/features/economy/benefits/benefit_text.h"

#include <cmath>

#include "data/config/benefits.h"
#include "game/base/common_constant.h"
#include "util/format/num_utils.h"
#include "util/localization/quality_color.h"

namespace BenefitExtension {

// Makes the text of a benefit from its id and value; the other functions here only fix the flags,
// or negate the value first. The number is formatted from its absolute value and the sign is put
// in front afterwards, so without needShowAdd a value of -5 reads the same as 5.
std::string GetBenefitDescription(int32_t benefitId, double value, bool needColor, bool needShowAdd) {
  const auto* row = ConfigRefer::BenefitsConfig().Find(benefitId);
  // An id without a row is still formatted, with an empty type and display rule 0.
  std::string text = NumUtils::FormatBenefit(std::abs(value), row ? row->Type : "",
                                             row ? row->DisplayRuleType : 0, RoundOffType::TRUNC_MANTISSA);
  if (needShowAdd) {
    // Zero counts as positive and gets a plus.
    text.insert(0, value < 0 ? "-" : "+");
  }
  if (!needColor) {
    return text;
  }
  const bool isGood = value >= 0 || (row && row->Negative);
  return Utils::SetupColor(text, isGood ? ColorConstant::TEXT_GREEN : ColorConstant::TEXT_RED);
}

std::string GetValueStr(const Benefit& benefit) {
  return GetBenefitDescription(benefit.benefit_id, benefit.benefit_value, false, true);
}

std::string GetValueStrAddtion(const Benefit& benefit) {
  return GetValueStr(benefit);
}

std::string GetValueStrColor(const Benefit& benefit) {
  return GetBenefitDescription(benefit.benefit_id, benefit.benefit_value, true, true);
}

std::string GetValueOpposite(const Benefit& benefit) {
  return GetBenefitDescription(benefit.benefit_id, -benefit.benefit_value, false, true);
}

}  // namespace BenefitExtension
