/*
 * Searches the activity module's current list, in its priority order, for the first event of a
 * name that passes a time test. Both functions share one search and differ only in the test, and
 * the caller gets the list's own entry, not a copy.
 */
#include "game/features/activity/center/activity_samples.h"

#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/activity_module.h"

namespace {

template <class Test>
std::shared_ptr<ActivityData> FirstOf(std::string_view name, Test test) {
  const int64_t now = ServerTime::Now();
  for (const auto& activity : ModuleRefer::ActivityModule().ActivityList()) {
    if (activity->event_name == name && test(*activity, now)) return activity;
  }
  return nullptr;
}

}  // namespace

std::shared_ptr<ActivityData> ActivitySamples::Running(std::string_view name) {
  return FirstOf(name, [](const ActivityData& activity, int64_t now) {
    // The end is exclusive, and an event whose end_time is 0 doesn't count as running here.
    return activity.start_time <= now && now < activity.end_time;
  });
}

std::shared_ptr<ActivityData> ActivitySamples::Announced(std::string_view name) {
  return FirstOf(name, [](const ActivityData& activity, int64_t now) { return now < activity.start_time; });
}
