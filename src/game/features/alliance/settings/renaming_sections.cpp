// Checks and saves the names of ranks; checks those of fortresses.
#include "game/features/alliance/settings/renaming_sections.h"

#include "base/unicode.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/ui/do_when_free.h"
#include "game/ui/widgets/input_room.h"

namespace {

using NameState = ValidatedInputField::MixState;

// Also bounds the names of fortresses, so a change here moves both sections.
constexpr size_t LongestShortName = 10;
// Row i of the rank section belongs to NamedTitles[i], and the methods below go from row to title
// through this order. Rows have to be added in the same order.
constexpr int32_t NamedTitles[] = {AllianceTitle::LORD, AllianceTitle::DUKE, AllianceTitle::BARON,
                                   AllianceTitle::KNIGHT, AllianceTitle::VASSAL};

}  // namespace

// The length is counted in UTF-8 bytes, the characters in UTF-16 units. An ideograph in the
// allowed range takes three bytes, so a single one reaches the minimum, three make 9 bytes and
// fit, and four make 12 and don't.
bool IsFitRankName(std::string_view name) {
  const auto isAllowed = [](char16_t c) {
    // The test against 0x80 has to come before isalnum, which is undefined for values beyond an
    // unsigned char and may accept more letters in some locales. Surrogates lie outside both
    // ranges, so characters that need a pair are refused.
    return c == u' ' || (c < 0x80 && std::isalnum(c) != 0) || (c >= 0x4E00 && c <= 0x9FFF);
  };
  return name.size() >= 3 && name.size() <= LongestShortName && std::ranges::all_of(ToUtf16(name), isAllowed);
}

// One row for a title: its rank, its present name and a field for a new one. An empty field means
// that the name stays, so it counts as fit. onChanged lets the section judge all rows again.
class AllianceChangeRankCell : public BaseComponent {
 public:
  using Self = AllianceChangeRankCell;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Text(BIND(_textAllianceRank, "p_text_alliance_rank")).Bold().Share(1);
    row.Text(BIND(_textAllianceRankOld, "p_text_alliance_rank_old")).Share(2);
    row.Part(BIND(_validatedInputField, "p_comp_text_validated_input_field")).Share(3);
  }

  Signal<> onChanged;

  void Show(const AllianceDatabaseCell& alliance, int32_t title) {
    _textAllianceRank->SetText(AllianceTitle::TitleToRank(title));
    ShowCurrentName(alliance, title);
    _validatedInputField->customValidate = true;
    // Starts empty instead of with the present name, because empty is what NewName and IsOkay read
    // as no change. The listener is attached afterwards, so it doesn't hear of this.
    _validatedInputField->Input().SetText("");
    InputRoom::Limit(_validatedInputField->Input(), LongestShortName);
    Listen().On(_validatedInputField->Input().onValueChanged, &Self::OnNameInputChanged);
  }
  // Touches the label alone, so it can run at any database update without disturbing the field.
  void ShowCurrentName(const AllianceDatabaseCell& alliance, int32_t title) {
    _textAllianceRankOld->SetText(alliance.GetTitleName(title));
  }
  // Blanks at the ends don't count: a field of blanks alone passes as empty, while " ab " is
  // judged as the two bytes of "ab" and is too short.
  bool IsOkay() const { return Typed().empty() || IsFitRankName(Typed()); }
  /// Empty if the rank keeps its name.
  std::string NewName() const { return Typed().empty() ? "" : _validatedInputField->Input().GetText(); }
  /// What has been typed since then stays.
  void OnSaved(const std::string& name) {
    // If "Duke" was sent and the field now reads "Dukes", it is kept for the next save.
    if (NewName() == name) {
      _validatedInputField->Input().SetText("");
    }
  }

 private:
  std::string Typed() const { return TrimBlanks(_validatedInputField->Input().GetText()); }
  void OnNameInputChanged() {
    // Empty has to be asked first: IsOkay() is true for it as well, and an untouched row would be
    // marked CORRECT.
    _validatedInputField->SetInputState(Typed().empty() ? NameState::NONE
                                        : IsOkay()      ? NameState::CORRECT
                                                        : NameState::INPUT_ERROR);
    onChanged();
  }

  Ref<engine::Text> _textAllianceRank;
  Ref<engine::Text> _textAllianceRankOld;
  Ref<ValidatedInputField> _validatedInputField;
};

