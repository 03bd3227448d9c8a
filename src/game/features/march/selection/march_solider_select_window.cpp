// MarchSoliderSelectUIMediator: the newer troop selection.
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/march/selection/troop_selection_window.h"
#include "game/features/military/formations/troop_formation_module.h"

// The overrides work on the `_selection` and `_beasts` of the base window. Those that answer a
// click or a formation end in RefreshUI, while SelectMax leaves the redraw to its caller.
class MarchSoliderSelectUIMediator : public TroopSelectionWindow {
 public:
  using Self = MarchSoliderSelectUIMediator;
  static void Describe(WindowDescription<Self>& window) { window.Base<TroopSelectionWindow>(); }

 private:
  Beasts ListBeasts() override;
  void SelectMax() override;
  void OnBeastClick(DinosaurInfo& beast) override;
  void OnQuickQueue() override;
  void ApplyTroopRet(const TroopFormationRet& formation) override;

  // Set by the first OnQuickQueue and not reset here, so a later call can clear the selection.
  bool _hasQuickQueued = false;
};

REGISTER_WINDOW(MarchSoliderSelectUIMediator);

TroopSelectionWindow::Beasts MarchSoliderSelectUIMediator::ListBeasts() {
  using enum BeastStateEnum;
  const std::vector<BeastStateEnum> lastToFirst = {Beast_In_March, Beast_In_Defend, Beast_In_Hitted,
                                                   Beast_In_Healing, Beast_In_Ready};
  Beasts beasts = ModuleRefer::TroopFormationModule().GetDinosaurInfos();
  // The highest order value comes first, and the stable sort keeps beasts of equal value in the
  // order the module gave them.
  std::ranges::stable_sort(beasts, std::greater(), [&](const auto& beast) {
    return beast->dinoCell->GetStateOrderValue(lastToFirst);
  });
  return beasts;
}

// Fills first and trims afterwards, because TrimToLoad only lowers counts. The chosen beast's id
// goes along since the load is worked out with that beast.
void MarchSoliderSelectUIMediator::SelectMax() {
  _selection.MaxSelection();
  if (Given().IsGatherMarch()) {
    _selection.TrimToLoad(Given().GetMaxGatherResourceLoad(), _beasts.ChosenId());
  }
}

void MarchSoliderSelectUIMediator::OnBeastClick(DinosaurInfo& beast) {
  if (beast.selected) {
    ChooseBeast(nullptr);
    _selection.ClearSelection();
  } else {
    ChooseBeast(&beast);
  }
  RefreshUI();
}

/// Clears what it would choose, but for the first time: the window opens with that.
void MarchSoliderSelectUIMediator::OnQuickQueue() {
  // Must be copied before SelectMax overwrites the counts, or the comparison below would have
  // nothing to compare with.
  const Troops before = _selection.Chosen();
  SelectMax();
  // The exchange stands left of `&&` so that it runs on each call and sets the flag even if the
  // selection changed.
  if (std::exchange(_hasQuickQueued, true) && _selection.Chosen() == before) {
    _selection.ClearSelection();
  }
  RefreshUI();
}

void MarchSoliderSelectUIMediator::ApplyTroopRet(const TroopFormationRet& formation) {
  DinosaurInfo* beast = _beasts.Find(formation.beast);
  // A beast that is missing or can't join is dropped, but the formation's troops are still
  // selected.
  ChooseBeast(beast && beast->CanJoinMarch() ? beast : nullptr);
  _selection.Select(formation.AsTroops());
  RefreshUI();
}
