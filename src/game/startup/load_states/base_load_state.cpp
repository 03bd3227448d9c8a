// What all load states share.
#include "game/startup/load_states/base_load_state.h"

#include <algorithm>

#include "base/format.h"
#include "base/json.h"
#include "framework/core/time_utils.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_utils.h"

// Gives load states their timing, their analytics event and the check of the states they depend
// on. Enter notes the start on two clocks; Progress uses one and the event sent by Exit the other.
// A state that overrides Enter or Exit must therefore call these too.
void BaseLoadState::Enter() {
  _enterTime = TimeUtils::RealtimeSinceStartup();
  _stateStarTimeTs = PLUtils::getServerTimeStampNow();
}

void BaseLoadState::Exit() {
  PLBI::GetInstance().traceEvent(
      "loading", {},
      Json::Object({{"step", StateNumber()},
                    {"step_name", Description()},
                    {"elapse_time", PLUtils::getServerTimeStampNow() - _stateStarTimeTs},
                    {"statistic_type", "funnel"}}));
}

float BaseLoadState::Progress() const {
  // With the estimate of 2, an elapsed 1 gives 0.5, and 3 is capped at 1.
  return std::min(static_cast<float>(TimeUtils::RealtimeSinceStartup() - _enterTime) / _estimateTime, 1.0f);
}

bool BaseLoadState::AllDepenceAlreadyFinished() const {
  // Without dependences this is true at once.
  return std::all_of(_dependences.begin(), _dependences.end(),
                     [](const auto& state) { return state->Finished(); });
}

std::string LoadingConstants::WithSizes(const std::string& text, int current, int total, float size) {
  // For 3 of 10 at a size of 0.1 the text ends in "0.3M/1.0M".
  return total < 1 ? text : Format("{0} {1:F1}M/{2:F1}M", text, current * size, total * size);
}
