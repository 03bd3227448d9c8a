// Changes the motto, the recruitment, its requirements and the language. What is refused is shown as it was.
#include "game/features/alliance/settings/officer_sections.h"

#include "base/parse_number.h"
#include "framework/service/if_not_done.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/parts/alliance_name_input.h"
#include "game/ui/do_when_free.h"
#include "game/ui/widgets/language_renderer.h"
#include "util/localization/localization.h"

// Four collapsible sections share one cycle: expanding fills the controls from OwnAlliance(), a
// handler sends the edit through AllianceModule, and the alliance database's OnModify brings the
// controls up to date. The motto and the requirements are typed and saved with a button, so an
// update has to spare text that is being edited. The recruitment switch and the language act at
// once: they show the choice before the answer and draw the stored value again if the request is
// not done.
REGISTER_PART(AllianceChangeMottoComponent);

void AllianceChangeMottoComponent::Describe(WindowDescription<Self>& part) {
  Pane body = Section(part, "motto", "id_change_alliance_motto");
  body.Input(BIND(_inputField, "p_comp_text_input_field"), "alliance_no_motto_description").Lines(3);
  Pane row = body.Row();
  row.Text("alliance_settings_change_motto_conditions").Name("p_text_motto_input_requirement").Small();
  row.Button(BIND(_btnChangeMotto, "p_btn_change_motto"), "id_uppercase_save",
             &Self::OnButtonChangeMottoClicked)
      .Green();
}

void AllianceChangeMottoComponent::OnBound() {
  BaseCollapseComponent::OnBound();
  // Calls ShowMotto and not OnExpanded, which would reset the field and lose a half-typed motto.
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] { ShowMotto(); });
}

void AllianceChangeMottoComponent::OnExpanded() {
  AllianceTexts::LimitMotto(*_inputField);
  // With the field back at _shownMotto, ShowMotto finds nothing typed, so a draft left from an
  // earlier expansion gives way to the alliance's motto.
  _inputField->SetText(_shownMotto);
  ShowMotto();
}

void AllianceChangeMottoComponent::ShowMotto() {
  if (const auto alliance = OwnAlliance()) {
    AllianceTexts::ShowUnlessTyped(*_inputField, _shownMotto, alliance->public_message);
  }
}

void AllianceChangeMottoComponent::OnButtonChangeMottoClicked() {
  // Nothing is put back on failure: the typed motto stays in the field and can be sent again.
  ModuleRefer::AllianceModule()
      .SendEditAlliancePublicMessage(OwnAllianceId(), _inputField->GetText(), _btnChangeMotto)
      .Then(this, [] { Toast("toast_alliance_motto_changed"); });
}

REGISTER_PART(AllianceChangeRecruitmentComponent);

void AllianceChangeRecruitmentComponent::Describe(WindowDescription<Self>& part) {
  Pane body = Section(part, "recruitment", "id_change_open_recruitment");
  body.Paragraph("alliance_settings_change_open_recruitment_instruction")
      .Name("p_text_change_recruitment_tips");
  Pane row = body.Row().Centered().Bold();
  row.Text(BIND(_textClose, "p_text_closed"), "id_uppercase_close");
  row.Part(BIND(_switchRecruit, "p_switch_recruit"));
  row.Text(BIND(_textOpen, "p_text_open"), "id_uppercase_open");
}

void AllianceChangeRecruitmentComponent::OnBound() {
  BaseCollapseComponent::OnBound();
  // Has to be read before SetPrivate colours a label, because SetPrivate gives this colour to the
  // label that is not in force. Read later, it could already be AcceptedColor, and both labels
  // would look chosen.
  _originColor = _textOpen->GetColor();
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] {
    // OnModify also comes for other edits, so the switch is fed again only if the privacy differs.
    // OnExpanded stores the new value, which ends the difference.
    if (const auto alliance = OwnAlliance(); alliance && alliance->is_private != _shownPrivacy) {
      OnExpanded();  // by an order of before the section was opened
    }
  });
}

void AllianceChangeRecruitmentComponent::OnExpanded() {
  if (const auto alliance = OwnAlliance()) {
    _shownPrivacy = alliance->is_private;
    const bool isPrivate = alliance->is_private != 0;
    // The switch is on for an open alliance, the opposite of the stored flag: is_private 0 feeds
    // true. OnOpenRecruitSwitch negates it again before sending.
    _switchRecruit->FeedData(
        std::make_shared<SwitchComponentData>(!isPrivate, Weakly<bool>(this, &Self::OnOpenRecruitSwitch)));
    SetPrivate(isPrivate);
  }
}

// Only colours the labels; the switch itself is fed in OnExpanded. Both are set each time, so the
// label that was in force before loses its mark.
void AllianceChangeRecruitmentComponent::SetPrivate(bool isPrivate) {
  _textOpen->SetColor(isPrivate ? _originColor : AcceptedColor);
  _textClose->SetColor(isPrivate ? AcceptedColor : _originColor);
}

