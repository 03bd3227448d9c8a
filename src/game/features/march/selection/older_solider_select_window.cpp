// MarchSoliderSelectMediator: the older troop selection, which frees and heals beasts itself.
#include "data/db/rally.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/march/selection/troop_selection_window.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/ui/shop_links.h"

class MarchSoliderSelectMediator : public TroopSelectionWindow {
 public:
  using Self = MarchSoliderSelectMediator;
  static void Describe(WindowDescription<Self>& window) { window.Base<TroopSelectionWindow>(); }

 private:
  using BeastRow = std::shared_ptr<BeastDatabaseCell>;

  void OnOpen() override;
  Beasts ListBeasts() override;
  void SelectMax() override;
  void OnBeastClick(DinosaurInfo& beast) override;
  void OnQuickQueue() override;
  void ApplyTroopRet(const TroopFormationRet& formation) override;
  void OnMarchStart() override;

  /// 0 for none. A selection that no longer fits is cleared.
  void SelectBeast(int64_t beastId);
  void SelectWhenDone(const SentRequest& request, int64_t beastId);
  void AskToLeaveWall(int64_t beastId);
  void HealAtOnce(const BeastRow& beast);
};

REGISTER_WINDOW(MarchSoliderSelectMediator);

void MarchSoliderSelectMediator::OnOpen() {
  TroopSelectionWindow::OnOpen();
  Listen().On(DBRefer::BeastDatabase().OnModify, [this] { _beastTable->UpdateAllData(); });
}

TroopSelectionWindow::Beasts MarchSoliderSelectMediator::ListBeasts() {
  Beasts beasts = ModuleRefer::TroopFormationModule().GetDinosaurInfos();
  std::ranges::stable_sort(beasts, {},
                           [](const auto& beast) { return TroopFormationModule::GroupOf(*beast->dinoCell); });
  for (const auto& beast : beasts) {
    beast->showStatus = false;  // every tap reaches OnBeastClick
  }
  return beasts;
}

void MarchSoliderSelectMediator::SelectMax() {
  _selection.MaxSelection();
  const auto* march = dynamic_cast<const MapMarchParam*>(&Given());
  const bool isPlainGathering = march && typeid(*march) == typeid(MapMarchParam) && march->IsGatherMarch() &&
                                march->subType != MarchDatabaseCell::EnumSubType::super_mine_gather;
  if (const int64_t load = isPlainGathering ? march->GetMaxGatherResourceLoad() : 0; load > 0) {
    _selection.TrimToLoad(load, true);
  }
}

void MarchSoliderSelectMediator::OnQuickQueue() {
  _selection.SelectSoldierPercent(_selection.Count() > 0 ? 0 : 1);
  RefreshUI();
}

void MarchSoliderSelectMediator::OnBeastClick(DinosaurInfo& beast) {
  const BeastDatabaseCell& row = *beast.dinoCell;
  if (beast.selected) {
    SelectBeast(0);
  } else if (row.is_defend == 1) {
    AskToLeaveWall(row.i_beast);
  } else if (row.march_id != 0) {
    Toast("toast_beast_not_in_base");
  } else if (row.is_healing == 0 && row.stamina > 0) {
    SelectBeast(row.i_beast);
  } else {
    Open<BeastSelectConfirmMediator>({
        .beastCell = beast.dinoCell,
        .buttonACallback = [](const BeastRow&) { Open<BeastHospitalUIMeidator>(); },
        .buttonBCallback = To<&Self::HealAtOnce>(this),
    });
  }
}

void MarchSoliderSelectMediator::SelectBeast(int64_t beastId) {
  const int64_t before = _selection.Count();
  ChooseBeast(FindBeast(beastId));
  if (_selection.Count() < before) {
    _selection.ClearSelection();
  }
  RefreshUI();
}

void MarchSoliderSelectMediator::SelectWhenDone(const SentRequest& request, int64_t beastId) {
  request.Then(this, [=, this] { SelectBeast(beastId); });
}

void MarchSoliderSelectMediator::AskToLeaveWall(int64_t beastId) {
  Ask("beast_patrol_march_title", "beast_patrol_march_tip").Risky().OnYes(this, [=, this] {
    SelectWhenDone(ModuleRefer::BeastModule().Retreat({}), beastId);
  });
}

void MarchSoliderSelectMediator::HealAtOnce(const BeastRow& beast) {
  BeastModule& beasts = ModuleRefer::BeastModule();
  if (ModuleRefer::ResourceModule().Diamond() <
      beasts.GetInstantHealCost(static_cast<int32_t>(beast->i_beast))) {
    return Utils::OpenIAPDefaultShop();
  }
  SelectWhenDone(beast->is_healing != 0
                     ? beasts.SendFinishHealRequest(beasts.GetBeastHospitalSlotID(), beast->i_beast, {})
                     : beasts.SendInstantHealRequest(beast->i_beast, {}),
                 beast->i_beast);
}

void MarchSoliderSelectMediator::ApplyTroopRet(const TroopFormationRet& formation) {
  DinosaurInfo* beast = FindBeast(formation.beast);
  if (beast && beast->dinoCell->march_id == 0 && !beast->CanJoinMarch()) {
    beast->dinoCell->is_defend >= 1 ? Toast("toast_march_formation_beast_patrol")
                                    : NLogger::Log("the dino is no avaliable");
  }
  ChooseBeast(beast && beast->CanJoinMarch() ? beast : nullptr);
  _selection.SelectInGivenOrder(formation.AsTroops());
  RefreshUI();
}

void MarchSoliderSelectMediator::OnMarchStart() {
  // This window doesn't wait for the answer to a join.
  const auto* join = dynamic_cast<const JoinRallyMarchParameter*>(&Given());
  const bool stepsBack =
      join && DBRefer::RallyDatabase().FindCell(join->rally_id) && !join->ShouldShowMiniWonderWarning();
  TroopSelectionWindow::OnMarchStart();
  if (stepsBack) {
    UIManager::Instance().BackToPrevious();
  }
}
