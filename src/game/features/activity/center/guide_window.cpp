// ActivityGuideUIMediator: a greeting that introduces a timed event.
#include "data/config/activity.h"
#include "data/config/fallen_knight.h"
#include "data/config/scored_event.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/center/activity_samples.h"
#include "game/features/activity/center/parameters.h"
#include "game/features/activity/gold_event/parameters.h"

// OnOpen picks the config table by the event's name and looks up the row by the event's group;
// Introduce then fills the picture and the two texts from that row. Nothing is refreshed later, so
// the window shows what it was opened with.
class ActivityGuideUIMediator : public Window<std::optional<ActivityGuideParameter>> {
 public:
  using Self = ActivityGuideUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ActivityGuideParameter& given) override;
  void OnClose() override;
  template <class Row>
  void Introduce(const Row* row);
  void OnButtonClick();

  Ref<engine::Image> _picture;
  Ref<engine::Text> _eventName;
  Ref<engine::Text> _eventDesc;
};

REGISTER_WINDOW(ActivityGuideUIMediator);

void ActivityGuideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_new_event").Size(760, 0).Sample([] {
    return ActivityGuideParameter{ActivitySamples::Running(ActivityConstant::ACTIVITY_GOLD_EVENT)};
  });
  window.Row().Centered().Stage().Size(340, 260).Image(BIND(_picture)).Grow();
  window.Heading(BIND(_eventName, "p_text_event_name")).Centered();
  window.Paragraph(BIND(_eventDesc, "p_text_event_discription")).Centered();
  window.Foot().Button("id_uppercase_view", &Self::OnButtonClick).Name("p_btn_view");
}

// A template, since the three config tables have row types of their own; any row with Image,
// LocName and LocDescription will do. Without a row the picture and texts are left untouched.
template <class Row>
void ActivityGuideUIMediator::Introduce(const Row* row) {
  if (row) {
    ShowSprite(_picture, row->Image);
    _eventName->SetText(row->LocName());
    _eventDesc->SetText(row->LocDescription());
  }
}

// The window's parameter is optional and its event may be null, so both this method and the button
// check for an event first.
void ActivityGuideUIMediator::OnOpen(const ActivityGuideParameter& given) {
  if (!given.activityData) {
    return;
  }
  // std::tie makes references into the event, so neither the name nor the group is copied; the
  // event that `given` holds keeps them valid.
  const auto& [name, group] = std::tie(given.activityData->event_name, given.activityData->i_activity_group);
  if (name == ActivityConstant::ACTIVITY_GOLD_EVENT) {
    Introduce(ConfigRefer::ActivityScoreGroupConfig().Find(group));
  } else if (name == ActivityConstant::ACTIVITY_REBEL_EVENT) {
    Introduce(ConfigRefer::EventFallenKnightGroupConfig().Find(group));
  } else if (name == ActivityConstant::ACTIVITY_MINI_WONDER) {
    Introduce(ConfigRefer::ActivityCenterConfig().Find(group));
  }
}

// Raised on closing and not on the button's click, so the next popup gets its turn even when the
// player never taps the button.
void ActivityGuideUIMediator::OnClose() {
  RaiseEvent(EventConstant::SHOW_NEXT_POPUP);
}

// Only the gold event leads on to a window from here, and that window gets the same event object.
// For other events the click does nothing.
void ActivityGuideUIMediator::OnButtonClick() {
  if (Given().activityData && Given().activityData->event_name == ActivityConstant::ACTIVITY_GOLD_EVENT) {
    Open<GoldEventUIMediator>({.activityData = Given().activityData});
  }
}
