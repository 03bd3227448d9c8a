// BeastSkillListMediator: a beast's skills, each with what it does now and at its next level.
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/military/beast_military_module.h"
#include "game/features/beast/parts/beast_skill_widgets.h"
#include "game/features/beast/skills/skill_standing.h"

// Lists the skills of a beast, one card for each skill type in its configuration.
// BeastSkillListMediator builds the cards in UpdateUI and feeds each the same parameter that the
// level-up window takes, so a card can pass its own item on when clicked. The card derives its
// look from SkillStanding. Changes in the beast or altar table rebuild the whole list, so cards
// keep no state between updates.
class BeastSkillDetailComponent : public Part<BeastSkillLevelUpParameter> {
 public:
  using Self = BeastSkillDetailComponent;
  using State = SkillStanding::State;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BeastSkillLevelUpParameter& skill) override;
  void OnLevelUpClick() { Open<BeastSkillLevelUpMediator>(Item()); }
  void OnCheckMilitary() { Open<BeastMilitaryRankUIMediator>(); }

  Ref<BeastSkillComponent> _skillSlot;
  Ref<engine::Text> _nameText;
  Ref<engine::Text> _currentBenefit;
  Ref<engine::Text> _nextLevelBenefit;
  Ref<engine::Text> _lockHint;
  Ref<engine::Button> _levelupButton;
  Ref<engine::SceneObject> _checkObj;
};

REGISTER_PART(BeastSkillDetailComponent);

void BeastSkillDetailComponent::Describe(WindowDescription<Self>& part) {
  // The whole card reacts to a click, so the level-up window can also be opened for a skill whose
  // upgrade button is hidden.
  Pane card = part.CardRow().Name("p_slot_base").OnClick(&Self::OnLevelUpClick);
  card.Part(BIND(_skillSlot, "p_skill_avatar")).Size(88, 88);
  Pane texts = card.Column().Spacing(0);
  texts.Heading(BIND(_nameText, "p_text_skill_name"));
  texts.Paragraph(BIND(_currentBenefit, "p_text_skill_benefit_0")).Small();
  texts.Paragraph(BIND(_nextLevelBenefit, "p_text_skill_benefit_1")).Small();
  Pane action = card.Column().Size(220, 0).Centered();
  action.Text(BIND(_lockHint, "p_text_locked_hint")).Bold();
  action.Button(BIND(_levelupButton, "p_btn_level_up"), "id_uppercase_upgrade", &Self::OnLevelUpClick)
      .Green();
  Pane check = action.Column(BIND(_checkObj, "p_check_group")).Spacing(0);
  check.Paragraph("beast_skill_upgrade_beast_tip").Small();
  check.Button("id_uppercase_go_to", &Self::OnCheckMilitary).Name("p_btn_check");
}

void BeastSkillDetailComponent::OnFeed(const BeastSkillLevelUpParameter& skill) {
  const auto standing = SkillStanding::Of(skill);
  // A card without a standing is switched off, and set active again if a later feed finds one.
  Object().SetActive(standing.has_value());
  if (!standing) {
    return;
  }
  // The names bind by position to the fields of SkillStanding, so a change in the order of those
  // fields must be repeated here.
  const auto& [type, current, next, beastLevel, unlockRank] = *standing;
  const State state = standing->GetState();
  _skillSlot->SetData(skill.uid, skill.beastInternalId, type->InternalId);
  _nameText->SetText(type->LocName());
  _currentBenefit->SetText(Utils::I18N("id_this_level") + " : " +
                           (current ? type->GetLocDesc(*current) : "-"));
  // The next level is described even while the beast level is too low for it. For a locked skill
  // this is its first level.
  SetVisible(_nextLevelBenefit, next != nullptr);
  if (next) {
    _nextLevelBenefit->SetText(Utils::I18N("id_next_level") + " : " + type->GetNextLevelDesc(*next));
  }
  // The text is set in every state, but the label is visible only for Maxed and Locked.
  _lockHint->SetText(state == State::Maxed ? Utils::I18N("id_uppercase_maxed") : standing->UnlockHint());
  // The three conditions split the four states, so exactly one element shows: the hint for Maxed
  // or Locked, the way to the military window for Full, and the upgrade button for Available.
  SetVisible(_lockHint, state == State::Maxed || state == State::Locked);
  SetVisible(_checkObj, state == State::Full);
  SetVisible(_levelupButton, state == State::Available);
}

// Holds the list and the amount of skill experience, and offers the reset of the beast's skills.
class BeastSkillListMediator : public Window<BeastSkillListParameter> {
 public:
  using Self = BeastSkillListMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastSkillListParameter& given) override;
  void UpdateUI();
  void OnReSetClick();

  Ref<engine::Text> _resValue;
  Ref<PartList> _details;
};

REGISTER_WINDOW(BeastSkillListMediator);

void BeastSkillListMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_beast_skills").Size(1000, 650).Sample([] {
    return BeastSkillListParameter{.uid = Beasts::PlayerUid(), .beastInternalId = BeastSamples::Growing()};
  });
  window.Header().Amount("sp_icon_resource_beast_skill_exp", BIND(_resValue, "p_text_res"));
  window.Scroll().Repeat<BeastSkillDetailComponent>(BIND(_details));
  window.Foot().Button("id_uppercase_reset", &Self::OnReSetClick).Name("p_btn_reset").Red();
}

void BeastSkillListMediator::OnOpen(const BeastSkillListParameter&) {
  UpdateUI();
  // The cards show levels stored in the beast rows, so a change there must redraw them.
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::UpdateUI);
  Listen().On(DBRefer::BeastAltarDatabase().OnModify, &Self::UpdateUI);  // the skill points
}

void BeastSkillListMediator::UpdateUI() {
  // The cards are added anew on each update, so without this the list would grow with every
  // change.
  _details->Clear();
  _resValue->SetText(AmountFormat::Whole(ModuleRefer::BeastModule().GetSkillExpCount()));
  // For an unknown beast the list stays empty, while the experience amount is still shown.
  if (const BeastConfigCell* beast = Beasts::RowOf(Given().beastInternalId)) {
    for (const auto& [type, rank] : beast->SkillConfig) {
      _details->Add<BeastSkillDetailComponent>().Feed({Given().uid, beast->InternalId, type});
    }
  }
}

void BeastSkillListMediator::OnReSetClick() {
  // The id is copied first because Given() belongs to the window that the next line closes.
  const int32_t beastId = Given().beastInternalId;
  CloseSelf();
  ModuleRefer::BeastMilitaryModule().TryReset(beastId, MilitaryResetOp::ResetSkill);
}
