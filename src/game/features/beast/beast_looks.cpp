// Counts that turn red.
#include "game/features/beast/beast_looks.h"

#include "game/base/common_constant.h"

namespace BeastLooks {

// Joins owned and needed with a slash, and reddens the first number only below the need: 5/5 stays
// plain.
std::string OwnedOfNeeded(int64_t owned, int64_t needed) {
  const std::string count = AmountFormat::Whole(owned);
  return (owned < needed ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, count) : count) + "/" +
         AmountFormat::Whole(needed);
}

}  // namespace BeastLooks
