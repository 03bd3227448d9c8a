// Parameters to try the windows of timed events with: events of the player's own list.
#pragma once

#include <memory>
#include <string_view>

struct ActivityData;

namespace ActivitySamples {

/// Null without such an event.
std::shared_ptr<ActivityData> Running(std::string_view name);
std::shared_ptr<ActivityData> Announced(std::string_view name);

}  // namespace ActivitySamples
