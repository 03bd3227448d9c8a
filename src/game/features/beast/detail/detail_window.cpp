// Fills the detail window, and leads on from it.
#include "game/features/beast/detail/detail_window.h"

#include "data/db/package.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/beast/armory/beast_equipment_slot.h"
#include "game/features/beast/beast_links.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/detail/beast_detail_pages.h"
#include "game/features/beast/detail/beast_stage.h"
#include "game/features/beast/growth/beast_star_component.h"
#include "game/features/beast/military/beast_military_module.h"
#include "game/features/beast/parts/beast_skill_widgets.h"
#include "game/features/beast/potential/potential_state.h"
#include "game/shell/feature_open_module.h"

// Shows one beast out of a player's sorted list and lets the player step through the others.
// OnOpen builds the list and picks the index, and OnShow draws; from then on, database changes,
// steps and returns to the window lead to UpdateUI, which feeds the stage, the pages and the
// plugins. Current fetches the beast's cell anew, so the list serves for order and ids. A new rank
// takes its own path: the rank window's callback reaches OnRankRaised, which plays the show on the
// stage.
REGISTER_WINDOW(BeastDetailUIMediator);

void BeastDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("beast_detail_title").Sample([] {
    return BeastDetailParameter{.Uid = Beasts::PlayerUid(), .BeastInternalId = BeastSamples::Studied()};
  });
  Pane header = window.Header();
  header.Amount("sp_icon_resource_beast_star_exp", BIND(_textGeneCount, "p_value_gene"));
  header.IconButton({}, "sp_btn_plus", &Self::OnQuickUseClick).Name("p_btn_quick_use").Size(44, 44);
  header.Button("id_uppercase_reset", &Self::OnReSetClick).Name("p_btn_reset").Red().Size(130, 48);
  auto [left, middle, right] = window.Columns(29, 60, 33);
  DescribeRank(left);
  DescribeStage(middle);
  DescribeTabs(right);
}

void BeastDetailUIMediator::DescribeRank(Pane column) {
  Pane card = column.Card().Centered().Spacing(8);
  // Hidden until OnOpen decides about it.
  card.Cover(BIND(_beastTierHighlightObj), "sp_card_on").Hidden();
  // The row opens the same window as the button below, and stays clickable at the highest rank,
  // when UpdateUI hides that button.
  Pane title = card.Row().OnClick(&Self::OnButtonRankLevelUpClicked).Name("p_btn_rank");
  title.Heading("beast_rank").AlignLeft();
  title.Image(BIND(_imageRankBackground))
      .Size(56, 56)
      .Caption(BIND(_rankText, "p_value_rank"))
      .Light()
      .Bold();
  card.Repeat<BeastEquipmentSlotComponent>(BIND(_equipmentSlots)).Sideways();
  Pane rankUp = card.Button(BIND(_buttonRankLevelUp, "p_btn_rank_up"), "id_uppercase_optimize",
                            &Self::OnButtonRankLevelUpClicked)
                    .Green()
                    .Size(220, 56);
  rankUp.Badge(BIND(_redDot));
  rankUp.Slot({}).Name("p_guide_finger_attach").Size(2, 2).At(Edge::Middle, {});
  // Takes turns with the rank button: UpdateUI shows exactly one of the two.
  card.Text(BIND(_rootFullTips), "id_uppercase_maxed").Bold();

  Pane potential = column.Card(BIND(_beastPotentialTitle)).Grow();
  potential.Heading("beast_potential");
  potential.Part(BIND(_beastPotentialState)).Grow();
}

// The stage fills the stack, and the name, arrows, type and power are pinned to its edges.
void BeastDetailUIMediator::DescribeStage(Pane column) {
  Pane layers = column.Stack().Grow().Light().Centered();
  layers.Part(BIND(_stage)).Grow();
  layers.Heading(BIND(_textBeastName, "p_text_beast_name")).Large().Size(480, 0).At(Edge::Top, {0, 12});
  layers.IconButton({}, "sp_icon_arrow_left", &Self::OnButtonPreviousClicked)
      .Name("p_btn_previous")
      .At(Edge::Left);
  layers.IconButton({}, "sp_icon_arrow_right", &Self::OnButtonNextClicked).Name("p_btn_next").At(Edge::Right);
  layers.Amount(BIND(_beastTypeIcon), BIND(_beastTypeText)).At(Edge::BottomLeft, {16, 12});
  layers.Amount("sp_icon_power", BIND(_combatPowerText, "p_value_power"))
      .Bold()
      .At(Edge::BottomRight, {16, 12});
  column.Part(BIND(_beastStarComponent));
}