REGISTER_PART(AllianceChangeRankCell);
REGISTER_PART(AllianceChangeRankComponent);

void AllianceChangeRankComponent::Describe(WindowDescription<Self>& part) {
  Pane body = Section(part, "rank", "id_change_rank_titles");
  Pane columns = body.Row().Small();
  columns.Text("id_alliance_rank").Name("p_panel_title_rank").Share(1);
  columns.Text("alliance_settings_old_rank_title").Name("p_panel_title_rank_old").Share(2);
  columns.Text("alliance_settings_new_rank_title").Name("p_panel_title_rank_new").Share(3);
  body.Repeat<AllianceChangeRankCell>(BIND(_changeRankCellArray, "p_rank_item_table"));
  Pane row = body.Row();
  row.Text("alliance_settings_change_rank_titles_conditions").Name("p_text_change_rank_tips").Small();
  row.Button(BIND(_buttonChangeRank, "p_btn_change_rank"), "id_uppercase_save",
             &Self::OnButtonChangeRankClicked)
      .Green();
}

void AllianceChangeRankComponent::OnBound() {
  BaseCollapseComponent::OnBound();
  // Only the old names are refreshed. OnExpanded would rebuild the rows and drop what has been
  // typed.
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] { ShowCurrentNames(); });
}

/// They may have been changed by an order of before the section was opened.
void AllianceChangeRankComponent::ShowCurrentNames() {
  const auto alliance = OwnAlliance();
  // Before the first expansion there are no rows and nothing happens. Afterwards there is one for
  // each entry of NamedTitles, so the index stays in range.
  for (size_t i = 0; alliance && i < _changeRankCellArray->Count(); ++i) {
    _changeRankCellArray->At<AllianceChangeRankCell>(i).ShowCurrentName(*alliance, NamedTitles[i]);
  }
}

void AllianceChangeRankComponent::OnExpanded() {
  const auto alliance = OwnAlliance();
  if (!alliance) {
    return;
  }
  _changeRankCellArray->Clear();
  for (const int32_t title : NamedTitles) {
    auto& cell = _changeRankCellArray->Add<AllianceChangeRankCell>();
    cell.Show(*alliance, title);
    Listen().On(cell.onChanged, &Self::UpdateButton);
  }
  // The new rows are empty and count as fit, so this enables the button before anything is typed.
  UpdateButton();
}

// One unfit name blocks the button for all rows, since the names go out in a single request.
// Without rows the result is true.
bool AllianceChangeRankComponent::IsOkay() const {
  for (size_t i = 0; i < _changeRankCellArray->Count(); ++i) {
    if (!_changeRankCellArray->At<AllianceChangeRankCell>(i).IsOkay()) {
      return false;
    }
  }
  return true;
}

/// All names are sent, so those that stay are read when it's their turn: the order before may have changed
/// one.
void AllianceChangeRankComponent::OnButtonChangeRankClicked() {
  std::map<int32_t, std::string> typed;
  for (size_t i = 0; i < _changeRankCellArray->Count(); ++i) {
    // Read at the click, so later typing is not sent. A rank that keeps its name is entered with
    // an empty text instead of being left out: typed then has as many entries as there are rows,
    // which the loop after the answer relies on.
    typed[NamedTitles[i]] = _changeRankCellArray->At<AllianceChangeRankCell>(i).NewName();
  }
  // The section is held as a Ref and tested later, because it may be gone when the turn comes. The
  // names are sent even then; only clearing the fields and the toast depend on it.
  DoWhenFree(_buttonChangeRank, [typed, part = Ref<Self>(this), button = _buttonChangeRank] {
    const auto alliance = OwnAlliance();
    if (!alliance) {
      return;
    }
    const auto name = [&](int32_t title) {
      const auto changed = typed.find(title);
      return changed == typed.end() || changed->second.empty() ? alliance->GetTitleName(title)
                                                               : changed->second;
    };
    // The order of these arguments differs from NamedTitles, which begins with LORD. All are
    // strings, so the compiler would not notice two swapped names.
    const SentRequest request = ModuleRefer::AllianceModule().SendEditAllianceRosterName(
        name(AllianceTitle::BARON), name(AllianceTitle::LORD), name(AllianceTitle::DUKE),
        name(AllianceTitle::KNIGHT), name(AllianceTitle::VASSAL), button);
    if (part) {
      request.Then(part.Get(), [part, typed] {
        for (size_t i = 0; i < typed.size(); ++i) {
          part->_changeRankCellArray->At<AllianceChangeRankCell>(i).OnSaved(typed.at(NamedTitles[i]));
        }
        Toast("toast_alliance_rank_titles_changed");
      });
    }
  });
}

