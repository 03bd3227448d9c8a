// DugoutHideUIMediator: chooses the troops that go into hiding, and for how long.
#include "data/config/battle.h"
#include "data/db/beast.h"
#include "framework/ui/feed_in_place.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/buildings/dugout/dugout_module.h"
#include "game/features/buildings/dugout/parameters.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/ui/icons/unit_cell.h"
#include "game/ui/kit.h"
#include "net/requests/city.h"

// Lets the player pick a hiding time and a number of soldiers for each unit, then hands both to
// the dugout module. A time cell reports its click through a signal, and the window answers by
// moving the mark to that cell. The soldier table changes the selection through a handler set on
// each soldier, after which the total and the hide button are brought up to date. When goods or
// benefits change, the selection is built again from the city's soldiers and the earlier choice is
// put back.
class DugoutHideTimeCell : public Part<DugoutTimeConfigCell> {
 public:
  using Self = DugoutHideTimeCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 58).Card().Centered().Name("p_btn_time").OnClick(&Self::OnClick);
    card.Cover(BIND(_selected), "sp_card_on");
    card.Text(BIND(timeValue, "p_text_time")).Bold();
  }

  Signal<const DugoutTimeConfigCell&> onChosen;
  void ShowSelected(bool isSelected) { SetVisible(_selected, isSelected); }
  // Compares addresses, not contents, so two rows with equal values still count as different. This
  // needs the cell and the window to refer to the config row itself and not to a copy.
  bool Shows(const DugoutTimeConfigCell* time) const { return &Item() == time; }

 private:
  void OnFeed(const DugoutTimeConfigCell& time) override {
    timeValue->SetText(Utils::I18N(time.Description));
  }
  void OnClick() { onChosen(Item()); }

  Ref<engine::Image> _selected;
  Ref<engine::Text> timeValue;
};
REGISTER_PART(DugoutHideTimeCell);

class DugoutHideUIMediator : public Window<> {
 public:
  using Self = DugoutHideUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowTimeList();
  void ChooseTime(const DugoutTimeConfigCell& time);
  void ShowSoliderTable();
  void RefreshUI();
  void OnSoldierCountChanged(const UnitInfo& unit, int64_t value);
  void OnQuickQueue();
  void OnHideTroop();

  TroopSelection _selection;
  // Points at a config row. It stays null when the table has no rows, and then OnHideTroop sends
  // nothing.
  const DugoutTimeConfigCell* _time = nullptr;
  bool isQuickClick = false;  // the next press of the quick button clears the selection
  Ref<TableView> _soldiertable;
  Ref<PartList> _timetable;
  Ref<engine::Text> _troopCountInfo;
  Ref<engine::Button> _hideBtn;
};
REGISTER_WINDOW(DugoutHideUIMediator);

void DugoutHideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_dugout");
  auto [left, right] = window.Columns(1, 2);
  Pane times = left.Card();
  times.Heading("building_dugout_hide_time");
  times.Repeat<DugoutHideTimeCell>(BIND(_timetable, "p_time_table"));
  left.Space();
  left.Card().Figure("id_troops", BIND(_troopCountInfo, "p_value_troop"), "sp_icon_troop_infantry");
  right.List<UnitCell>(BIND(_soldiertable, "p_soldier_table")).Empty("march_no_troops_tip");
  Pane foot = right.Foot();
  foot.Button("id_uppercase_quick_select", &Self::OnQuickQueue).Name("p_btn_quick_queue");
  foot.Button(BIND(_hideBtn, "p_btn_hide"), "id_uppercase_hide_troops", &Self::OnHideTroop);
}

void DugoutHideUIMediator::OnOpen() {
  ModuleRefer::DugoutModule().SkipGuide();
  isQuickClick = false;
  ShowTimeList();
  ShowSoliderTable();
  RefreshUI();
  const auto showTroops = [this] {
    ShowSoliderTable();
    RefreshUI();
  };
  Listen().Event<GoodsChangedEvent>(showTroops);
  Listen().Event<BenefitsChangedEvent>(showTroops);
  // Also when it was opened again before the answer: there is room for one group only.
  Listen().Success<CityHideTroopParameter>(&Self::CloseSelf);
}

