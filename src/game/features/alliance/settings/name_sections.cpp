// Changes the alliance's name and tag.
#include "game/features/alliance/settings/name_sections.h"

#include "game/features/alliance/alliance_kit.h"
#include "game/ui/do_when_free.h"

namespace {

using InputState = ValidatedInputField::MixState;

// A statistic without a row counts as no edits, so prices start from their lowest.
int64_t TimesEdited(const char* statistic) {
  const auto row = ModuleRefer::AllianceModule().GetAllianceInfoStatsData(OwnAllianceId(), statistic);
  return row ? row->value : 0;
}

// Grows by a fixed step up to a ceiling. If base were 100, step 50 and cap 220, then 0, 1, 2 and 3
// steps would cost 100, 150, 200 and 220.
int64_t RisingPrice(const char* base, const char* step, const char* cap, int64_t steps) {
  return std::min<int64_t>(AllianceConstant(base) + AllianceConstant(step) * steps, AllianceConstant(cap));
}

// Every earlier edit is a step, so even the first rename costs the base price, unlike the first
// change of the tag.
int64_t PriceOfName() {
  using namespace GameConfigNameConstant;
  return RisingPrice(ALLIANCE_RENAME_PRICE_BASE, ALLIANCE_RENAME_PRICE_ADDITION, ALLIANCE_RENAME_PRICE_MAX,
                     TimesEdited("edit_alliance_name"));
}

/// The first change is free.
int64_t PriceOfTag() {
  using namespace GameConfigNameConstant;
  const int64_t changes = TimesEdited("edit_alliance_acronym");
  // One step less than the changes made: after one change, the next costs the base alone. The test
  // for 0 also keeps the steps from becoming -1.
  return changes == 0 ? 0
                      : RisingPrice(ALLIANCE_TAG_RENAME_PRICE_BASE, ALLIANCE_TAG_RENAME_PRICE_ADDITION,
                                    ALLIANCE_TAG_RENAME_PRICE_MAX, changes - 1);
}

/// The order before may have raised the price that the player has seen.
void OrderAtPrice(const Lockable& button, int64_t (*price)(), Delegate<void()> order) {
  // `seen` is fixed at the click, while price() is worked out again when the lambda runs. With 100
  // seen and 150 due by then, the player gets a toast and nothing is ordered.
  DoWhenFree(button, [seen = price(), price, order = std::move(order)] {
    price() == seen ? order() : Toast("toast_offer_changed");
  });
}

}  // namespace

REGISTER_PART(AllianceChangeNameComponent);

void AllianceChangeNameComponent::Describe(WindowDescription<Self>& part) {
  Pane body = Section(part, "name", "id_change_alliance_name");
  body.Text("alliance_settings_change_name_instruction");
  Pane row = body.Row();
  row.Part(BIND(_name));
  row.Button(BIND(_btnChangeName, "p_btn_change_name"), "id_uppercase_replace",
             &Self::OnButtonChangeNameClicked)
      .Green()
      .Price(BIND(_price, "p_btn_text_change_name_value"));
}

void AllianceChangeNameComponent::OnBound() {
  BaseCollapseComponent::OnBound();
  // The placeholder is also the value that a new name must differ from, so it has to follow
  // changes to the alliance while the section is bound.
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] { ShowCurrent(); });
  // The price depends on the count of edits in these statistics, not on the alliance's row, and so
  // needs a listener of its own.
  Listen().On(DBRefer::AllianceInfoStatsDatabase().OnBatchChanged, [this] { ShowPrice(); });
}

void AllianceChangeNameComponent::ShowCurrent() {
  // Without an alliance, the last placeholder simply stays.
  if (const auto alliance = OwnAlliance()) {
    _name->Field().SetPlaceholder(alliance->name);
  }
}

void AllianceChangeNameComponent::ShowPrice() {
  _price->ShowDiamonds(PriceOfName());
}

void AllianceChangeNameComponent::OnExpanded() {
  Listen().On(_name->Field().OnInputStateChanged, &Self::OnInputStateChanged);
  // Off until the field next reports CORRECT.
  BrimGUIUtils::ButtonEnable(*_btnChangeName, false);
  ShowCurrent();
  ShowPrice();
}

void AllianceChangeNameComponent::OnInputStateChanged(InputState state) {
  if (state != InputState::WAITING && state != InputState::NONE) {
    BrimGUIUtils::ButtonEnable(*_btnChangeName, state == InputState::CORRECT);
  }
}

void AllianceChangeNameComponent::OnButtonChangeNameClicked() {
  // The name is copied at the click, so typing on while the order waits doesn't change what is
  // sent. The part is held as a Ref because it may be gone by the time the order runs.
  OrderAtPrice(_btnChangeName, &PriceOfName,
               [part = Ref<Self>(this), name = _name->Name(), button = _btnChangeName] {
                 const SentRequest request =
                     ModuleRefer::AllianceModule().SendEditAllianceName(OwnAllianceId(), name, button);
                 // The request above is sent whether or not the part still exists. Only the
                 // follow-up, toast included, depends on it.
                 if (part) {
                   request.Then(part.Get(), [part, name] {
                     // OnExpanded serves as a reset here: it turns the button off and shows the
                     // current name and price again. Doing that over a newer text would disable
                     // the button for a name that may have passed its check.
                     if (part->_name->Name() == name) {
                       part->OnExpanded();  // otherwise the next one is typed already
                     }
                     Toast("toast_alliance_name_changed");
                   });
                 }
               });
}