void BeastDetailUIMediator::DescribeTabs(Pane column) {
  Pane tabs = column.Tabs();
  Pane combat = tabs.Page("beast_tab_combat", "p_toggle_combat").Spacing(8);
  combat.Part(BIND(_combatComponent)).Grow();
  // A click on the card leads to the same skill list as the button further down.
  combat.Card().OnClick(&Self::OnSkillClick).Name("p_btn_skill_row").Part(BIND(_skillContainerComponent));
  Pane buttons = combat.Grid(2).Size(0, 56);
  buttons.Button("id_uppercase_details", &Self::OnButtonBenefitDetailClicked).Name("p_btn_benefit_detail");
  buttons.Button("id_uppercase_skills", &Self::OnSkillClick).Name("p_btn_skills");
  tabs.Page("beast_tab_explore", "p_toggle_explore").Part(BIND(_exploreComponent)).Grow();
}

void BeastDetailUIMediator::OnOpen(const BeastDetailParameter& given) {
  _allbeastData = DBRefer::BeastDatabase().GetAllBeastsByUid(given.Uid);
  // The arrows follow this order. A beast without a row counts as priority 0.
  std::ranges::stable_sort(_allbeastData, {}, [](const BeastPointer& beast) {
    const BeastConfigCell* row = Beasts::RowOf(beast->i_beast);
    return row ? row->Priority : 0;
  });
  // Searched after the sort, since the index refers to the sorted list. If beasts 1, 2 and 3 have
  // the priorities 20, 10 and 30, the list is 2, 1, 3, and opening with 1 gives index 1. An id
  // that isn't in the list opens the first beast.
  const auto first = std::ranges::find(_allbeastData, given.BeastInternalId, &BeastDatabaseCell::i_beast);
  _currentBeastIndex = first == _allbeastData.end() ? 0 : static_cast<size_t>(first - _allbeastData.begin());
  // OnClose shows the scene's UI again; the two calls belong together.
  UIManager::Instance().SetVisibleByType(UIMediatorType::SceneUI, false);
  SetVisible(_beastTierHighlightObj, BeastPotentialStateInDetailComponent::ShowBeastTierHighlight);

  // The model is kept here, because a raised rank may arrive this way and OnRankRaised is to show
  // the change from the old armour. Changes to other players' beasts are ignored.
  Listen().On(DBRefer::BeastDatabase().OnModify, [this](const BeastPointer& beast) {
    if (beast->uid == Beasts::PlayerUid()) {
      UpdateUI(true);
    }
  });
  // A change in the package redraws the equipment slots alone.
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::UpdatePlugins);
  Listen().On(DBRefer::BeastAltarDatabase().OnModify, [this] { UpdateUI(true); });  // the genes
}

void BeastDetailUIMediator::OnShow() {
  UpdateUI(false);  // each time: full-screen windows above may have changed genes, squads and ranks
  // Unlike the database listeners, this one brings the model in line as well.
  ListenWhileShown().Event(EventConstant::RESET_BEAST_MILITARY_DONE, [this] { UpdateUI(false); });
}

void BeastDetailUIMediator::OnClose() {
  _stage->Release();
  _beastPotentialState->Release();
  UIManager::Instance().SetVisibleByType(UIMediatorType::SceneUI, true);
}

BeastPointer BeastDetailUIMediator::Current() const {
  return DBRefer::BeastDatabase().FindCell(Given().Uid, CurrentId());
}

// An empty list gives 0, which keeps the index from being used on it.
int32_t BeastDetailUIMediator::CurrentId() const {
  return _allbeastData.empty() ? 0 : Beasts::IdOf(*_allbeastData[_currentBeastIndex]);
}

// Redraws everything for the current beast. With keepsModel the stage is left alone, so that the
// figure doesn't jump to the new rank ahead of the show.
void BeastDetailUIMediator::UpdateUI(bool keepsModel) {
  const int32_t id = CurrentId();
  const BeastPointer beast = Current();
  const BeastConfigCell* row = Beasts::RowOf(id);
  const BeastRankConfigCell* rank = beast ? Beasts::RankRow(id, beast->rank) : nullptr;
  // Without a config row or a row for the rank nothing is touched, and the window keeps what it
  // showed before.
  if (!row || !rank) {
    return;
  }
  ShowFacts(*beast, *row);
  _combatComponent->SetData(id);
  _exploreComponent->SetData(id);
  _beastStarComponent->SetData(beast->uid, id);
  _skillContainerComponent->SetData(beast->uid, id);
  if (!keepsModel) {
    _stage->UpdateModel(*rank);
  }
  UpdatePlugins();
  // The highest rank is recognised by the lack of a following row: if a beast's rows end at rank
  // 10, row 11 is missing at rank 10 and the maxed text replaces the button.
  const bool hasNextRank = Beasts::RankRow(id, beast->rank + 1) != nullptr;
  SetVisible(_buttonRankLevelUp, hasNextRank);
  SetVisible(_rootFullTips, !hasNextRank);
  // The dot needs both: open equipment and a beast that can rise.
  SetVisible(_redDot, Beasts::IsEquipmentOpen() && beast->CanUpgradeRank());
  SetVisible(_beastPotentialTitle,
             ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BEAST_STUDY));
  _beastPotentialState->Feed({.beastInternalId = id});
}

