// The value of a benefit as text.
#pragma once

#include <cstdint>
#include <string>

struct Benefit;

namespace BenefitExtension {

/// "+5%": with its sign and, where asked for, green when it is good for the player and red when it isn't.
std::string GetBenefitDescription(int32_t benefitId, double value, bool needColor, bool needShowAdd);
std::string GetValueStr(const Benefit& benefit);
std::string GetValueStrAddtion(const Benefit& benefit);
std::string GetValueStrColor(const Benefit& benefit);
/// Of the negated value.
std::string GetValueOpposite(const Benefit& benefit);

}  // namespace BenefitExtension

namespace BenefitUtils {

/// As above: whether less is good is the benefit's own matter, not the caller's.
inline std::string GetBenefitDescription(int32_t benefitId, double value,
                                         [[maybe_unused]] bool negativeIsGood, bool needColor,
                                         bool needShowAdd) {
  return BenefitExtension::GetBenefitDescription(benefitId, value, needColor, needShowAdd);
}

}  // namespace BenefitUtils
