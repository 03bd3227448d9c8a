// What all timed events have in common in the calendar and in the event centre.
#include "game/features/activity/center/center_data.h"

#include <map>

#include "data/config/activity.h"
#include "framework/core/server_time.h"
#include "game/base/red_point_events.h"
#include "util/localization/day_marks.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

namespace {

std::map<std::string, ActivityKinds::Make, std::less<>>& Kinds() {
  // Created on first use, so kinds can be added during static initialisation whatever the order of
  // the source files. The transparent comparison lets find take a string_view directly.
  static std::map<std::string, ActivityKinds::Make, std::less<>> kinds;
  return kinds;
}

}  // namespace

void ActivityKinds::Add(std::string_view eventName, Make make) {
  // emplace doesn't overwrite, so the first kind added for a name stays.
  Kinds().emplace(eventName, make);
}

ActivityLook LookOfActivity(const ActivityData& data) {
  return ActivityLook::Of(ConfigRefer::ActivityCenterConfig().Find(data.event_name));
}

ActivityBaseCenterData::ActivityBaseCenterData(std::shared_ptr<ActivityData> data, ActivityLook look)
    : activityData(std::move(data)), _look(std::move(look)) {}

std::shared_ptr<ActivityBaseCenterData> ActivityBaseCenterData::Create(
    const std::shared_ptr<ActivityData>& data) {
  const auto kind = Kinds().find(data->event_name);
  return kind == Kinds().end() ? nullptr : kind->second(data);
}

std::string ActivityBaseCenterData::PointID() const {
  // The start time makes each run of an event a point of its own: a later run isn't hidden by a
  // press on the earlier one.
  return activityData->event_name + "-" + std::to_string(activityData->start_time);
}

int32_t ActivityBaseCenterData::GetPointNum() const {
  // InForeshow is needed as well, because InActivity is true for an event without an end even
  // before it starts.
  return !Utils::GetCacheSameDay(PointID()) && !InForeshow(ServerTime::Now()) && InActivity(ServerTime::Now())
             ? 1
             : 0;
}

void ActivityBaseCenterData::OnCellButtonPressOn() {
  // The mark has to be set before the event is raised: GetPointNum reads it, and would otherwise
  // still report 1 for a running event.
  Utils::SetCacheToday(PointID());
  RaiseEvent(PriorityPointEvent(PointID(), GetPointNum(), 0));
  OpenEvent();
}

bool ActivityBaseCenterData::InActivity(int64_t timestamp) const {
  // A missing start or end makes the event count as running at any time. With both set, the bounds
  // are inclusive.
  return activityData->start_time <= 0 || activityData->end_time <= 0 ||
         (activityData->start_time <= timestamp && timestamp <= activityData->end_time);
}

bool ActivityBaseCenterData::InForeshow(int64_t timestamp) const {
  return timestamp < activityData->start_time;
}

std::string ActivityBaseCenterData::StartsIn(int64_t seconds) {
  return Utils::I18N("id_starts_in_num", "0", Utils::FormatSimpleTime(seconds));
}

std::string ActivityBaseCenterData::FinishesIn(int64_t seconds) {
  return Utils::I18N("id_finishes_in_num", "0", Utils::FormatSimpleTime(seconds));
}

std::string ActivityBaseCenterData::BegingString() {
  return Utils::I18N("event_open_day");
}

bool ActivityBaseCenterData::IsCurDayTime(int64_t time, int64_t moment) {
  // Rounds down to the start of the UTC day. With days of 86400 seconds, a time of 100000 gives
  // 100000 - 13600 = 86400, so moments from 86400 to 172799 are on the same day.
  const int64_t dayStart = time - time % Utils::ONE_DAY_IN_SECONDS;
  return dayStart <= moment && moment < dayStart + Utils::ONE_DAY_IN_SECONDS;
}