void BeastDetailUIMediator::ShowFacts(const BeastDatabaseCell& beast, const BeastConfigCell& row) {
  const BeastModule& beasts = ModuleRefer::BeastModule();
  // The level in front of the name is that of the owner's altar, so it is the same for all beasts
  // of that owner.
  _textBeastName->SetText(Utils::I18N("id_lv_num", "1", beasts.GetBeastAltarLevel(beast.uid)) + " " +
                          row.LocName());
  _combatPowerText->SetText(AmountFormat::Whole(beasts.CalculateBattlePower(beast.uid, row.InternalId)));
  _textGeneCount->SetText(AmountFormat::Whole(beasts.GetGeneCount()));
  ShowSprite(_imageRankBackground, beasts.GetBeastRankBgPath(beast.rank));
  _rankText->SetText(std::to_string(beast.rank));
  if (const BeastStudyTypeConfigCell* type = row.StudyType2Cell()) {
    _beastTypeText->SetText(Utils::I18N(type->Name));
    ShowSprite(_beastTypeIcon, type->Icon2);
  }
}

// Rebuilds the slots from scratch. They are cleared even when the beast isn't found, so no
// equipment of another one remains.
void BeastDetailUIMediator::UpdatePlugins() {
  _equipmentSlots->Clear();
  if (const BeastPointer beast = Current()) {
    for (const int32_t slot : Beasts::Slots) {
      _equipmentSlots->Add<BeastEquipmentSlotComponent>().Feed({beast->GetEquipment(slot), slot, beast});
    }
  }
}

void BeastDetailUIMediator::RefreshBeastPotentialState(bool isPlayerVFX) {
  _beastPotentialState->RefreshUI();
  if (isPlayerVFX) {
    _beastPotentialState->PlayPotentialVFX();
  }
}

void BeastDetailUIMediator::Step(int by) {
  if (const auto count = static_cast<int>(_allbeastData.size()); count > 0) {
    // Adding count keeps the sum from going negative before the remainder is taken. With 3 beasts,
    // a step of -1 from index 0 gives (0 + 3 - 1) % 3 = 2, and a step of 1 from index 2 gives 6 %
    // 3 = 0.
    _currentBeastIndex = static_cast<size_t>((static_cast<int>(_currentBeastIndex) + count + by) % count);
    UpdateUI(false);
  }
}

void BeastDetailUIMediator::OnButtonRankLevelUpClicked() {
  const FeatureOpenModule& features = ModuleRefer::FeatureOpenModule();
  if (!features.IsFeatureOpen(FeatureNameConstant::BEAST_EQUIP)) {
    features.Toast(FeatureNameConstant::BEAST_EQUIP);
  } else if (const BeastPointer beast = Current()) {
    // Id and rank are copied before the window opens, because the callback has to know the rank
    // from before the rise.
    const auto onRaised = [this, id = CurrentId(), rank = beast->rank] { OnRankRaised(id, rank); };
    Open<BeastRankLevelUpUIMediator>({.BeastInternalId = CurrentId(), .callback = Weakly(this, onRaised)});
  }
}

// Expects a rise by exactly one rank, from oldRank to oldRank + 1.
void BeastDetailUIMediator::OnRankRaised(int32_t beastId, int32_t oldRank) {
  const BeastRankConfigCell* before = Beasts::RankRow(beastId, oldRank);
  const BeastRankConfigCell* after = Beasts::RankRow(beastId, oldRank + 1);
  // There is no show if another beast is on the stage by now. Otherwise the gathering light plays
  // even when the new rank brings no new parts and the fade is skipped.
  if (beastId == CurrentId() && before && after) {
    _stage->ShowGatherVFX();
    _stage->ShowUpgradeAnimation(*before, *after);
  }
}

void BeastDetailUIMediator::OnButtonBenefitDetailClicked() {
  Open<BeastBenefitDetailUIMediator>({.BeastInternalId = CurrentId()});
}

// Passes the owner's uid along, unlike the benefit window above, which looks among the player's
// own beasts.
void BeastDetailUIMediator::OnSkillClick() {
  Open<BeastSkillListMediator>({.uid = Given().Uid, .beastInternalId = CurrentId()});
}

void BeastDetailUIMediator::OnQuickUseClick() {
  BeastLinks::OpenGeneItems();
}

void BeastDetailUIMediator::OnReSetClick() {
  ModuleRefer::BeastMilitaryModule().TryReset(CurrentId(), MilitaryResetOp::ResetAll);
}