REGISTER_PART(AllianceChangeTagComponent);

void AllianceChangeTagComponent::Describe(WindowDescription<Self>& part) {
  Pane body = Section(part, "tag", "id_change_alliance_tag");
  body.Text("alliance_settings_change_nickname_instruction");
  Pane row = body.Row();
  Pane input = row.Column();
  input.Part(BIND(_validatedInputField, "p_comp_text_validated_input_field"));
  input
      .Text(BIND(_textHint, "p_text_tag_input_requirement_2"), "alliance_settings_change_nickname_conditions")
      .Small();
  row.Button(BIND(_btnChangeTag, "p_btn_change_tag"), "id_uppercase_replace", &Self::OnButtonChangeTagClicked)
      .Green()
      .Price(BIND(_price, "p_btn_text_change_tag_cost_value"));
}

void AllianceChangeTagComponent::OnBound() {
  constexpr int TagLength = 3;
  BaseCollapseComponent::OnBound();
  // Taken before any hint recolours the line, as CORRECT later restores it.
  _textOriginColor = _textHint->GetColor();
  ValidatedInputField& field = *_validatedInputField;
  // Has to precede the uses of Input() below, which dereferences the field's own reference.
  field.Bind();
  // Equal limits leave one accepted length: "AB" ends as INPUT_ERROR in the field and never
  // reaches CheckTag, while "ABC" goes on to it.
  field.minInputCount = field.maxInputCount = TagLength;
  field.Input().characterLimit = TagLength;
  field.Input().onValidateInput = [](const std::string&, int, char16_t added) {
    // Answers a plain space with the null character and lets every other character through
    // unchanged.
    return added == u' ' ? u'\0' : added;
  };
  field.OnCheck = To<&Self::CheckTag>(this);
  Listen().On(field.OnInputStateChanged, &Self::OnInputStateChanged);
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] { ShowCurrent(); });
  Listen().On(DBRefer::AllianceInfoStatsDatabase().OnBatchChanged, [this] { ShowPrice(); });
}

void AllianceChangeTagComponent::ShowCurrent() {
  if (const auto alliance = OwnAlliance()) {
    _validatedInputField->SetPlaceholder(alliance->acronym);
  }
}

void AllianceChangeTagComponent::ShowPrice() {
  const int64_t price = PriceOfTag();
  // PriceOfTag gives 0 for the first change, which is shown as free and not as a price of 0
  // diamonds.
  price == 0 ? _price->ShowFree() : _price->ShowDiamonds(price);
}

void AllianceChangeTagComponent::OnExpanded() {
  BrimGUIUtils::ButtonEnable(*_btnChangeTag, false);
  ShowCurrent();
  ShowPrice();
}

void AllianceChangeTagComponent::CheckTag(const std::string& tag, ValidatedInputField::Verdict verdict) {
  ModuleRefer::AllianceModule()
      .SendCheckAllianceAcronym(tag)
      .Then(this, [verdict] { verdict(true); })
      .Else(this, [this, verdict](const BaseServiceResponse& refusal) {
        // The verdict has to come first in this condition: it is what moves the field out of
        // WAITING, and that must happen even if the refusal carries no message.
        if (verdict(false) && refusal.payload.Has("errmsg")) {
          // ShowHint looks its text up as a localization key, so the server's message is treated
          // as one.
          ShowHint(*_textHint, refusal.payload["errmsg"].AsText(), RefusedColor);
        }
      });
}

void AllianceChangeTagComponent::OnInputStateChanged(InputState state) {
  if (state == InputState::WAITING || state == InputState::NONE) {
    return;
  }
  // CHECK_ERROR turns the button off here but has no hint below, since CheckTag writes the
  // server's reason once the verdict has returned.
  BrimGUIUtils::ButtonEnable(*_btnChangeTag, state == InputState::CORRECT);
  if (state == InputState::CORRECT) {
    ShowHint(*_textHint, "alliance_settings_change_nickname_conditions", _textOriginColor);
  } else if (state == InputState::INPUT_ERROR) {
    ShowHint(*_textHint, "alliance_settings_change_tag_3_characters_condition", RefusedColor);
  } else if (state == InputState::INPUT_ERROR_SAME_ORIGIN) {
    ShowHint(*_textHint, "alliance_settings_change_tag_must_be_different_condition", RefusedColor);
  }
}

void AllianceChangeTagComponent::OnButtonChangeTagClicked() {
  OrderAtPrice(
      _btnChangeTag, &PriceOfTag,
      [part = Ref<Self>(this), tag = _validatedInputField->Input().GetText(), button = _btnChangeTag] {
        const SentRequest request =
            ModuleRefer::AllianceModule().SendEditAllianceTag(OwnAllianceId(), tag, button);
        if (part) {
          request.Then(part.Get(), [part, tag] {
            // The reset is for an input that still holds the tag just sent. A newer one keeps its
            // button and hint, and the toast appears either way.
            if (part->_validatedInputField->Input().GetText() == tag) {
              part->OnExpanded();  // otherwise the next one is typed already
            }
            Toast("toast_alliance_tag_changed");
          });
        }
      });
}
