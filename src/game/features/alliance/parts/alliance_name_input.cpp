// Asks the server whether a name is free while it is typed.
#include "game/features/alliance/parts/alliance_name_input.h"

#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/alliance_texts.h"
#include "game/ui/widgets/input_room.h"

// Fits a ValidatedInputField with the rules for alliance names. OnBound gives the field its
// limits, its text processing and the server check, then listens to its states. A typed name goes
// from the field to CheckName, and the answer returns through the verdict, which sets the field's
// state. CheckName and OnStateChanged both write the line below the field.
REGISTER_PART(AllianceNameInput);

namespace {

constexpr const char* Conditions = "alliance_name_conditions";
constexpr const char* NameIsTaken = "alliance_settings_change_name_conditions";

}  // namespace

void AllianceNameInput::Describe(WindowDescription<Self>& part) {
  Pane lines = part.Column().Spacing(4);
  lines.Part(BIND(_field, "p_comp_text_validated_input_field"));
  lines.Text(BIND(_textHint, "p_text_alliance_name_requirement_2")).Small();
}

void AllianceNameInput::OnBound() {
  // Bound before the lines below reach into it, since Input() dereferences a reference that
  // belongs to the field.
  _field->Bind();
  InputRoom::Limit(_field->Input(), AllianceTexts::LongestName);
  // With a minimum of 1, an empty name fails in the field itself and no request is sent.
  _field->minInputCount = 1;
  _field->maxInputCount = AllianceTexts::LongestName;
  _field->OnInputProcess = &AllianceTexts::ProcessName;
  _field->OnCheck = To<&Self::CheckName>(this);
  Listen().On(_field->OnInputStateChanged, &Self::OnStateChanged);
  // The line is described without a text, so the rule is put in before anything is typed.
  ShowRule(Conditions, AcceptedColor);
}

void AllianceNameInput::ShowRule(const char* key, const engine::Color& color) {
  _textHint->SetText(InputRoom::Rule(_field->Input(), key, 1, AllianceTexts::LongestName));
  _textHint->SetColor(color);
}

void AllianceNameInput::CheckName(const std::string& name, ValidatedInputField::Verdict verdict) {
  constexpr int64_t ProhibitedContent = 1700241;
  ModuleRefer::AllianceModule()
      .SendCheckAllianceNameRequest(name)
      .Then(this, [verdict] { verdict(true); })
      .Else(this, [this, verdict](const BaseServiceResponse& refusal) {
        // The verdict is false once the text has been edited, so a late refusal can't overwrite
        // the hint for a newer name. It also raises CHECK_ERROR, which OnStateChanged leaves
        // alone, because only this place knows the reason.
        if (verdict(false)) {
          ShowRule(refusal.errorCode == ProhibitedContent ? "name_prohibited_content_tip" : NameIsTaken,
                   RefusedColor);
        }
      });
}

void AllianceNameInput::OnStateChanged(ValidatedInputField::MixState state) {
  using enum ValidatedInputField::MixState;
  if (state == CORRECT) {
    ShowRule(Conditions, AcceptedColor);
  } else if (state == INPUT_ERROR || state == INPUT_ERROR_SAME_ORIGIN) {
    ShowRule(NameIsTaken, RefusedColor);
  }
}
