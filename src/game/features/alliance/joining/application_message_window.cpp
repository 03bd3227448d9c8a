// ApplicationMessageUIMediator: a few words to go with an application that has just been sent.
#include "engine/ui/typed_letters.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/ui/widgets/input_room.h"

// Lets the player add a message to an application. The AllianceId in the parameter says which
// alliance it goes to. Sending passes the text to the alliance module and closes the window once
// that request's continuation runs, while declining just closes it.
class ApplicationMessageUIMediator : public Window<AllianceIdParameter> {
 public:
  using Self = ApplicationMessageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnInputChanged() { SetGray(_buttonSend, _input->GetText().empty()); }
  void OnButtonCancelClicked() { CloseSelf(); }
  void OnButtonSendClicked();

  Ref<engine::InputField> _input;
  Ref<engine::Button> _buttonSend;
};

REGISTER_WINDOW(ApplicationMessageUIMediator);

void ApplicationMessageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("alliance_application_message_title").Sample([] {
    return AllianceIdParameter{.AllianceId = 2};
  });
  window.Paragraph("alliance_application_message_description");
  window
      .Input(BIND(_input, "p_text_input_field"), "alliance_application_message_placeholder",
             &Self::OnInputChanged)
      .Lines(3);
  Pane foot = window.Foot();
  foot.Button("id_uppercase_no_thanks", &Self::OnButtonCancelClicked).Name("p_btn_do_not_send");
  foot.Button(BIND(_buttonSend, "p_btn_send"), "id_uppercase_send", &Self::OnButtonSendClicked);
}

void ApplicationMessageUIMediator::OnOpen() {
  constexpr size_t LongestMessage = 200;
  InputRoom::Limit(*_input, LongestMessage);
  // A fresh field has raised no change yet, so the handler is called by hand to gray the button
  // from the start.
  OnInputChanged();
  engine::OfferTyping(*_input);
}

void ApplicationMessageUIMediator::OnButtonSendClicked() {
  // Empty text is refused here as well, so the rule doesn't depend on the gray button alone.
  if (!_input->GetText().empty()) {
    ModuleRefer::AllianceModule()
        .SendApplyCommentRequest(Given().AllianceId, _input->GetText(), _buttonSend)
        .Then(this, &Self::CloseSelf);
  }
}
