// Two looks on one button.
#include "game/ui/widgets/switch_component.h"

#include "engine/ui/quick_taps.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"

// An on/off button with two stacked looks, of which ShowState activates one. Feeding data replaces
// the handler and the state silently, while a click goes through TurnOn, which also reports the
// change.
REGISTER_PART(SwitchComponent);

void SwitchComponent::Describe(WindowDescription<Self>& part) {
  part.Size(130, 56);
  Pane looks = part.Stack(BIND(_button, "p_btn_switch")).OnClick(&Self::OnSwitchClick).Light().Centered();
  Pane off = looks.Stack(BIND(_off, "p_switch_off"));
  off.Cover({}, "sp_btn_gray");
  off.Text(BIND(_offText, "p_text_off"), "id_off");
  Pane on = looks.Stack(BIND(_on, "p_switch_on"));
  on.Cover({}, "sp_btn_green");
  on.Text(BIND(_onText, "p_text_on"), "id_on");
}

void SwitchComponent::OnFeedData(const DataObject& data) {
  // Data of another type leaves state and handler as they were.
  if (const auto* state = data.As<SwitchComponentData>()) {
    OnSwitch = state->OnSwitch;
    isOn = state->isOn;
    ShowState();
  }
}

void SwitchComponent::TurnOn(bool flag) {
  if (flag == isOn) {
    return;
  }
  // State and looks change before the call, so a handler that asks IsOn gets the new value. If it
  // takes the change back with TurnOn, it is called once more, with the old value.
  isOn = flag;
  ShowState();
  if (OnSwitch) {
    OnSwitch(isOn);
  }
}

/// With a mouse, whoever clicks it again at once means it, though it says something else by now.
void SwitchComponent::OnSwitchClick() {
  if (engine::QuickTaps::IsByMouse()) {
    engine::QuickTaps::Forget();
  }
  TurnOn(!isOn);
}

void SwitchComponent::ShowState() {
  _off->SetActive(!isOn);
  _on->SetActive(isOn);
}

Ref<engine::RectTransform> SwitchComponent::GetLockableUI() const {
  // The button holds both looks, so this area is the same whether the switch is on or off.
  return _button->Get<engine::RectTransform>();
}
