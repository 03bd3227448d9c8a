// CreateAllianceUIMediator: the player names an alliance and founds it.
#include "engine/ui/typed_letters.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/joining/founding_button.h"
#include "game/features/alliance/parts/alliance_name_input.h"
#include "game/ui/widgets/input_room.h"

// Takes a name and a motto, checks the price and sends the request that founds the alliance. The
// name field reports its state to OnInputStateChanged, which switches the founding button on or
// off; the motto plays no part in that. A click passes AffordDiamonds before it reaches the
// alliance module, and the response swaps this window for AllianceUIMediator.
class CreateAllianceUIMediator : public Window<> {
 public:
  using Self = CreateAllianceUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnInputStateChanged(ValidatedInputField::MixState state);
  void OnButtonCreateClicked();
  void OnCreateAllianceResponse();

  Ref<AllianceNameInput> _name;
  Ref<engine::Text> _textCount;
  Ref<engine::InputField> _motto;
  Ref<FoundingButton> _found;
};

REGISTER_WINDOW(CreateAllianceUIMediator);

void CreateAllianceUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_create_alliance").Size(720, 0);
  Pane label = window.Row();
  label.Heading("id_alliance_name");
  label.Text(BIND(_textCount, "p_text_alliance_name_requirement_1")).AlignRight();
  window.Part(BIND(_name));
  window.Heading("id_alliance_motto");
  window.Input(BIND(_motto, "p_alliance_motto_input_field"), "placeholder_alliance_motto").Lines(3);
  window.Part(BIND(_found));
}

void CreateAllianceUIMediator::OnOpen() {
  ValidatedInputField& field = _name->Field();
  field.SetPlaceholder(Utils::I18N("placeholder_alliance_name"));
  AllianceTexts::LimitMotto(*_motto);
  InputRoom::CountIn(*_textCount, field.Input());
  Listen().On(field.OnInputStateChanged, &Self::OnInputStateChanged);
  Listen().On(_found->onClicked, &Self::OnButtonCreateClicked);
  _found->ShowPrice();
  // The button starts disabled, since NONE isn't CORRECT, and stays so until the field reports a
  // name that passes its checks.
  OnInputStateChanged(ValidatedInputField::MixState::NONE);
  engine::OfferTyping(field.Input());
}

void CreateAllianceUIMediator::OnInputStateChanged(ValidatedInputField::MixState state) {
  BrimGUIUtils::ButtonEnable(_found->Button(), state == ValidatedInputField::MixState::CORRECT);
}

void CreateAllianceUIMediator::OnButtonCreateClicked() {
  // If this returns false, nothing is sent and the window stays open with the typed texts.
  if (AffordDiamonds(_found->Cost())) {
    ModuleRefer::AllianceModule()
        .SendCreateAllianceRequest(_name->Name(), _motto->GetText(), &_found->Button())
        .Then(this, &Self::OnCreateAllianceResponse);
  }
}

void CreateAllianceUIMediator::OnCreateAllianceResponse() {
  CloseSelf();
  Open<AllianceUIMediator>();
}
