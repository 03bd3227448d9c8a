// Texts of possible rewards and of benefits.
#include "data/config/records.h"

#include <cmath>

#include "base/format.h"
#include "data/config/benefits.h"
#include "util/format/num_utils.h"

// Turns reward counts and benefit values into text. A benefit finds its name and number format
// through its id in the benefits table, and the full description joins name and value.
std::string RandomReward::CountStr() const {
  return probability == 1
             ? "x " + NumUtils::FormatOriginalNumbers(int64_t{max_num}, RoundOffType::TRUNC_MANTISSA)
             : "x???";
}

std::string Benefit::BenefitValueString() const {
  const BenefitsConfigCell* row = ConfigRefer::BenefitsConfig().Find(benefit_id);
  // Without a row there is no format to apply, so the bare magnitude is shown.
  if (!row) return ToText(std::abs(benefit_value));
  return NumUtils::FormatBenefit(std::abs(benefit_value), row->Type, row->DisplayRuleType,
                                 RoundOffType::TRUNC_MANTISSA);
}

std::string Benefit::LocName() const {
  const BenefitsConfigCell* row = ConfigRefer::BenefitsConfig().Find(benefit_id);
  return row ? row->LocName() : "";
}

std::string Benefit::LocFullDesc() const {
  return LocName() + " " + BenefitValueStringNoColor();
}