void DugoutHideUIMediator::ShowTimeList() {
  _time = nullptr;
  _timetable->Clear();
  for (const DugoutTimeConfigCell* time : ConfigRefer::DugoutTimeConfig().Rows()) {
    auto& cell = _timetable->Add<DugoutHideTimeCell>();
    cell.Feed(time);
    Listen().On(cell.onChosen, &Self::ChooseTime);
    // Only the first row is kept here, since later ones find _time already set. The window
    // therefore opens with a time chosen.
    _time = _time ? _time : time;
  }
  // Done after the loop because ChooseTime sets the mark on the cells that exist by then.
  if (_time) {
    ChooseTime(*_time);
  }
}

void DugoutHideUIMediator::ChooseTime(const DugoutTimeConfigCell& time) {
  _time = &time;
  // Goes through all the cells, not just the chosen one, so that the cell chosen before loses its
  // mark.
  for (size_t row = 0; row < _timetable->Count(); ++row) {
    auto& cell = _timetable->At<DugoutHideTimeCell>(row);
    cell.ShowSelected(cell.Shows(_time));
  }
}

void DugoutHideUIMediator::ShowSoliderTable() {
  using enum BeastStateEnum;
  const auto beasts = ModuleRefer::BeastModule().GetBeastsByState(
      {Beast_In_March, Beast_In_Defend, Beast_In_Hitted, Beast_In_Healing, Beast_In_Ready});
  // The old selection is taken out in the same step that puts the new one in, so its choice is
  // still at hand for Select below.
  const TroopSelection before =
      std::exchange(_selection, TroopSelection(ModuleRefer::TroopFormationModule().GetCitySoldierInfos()));
  // The first beast in one of the states listed above decides the capacity. Without such a beast,
  // 0 is passed as its id.
  _selection.SetMaximum(TroopSelection::CapacityWith(beasts.empty() ? 0 : beasts.front()->i_beast));
  _selection.Select(before.Chosen());
  // The soldiers now come from the new selection, so the handler has to be set again. Otherwise
  // edits in the table would not reach OnSoldierCountChanged.
  for (const auto& soldier : _selection.Soldiers()) {
    soldier->valueHandler = To<&Self::OnSoldierCountChanged>(this);
  }
  FeedInPlace(*_soldiertable, _selection.Soldiers(), &SoldierInfo::unitId);
}

void DugoutHideUIMediator::RefreshUI() {
  _soldiertable->UpdateAllData();
  _troopCountInfo->SetText(
      Format("{0}/{1}", AmountFormat::Whole(_selection.Count()), AmountFormat::Whole(_selection.Maximum())));
  BrimGUIUtils::ButtonEnable(*_hideBtn, _selection.Count() > 0);
}

// The check also ends a circle: RefreshUI redraws the rows, and a row that reports the count
// already stored must not cause another refresh.
void DugoutHideUIMediator::OnSoldierCountChanged(const UnitInfo& unit, int64_t value) {
  if (value != unit.selectedCount) {  // otherwise the row has only been drawn
    _selection.SetCount(unit.unitId, value);
    RefreshUI();
  }
}

void DugoutHideUIMediator::OnQuickQueue() {
  // Presses alternate between 1, the full share, and 0. The flag follows the presses alone, so
  // edits made by hand in the table do not change what the next press does.
  _selection.SelectSoldierPercent(isQuickClick ? 0 : 1);
  isQuickClick = !isQuickClick;
  RefreshUI();
}

void DugoutHideUIMediator::OnHideTroop() {
  if (_time == nullptr) {
    return;
  }
  Troops troops;
  for (const auto& [unit, count] : _selection.Chosen()) {
    // Units with a count of zero are left out of the request: 50 of one unit and 0 of another are
    // sent as the 50 alone.
    if (count > 0) {
      troops[unit] = count;
    }
  }
  // The window is not closed here. That is left to the success listener set in OnOpen.
  ModuleRefer::DugoutModule().SendHideTroop(troops, _time->InternalId, _hideBtn);
}
