// AllianceLeaderShipUIMediator: asks before an officer pays for the place of an absent leader.
#include "game/base/economy_events.h"
#include "game/features/alliance/alliance_kit.h"

// Asks for confirmation of a purchase in diamonds, with title, text and price all given by the
// opener. The window does not pay or send anything itself: confirming runs the opener's callback,
// whose answer decides whether the window closes. The confirm button follows the price tag, on
// opening and again whenever goods change.
class AllianceLeaderShipUIMediator : public Window<AllianceLeaderShipParameter, MembersOnly> {
 public:
  using Self = AllianceLeaderShipUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceLeaderShipParameter& given) override;
  // Relies on the tag knowing its price, so ShowDiamonds has to come first.
  void CheckPrice() { BrimGUIUtils::ButtonEnable(*confrim_button, !confirm_value->IsLacking()); }
  void OnCancelButtonCallBack();
  void OnConfirmButtonCallBack();

  Ref<engine::Text> ui_title;
  Ref<engine::Text> ui_content;
  Ref<engine::Button> cancel_button;
  Ref<engine::Button> confrim_button;
  Ref<PriceTag> confirm_value;
};

REGISTER_WINDOW(AllianceLeaderShipUIMediator);

void AllianceLeaderShipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(ui_title, "p_popup_title_text")).Sample([] {
    return AllianceLeaderShipParameter{.title = Utils::I18N("id_uppercase_replace_leader"),
                                       .content = Utils::I18N("alliance_leader_replace_description"),
                                       .need_diamond = 200};
  });
  Pane row = window.Row();
  row.Image("sp_icon_alliance_leader_transfer").Size(112, 112);
  row.Paragraph(BIND(ui_content, "p_text_discription"));
  Pane foot = window.Foot();
  foot.Button(BIND(cancel_button, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelButtonCallBack);
  foot.Button(BIND(confrim_button, "p_btn_confirm"), "id_uppercase_ok", &Self::OnConfirmButtonCallBack)
      .Price(BIND(confirm_value, "p_vallue_confirm"));
}

void AllianceLeaderShipUIMediator::OnOpen(const AllianceLeaderShipParameter& given) {
  ui_title->SetText(given.title);
  ui_content->SetText(given.content);
  confirm_value->ShowDiamonds(given.need_diamond);
  // Needed once by hand, as the event below reports later changes and not the present stock.
  CheckPrice();
  Listen().Event<GoodsChangedEvent>(&Self::CheckPrice);
}

void AllianceLeaderShipUIMediator::OnCancelButtonCallBack() {
  Given().cancel_callback();
  CloseSelf();
}

void AllianceLeaderShipUIMediator::OnConfirmButtonCallBack() {
  // False keeps the window open with the same price and text, so the player can try again or
  // cancel. The management page returns true only for a request whose result is Sent.
  if (Given().confirm_callback()) {
    CloseSelf();
  }
}
