// Where temporary buffs come from: the values of UserTimerBuffDatabaseCell::buff_trace that players are told
// about.
#pragma once

#include <string>
#include <string_view>

namespace TemporaryBuffConstant {

inline constexpr std::string_view TRACE_TIMER_QUESAT = "timer_quest";
inline constexpr std::string_view KING_SKILL = "king_skill";
inline constexpr std::string_view WOUNDED_REWARD = "wounded_reward";

bool IsSupportedTrace(std::string_view trace);
// In the player's language; empty for any other source.
std::string GetTitleByTrace(std::string_view trace);
std::string GetTipByTrace(std::string_view trace);

}  // namespace TemporaryBuffConstant
