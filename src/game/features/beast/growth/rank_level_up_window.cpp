// BeastRankLevelUpUIMediator: compares a beast's rank with the next one, and raises or resets it.
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/growth/beast_plans.h"
#include "game/features/beast/military/beast_military_module.h"
#include "game/features/beast/parameters.h"

/// A skill that the next rank teaches.
class BeastSkillBriefComponent : public Part<BeastSkillTypeConfigCell> {
 public:
  using Self = BeastSkillBriefComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_imageIcon, "p_skill_icon")).Size(64, 64);
    Pane texts = card.Column();
    texts.Text(BIND(_textName, "p_text_skill_name")).Bold();
    texts.Paragraph(BIND(_textDesc, "p_text_skill_discription")).Small();
  }

 private:
  void OnFeed(const BeastSkillTypeConfigCell& skill) override {
    // The description is filled in with the values of skill level 1; without that row it stays
    // empty.
    const auto* first = ConfigRefer::BeastSkillMainConfig().GetSkillMainByTypeAndLevel(skill.InternalId, 1);
    ShowSprite(_imageIcon, skill.Icon);
    _textName->SetText(skill.LocName());
    _textDesc->SetText(first ? skill.GetLocDesc(*first) : "");
  }

  Ref<engine::Image> _imageIcon;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textDesc;
};

REGISTER_PART(BeastSkillBriefComponent);

// Keeps no copy of the beast's data. UpdateUI looks it up by BeastInternalId and redraws the
// window, at the opening and after changes to the bag or the beasts. Raising goes either straight
// through the module or by way of BeastQuickUpgradeUIMediator, and both end in the delegate from
// Raised.
class BeastRankLevelUpUIMediator : public Window<BeastRankLevelUpParameter> {
 public:
  using Self = BeastRankLevelUpUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastRankLevelUpParameter& given) override;
  void UpdateUI();
  void ShowRanks(int32_t rank, bool hasNext);
  void ShowUnlockedSkills(const BeastConfigCell& beast, int32_t nextRank);
  void ShowActions(const BeastDatabaseCell& beast, const BeastRankConfigCell* next, int32_t level);
  void OnButtonUpgradeClicked();
  void OnButtonQuickUpgradeClicked();
  void OnButtonResetClicked();
  Delegate<void()> Raised();

  Ref<engine::Image> _imageBeast;
  Ref<engine::Image> _imageCurrentRank;
  Ref<engine::Text> _textCurrentRank;
  Ref<engine::SceneObject> _arrow;
  Ref<engine::Image> _imageNextRank;
  Ref<engine::Text> _textNextRank;
  Ref<PartList> _benefitChangeCreator;
  Ref<engine::SceneObject> _rootHaveSkillUnlocked;
  Ref<PartList> _skillBriefCreator;
  Ref<engine::Text> _textHint;
  Ref<engine::Text> text_case1_tips;
  Ref<engine::Button> button_quickUpgrade;
  Ref<engine::Button> _buttonUpgrade;
};

REGISTER_WINDOW(BeastRankLevelUpUIMediator);

void BeastRankLevelUpUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_optimize").Size(1100, 690).Sample([] {
    return BeastRankLevelUpParameter{.BeastInternalId = BeastSamples::Growing()};
  });
  auto [left, right] = window.Columns(2, 3);
  left.Stage().Image(BIND(_imageBeast));
  Pane ranks = left.CardRow().Centered().Light().Bold().Large();
  ranks.Image(BIND(_imageCurrentRank, "p_beast_tier_0"))
      .Caption(BIND(_textCurrentRank, "p_value_beast_tier_0"));
  ranks.Image(BIND(_arrow), "sp_icon_arrow_right").Size(44, 44);
  ranks.Image(BIND(_imageNextRank, "p_beast_tier_1")).Caption(BIND(_textNextRank, "p_value_beast_tier_1"));

  Pane benefits = BeastLooks::DarkScroll(right);
  benefits.Heading("id_uppercase_preview");
  benefits.Repeat<BeastBenefitChangeComponent>(BIND(_benefitChangeCreator, "p_benefit_enhance")).Spacing(4);
  right.Heading(BIND(_rootHaveSkillUnlocked, "p_header_skill"), "id_uppercase_unlocks");
  right.Repeat<BeastSkillBriefComponent>(BIND(_skillBriefCreator, "p_skill_content"));

  window.Text(BIND(_textHint, "p_text_insufficient_hint")).Centered();
  window.Text(BIND(text_case1_tips, "p_text_quick_hint"), "beast_quick_plugin_tip").Centered();
  Pane foot = window.Foot();
  foot.Button("id_uppercase_reset", &Self::OnButtonResetClicked).Name("p_btn_reset").Red();
  foot.Button(BIND(button_quickUpgrade, "p_btn_quick"), "id_uppercase_optimize",
              &Self::OnButtonQuickUpgradeClicked)
      .Yellow();
  foot.Button(BIND(_buttonUpgrade, "p_btn_confirm"), "id_uppercase_optimize", &Self::OnButtonUpgradeClicked);
}

void BeastRankLevelUpUIMediator::OnOpen(const BeastRankLevelUpParameter&) {
  UpdateUI();
  // What the bag holds can decide which of the two upgrade buttons is shown.
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::UpdateUI);
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::UpdateUI);  // raised by an order of before it opened
}

