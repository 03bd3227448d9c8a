// Shows the look that fits a beast's potential, and leads to its squad.
#include "game/features/beast/potential/potential_state.h"

#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/parameters.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/item_benefits_cell.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/inventory/item_view/item_view.h"
#include "game/ui/window_effects.h"

// Shows a beast's potential in one of three looks: locked, free or learned. Feeding the part runs
// RefreshUI, which asks BeastStudyModule for the state, switches the look and calls the
// ShowPotential method for it. The subclasses override some of these methods and call the base
// version first, then add what their own window needs. DescribeLooks builds the shared panes and
// returns them, so that each Describe can put more into them. The highlight flags are static,
// which lets other code set them before the detail window exists.
REGISTER_PART(BeastPotentialStateInDetailComponent);
REGISTER_PART(BeastPotentialStateInSquadComponent);

// The first two panes returned are the rows inside their columns, so what a subclass adds there
// stands beside the text. The third is the column itself, and additions go below the potential.
auto BeastPotentialStateComponent::DescribeLooks(Pane part, std::string unstudiedKey) -> Looks {
  Pane looks = part.States(BIND(_looks)).Grow().Small();
  Pane locked = looks.Column().Name("p_case_potential_locked").Row();
  locked.Image("sp_icon_lock").Size(44, 44);
  locked.Paragraph(BIND(_potentialLockText, "p_text_locked_discription")).Lines(3);
  Pane unstudied = looks.Column().Name("p_case_potential_unstudied").Row();
  unstudied.IconButton(BIND(_studyButton, "p_study_btn"), "sp_btn_plus", &Self::OnStudyClick)
      .Size(60, 60)
      .Badge(BIND(_unstudiedRedDot, "p_unstudied_red_dot"));
  unstudied.Paragraph(BIND(_unstudiedText, "p_text_unstudied_discription"), std::move(unstudiedKey)).Lines(3);
  Pane studied = looks.Column().Name("p_case_potential_studied").Spacing(6).Centered();
  studied.Part(BIND(_studied)).Size(0, 160);
  return {locked, unstudied, studied};
}

int32_t BeastPotentialStateComponent::StudyType() const {
  const BeastConfigCell* beast = Beasts::RowOf(Item().beastInternalId);
  // 0 stands for a beast without a config row.
  return beast ? beast->StudyType : 0;
}

void BeastPotentialStateComponent::RefreshUI() {
  // RefreshUI is public and may be called before the part has been fed.
  if (!HasItem()) {
    return;
  }
  const BeastStudyModule& study = ModuleRefer::BeastStudyModule();
  const BeastPotentialState state = study.GetBeastPotentialState(Item().beastInternalId);
  _looks->Show(state);
  if (state == BeastPotentialState::Potential_Locked) {
    ShowPotentialLocked();
  } else if (state == BeastPotentialState::Potential_UnStudy) {
    ShowPotentialUnStudy();
  } else if (const BeastStudyMainConfigCell* potential = study.GetLearnedPotential(Item().beastInternalId)) {
    ShowPotentialStudied(*potential);
  }
}

void BeastPotentialStateComponent::ShowPotentialLocked() {
  if (const BeastStudyTypeConfigCell* type = Beasts::StudyTypeOf(Item().beastInternalId)) {
    // The tip names the rank from the beast's study type. Without a type the text stays as it is.
    _potentialLockText->SetText(Utils::I18N("beast_potential_unlock_tip", "0", type->Rank));
  }
}

void BeastPotentialStateComponent::ShowPotentialUnStudy() {
  // The dot tells that there is at least one potential to choose from for this beast.
  SetVisible(_unstudiedRedDot,
             !ModuleRefer::BeastStudyModule().GetStudyMainListForBeast(Item().beastInternalId).empty());
}

void BeastPotentialStateComponent::ShowPotentialStudied(const BeastStudyMainConfigCell& potential) {
  // The click is attached even if the icon may not be clicked; OnDetailClick tests isIconClickAble
  // when it comes.
  _studied->Feed({.itemInternalId = potential.GetItemInternalId(),
                  .benefits = potential.Benefits,
                  .ItemClick = Weakly(this, &Self::OnDetailClick)});
}

void BeastPotentialStateComponent::PlayPotentialVFX() {
  // The state is read afresh and not taken from the look on show, so call this after the change
  // has arrived and the part is refreshed. A learned potential gets its effect on the item, a lost
  // one on the plus button, and a locked place gets none. The part must have been fed, as HasItem
  // isn't tested here.
  const BeastPotentialState state =
      ModuleRefer::BeastStudyModule().GetBeastPotentialState(Item().beastInternalId);
  if (state == BeastPotentialState::Potential_Studied) {
    PlayWindowEffect(_effect, PrefabPathConstant::VFX_UI_EQUIPMENT_PLAYER_CHIPS_ITEM_1, _studied->Place());
  } else if (state == BeastPotentialState::Potential_UnStudy) {
    PlayWindowEffect(_effect, PrefabPathConstant::VFX_UI_EQUIPMENT_PLAYER_CHIPS_ITEM_2,
                     _studyButton->Place());
  }
}

