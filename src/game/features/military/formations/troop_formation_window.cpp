// TroopFormationUIMediator: a beast and troops, saved to fill a march at one tap.
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/parts/dinosaur_cell.h"
#include "game/features/march/selection/beast_choice.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/features/march/selection/troop_totals.h"
#include "game/features/military/formations/parameters.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/ui/icons/unit_cell.h"
#include "game/ui/kit.h"

// Edits one slot on a working copy, so leaving without saving changes nothing. The beast sets the
// capacity, the capacity limits the selection, and changes to either end in ShowTotals, which also
// decides whether the formation can be saved.
class TroopFormationUIMediator : public Window<TroopFormationUIParam> {
 public:
  using Self = TroopFormationUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TroopFormationUIParam& given) override;
  void ApplyTroopFormationRet(const TroopFormationRet& saved);
  // A tap on the chosen beast takes the choice back.
  void OnDinoClicked(DinosaurInfo& beast) { SelectBeast(beast.selected ? nullptr : &beast); }
  void SelectBeast(DinosaurInfo* beast);
  void UpdateCapacity();
  void OnSoldierCountChanged(const UnitInfo& unit, int64_t value);
  void QuickQueue();
  void RefreshUI();
  void ShowTotals();
  void SaveTroopFormationClicked();

  Ref<engine::Text> _title;
  Ref<TableView> _beastTable;
  Ref<TableView> _soldiertable;
  Ref<TroopTotals> _totals;
  Ref<engine::Button> _save;

  BeastChoice _beasts;
  TroopSelection _selection;
};

REGISTER_WINDOW(TroopFormationUIMediator);

void TroopFormationUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_title)).Sample([] { return TroopFormationUIParam{}; });
  auto [left, right] = window.Columns(2, 3);
  Pane beasts = left.Card().Grow();
  beasts.Heading("march_leading_beast");
  beasts.List<DinosaurCell>(BIND(_beastTable, "p_beast_table"), 3).Empty("march_no_beast_yet_tip");
  left.Part(BIND(_totals));

  right.List<UnitCell>(BIND(_soldiertable, "p_soldier_table")).Empty("march_no_troops_tip");
  Pane foot = right.Foot();
  foot.Button("id_uppercase_quick_select", &Self::QuickQueue).Name("p_btn_quick_queue");
  foot.Button(BIND(_save, "p_btn_save"), "id_uppercase_save", &Self::SaveTroopFormationClicked);
}

void TroopFormationUIMediator::OnOpen(const TroopFormationUIParam& given) {
  TroopFormationModule& formations = ModuleRefer::TroopFormationModule();
  _title->SetText(Utils::I18N("troop_formation_num_title", "0", given.troopFomationIndex + 1));
  BeastChoice::Beasts beasts = formations.GetDinosaurInfos();
  for (const auto& beast : beasts) {
    beast->showStatus = false;
  }
  _beasts.Show(*_beastTable, std::move(beasts), To<&Self::OnDinoClicked>(this));
  _selection = TroopSelection(formations.GetSoldierInfos());
  for (const auto& soldier : _selection.Soldiers()) {
    // Set before the table gets the soldiers, because a row already reports its count when it is
    // drawn.
    soldier->valueHandler = To<&Self::OnSoldierCountChanged>(this);
  }
  _soldiertable->SetItems(_selection.Soldiers());
  // Sets the capacity without a beast and fills the totals, so that an empty slot shows a complete
  // window too.
  SelectBeast(nullptr);
  if (const TroopFormationRet* saved = formations.GetTroopFormationRet(given.troopFomationIndex)) {
    ApplyTroopFormationRet(*saved);
  }
  Listen().Event<BenefitsChangedEvent>(&Self::UpdateCapacity);
}

/// Numbers that no longer fit would leave a march of odd troops, so the best ones are chosen in their place.
void TroopFormationUIMediator::ApplyTroopFormationRet(const TroopFormationRet& saved) {
  // Comes first because the beast sets the maximum that is compared below.
  SelectBeast(_beasts.Find(saved.beast));
  int64_t owned = 0;
  const Troops wanted = saved.AsTroops();
  for (const auto& soldier : _selection.Soldiers()) {
    // Counts only what the player still has. If 500 and 400 were saved and 300 and 400 are left,
    // the sum is 700: it fits a maximum of 700, while one of 600 leads to the quick selection.
    owned += std::min(soldier->totalCount, wanted.Get(soldier->unitId));
  }
  if (owned > _selection.Maximum()) {
    return QuickQueue();
  }
  _selection.Select(wanted);
  RefreshUI();
}

/// The troops stay while the player looks for another beast that leads as many.
void TroopFormationUIMediator::SelectBeast(DinosaurInfo* beast) {
  _beasts.Choose(beast);
  UpdateCapacity();
}

void TroopFormationUIMediator::UpdateCapacity() {
  // Reads the beast from the choice, so SelectBeast has to choose before it calls this.
  _selection.SetMaximumForLater(TroopSelection::CapacityWith(_beasts.ChosenId()));
  RefreshUI();
}

void TroopFormationUIMediator::OnSoldierCountChanged(const UnitInfo& unit, int64_t value) {
  // Also ends the circle in which a redrawn table reports its counts back to this handler.
  if (value == unit.selectedCount) {
    return;  // the row has only been drawn
  }
  _selection.SetCount(unit.unitId, value);
  // The selection may keep another number than the one asked for. If it took the value, the row
  // already shows it and the totals are enough; if 500 was asked and 300 kept, the table is
  // redrawn to show 300. This relies on the unit being the same object that the selection changes.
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
  _totals->Show(_selection,
                static_cast<int64_t>(TroopSelection::WithBenefits(_selection.Load(), _beasts.ChosenId())));
  // A beast alone can't be saved; at least one soldier has to be selected.
  BrimGUIUtils::ButtonEnable(*_save, _selection.Count() > 0);
}

void TroopFormationUIMediator::SaveTroopFormationClicked() {
  TroopFormationRet formation{.troopFormationIndex = Given().troopFomationIndex, .beast = _beasts.ChosenId()};
  // Units with a count of 0 are written as well.
  for (const auto& soldier : _selection.Soldiers()) {
    formation.soldiers.push_back({soldier->unitId, soldier->selectedCount});
  }
  // The window goes back only after the save has succeeded. If it is refused, the player's choice
  // is still there to be tried again.
  ModuleRefer::TroopFormationModule()
      .SaveTroopFormationRet(Given().troopFomationIndex, std::move(formation), _save)
      .Then(this, [] { UIManager::Instance().BackToPrevious(); });
}
