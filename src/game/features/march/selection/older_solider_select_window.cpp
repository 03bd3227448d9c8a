// MarchSoliderSelectMediator: the older troop selection.
#include "data/db/rally.h"
#include "game/base/module_refer.h"
#include "game/features/march/selection/troop_selection_window.h"
#include "game/features/military/formations/troop_formation_module.h"

// Overrides how the base window lists beasts and how it fills, clears and hands over the
// selection. Unlike SelectMax, the handlers for beasts, quick queue and formations redraw with
// RefreshUI themselves.
class MarchSoliderSelectMediator : public TroopSelectionWindow {
 public:
  using Self = MarchSoliderSelectMediator;
  static void Describe(WindowDescription<Self>& window) { window.Base<TroopSelectionWindow>(); }

 private:
  Beasts ListBeasts() override;
  void SelectMax() override;
  void OnBeastClick(DinosaurInfo& beast) override;
  void OnQuickQueue() override;
  void ApplyTroopRet(const TroopFormationRet& formation) override;
  void OnMarchStart() override;
};

REGISTER_WINDOW(MarchSoliderSelectMediator);

TroopSelectionWindow::Beasts MarchSoliderSelectMediator::ListBeasts() {
  Beasts beasts = ModuleRefer::TroopFormationModule().GetDinosaurInfos();
  // Lowest group first; beasts of the same group keep the module's order.
  std::ranges::stable_sort(beasts, {},
                           [](const auto& beast) { return TroopFormationModule::GroupOf(*beast->dinoCell); });
  return beasts;
}

void MarchSoliderSelectMediator::SelectMax() {
  _selection.MaxSelection();
  const auto* march = dynamic_cast<const MapMarchParam*>(&Given());
  // The exact type is compared because rallies, joins and SuperMineGatherParam derive from
  // MapMarchParam and would pass the cast too. The null test has to come first, since `typeid` of
  // a dereferenced null pointer throws.
  const bool isPlainGathering = march && typeid(*march) == typeid(MapMarchParam) && march->IsGatherMarch() &&
                                march->subType != MarchDatabaseCell::EnumSubType::super_mine_gather;
  // A load of 0 means no trimming. TrimToLoad would otherwise cut the first row that carries
  // anything to one soldier and the later rows to none.
  if (const int64_t load = isPlainGathering ? march->GetMaxGatherResourceLoad() : 0; load > 0) {
    _selection.TrimToLoad(load, _beasts.ChosenId(), true);
  }
}

void MarchSoliderSelectMediator::OnQuickQueue() {
  // Works as a switch: with anything selected it asks for 0 of each kind, otherwise for all, which
  // Select then caps at the maximum.
  _selection.SelectSoldierPercent(_selection.Count() > 0 ? 0 : 1);
  RefreshUI();
}

/// A selection that no longer fits is cleared.
void MarchSoliderSelectMediator::OnBeastClick(DinosaurInfo& beast) {
  // Counted before the beast changes. If the change cuts 1000 selected troops to 800, the
  // remaining 800 are cleared as well.
  const int64_t before = _selection.Count();
  ChooseBeast(beast.selected ? nullptr : &beast);
  if (_selection.Count() < before) {
    _selection.ClearSelection();
  }
  RefreshUI();
}

void MarchSoliderSelectMediator::ApplyTroopRet(const TroopFormationRet& formation) {
  DinosaurInfo* beast = _beasts.Find(formation.beast);
  // Speaks up only for a beast that exists, is on no march and still can't join. One that is
  // missing or marching is left out silently.
  if (beast && beast->dinoCell->march_id == 0 && !beast->CanJoinMarch()) {
    beast->dinoCell->is_defend >= 1 ? Toast("toast_march_formation_beast_patrol")
                                    : NLogger::Log("the dino is no avaliable");
  }
  ChooseBeast(beast && beast->CanJoinMarch() ? beast : nullptr);
  // When the maximum is too small for the whole formation, the kinds it names first get the room,
  // not the highest tiers.
  _selection.SelectInGivenOrder(formation.AsTroops());
  RefreshUI();
}

void MarchSoliderSelectMediator::OnMarchStart() {
  // This window doesn't wait for the answer to a join.
  const auto* join = dynamic_cast<const JoinRallyMarchParameter*>(&Given());
  // Worked out before the base call, so that nothing the start changes can alter the answer.
  const bool stepsBack =
      join && DBRefer::RallyDatabase().FindCell(join->rally_id) && !join->ShouldShowMiniWonderWarning();
  TroopSelectionWindow::OnMarchStart();
  if (stepsBack) {
    UIManager::Instance().BackToPrevious();
  }
}