void BeastRankLevelUpUIMediator::UpdateUI() {
  const auto altar = Beasts::OwnAltar();
  const BeastConfigCell* row = Beasts::RowOf(Given().BeastInternalId);
  const BeastPointer beast = Beasts::Own(Given().BeastInternalId);
  // With any of these missing the window keeps what it last showed.
  if (!altar || !row || !beast || !Beasts::RankRow(beast->i_beast, beast->rank)) {
    return;
  }
  // Null when there is no higher rank, which hides the arrow, the second badge and both upgrade
  // buttons.
  const BeastRankConfigCell* next = Beasts::RankRow(beast->i_beast, beast->rank + 1);
  ShowSprite(_imageBeast, row->ImageBig);
  ShowRanks(beast->rank, next != nullptr);
  // UpdateUI can run many times while the window is open, and without this the lines would pile
  // up.
  _benefitChangeCreator->Clear();
  for (const BenefitChange& change : ChangesOfNextRank(*beast)) {
    _benefitChangeCreator->Add<BeastBenefitChangeComponent>().SetData(change.current, change.next);
  }
  ShowUnlockedSkills(*row, beast->rank + 1);
  ShowActions(*beast, next, altar->beast_level);
}

void BeastRankLevelUpUIMediator::ShowRanks(int32_t rank, bool hasNext) {
  const BeastModule& beasts = ModuleRefer::BeastModule();
  _textCurrentRank->SetText(std::to_string(rank));
  ShowSprite(_imageCurrentRank, beasts.GetBeastRankBgPath(rank));
  SetVisible(_arrow, hasNext);
  SetVisible(_imageNextRank, hasNext);
  if (hasNext) {
    _textNextRank->SetText(std::to_string(rank + 1));
    ShowSprite(_imageNextRank, beasts.GetBeastRankBgPath(rank + 1));
  }
}

// SkillConfig pairs a skill type with a rank, and only an exact match counts. With pairs {7, 3}
// and {9, 5}, a beast of rank 2 has nextRank 3 and gets a line for type 7 alone. A type without a
// config row is passed over.
void BeastRankLevelUpUIMediator::ShowUnlockedSkills(const BeastConfigCell& beast, int32_t nextRank) {
  _skillBriefCreator->Clear();
  for (const auto& [type, rank] : beast.SkillConfig) {
    if (const auto* skill = rank == nextRank ? ConfigRefer::BeastSkillTypeConfig().Find(type) : nullptr) {
      _skillBriefCreator->Add<BeastSkillBriefComponent>().Feed(skill);
    }
  }
  SetVisible(_rootHaveSkillUnlocked, _skillBriefCreator->Count() > 0);
}

// Shows at most one upgrade button. If the next rank asks for level 10 and the beasts have 8, the
// normal one is shown but disabled, with a hint that names the 10. From level 10 on,
// CanUpgradeRank chooses: if it says no, the quick button and its tip appear, otherwise the normal
// button, enabled. Without a next rank there is neither.
void BeastRankLevelUpUIMediator::ShowActions(const BeastDatabaseCell& beast, const BeastRankConfigCell* next,
                                             int32_t level) {
  const bool isTooLow = next && level < next->LevelReq;
  // A level that is too low rules this out, so the quick upgrade is not offered where the level is
  // what is lacking.
  const bool needsPieces = next && !isTooLow && !beast.CanUpgradeRank();
  SetVisible(button_quickUpgrade, needsPieces);
  SetVisible(text_case1_tips, needsPieces);
  SetVisible(_buttonUpgrade, next && !needsPieces);
  BrimGUIUtils::ButtonEnable(*_buttonUpgrade, !isTooLow);
  SetVisible(_textHint, isTooLow);
  if (isTooLow) {
    _textHint->SetText(Utils::I18N("beast_plugin_insert_optimize_tip", "0", next->LevelReq));
  }
}

void BeastRankLevelUpUIMediator::OnButtonUpgradeClicked() {
  BeastModule& beasts = ModuleRefer::BeastModule();
  // Tied to the module, not to this window, so that the answer still reaches the callback after
  // the window has closed.
  beasts.SendRankLevelUpRequest(Given().BeastInternalId, _buttonUpgrade).Then(&beasts, Raised());
}

void BeastRankLevelUpUIMediator::OnButtonQuickUpgradeClicked() {
  // Looked up at the tap, and not kept from the last UpdateUI. The quick window compares this rank
  // row with the beast later, so it has to be that of the present rank.
  const BeastPointer beast = Beasts::Own(Given().BeastInternalId);
  const BeastRankConfigCell* rank = beast ? Beasts::RankRow(beast->i_beast, beast->rank) : nullptr;
  if (!rank) {
    return;
  }
  // The player is first told to put on a piece that he already has; the quick window checks this
  // again on confirming.
  if (HasPieceToWear(*beast)) {
    Toast("toast_beast_equipment_equip_tip");
  } else {
    Open<BeastQuickUpgradeUIMediator>({.RankConfigCell = rank, .dbConfig = beast, .callBack = Raised()});
  }
}

void BeastRankLevelUpUIMediator::OnButtonResetClicked() {
  // Copied first, because Given() belongs to the window that is closed on the next line.
  const int32_t beastId = Given().BeastInternalId;
  CloseSelf();
  ModuleRefer::BeastMilitaryModule().TryReset(beastId, MilitaryResetOp::ResetRank);
}

/// What follows the answer. Whoever has asked hears of it, even if this window has been left by then.
Delegate<void()> BeastRankLevelUpUIMediator::Raised() {
  // The close is held weakly and does nothing once the window is gone, while the caller's callback
  // is copied in and runs either way. It comes second, after this window has been told to close.
  return [close = Weakly(this, &Self::CloseSelf), callback = Given().callback] {
    close();
    callback();
  };
}
