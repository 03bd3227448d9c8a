// GoldEventCenterData: the gold event in the calendar and the event centre.
#include "data/config/scored_event.h"
#include "framework/core/data_utils.h"
#include "game/base/activity_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/activity/gold_event/gold_event_module.h"
#include "game/features/activity/gold_event/parameters.h"
#include "game/ui/hud_red_point_id.h"
#include "util/localization/i18n.h"

// Chooses the texts, the status and the window for one entry by where the server time stands:
// announced, running or over. The stages come from the entry's own data, decoded in the
// constructor, and not from GoldEventModule. That data may be null, and between stages the index
// is -1; the methods that name a stage then give an empty text. The large picture's status and the
// choice of window need the activity's times alone.
class GoldEventCenterData : public ActivityBaseCenterData {
 public:
  explicit GoldEventCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(
            data, ActivityLook::Of(ConfigRefer::ActivityScoreGroupConfig().Find(data->i_activity_group))),
        _run(DataUtils::ToObject<std::shared_ptr<GoldEventData>>(data->data)) {}

  void OpenEvent() override {
    // Must be tested first: an announced event also lies before its end_time, so the next branch
    // would open the window of a running one. After the end nothing opens.
    if (InForeshow(ServerTime::Now())) {
      Open<GoldEventUnstartedUIMediator>({.activityData = activityData});
    } else if (ServerTime::Now() < activityData->end_time) {
      Open<GoldEventUIMediator>({.activityData = activityData});
    }
  }

  std::string RedPointId() const override {
    return InForeshow(ServerTime::Now()) ? "" : HudRedPointId::ID_GOLD_EVENT_STAGE;
  }
  /// The list counts down to the end of the stage, the large picture to that of the event.
  std::string Description() const override {
    return InForeshow(ServerTime::Now()) ? Utils::I18N("event_coming_soon_description")
           : _run                        ? _run->GetStageName(_run->CurStageIndex())
                                         : "";
  }
  ActivityStatus Status() const override {
    if (InForeshow(ServerTime::Now())) return {.unstarted = GetForeshowString()};
    // Null without run data and between stages, which leaves the started text empty.
    const auto* stage = _run ? _run->GetStageData(_run->CurStageIndex()) : nullptr;
    return {.started = stage ? Utils::I18N("event_gold_stage_ends_in", "0",
                                           Utils::FormatSimpleTime(stage->LeftTime()))
                             : ""};
  }
  ActivityStatus SlideStatus() const override {
    return InForeshow(ServerTime::Now())
               ? ActivityStatus{.unstarted = GetForeshowString()}
               : ActivityStatus{.started = FinishesIn(activityData->end_time - ServerTime::Now())};
  }

  std::string GetStateString(int64_t time, int32_t dayIndex, State& state) const override {
    // Set first, so that the early return below hands back None and not the caller's old value.
    state = State::_None;
    // The announcement stands on day 0 alone; other days go on to the test of the running time.
    if (dayIndex == 0 && InForeshow(time)) {
      state = State::Forecast;
      return GetForeshowString();
    }
    if (!_run || !InActivity(time)) {
      return "";
    }
    state = State::OpenSinge;
    const int32_t index = _run->GetStateIndexByUtc(time);
    const auto* stage = _run->GetStageData(index);
    const std::string name = _run->GetStageName(index);
    // Day 0 gets a second line with the time left: a stage ending at 5000, asked for at 4400,
    // passes 600 to FinishesIn. Other days show the bare name.
    return dayIndex == 0 && stage ? name + "\n" + FinishesIn(stage->end_time - time) : name;
  }

 private:
  std::shared_ptr<GoldEventData> _run;  // this entry's own: another one may be announced already
};

namespace {

const ActivityKind<GoldEventCenterData> goldEvent(ActivityConstant::ACTIVITY_GOLD_EVENT);

}  // namespace
