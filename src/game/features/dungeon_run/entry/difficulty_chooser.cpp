// Keeps the chosen difficulty within what is open.
#include "game/features/dungeon_run/entry/difficulty_chooser.h"

#include "base/parse_number.h"

// Lets the player pick a number by typing it or by stepping with two arrows. The text in the field
// is itself the state: Typed() parses it, the handlers pass on that number, or one less or one
// more, and Choose clamps it and fires OnChosen. Choose leaves the field as it is, so a listener
// has to call Show to write the accepted number back.
REGISTER_PART(DifficultyChooser);

void DifficultyChooser::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Space();
  row.Text("dungeon_region_name").Name("p_text_choose_level").Fit();
  row.IconButton(BIND(_lastButton, "p_btn_last"), "sp_sign_left", &Self::OnLastClick).Size(60, 60);
  row.Input(BIND(_difficultyInput, "p_comp_text_input_field"))
      .Size(110, 60)
      .Centered()
      .Field()
      .TextEntered(&Self::OnDifficultySubmit);
  row.IconButton(BIND(_nextButton, "p_btn_next"), "sp_sign_right", &Self::OnNextClick).Size(60, 60);
  row.Space();
}

void DifficultyChooser::Show(int32_t difficulty, int32_t highest) {
  Bind();
  _highest = highest;
  _difficultyInput->contentType = engine::InputField::ContentType::IntegerNumber;
  _difficultyInput->characterLimit = 9;  // who holds one wants the highest
  _difficultyInput->SetText(std::to_string(difficulty));
  BrimGUIUtils::ButtonEnable(*_lastButton, difficulty > 1);
  BrimGUIUtils::ButtonEnable(*_nextButton, difficulty < highest);
}

int32_t DifficultyChooser::Typed() const {
  return ParseInt(_difficultyInput->GetText());
}

void DifficultyChooser::Choose(int32_t difficulty) {
  // With _highest at 12, typing 40 gives 12; an unreadable field counts as 0 and gives 1.
  OnChosen(std::min(std::max(difficulty, 1), _highest));
}
