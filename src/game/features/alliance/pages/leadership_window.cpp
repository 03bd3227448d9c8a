// AllianceLeaderShipUIMediator: asks before an officer pays for the place of an absent leader.
#include "game/features/alliance/alliance_kit.h"

class AllianceLeaderShipUIMediator : public Window<AllianceLeaderShipParameter> {
 public:
  using Self = AllianceLeaderShipUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceLeaderShipParameter& given) override;
  void OnCancelButtonCallBack() { Answer(Given().cancel_callback); }
  void OnConfirmButtonCallBack() { Answer(Given().confirm_callback); }
  void Answer(const Delegate<void()>& callback);

  Ref<engine::Text> _textTitle;
  Ref<engine::Text> _textContent;
  Ref<engine::Button> _buttonCancel;
  Ref<engine::Button> _buttonConfirm;
  Ref<PriceTag> _price;
};

REGISTER_WINDOW(AllianceLeaderShipUIMediator);

void AllianceLeaderShipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_textTitle, "p_popup_title_text")).Sample([] {
    return AllianceLeaderShipParameter{.title = Utils::I18N("id_uppercase_replace_leader"),
                                       .content = Utils::I18N("alliance_leader_replace_description"),
                                       .need_diamond = 200};
  });
  Pane row = window.Row();
  row.Image("sp_icon_alliance_leader_transfer").Size(112, 112);
  row.Paragraph(BIND(_textContent, "p_text_discription"));
  Pane foot = window.Foot();
  foot.Button(BIND(_buttonCancel, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelButtonCallBack);
  foot.Button(BIND(_buttonConfirm, "p_btn_confirm"), "id_uppercase_ok", &Self::OnConfirmButtonCallBack)
      .Price(BIND(_price));
}

void AllianceLeaderShipUIMediator::OnOpen(const AllianceLeaderShipParameter& given) {
  _textTitle->SetText(given.title);
  _textContent->SetText(given.content);
  _price->ShowDiamonds(given.need_diamond);
  BrimGUIUtils::ButtonEnable(*_buttonConfirm, !_price->IsLacking());
}

void AllianceLeaderShipUIMediator::Answer(const Delegate<void()>& callback) {
  callback();
  CloseSelf();
}
