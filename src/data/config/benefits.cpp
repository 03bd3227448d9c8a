// The value of a buff as text.
#include "data/config/benefits.h"

#include "game/features/economy/benefits/benefit_text.h"

std::string BuffConfigCell::ValueDisplay() const {
  return BenefitExtension::GetBenefitDescription(Benefit, Value, true, true);
}
