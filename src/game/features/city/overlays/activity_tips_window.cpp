// Tells how long it is until the gold event starts or ends.
#include "game/features/city/overlays/activity_tips_window.h"

#include "engine/ui/widgets.h"
#include "framework/core/server_time.h"
#include "framework/ui/window_description.h"
#include "game/base/activity_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

REGISTER_WINDOW(ActivityTipsUIMediator);

void ActivityTipsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain();
  window.Bind(FIELD(_description), "p_text_discription");
}

void ActivityTipsUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  CityHeadUIMediator::OnOpen(parameter);
  const auto tips = std::dynamic_pointer_cast<Parameter>(parameter);
  _activity = tips ? tips->activityData : nullptr;
  UpdateUI();
}

void ActivityTipsUIMediator::UpdateUI() {
  if (!_activity || _activity->event_name != ActivityConstant::ACTIVITY_GOLD_EVENT) {
    return;
  }
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  if (now < _activity->start_time) {
    _description->SetText(
        Utils::I18NEX("event_scroll_gold_begin", Utils::FormatSimpleTime(_activity->start_time - now)));
  } else if (now < _activity->end_time) {
    _description->SetText(
        Utils::I18NEX("event_scroll_gold_finish", Utils::FormatSimpleTime(_activity->end_time - now)));
  } else {
    CloseSelf();
  }
}
