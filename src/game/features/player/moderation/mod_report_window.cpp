// ModReportUIMediator: complains of a moderator.
#include "engine/ui/typed_letters.h"
#include "game/base/module_refer.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/moderation/parameters.h"
#include "game/features/player/player_samples.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/input_room.h"

// Takes a written complaint about the player given by uid and sends it through ModModule. The
// confirm button follows the text field: it is enabled while there is text, checked on opening and
// at every change. Once the report has gone through, OnReported shows a toast and closes the
// window, while cancelling closes it without sending.
class ModReportUIMediator : public Window<ModTargetParameter> {
 public:
  using Self = ModReportUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr const char* ID_TOAST = "toast_mod_report_success";

  void OnOpen() override;
  void ShowConfirm() { BrimGUIUtils::ButtonEnable(*_btnConfirm, !_inputField->GetText().empty()); }
  void OnConfirmClicked();
  void OnReported();

  Ref<engine::InputField> _inputField;
  Ref<engine::Button> _btnCancel;
  Ref<engine::Button> _btnConfirm;
};

REGISTER_WINDOW(ModReportUIMediator);

void ModReportUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_report_mod").Sample([] { return ModTargetParameter{PlayerSamples::Neighbour}; });
  window.Paragraph("mod_report_description");
  window.Input(BIND(_inputField), "mod_report_placeholder", &Self::ShowConfirm).Lines(4);
  window.Foot().Button(BIND(_btnCancel), "id_uppercase_cancel", &Self::CloseSelf);
  window.Foot().Button(BIND(_btnConfirm), "id_uppercase_confirm", &Self::OnConfirmClicked);
}

void ModReportUIMediator::OnOpen() {
  InputRoom::LimitCharacters(*_inputField, InputRoom::LongestText);
  // Sets the button's first state by hand, as the field reports only later changes.
  ShowConfirm();
  engine::OfferTyping(*_inputField);
}

void ModReportUIMediator::OnConfirmClicked() {
  // The text is read at the moment of the tap, and Report locks the screen rather than this
  // button.
  ModuleRefer::ModModule().Report(Given().uid, _inputField->GetText()).Then(this, &Self::OnReported);
}

void ModReportUIMediator::OnReported() {
  Toast(ID_TOAST);
  CloseSelf();
}