void BeastPotentialStateComponent::OnStudyClick() {
  // Without the second argument the choice of a beast opens only if the squad is empty.
  OpenPotentialSquad(StudyType());
}

void BeastPotentialStateComponent::OnDetailClick() {
  if (Item().isIconClickAble) {
    Open<BeastPotentialItemViewUIMediator>({.activeInternalId = StudyType()});
  }
}

// ---- In the detail window ----

void BeastPotentialStateInDetailComponent::Describe(WindowDescription<Self>& part) {
  auto [locked, unstudied, studied] = DescribeLooks(part, "beast_potential_not_learned_tip");
  // Each ring belongs to one look and is switched by that look's ShowPotential method; both follow
  // the same flag, ShowBeastHighlight.
  locked.Image(BIND(_highlight, "p_slot_highlight"), "sp_ring").Size(60, 60).At(Edge::Left, {-8, 0});
  unstudied.Image(BIND(_unstudiedHighlight, "p_slot_unstudy_highlight"), "sp_ring")
      .Size(76, 76)
      .At(Edge::Left, {-8, 0});
  studied.Paragraph(BIND(_squadHint, "p_text_beast_squad_discription"));
  studied.Button(BIND(_gotoButton, "p_btn_go_to"), "id_uppercase_assign", &Self::OnGotoClick).Size(200, 52);
  studied.Badge(BIND(_upgradeRedDot, "p_upgrade_red_dot"));
}

void BeastPotentialStateInDetailComponent::ShowPotentialLocked() {
  BeastPotentialStateComponent::ShowPotentialLocked();
  SetVisible(_highlight, ShowBeastHighlight);
}

void BeastPotentialStateInDetailComponent::ShowPotentialUnStudy() {
  BeastPotentialStateComponent::ShowPotentialUnStudy();
  SetVisible(_unstudiedHighlight, ShowBeastHighlight);
}

void BeastPotentialStateInDetailComponent::ShowPotentialStudied(const BeastStudyMainConfigCell& potential) {
  // This has to come first: it feeds _studied, and the gray icon and green benefits are set on
  // what was fed.
  BeastPotentialStateComponent::ShowPotentialStudied(potential);
  const BeastStudyModule& study = ModuleRefer::BeastStudyModule();
  const bool isInSquad = study.HasJoinSquad(Item().beastInternalId);
  _squadHint->SetText(
      Utils::I18N(isInSquad ? "beast_potential_assigned_status" : "beast_potential_assign_tip"));
  // A potential counts as idle while its beast is in no squad: the icon is gray, the hint asks to
  // assign the beast and the button leads there. In a squad the button goes and the benefits turn
  // green.
  SetVisible(_gotoButton, !isInSquad);
  _studied->SetIconGray(!isInSquad);
  if (isInSquad) {
    _studied->SetGreenBenefit();
  }
  SetVisible(_upgradeRedDot, study.HasExpToNext(potential.InternalId));
}

void BeastPotentialStateInDetailComponent::OnGotoClick() {
  // The button shows only while this beast is in no squad. Passing true opens the choice even if
  // another beast holds the squad, so that it can be replaced.
  OpenPotentialSquad(StudyType(), true);
}

void BeastPotentialStateInDetailComponent::Release() {
  BeastPotentialStateComponent::Release();
  // The flags are static and outlive the part. Left set, they would mark the next beast whose
  // details are opened without asking for it.
  ShowBeastTierHighlight = ShowBeastHighlight = false;
}

// ---- In a squad ----

void BeastPotentialStateInSquadComponent::Describe(WindowDescription<Self>& part) {
  part.Size(0, 136);
  // Only the locked look gets something more here: a button to the beast's details.
  DescribeLooks(part, "beast_potential_set_to_use")
      .locked.Button(BIND(_goToDetailBtn, "p_btn_go_to_detail"), "id_uppercase_go_to", &Self::OnGotoDetail)
      .Size(100, 48);
}

void BeastPotentialStateInSquadComponent::ShowAsCandidate() {
  // RefreshUI doesn't touch these two buttons or this text, so one call holds through later feeds.
  // The icon of a learned potential isn't covered: feed isIconClickAble as false to stop that
  // click too.
  SetVisible(_goToDetailBtn, false);
  SetVisible(_studyButton, false);
  _unstudiedText->SetText(Utils::I18N("beast_potential_assign_not_learned_tip"));
}

void BeastPotentialStateInSquadComponent::ShowPotentialStudied(const BeastStudyMainConfigCell& potential) {
  BeastPotentialStateComponent::ShowPotentialStudied(potential);
  // Tested because the part also shows candidates, which need not be in a squad.
  if (ModuleRefer::BeastStudyModule().HasJoinSquad(Item().beastInternalId)) {
    _studied->SetGreenBenefit();
  }
}

void BeastPotentialStateInSquadComponent::OnGotoDetail() {
  // Set before the window opens, so that the flag is there when its parts are shown. The detail
  // part clears it again on Release or OnDestroy.
  BeastPotentialStateInDetailComponent::ShowBeastTierHighlight = true;
  Open<BeastDetailUIMediator>({.Uid = Beasts::PlayerUid(), .BeastInternalId = Item().beastInternalId});
}
