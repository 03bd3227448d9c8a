// What the window of idle queues is opened with.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"

/// Kinds of queues, and what is told apart within one.
namespace IdleQueueConstant {

inline constexpr const char* BUILD = "build";
inline constexpr const char* TRAIN = "train";
inline constexpr const char* TECH = "tech";
inline constexpr const char* MARCH = "march";
inline constexpr const char* INTELLIGENCE = "intelligence";
inline constexpr const char* ALLIANCE = "alliance";
inline constexpr const char* LIMITED_TIME_CHEST = "limit_time_chest";
inline constexpr const char* TIMER_QUEST = "timer_quest";
inline constexpr const char* DUNGEON_BEAST = "dungeon_beast";
inline constexpr const char* KINGDOM_WAR = "kingdom_war";

inline constexpr const char* SUB_BARRACK = "barrack";
inline constexpr const char* SUB_STABLE = "stable";
inline constexpr const char* SUB_RANGE = "range";
inline constexpr const char* SUB_BUILD_FREE = "build_free";
inline constexpr const char* SUB_BUILD_PAID = "build_paid";

}  // namespace IdleQueueConstant

/// A queue that the player is reminded of; none when `queueType` is empty.
struct IdleQueueHint {
  std::string queueType;
  std::string subType;
  bool isIdleNotice = false;  // somebody has nothing to do; such a reminder comes back after a while
};
DECLARE_WINDOW(IdleQueueUIMediator, std::optional<IdleQueueHint>);