REGISTER_PART(AllianceChangeBuildingCell);

void AllianceChangeBuildingCell::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text(BIND(_textAllianceBuildingOldName, "p_text_alliance_building_old"));
  row.Part(BIND(_validatedInputField, "p_comp_text_validated_input_field"));
}

void AllianceChangeBuildingCell::OnBound() {
  _validatedInputField->Bind();
  _validatedInputField->customValidate = true;
  engine::InputField& input = _validatedInputField->Input();
  InputRoom::Limit(input, LongestShortName);
  Listen().On(input.onValueChanged, [this](const std::string& text) {
    // Once the text has differed from _previousName, the row stays changed, even if the old name
    // is typed again.
    _changed |= text != _previousName;
    UpdateStatus();
  });
}

void AllianceChangeBuildingCell::SetData(const std::string& configName, const std::string& name,
                                         bool editable, Delegate<void()> action) {
  // Has to be set before SetText: the listener compares the text with it, and the name filled into
  // an editable row must not count as a change.
  _previousName = name;
  _editable = editable;
  _modifyAction = std::move(action);
  _textAllianceBuildingOldName->SetText(configName);
  _validatedInputField->Input().SetText(editable ? name : "");
  UpdateStatus();
}

// An unchanged row is okay whatever its length and shows no mark. After a change, the processed
// name needs a length of 1 to 10, so a field that has been emptied becomes an error.
void AllianceChangeBuildingCell::UpdateStatus() {
  const size_t length = AllianceTexts::ProcessName(Name()).size();
  _isOkay = !_changed || (length >= 1 && length <= LongestShortName);
  _validatedInputField->SetInputState(!_changed ? NameState::NONE
                                      : _isOkay ? NameState::CORRECT
                                                : NameState::INPUT_ERROR);
}

// Does nothing for an untouched or unfit row, so it can be called on each row without asking
// first.
void AllianceChangeBuildingCell::DoModify() const {
  if (_isOkay && _changed) {
    _modifyAction();
  }
}

REGISTER_PART(AllianceChangeBuildingComponent);

void AllianceChangeBuildingComponent::Describe(WindowDescription<Self>& part) {
  Pane body = Section(part, "building", "id_change_fortress_name");
  Pane columns = body.Row().Small();
  columns.Text("alliance_settings_change_fort_old_name").Name("p_panel_title_building_old");
  columns.Text("alliance_settings_change_fort_new_name").Name("p_panel_title_building_new");
  body.Repeat<AllianceChangeBuildingCell>(BIND(_changeBuildingCellList, "p_cell_content"));
  Pane row = body.Row();
  row.Text("alliance_settings_change_fort_name_conditions").Name("p_text_change_building_tips").Small();
  row.Button("alliance_settings_uppercase_change_button", {}).Name("p_btn_change_building");
}

void AllianceChangeBuildingComponent::OnExpanded() {
  constexpr size_t Fortresses = 7;
  // Removes the rows of an earlier expansion, which the loop would otherwise count and keep. The
  // seven new ones get no SetData here, so they start unchanged and okay.
  _changeBuildingCellList->Clear();
  while (_changeBuildingCellList->Count() < Fortresses) {
    _changeBuildingCellList->Add<AllianceChangeBuildingCell>();
  }
}
