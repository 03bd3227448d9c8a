// Checks the length of a text at once, and asks about the rest when the typing pauses.
#include "game/features/alliance/parts/validated_input_field.h"

namespace {

// The values stand in the order in which Describe adds the three images; keep both in step.
enum class InputMark { Cross, Tick, Spinner };
constexpr float CheckDelay = 0.5f;

}  // namespace

REGISTER_PART(ValidatedInputField);

void ValidatedInputField::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Input(BIND(_input, "p_input"));
  Pane marks = row.States(BIND(_mark, "check")).Size(36, 36);
  marks.Image("sp_icon_input_refused").Name("p_cross").Size(36, 36);
  marks.Image("sp_sign_check").Name("p_tick").Size(36, 36);
  marks.Image(BIND(_spinner, "p_comp_spin"), "sp_spinner").Size(36, 36);
}

void ValidatedInputField::OnBound() {
  _spinner->rotationsPerSecond = {0, 0, -1};
  Listen().On(_input->onValueChanged, &Self::Validate);
  SetInputState(MixState::NONE);
}

engine::Text& ValidatedInputField::Placeholder() const {
  return dynamic_cast<engine::Text&>(*_input->placeholder);
}

void ValidatedInputField::SetInputState(MixState state) {
  // Listeners hear of the state before the mark changes.
  OnInputStateChanged(state);
  SetVisible(_mark, state != MixState::NONE);  // the field is as wide as the others until it has a mark
  _mark->Show(state == MixState::CORRECT   ? InputMark::Tick
              : state == MixState::WAITING ? InputMark::Spinner
                                           : InputMark::Cross);
}

void ValidatedInputField::Validate(const std::string& typed) {
  // Leaves before the edit is counted, so with customValidate OnInputChanged is not raised either.
  if (customValidate) {
    return;
  }
  // Counted before the length is tested, so that even a text that is too short voids an answer
  // still on its way for the text before it.
  ++_edits;
  const std::string text = OnInputProcess ? OnInputProcess(typed) : typed;
  if (text.size() < minInputCount || text.size() > maxInputCount) {
    SetInputState(MixState::INPUT_ERROR);
  } else if (!text.empty() && text == Placeholder().GetText()) {
    SetInputState(MixState::INPUT_ERROR_SAME_ORIGIN);
  } else {
    Check(text);
  }
  OnInputChanged(typed);
}

void ValidatedInputField::Check(const std::string& text) {
  SetInputState(OnCheck ? MixState::WAITING : MixState::CORRECT);
  Listen().After(CheckDelay, [this, text, edit = _edits] {
    // If "ab" is edit 1 and "abc" follows at once as edit 2, the first timer finds 1 against 2 and
    // gives up, so only "abc" is asked about.
    if (edit != _edits) {
      return;
    }
    // The answer may come after the field is gone or edited again. It is then dropped, and the
    // false returned tells the asker to leave its own hint alone too.
    OnCheck(text, [field = Ref(this), edit](bool isAccepted) {
      const bool isCurrent = field && field->_edits == edit;
      if (isCurrent) {
        field->SetInputState(isAccepted ? MixState::CORRECT : MixState::CHECK_ERROR);
      }
      return isCurrent;
    });
  });
}
