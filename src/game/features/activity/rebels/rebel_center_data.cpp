// RebelEventCenterData: the rebels' invasion in the calendar and the event centre.
#include "data/config/fallen_knight.h"
#include "game/base/activity_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/activity/rebels/parameters.h"
#include "game/features/activity/rebels/rebel_module.h"
#include "util/localization/i18n.h"

// Presents the rebels' invasion as an entry of the calendar and the event centre. RebelModule
// supplies the phase and the countdown texts, so the entry follows whatever the module has learnt
// from lists and pushes. The activity's own start time serves only to mark the first day among the
// calendar's other days.
class RebelEventCenterData : public ActivityBaseCenterData {
 public:
  explicit RebelEventCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(
            data,
            ActivityLook::Of(ConfigRefer::EventFallenKnightGroupConfig().Find(data->i_activity_group))) {}

  void OpenEvent() override { Open<RebelUIMediator>({.activityData = activityData}); }
  // LOCK and CLOSE count as not open too, which agrees with the Forecast that GetStateString gives
  // them.
  bool InForeshow(int64_t timestamp) const override { return !IsOpen(timestamp); }

  std::string Description() const override { return Utils::I18N("event_fallen_knight_one_liner"); }
  ActivityStatus Status() const override {
    return {.unstarted = ModuleRefer::RebelModule().GetActivityStateTimeString()};
  }

  std::string GetStateString(int64_t time, int32_t dayIndex, State& state) const override {
    if (dayIndex == 0) {
      state = IsOpen(time) ? State::OpenSinge : State::Forecast;
      const RebelModule& rebels = ModuleRefer::RebelModule();
      // State and countdown are both computed for the given time. The overload without arguments,
      // used by Status, takes the module's kept state and the clock.
      return rebels.GetActivityStateTimeString(rebels.GetActivityState(time), time);
    }
    if (!InActivity(time)) {
      state = State::_None;
      return "";
    }
    // The day of the start gets the opening mark and a text, the event's other days just the
    // image.
    const bool isStart = IsCurDayTime(time, activityData->start_time);
    state = isStart ? State::OpenSinge : State::OpenImage;
    return isStart ? BegingString() : "";
  }

 private:
  /// Whether the alliance can start the invasion or is fighting it.
  static bool IsOpen(int64_t time) {
    const auto state = ModuleRefer::RebelModule().GetActivityState(time);
    return state == RebelModule::RebelState::OPEN || state == RebelModule::RebelState::DOING;
  }
};

namespace {

const ActivityKind<RebelEventCenterData> rebelEvent(ActivityConstant::ACTIVITY_REBEL_EVENT);

}  // namespace