void AllianceChangeRecruitmentComponent::OnOpenRecruitSwitch(bool isOpen) {
  // The labels follow the switch without waiting for the server. _shownPrivacy keeps the former
  // value, so the new one still counts as a difference when OnModify brings it.
  SetPrivate(!isOpen);
  const SentRequest request =
      ModuleRefer::AllianceModule().SendEditAlliancePrivate(OwnAllianceId(), !isOpen, Body());
  IfNotDone(request, this, &Self::OnExpanded).Then(this, [isOpen] {
    Toast("toast_alliance_open_recruitment_changed", "0",
          Utils::I18N(isOpen ? "alliance_settings_uppercase_open_button"
                             : "alliance_settings_uppercase_closed_button"));
  });
}

REGISTER_PART(AllianceChangeRequirementComponent);

void AllianceChangeRequirementComponent::Describe(WindowDescription<Self>& part) {
  Pane body = Section(part, "requirement", "id_change_recruitment_settings");
  body.Text("alliance_settings_change_recruitment_settings_instruction")
      .Name("p_text_change_requirement_tips");
  Pane level = body.Row();
  level.Text("id_stronghold_level").Name("p_text_stronghold_level");
  level.Input(BIND(_inputFieldStrongholdLevel, "p_comp_text_input_field_stronghold"), {},
              &Self::OnStrongholdLevelChanged);
  Pane power = body.Row();
  power.Text("id_power_morethan").Name("p_text_power");
  power.Input(BIND(_inputFieldPower, "p_comp_text_input_field_power"));
  body.Row()
      .AlignRight()
      .Button(BIND(_buttonChangeRequirement, "p_btn_change_requirement"), "id_uppercase_save",
              &Self::OnButtonChangeRequirementClicked)
      .Green();
}

void AllianceChangeRequirementComponent::OnBound() {
  BaseCollapseComponent::OnBound();
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] { ShowLimits(); });
}

void AllianceChangeRequirementComponent::OnExpanded() {
  constexpr int MostDigits = 15;  // the server takes no longer numbers
  _inputFieldPower->contentType = engine::InputField::ContentType::IntegerNumber;
  _inputFieldStrongholdLevel->contentType = engine::InputField::ContentType::IntegerNumber;
  // The level needs no such limit, since OnStrongholdLevelChanged holds it to two digits. A number
  // of 15 digits also fits easily into the int64_t it is parsed to.
  _inputFieldPower->characterLimit = MostDigits;
  // As with the motto, both fields return to their last shown texts first, so that ShowLimits
  // takes neither for typed.
  _inputFieldStrongholdLevel->SetText(_shownLevel);
  _inputFieldPower->SetText(_shownPower);
  ShowLimits();
}

void AllianceChangeRequirementComponent::ShowLimits() {
  if (const auto alliance = OwnAlliance()) {
    // A level limit of 0 is shown as an empty field, because a typed 0 is raised to 1. The power
    // has no such rule, so its 0 appears as "0".
    AllianceTexts::ShowUnlessTyped(*_inputFieldStrongholdLevel, _shownLevel,
                                   alliance->level_limit > 0 ? std::to_string(alliance->level_limit) : "");
    AllianceTexts::ShowUnlessTyped(*_inputFieldPower, _shownPower, std::to_string(alliance->power_limit));
  }
}

// Writes the level back within 1 to 30: "45" becomes "30", and "0" becomes "1", as does text that
// ToLong can't read. An empty field is left alone, so the player can delete the old number.
// Clamping a clamped number changes nothing, so the text would settle even if SetText raised this
// handler again.
void AllianceChangeRequirementComponent::OnStrongholdLevelChanged() {
  constexpr int64_t HighestLevel = 30;
  if (const std::string typed = _inputFieldStrongholdLevel->GetText(); !typed.empty()) {
    _inputFieldStrongholdLevel->SetText(
        std::to_string(std::clamp<int64_t>(ToLong(typed).value_or(0), 1, HighestLevel)));
  }
}

