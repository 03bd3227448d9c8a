/*
 * Turns the seconds left into a colour or a coloured time text; both functions test the same
 * limit, so they turn red together.
 */
#include "game/features/expedition/countdown.h"

#include "game/base/common_constant.h"
#include "util/localization/quality_color.h"
#include "util/localization/time_texts.h"

namespace {

// The limit itself counts as urgent: 1800 is red, 1801 is green.
constexpr int64_t Urgent = 1800;  // seconds

}  // namespace

engine::Color ExpeditionCountdown::ColorOf(int64_t seconds) {
  return seconds <= Urgent ? engine::Color(1, 0, 0, 1) : engine::Color(0, 1, 0, 1);
}

std::string ExpeditionCountdown::Text(int64_t seconds) {
  return Utils::SetupColor(Utils::FormatSimpleTime(seconds),
                           seconds <= Urgent ? ColorConstant::TEXT_RED : ColorConstant::TEXT_GREEN);
}
