/*
 * Shows either a row of saved formations or a button that leads to getting them, and passes on the
 * formation that is clicked. RefreshUI picks the pane and creates the cells when they are first
 * needed, giving each its slot index and click handler. A click ends in a dialog, in another
 * window or in the `formationChosen` signal, depending on the state of the slot.
 */
#include "game/features/march/selection/march_troop_formation_component.h"

#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/military/formations/parameters.h"

REGISTER_PART(MarchTroopFormationComponent);

void MarchTroopFormationComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane slots = card.Row(BIND(_enableTroopFormation, "p_troop_formation_setted"));
  slots.Text("march_saved_formations");
  slots.Repeat<TroopFormationCell>(BIND(_cells)).Sideways().Size(230, 68);
  Pane locked = card.Row(BIND(_disableTroopFormation, "p_troop_formation_unsetted"));
  locked.Text("march_saved_formations");
  locked.Button("id_uppercase_edit_formation", &Self::OnTroopFormation).Name("p_btn_troop_formation");
}

void MarchTroopFormationComponent::RefreshUI() {
  // Cells are not removed here, so once they exist the pane stays enabled whatever the module
  // answers.
  const bool isEnabled = ModuleRefer::TroopFormationModule().IsTroopFormationEnbale() || _cells->Count() > 0;
  SetVisible(_enableTroopFormation, isEnabled);
  SetVisible(_disableTroopFormation, !isEnabled);
  // A cell is added only when `index` equals the count, so a cell's position stays equal to its
  // slot index. Later refreshes reuse the cells.
  for (int32_t index = 0; isEnabled && index < TroopFormationModule::SlotCount; ++index) {
    if (std::cmp_less(index, _cells->Count())) {
      _cells->At<TroopFormationCell>(index).RefrshUI();
    } else {
      _cells->Add<TroopFormationCell>().Feed(
          TroopForamtionCellData{index, To<&Self::OnApplyTroopFormationClicked>(this)});
    }
  }
}

void MarchTroopFormationComponent::OnApplyTroopFormationClicked(const TroopForamtionCellData& slot) {
  TroopFormationModule& formations = ModuleRefer::TroopFormationModule();
  if (!formations.IsTroopFormationUnlocked(slot.index)) {
    return OnTroopFormation();
  }
  const TroopFormationRet* saved = formations.GetTroopFormationRet(slot.index);
  if (saved == nullptr) {
    UIManager::Instance().Open(UINameConstant::ParadeGroundUIMediator);
    return;
  }
  // Unmarking all cells before marking the clicked one leaves a single cell selected.
  for (size_t index = 0; index < _cells->Count(); ++index) {
    _cells->At<TroopFormationCell>(index).UnSelected();
  }
  slot.troopCellUI->SetSelect();
  formationChosen(*saved);
}

void MarchTroopFormationComponent::OnTroopFormation() {
  Open<TroopFormationGetMoreUIMediator>();
}