/// Both limits are sent, so the one that stays is read when it's their turn: the order before may have changed
/// it.
void AllianceChangeRequirementComponent::OnButtonChangeRequirementClicked() {
  // Gives nothing for a field that still holds its last shown text, otherwise its number, at least
  // 0. With _shownLevel at "10", the text "10" gives nullopt and the stored level is sent, while
  // an emptied field gives 0.
  const auto typed = [](const engine::InputField& input, const std::string& shown) {
    return input.GetText() == shown
               ? std::nullopt
               : std::optional(std::max<int64_t>(0, ToLong(input.GetText()).value_or(0)));
  };
  // The fields are read at the click and their values captured, not the section. What is typed
  // while the order waits is not sent, and the order doesn't need the section to exist any more.
  DoWhenFree(_buttonChangeRequirement,
             [level = typed(*_inputFieldStrongholdLevel, _shownLevel),
              power = typed(*_inputFieldPower, _shownPower), button = _buttonChangeRequirement] {
               if (const auto alliance = OwnAlliance()) {
                 // The answer is tied to the module for the same reason: there may be no section
                 // left to tie it to.
                 ModuleRefer::AllianceModule()
                     .SendEditAllianceJoinLimit(level.value_or(alliance->level_limit),
                                                power.value_or(alliance->power_limit), button)
                     .Then(&ModuleRefer::AllianceModule(),
                           [] { Toast("toast_alliance_recruitment_requirements_changed"); });
               }
             });
}

// One row of the language list. It keeps its locale and reports a click, but doesn't tick itself:
// the component decides that for all rows together in Tick.
class AllianceChangeLanguageCell : public BaseComponent {
 public:
  using Self = AllianceChangeLanguageCell;
  using OnChosen = Delegate<void(const std::string& locale)>;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Size(0, 56).Row().On("sp_inset").Name("p_language_slot").OnClick(&Self::OnCheckboxClick);
    row.Text(BIND(_textLanguageName, "p_text_language_name"));
    row.Image(BIND(_objLanguageCheckTick, "p_icon_language_check_tick"), "sp_sign_check").Size(30, 30);
  }

  void Show(const std::string& locale, OnChosen onChosen) {
    _locale = locale;
    _onChosen = std::move(onChosen);
    _textLanguageName->SetText(LanguageUtils::GetLanguageName(locale));
  }
  const std::string& Locale() const { return _locale; }
  void SetCheckboxStatus(bool check) { SetVisible(_objLanguageCheckTick, check); }

 private:
  void OnCheckboxClick() { _onChosen(_locale); }

  Ref<engine::Text> _textLanguageName;
  Ref<engine::Image> _objLanguageCheckTick;
  std::string _locale;
  OnChosen _onChosen;
};

REGISTER_PART(AllianceChangeLanguageCell);
REGISTER_PART(AllianceChangeLanguageComponent);

void AllianceChangeLanguageComponent::Describe(WindowDescription<Self>& part) {
  Section(part, "language", "id_change_alliance_language")
      .Repeat<AllianceChangeLanguageCell>(BIND(_languageCellList), 3);
}

void AllianceChangeLanguageComponent::OnBound() {
  BaseCollapseComponent::OnBound();
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] {
    // While a choice is on its way, _shownLanguage still holds the former language. An unrelated
    // edit therefore finds no difference and leaves the early tick where it is.
    if (const auto alliance = OwnAlliance(); alliance && alliance->language != _shownLanguage) {
      ShowChosen();  // by an order of before the section was opened
    }
  });
}

void AllianceChangeLanguageComponent::OnExpanded() {
  const auto alliance = OwnAlliance();
  if (!alliance) {
    return;
  }
  std::vector<std::string> locales = Localization::Instance().Localizations();
  // The vector is this method's own, so adding "all" at the front doesn't change what Localization
  // returns next time.
  locales.insert(locales.begin(), "all");
  // Without this, each expansion would add the rows once more. The new rows have to be there
  // before ShowChosen, since Tick walks the list.
  _languageCellList->Clear();
  for (const std::string& locale : locales) {
    _languageCellList->Add<AllianceChangeLanguageCell>().Show(locale, To<&Self::Choose>(this));
  }
  ShowChosen();
}

void AllianceChangeLanguageComponent::ShowChosen() {
  if (const auto alliance = OwnAlliance()) {
    _shownLanguage = alliance->language;
    Tick(_shownLanguage);
  }
}

void AllianceChangeLanguageComponent::Choose(const std::string& locale) {
  const auto alliance = OwnAlliance();
  if (!alliance || alliance->language == locale) {
    return;
  }
  // Moves the tick at once; if the request is not done, ShowChosen moves it back to the stored
  // language.
  Tick(locale);
  const SentRequest request = ModuleRefer::AllianceModule().SendEditAllianceLanguage(
      alliance->alliance_id, locale, _languageCellList);
  IfNotDone(request, this, &Self::ShowChosen).Then(this, [] { Toast("toast_alliance_language_changed"); });
}

// Sets the status of each row, ticked or not, so the former row loses its tick in the same pass. A
// locale that has no row leaves none ticked.
void AllianceChangeLanguageComponent::Tick(const std::string& locale) {
  for (size_t i = 0; i < _languageCellList->Count(); ++i) {
    auto& cell = _languageCellList->At<AllianceChangeLanguageCell>(i);
    cell.SetCheckboxStatus(cell.Locale() == locale);
  }
}
