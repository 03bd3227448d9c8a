// MarchReinforceConfirmMediator: lies over the troop selection, and tells it how much room an ally's embassy
// has.
#include "game/base/event_constant.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

// YES depends on the server: OnOpen asks for the ally's figures, and only OnCapacity can enable
// the button. Until then, or if no answer comes, the player can just leave.
class MarchReinforceConfirmMediator : public Window<MarchReinforceConfirmParameter> {
 public:
  using Self = MarchReinforceConfirmMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MarchReinforceConfirmParameter& given) override;
  /// Whoever leaves without a YES wants no troops to go: that closes the troop selection, too.
  void OnClose() override;
  void OnCapacity(int64_t troopsCount, int64_t capacity);
  void OnConfirm();

  // Set in OnConfirm alone, so that OnClose can tell a YES from each other way out.
  bool _isConfirmed = false;
  Ref<engine::SceneObject> _objSliderRoot;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _textCapacityValue;
  Ref<engine::Text> _noEmbassyWarning;
  Ref<engine::Button> _buttonConfirm;
};

REGISTER_WINDOW(MarchReinforceConfirmMediator);

void MarchReinforceConfirmMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_reinforce").Sample([] {
    return MarchReinforceConfirmParameter{ModuleRefer::PlayerModule().Uid()};
  });
  Pane about = window.Row();
  about.Stage().Size(170, 170).Image("buildings/sp_building_embassy");
  about.Paragraph("embassy_reinforcement_tip");
  Pane card = window.Card().Size(0, 102);  // also while the server is asked: NO and YES stay where they are
  Pane room = card.Column(BIND(_objSliderRoot, "p_reinforcement_capacity"));
  room.Text("id_reinforcement_capacity");
  room.Bar(BIND(_slider, "p_progress_bar_capacity"))
      .Caption(BIND(_textCapacityValue, "p_progress_bar_capacity_value"));
  card.Paragraph(BIND(_noEmbassyWarning, "p_text_insufficient_tips"))
      .Centered()
      .Tinted({0.7F, 0.1F, 0.05F, 1});
  window.Foot().Button("id_uppercase_no", &Self::CloseSelf).Name("p_btn_cancel");
  window.Foot().Button(BIND(_buttonConfirm, "p_btn_confirm"), "id_uppercase_yes", &Self::OnConfirm);
}

void MarchReinforceConfirmMediator::OnOpen(const MarchReinforceConfirmParameter& given) {
  SetVisible(_objSliderRoot, false);
  SetVisible(_noEmbassyWarning, false);
  BrimGUIUtils::ButtonEnable(*_buttonConfirm, false);
  ModuleRefer::MarchModule().RequestReinforceList(given.oppUid, this,
                                                  Weakly<int64_t, int64_t>(this, &Self::OnCapacity));
}

// An example: 300 troops in an embassy for 1000 leave 700, which goes out with the event, and the
// bar then stands at 0.3.
void MarchReinforceConfirmMediator::OnCapacity(int64_t troopsCount, int64_t capacity) {
  const int64_t left = capacity - troopsCount;
  // The event goes out before the room is judged, so listeners hear of zero and negative room as
  // well. It holds 32 bits: anything above 2147483647 is cut to that, as a plain cast would garble
  // it.
  RaiseEvent(ReinforceTroopCapacityEvent(
      static_cast<int32_t>(std::min<int64_t>(left, std::numeric_limits<int32_t>::max()))));
  // The check on capacity also keeps the division below from meeting a zero.
  const bool hasRoom = capacity > 0 && left >= 1;
  SetVisible(_objSliderRoot, hasRoom);
  SetVisible(_noEmbassyWarning, !hasRoom);
  BrimGUIUtils::ButtonEnable(*_buttonConfirm, hasRoom);
  if (hasRoom) {
    _textCapacityValue->SetText(AmountFormat::Whole(troopsCount) + "/" + AmountFormat::Whole(capacity));
    _slider->SetValue(static_cast<float>(troopsCount) / static_cast<float>(capacity));
  } else {
    // A capacity of zero stands for no embassy at all; 500 troops of 500 mean one that is full.
    _noEmbassyWarning->SetText(
        Utils::I18N(capacity <= 0 ? "embassy_target_no_embassy" : "embassy_reinforcement_capacity_full"));
  }
}

void MarchReinforceConfirmMediator::OnConfirm() {
  // Has to come before CloseSelf, as OnClose reads it and would otherwise take the YES for a NO.
  _isConfirmed = true;
  CloseSelf();
}

void MarchReinforceConfirmMediator::OnClose() {
  if (!_isConfirmed) {
    RaiseEvent(EventConstant::MARCH_REINFORCE_CONFIRM_CLOSE);
  }
}
