/*
 * Shows an entry with a countdown and a red point on the main screen while the wounded
 * compensation is open. On showing, it subscribes to the open, close and hint events and to a tick
 * each second, then reads the current state once. Both that reading and the events go through
 * SetOpen, which also brings the time and the point up to date. The button keeps no state of its
 * own: each refresh asks the modules again.
 */
#include "game/features/activity/compensation/compensation_button.h"

#include "data/config/game_configs.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/compensation/wounded_compensation_module.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/features/hud/entries/hud_activities_module.h"

REGISTER_PART(HudActivitiesWoundedCompensationBtn);

void HudActivitiesWoundedCompensationBtn::Describe(WindowDescription<Self>& part) {
  Pane button =
      EntryLook::Button(part, BIND(_compensationBtn, "p_btn_wounded_compensation"), &Self::OnButtonClick);
  EntryLook::Picture(button.Image("sp_icon_compensation"));
  EntryLook::Caption(button, BIND(_compensationTime, "p_value_wounded_compensation_time"));
  button.Image(BIND(_compensationNotify, "p_notification_daily_package"), "sp_red_point")
      .Size(19, 19)
      .At(Edge::TopRight, {10, 0})
      .Hidden();
}

void HudActivitiesWoundedCompensationBtn::OnShow() {
  Listen().Event(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_OPEN, [this] { SetOpen(true); });
  Listen().Event(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_CLOSE, [this] { SetOpen(false); });
  Listen().Event(EventConstant::WOUNDED_COMPENSATION_HINT, &Self::ShowHint);
  Listen().EverySecond(&Self::ShowTimeLeft);
  // Events raised while the button was hidden were not heard, since OnHide ends the listeners; so
  // the state is read here.
  SetOpen(ModuleRefer::HudActivitiesModule().IsWoundedCompensationOpen());
}

// The time and the point are refreshed on opening, so that the button doesn't appear with old
// values until the next tick.
void HudActivitiesWoundedCompensationBtn::SetOpen(bool isOpen) {
  SetVisible(_compensationBtn, isOpen);
  if (isOpen) {
    ShowTimeLeft();
    ShowHint();
  }
}

/// Until the player begins, he has all of its time.
void HudActivitiesWoundedCompensationBtn::ShowTimeLeft() {
  const WoundedCompensationModule& compensation = ModuleRefer::WoundedCompensationModule();
  _compensationTime->SetText(
      Utils::FormatSimpleTime(compensation.IsWoundedCompensationCanStart()
                                  ? ConfigRefer::GameConfigsConfig().GetIntValue("wounded_task_time", 0)
                                  : compensation.GetWoundedLeftTime()));
}

// The point calls the player both to begin and to collect a reward.
void HudActivitiesWoundedCompensationBtn::ShowHint() {
  const WoundedCompensationModule& compensation = ModuleRefer::WoundedCompensationModule();
  SetVisible(_compensationNotify,
             compensation.IsWoundedCompensationCanStart() || compensation.HasActivityCanClaim());
}

void HudActivitiesWoundedCompensationBtn::OnButtonClick() {
  ModuleRefer::WoundedCompensationModule().OpenWoundedCompensationUI();
}
