// Tells how long it is until the gold event starts or ends.
#include "game/base/activity_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/city/overlays/head_icon_parameters.h"

// Shows a countdown note for the gold event in the city scene. Opening the window and each tick
// both run UpdateUI, which compares server time with the activity's start and end and rewrites the
// text. Once the end is reached the window closes itself.
class ActivityTipsUIMediator : public Window<ActivityTipsParameter, CityHeadUIMediator> {
 public:
  using Self = ActivityTipsUIMediator;
  void Tick(float) override { UpdateUI(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override { UpdateUI(); }
  void UpdateUI();

  Ref<engine::Text> _description;
};
REGISTER_WINDOW(ActivityTipsUIMediator);

void ActivityTipsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain().Scene("CityScene").Sample([] {
    ActivityTipsParameter parameter;
    parameter.activityData = std::make_shared<ActivityData>();
    parameter.activityData->event_name = ActivityConstant::ACTIVITY_GOLD_EVENT;
    parameter.activityData->end_time = ServerTime::Now() + 3600;
    return parameter;
  });
  Pane building = window.Stack().Size(680, 320);
  Pane note = building.Stack().On("sp_panel_dark").Size(300, 44).At(Edge::TopRight, {0, 0});
  note.Light().Centered().Text(BIND(_description, "p_text_discription"));  // beside the bubble
}

void ActivityTipsUIMediator::UpdateUI() {
  const auto& activity = Given().activityData;
  // Without an activity, or with a different event, the text is left as it is and the window stays
  // open.
  if (!activity || activity->event_name != ActivityConstant::ACTIVITY_GOLD_EVENT) {
    return;
  }
  // Read once, so the comparisons and the remaining time agree. With start 1000 and end 4600, 990
  // shows 10 seconds to the start, 1000 shows 3600 to the end, and 4600 closes the window.
  const int64_t now = ServerTime::Now();
  if (now < activity->start_time) {
    _description->SetText(
        Utils::I18NEX("event_scroll_gold_begin", Utils::FormatSimpleTime(activity->start_time - now)));
  } else if (now < activity->end_time) {
    _description->SetText(
        Utils::I18NEX("event_scroll_gold_finish", Utils::FormatSimpleTime(activity->end_time - now)));
  } else {
    CloseSelf();
  }
}
