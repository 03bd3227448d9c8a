// Two looks on one button.
#include "game/ui/widgets/switch_component.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"

REGISTER_PART(SwitchComponent);

void SwitchComponent::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(130, 56);
  part.Bind(FIELD(_button), "p_btn_switch").Click(&Self::OnSwitchClick).Size(130, 56);
  part.Bind(FIELD(_off), "p_switch_off").In("p_btn_switch").Sprite("sp_btn_gray");
  part.Bind(FIELD(_offText), "p_text_off").In("p_switch_off").Label("id_off");
  part.Bind(FIELD(_on), "p_switch_on").In("p_btn_switch").Sprite("sp_btn_green");
  part.Bind(FIELD(_onText), "p_text_on").In("p_switch_on").Label("id_on");
}

void SwitchComponent::OnFeedData(const DataObject& data) {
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
  isOn = flag;
  ShowState();
  if (OnSwitch) {
    OnSwitch(isOn);
  }
}

void SwitchComponent::ShowState() {
  _off->SetActive(!isOn);
  _on->SetActive(isOn);
}

Ref<engine::RectTransform> SwitchComponent::GetLockableUI() const {
  return _button->Get<engine::RectTransform>();
}
