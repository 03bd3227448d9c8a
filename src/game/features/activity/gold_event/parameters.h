// What the windows of the gold event are opened with.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/kit/window_parameter.h"

struct ActivityData;

struct GoldEventParameter {
  std::shared_ptr<ActivityData> activityData;
};
DECLARE_WINDOW(GoldEventUIMediator, GoldEventParameter);
/// Before it begins.
DECLARE_WINDOW(GoldEventUnstartedUIMediator, GoldEventParameter);

enum class GoldEventRankType {
  None = 0,
  History = 1,             // of the stages of one event
  Champion = 2,            // of past events
  ResistanceDonation = 3,  // of alliances
  RebelAlliance = 4,
  RebelPlayer = 5,
};

struct GoldEventRankingsParameter {
  GoldEventRankType rankType = GoldEventRankType::None;
  int32_t totalStage = 0;  // for the history
};
DECLARE_WINDOW(GoldEventRankingsUIMediator, GoldEventRankingsParameter);

/// The rewards of a stage, or of the whole event when no stage is given.
struct GoldEventRewardsParameter {
  int32_t i_activity = 0;
  int32_t i_activity_group = 0;
};
DECLARE_WINDOW(GoldEventRewardsUIMediator, GoldEventRewardsParameter);
