// MiniWonderCenterData: the war for the mini wonders in the calendar and the event centre.
#include "data/config/activity.h"
#include "data/db/row_time.h"
#include "game/base/activity_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/activity/mini_wonder/mini_wonder_module.h"
#include "game/features/activity/mini_wonder/parameters.h"
#include "util/localization/i18n.h"

// Presents the war for the mini wonders as one entry of the calendar and the event centre. The
// number of fights the module last heard of decides its state: above zero the entry is in progress
// and its text gives the count, otherwise it is a forecast with a countdown. The times come from
// the activity's row, the count from the module, so a full status needs both.
class MiniWonderCenterData : public ActivityBaseCenterData {
 public:
  explicit MiniWonderCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(
            data, ActivityLook::Of(ConfigRefer::ActivityCenterConfig().Find(data->i_activity_group))) {}

  void OpenEvent() override { Open<MiniWonderUIMediator>(); }
  // The timestamp is ignored: the answer concerns the fights known at present, whatever moment is
  // asked about.
  bool InActivity(int64_t) const override { return Fights() > 0; }
  bool InForeshow(int64_t timestamp) const override { return timestamp < GetActivityTime(); }

  ActivityStatus Status() const override {
    // Without event data Fights() is also 0, so this test keeps unknown data from being shown as a
    // countdown.
    if (!ModuleRefer::MiniWonderModule().EventData()) return {};
    if (Fights() > 0) return {.started = InProgress()};
    return {.unstarted = StartsIn(RowTime::Until(MiniWonderModule::TargetTime(*activityData)))};
  }

  std::string GetStateString(int64_t time, int32_t dayIndex, State& state) const override {
    state = State::_None;
    if (dayIndex != 0) {
      const bool isDay = IsCurDayTime(time, GetActivityTime());
      state = isDay ? State::OpenSinge : state;
      return isDay ? BegingString() : "";
    }
    state = Fights() > 0 ? State::OpenSinge : State::Forecast;
    // A moment past the target gives a countdown of 0 instead of a negative one.
    return Fights() > 0 ? InProgress() : StartsIn(std::max<int64_t>(0, GetActivityTime() - time));
  }

 private:
  static int32_t Fights() {
    const auto& event = ModuleRefer::MiniWonderModule().EventData();
    return event ? event->fighting_num : 0;
  }
  static std::string InProgress() { return Utils::I18N("event_facility_in_progress", "0", Fights()); }
  /// When the present fights began; without any, when the next ones do.
  int64_t GetActivityTime() const { return Fights() > 0 ? activityData->start_time : activityData->end_time; }
};

namespace {

const ActivityKind<MiniWonderCenterData> miniWonderWar(ActivityConstant::ACTIVITY_MINI_WONDER);

}  // namespace
