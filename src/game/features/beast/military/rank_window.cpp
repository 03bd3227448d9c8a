// BeastMilitaryRankUIMediator: the player's military rank, the way to the next one, and what all ranks bring.
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/beast/beast_links.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/growth/beast_level_bar.h"
#include "game/features/beast/military/rank_comparison.h"
#include "game/features/beast/parameters.h"
#include "game/shell/feature_open_module.h"

// Shows the player's rank on the left and a comparison of neighbouring ranks on the right, both
// drawn from his own altar. Showing, uncovering and changes to the altar's data lead to RefreshUI,
// which settles the lock first and then fills the parts that need an altar. The plus buttons hand
// over to BeastLinks.
class BeastMilitaryRankUIMediator : public Window<> {
 public:
  using Self = BeastMilitaryRankUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order in which Describe adds the panes to _groups; change both together.
  enum class Group { Unlocked, Locked };

  // Levels or experience gained while the window is open arrive here, without a new OnShow.
  void OnOpen() override { Listen().On(DBRefer::BeastAltarDatabase().OnModify, &Self::RefreshUI); }
  void OnShow() override { RefreshUI(); }
  void OnUnCover() override { RefreshUI(); }
  void RefreshUI();
  void ShowLock();
  void ShowLeftMilitaryInfo(const BeastAltarDatabaseCell& altar);
  void OnLevelExpPlusClick() { BeastLinks::OpenLevelUp(*this); }
  void OnMilitaryExpPlusClick() { BeastLinks::OpenOffersOf(ResourceConstant::BEAST_MILITARY_EXP); }

  Ref<BeastLevelBar> _levelBar;
  Ref<engine::Button> _levelExpPlusBtn;
  Ref<engine::Image> _militaryBadge;
  Ref<engine::Text> _militaryName;
  Ref<StateSwitch> _groups;
  Ref<engine::Slider> _militaryExpSlider;
  Ref<engine::Text> _militaryExpValue;
  Ref<engine::Button> _militaryExpPlusBtn;
  Ref<engine::SceneObject> _nextMilitaryText;
  Ref<engine::Image> _nextMilitaryBadge;
  Ref<engine::Text> _nextMilitaryName;
  Ref<engine::Text> _militaryTips;
  Ref<engine::Text> _unlockConditionText;
  Ref<BeastMilitaryRightComponent> _rightMilitaryRankComp;
};

REGISTER_WINDOW(BeastMilitaryRankUIMediator);

void BeastMilitaryRankUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("beast_military_title");
  Pane level = window.CardRow();
  level.Part(BIND(_levelBar)).Share(1);
  level.IconButton(BIND(_levelExpPlusBtn, "p_btn_plus1"), "sp_btn_plus", &Self::OnLevelExpPlusClick)
      .Size(48, 48);

  auto [left, right] = window.Columns(1, 2);
  Pane stage = left.Stage();
  stage.Image(BIND(_militaryBadge)).Size(170, 170).At(Edge::Middle, {0, 0});
  stage.Heading(BIND(_militaryName, "p_text_military"))
      .Large()
      .Light()
      .Centered()
      .Size(340, 0)
      .At(Edge::Bottom);
  Pane groups = left.States(BIND(_groups)).Size(0, 170);
  Pane unlocked = groups.Card();
  Pane bar = unlocked.Row();
  bar.Bar(BIND(_militaryExpSlider)).Caption(BIND(_militaryExpValue, "p_value_military_exp"));
  bar.IconButton(BIND(_militaryExpPlusBtn, "p_btn_military_plus"), "sp_btn_plus",
                 &Self::OnMilitaryExpPlusClick)
      .Size(48, 48);
  Pane next = unlocked.Row(BIND(_nextMilitaryText));
  next.Text("beast_military_next");
  next.Amount(BIND(_nextMilitaryBadge), BIND(_nextMilitaryName));
  unlocked.Text(BIND(_militaryTips)).Small().Bold();
  Pane locked = groups.CardRow();
  locked.Image("sp_icon_lock").Size(48, 48);
  locked.Paragraph(BIND(_unlockConditionText));

  right.Part(BIND(_rightMilitaryRankComp)).Grow();
  right.Text("beast_military_bottom_tip").Small().Centered();
}

void BeastMilitaryRankUIMediator::RefreshUI() {
  // Comes before the altar is looked up, because the lock depends on the feature alone and must be
  // right without an altar too. In that case the other parts keep what they showed before.
  ShowLock();
  if (const auto altar = Beasts::OwnAltar()) {
    _levelBar->UpdateBeastLevel(*altar);
    ShowLeftMilitaryInfo(*altar);
    // The part's OnFeed starts from the altar's own rank, so a refresh takes the player back from
    // a pair he had paged to.
    _rightMilitaryRankComp->Feed(altar);
  }
}

void BeastMilitaryRankUIMediator::ShowLock() {
  const FeatureOpenModule& features = ModuleRefer::FeatureOpenModule();
  const bool isOpen = features.IsFeatureOpen(FeatureNameConstant::BEAST_MILITARY);
  _groups->Show(isOpen ? Group::Unlocked : Group::Locked);
  SetGray(_militaryBadge, !isOpen);
  if (!isOpen) {
    // Written for the locked pane alone; once the feature opens, the old text stays behind in a
    // pane that is no longer chosen.
    _unlockConditionText->SetText(features.GetCommonTips(FeatureNameConstant::BEAST_MILITARY));
  }
}

void BeastMilitaryRankUIMediator::ShowLeftMilitaryInfo(const BeastAltarDatabaseCell& altar) {
  const auto* rank = ConfigRefer::BeastMilitaryRankConfig().GetRankConfigCell(altar.military);
  // Null when no rank follows, which the code below treats as maxed: no next rank, no plus button
  // for experience and a full bar.
  const auto* next = ConfigRefer::BeastMilitaryRankConfig().GetRankConfigCell(altar.military + 1);
  if (!rank) {
    return;
  }
  _militaryName->SetText(rank->LocName());
  ShowSprite(_militaryBadge, rank->Image);
  SetVisible(_militaryExpPlusBtn, next != nullptr);
  SetVisible(_levelExpPlusBtn, !ModuleRefer::BeastModule().ReachedMaxConfigLevel());
  SetVisible(_nextMilitaryText, next != nullptr);
  // next is tested first because it may be null. At level 12 with a BeastReq of 15 the hint
  // appears; at 15 the text is emptied, which also removes the hint of an earlier refresh.
  const bool needsLevel = next && altar.beast_level < next->BeastReq;
  _militaryTips->SetText(needsLevel ? Utils::I18N("id_beast_level_required_num", "0", next->BeastReq) : "");
  // Has to leave here, since the lines after this block read next.
  if (!next) {
    _militaryExpSlider->SetValue(1);
    _militaryExpValue->SetText(Utils::I18N("id_uppercase_maxed"));
    return;
  }
  // Experience is a running total, so the present rank's threshold is taken off both sides: with
  // 150 gathered, this rank at 100 and the next at 300, the bar stands at 50 of 200.
  _militaryExpSlider->SetValue(Beasts::Share(altar.military_exp - rank->Exp, next->Exp - rank->Exp));
  _militaryExpValue->SetText(ProgressText(altar.military_exp - rank->Exp, next->Exp - rank->Exp));
  _nextMilitaryName->SetText(next->LocName());
  ShowSprite(_nextMilitaryBadge, next->Image);
}
