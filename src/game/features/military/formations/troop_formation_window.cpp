// TroopFormationUIMediator: a beast and troops, saved to fill a march at one tap.
#include "game/base/module_refer.h"
#include "game/features/beast/parts/dinosaur_cell.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/features/military/formations/parameters.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/ui/icons/unit_cell.h"
#include "game/ui/kit.h"

class TroopFormationUIMediator : public Window<TroopFormationUIParam> {
 public:
  using Self = TroopFormationUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TroopFormationUIParam& given) override;
  void ApplyTroopFormationRet(const TroopFormationRet& saved);
  void OnDinoClicked(DinosaurInfo& beast) { SelectBeast(_selectedDino == &beast ? nullptr : &beast); }
  void SelectBeast(DinosaurInfo* beast);
  void OnSoldierCountChanged(const UnitInfo& unit, int64_t value);
  void QuickQueue();
  void RefreshUI();
  void ShowTotals();
  void SaveTroopFormationClicked();
  int64_t ChosenBeastId() const { return _selectedDino ? _selectedDino->dinoCell->i_beast : 0; }

  Ref<engine::Text> _title;
  Ref<TableView> _beastTable;
  Ref<TableView> _soldiertable;
  Ref<engine::Text> _troopCountInfo;
  Ref<engine::Text> _troopLoad;
  Ref<engine::Text> _troopPower;
  Ref<engine::Button> _save;

  std::vector<std::shared_ptr<DinosaurInfo>> _allDinoSaur;
  DinosaurInfo* _selectedDino = nullptr;  // one of them
  TroopSelection _selection;
};

REGISTER_WINDOW(TroopFormationUIMediator);

void TroopFormationUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_title)).Sample([] { return TroopFormationUIParam{}; });
  auto [left, right] = window.Columns(2, 3);
  Pane beasts = left.Card().Grow();
  beasts.Heading("march_leading_beast");
  beasts.List<DinosaurCell>(BIND(_beastTable, "p_beast_table"), 3).Empty("march_no_beast_yet_tip");
  Pane totals = left.Card();
  totals.Figure("id_troops", BIND(_troopCountInfo, "p_value_troop_amount"), "sp_icon_troop_infantry");
  totals.Figure("id_troop_power", BIND(_troopPower, "p_value_troop_power"), "sp_icon_attack");
  totals.Figure("id_troop_load", BIND(_troopLoad, "p_value_troop_load"), "sp_icon_troop_load");

  right.List<UnitCell>(BIND(_soldiertable, "p_soldier_table")).Empty("march_no_troops_tip");
  Pane foot = right.Foot();
  foot.Button("id_uppercase_quick_select", &Self::QuickQueue).Name("p_btn_quick_queue");
  foot.Button(BIND(_save, "p_btn_save"), "id_uppercase_save", &Self::SaveTroopFormationClicked);
}

void TroopFormationUIMediator::OnOpen(const TroopFormationUIParam& given) {
  TroopFormationModule& formations = ModuleRefer::TroopFormationModule();
  _title->SetText(Utils::I18N("troop_formation_num_title", "0", given.troopFomationIndex + 1));
  _allDinoSaur = formations.GetDinosaurInfos();
  for (const auto& beast : _allDinoSaur) {
    beast->showStatus = false;
    beast->clickHandler = To<&Self::OnDinoClicked>(this);
  }
  _beastTable->SetItems(_allDinoSaur);
  _selection = TroopSelection(formations.GetSoldierInfos());
  for (const auto& soldier : _selection.Soldiers()) {
    soldier->valueHandler = To<&Self::OnSoldierCountChanged>(this);
  }
  _soldiertable->SetItems(
      std::vector<std::shared_ptr<UnitInfo>>(_selection.Soldiers().begin(), _selection.Soldiers().end()));
  SelectBeast(nullptr);
  if (const TroopFormationRet* saved = formations.GetTroopFormationRet(given.troopFomationIndex)) {
    ApplyTroopFormationRet(*saved);
  }
}

/// Numbers that no longer fit would leave a march of odd troops, so the best ones are chosen in their place.
void TroopFormationUIMediator::ApplyTroopFormationRet(const TroopFormationRet& saved) {
  const auto beast = std::ranges::find(_allDinoSaur, saved.beast,
                                       [](const auto& each) -> int64_t { return each->dinoCell->i_beast; });
  SelectBeast(beast == _allDinoSaur.end() ? nullptr : beast->get());
  int64_t owned = 0;
  const Troops wanted = saved.AsTroops();
  for (const auto& soldier : _selection.Soldiers()) {
    owned += std::min(soldier->totalCount, wanted.Get(soldier->unitId));
  }
  if (owned > _selection.Maximum()) {
    return QuickQueue();
  }
  _selection.Select(wanted);
  RefreshUI();
}

void TroopFormationUIMediator::SelectBeast(DinosaurInfo* beast) {
  _selectedDino = beast;
  for (const auto& each : _allDinoSaur) {
    each->selected = each.get() == beast;
  }
  _beastTable->UpdateAllData();
  _selection.SetMaximum(TroopSelection::CapacityWith(ChosenBeastId()));
  RefreshUI();
}

void TroopFormationUIMediator::OnSoldierCountChanged(const UnitInfo& unit, int64_t value) {
  if (value == unit.selectedCount) {
    return;  // the row has only been drawn
  }
  _selection.SetCount(unit.unitId, value);
  unit.selectedCount == value ? ShowTotals() : RefreshUI();
}

void TroopFormationUIMediator::QuickQueue() {
  _selection.MaxSelection();
  RefreshUI();
}

void TroopFormationUIMediator::RefreshUI() {
  _soldiertable->UpdateAllData();
  ShowTotals();
}

void TroopFormationUIMediator::ShowTotals() {
  _troopCountInfo->SetText(
      Format("{0}/{1}", AmountFormat::Whole(_selection.Count()), AmountFormat::Whole(_selection.Maximum())));
  _troopLoad->SetText(
      AmountFormat::Whole(static_cast<int64_t>(TroopSelection::WithBenefits(_selection.Load()))));
  _troopPower->SetText(AmountFormat::Whole(_selection.Power()));
  BrimGUIUtils::ButtonEnable(*_save, _selection.Count() > 0);
}

void TroopFormationUIMediator::SaveTroopFormationClicked() {
  TroopFormationRet formation{.troopFormationIndex = Given().troopFomationIndex, .beast = ChosenBeastId()};
  for (const auto& soldier : _selection.Soldiers()) {
    formation.soldiers.push_back({soldier->unitId, soldier->selectedCount});
  }
  ModuleRefer::TroopFormationModule()
      .SaveTroopFormationRet(Given().troopFomationIndex, std::move(formation))
      .Then(this, [] { UIManager::Instance().BackToPrevious(); });
}
