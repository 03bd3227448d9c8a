/*
 * Lets the player choose a beast and troops for a march and sends them off. The beast and the
 * march's own limit give the maximum, the maximum bounds the selection, and the selection gives
 * the totals, the march time and the state of the march button, so a change runs down that chain
 * before the redraw. `_offered` keeps the last choice made for the player: news about troops or
 * beasts renews an untouched offer, but leaves the player's own choice as far as it still fits.
 * Derived windows list the beasts and decide what the best offer is.
 */
#include "game/features/march/selection/troop_selection_window.h"

#include "data/db/city_ext.h"
#include "framework/ui/feed_in_place.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/parts/dinosaur_cell.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_troop_formation_component.h"
#include "game/features/march/selection/troop_totals.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/unit_cell.h"

void TroopSelectionWindow::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_march");
  auto [left, right] = window.Columns(2, 3);

  Pane beasts = left.Card().Grow();
  beasts.Heading("march_leading_beast");
  beasts.List<DinosaurCell>(BIND(_beastTable, "p_beast_table"), 3).Empty("march_no_beast_yet_tip");
  left.Part(BIND(_marchTroopFormation, "p_case_troop_formation_1"));

  left.Part(BIND(_totals));

  right.List<UnitCell>(BIND(_soldiertable, "p_soldier_table")).Empty("march_no_troops_tip");
  Pane foot = right.Foot();
  foot.Button(BIND(_equalizeBtn, "p_btn_equalize_1"), "id_uppercase_equalize", &Self::OnEqualize);
  foot.Button(BIND(_quickBtn, "p_btn_quick_queue_1"), "id_uppercase_quick_select", &Self::OnQuickQueue);
  foot.Button(BIND(_marchBtn, "p_btn_march_1"), "id_uppercase_send_march", &Self::OnMarchStart)
      .Detail("sp_icon_time", BIND(_marchTime, "p_value_march_1"));
}

void TroopSelectionWindow::OnOpen() {
  _totals->SetLoadIcon(Given().GetTroopLoadImage());
  // The rows have to exist before ShowBeastTable sets the maximum and before OfferMost fills them.
  ShowSoliderTable();
  ShowBeastTable();
  _marchTroopFormation->RefreshUI();
  OfferMost();
  RefreshUI();
  Listen().On(_marchTroopFormation->formationChosen, &Self::ApplyTroopRet);
  Listen().Event(EventConstant::MARCH_REINFORCE_CONFIRM_CLOSE, [this] {
    UIManager::Instance().Close(RuntimeId, nullptr, false);  // back to where the player came from
  });
  Listen().Event<ReinforceTroopCapacityEvent>(&Self::OnReinforceTroopCapacityUpdated);
  Listen().On(DBRefer::CityExtDatabase().OnModify, &Self::OnTroopsChanged);
  Listen().Event<BenefitsChangedEvent>(&Self::OnTroopsChanged);
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::OnBeastsChanged);
}

void TroopSelectionWindow::OnUnCover() {
  _marchTroopFormation->RefreshUI();
}

void TroopSelectionWindow::OnTroopsChanged() {
  // Asked before FitCapacity and ShowSoliderTable, as both can change the selection by themselves.
  // If 100 were offered and the player went down to 60, the 60 stay; if he left the 100, the most
  // is offered anew.
  const bool isOwnChoice = _selection.Chosen() != _offered;
  FitCapacity();
  ShowSoliderTable();
  if (isOwnChoice) {
    return ShowMarchStateInfo();
  }
  OfferMost();
  RefreshUI();
}

/// The chosen beast may have left with the march before, whose answer has only now come.
void TroopSelectionWindow::OnBeastsChanged() {
  const DinosaurInfo* chosen = _beasts.Find(_beasts.ChosenId());
  // With no beast chosen, or one that can still march, the selection stays and only the cells are
  // redrawn.
  if (chosen == nullptr || chosen->CanJoinMarch()) {
    return _beastTable->UpdateAllData();
  }
  const bool isOwnChoice = _selection.Chosen() != _offered;
  ShowBeastTable();
  if (!isOwnChoice) {
    OfferMost();
  }
  RefreshUI();
}

void TroopSelectionWindow::OfferMost() {
  SelectMax();
  _offered = _selection.Chosen();
}

void TroopSelectionWindow::ShowSoliderTable() {
  // The new rows start with nothing chosen and a maximum of 0, so the maximum is carried over
  // before the counts: the other way round Select would find no room.
  const TroopSelection before =
      std::exchange(_selection, TroopSelection(ModuleRefer::TroopFormationModule().GetCitySoldierInfos()));
  _selection.SetMaximum(before.Maximum());
  _selection.Select(before.Chosen());
  for (const auto& soldier : _selection.Soldiers()) {
    soldier->valueHandler = To<&Self::OnSoldierCountChanged>(this);
  }
  FeedInPlace(*_soldiertable, _selection.Soldiers(), &SoldierInfo::unitId);
  for (const auto& button : {_equalizeBtn, _quickBtn}) {
    BrimGUIUtils::ButtonEnable(*button, !_selection.Soldiers().empty());
  }
}

void TroopSelectionWindow::ShowBeastTable() {
  _beasts.Show(*_beastTable, ListBeasts(), To<&Self::OnBeastClick>(this));
  DinosaurInfo* first = _beasts.First();
  // Only the first is considered: if it can't march, none is chosen, even if a later one could.
  ChooseBeast(first && first->CanJoinMarch() ? first : nullptr);
}

void TroopSelectionWindow::ChooseBeast(DinosaurInfo* beast) {
  _beasts.Choose(beast);
  Given().beastInternalId = _beasts.ChosenId();  // the time of the march depends on it
  FitCapacity();
}

void TroopSelectionWindow::FitCapacity() {
  // The smaller limit holds: 5000 with the beast and 3000 for this march give 3000.
  _selection.SetMaximum(
      std::min(TroopSelection::CapacityWith(_beasts.ChosenId()), Given().GetMaxTroopCount()));
}

void TroopSelectionWindow::RefreshUI() {
  _soldiertable->UpdateAllData();
  ShowMarchStateInfo();
}

void TroopSelectionWindow::ShowMarchStateInfo() {
  _totals->Show(_selection, Given().GetRealLoadValue(
                                TroopSelection::WithBenefits(_selection.Load(), _beasts.ChosenId())));
  _marchTime->SetText(Utils::FormatSimpleTime(Given().GetMarchTime(_selection.ChosenKinds())));
  BrimGUIUtils::ButtonEnable(*_marchBtn, _selection.Count() > 0);
}

void TroopSelectionWindow::OnSoldierCountChanged(const UnitInfo& unit, int64_t value) {
  if (value == unit.selectedCount) {
    return;  // the row has only been drawn
  }
  _selection.SetCount(unit.unitId, value);
  // SetCount may grant less than was asked. With 300 asked and room for 200 the row holds 200, and
  // the table is redrawn to correct what it shows; if all was granted, the totals are enough.
  unit.selectedCount == value ? ShowMarchStateInfo() : RefreshUI();
}

void TroopSelectionWindow::OnEqualize() {
  const bool isExpedition = typeid(Given()) == typeid(CityPVEMarchParam);
  // An expedition counts as a single march; otherwise the share depends on the slots that remain.
  _selection.Equalize(isExpedition ? 1 : ModuleRefer::MarchModule().GetRemainSlot());
  RefreshUI();
}

void TroopSelectionWindow::OnMarchStart() {
  // Holds copies of the choice at the moment of the press, as DoWhenFree may run this later.
  const auto march = [this, troops = _selection.Chosen(), beast = _beasts.ChosenId()] {
    // What has left meanwhile was not to be had: the player looks again before he sends the rest.
    if (troops == _selection.Chosen() && beast == _beasts.ChosenId()) {
      Given().OnMarchStart(troops, beast, _marchBtn);
    } else {
      Toast("toast_march_selection_changed");
    }
  };
  DoWhenFree(*this, _marchBtn, march);
}

void TroopSelectionWindow::OnReinforceTroopCapacityUpdated(const ReinforceTroopCapacityEvent& event) {
  Given().SetMaxTroopCount(event.LeftCapacity);
  // This can only lower the maximum: 2000 with a new limit of 1500 becomes 1500, with 2500 it
  // stays 2000.
  _selection.SetMaximum(std::min(_selection.Maximum(), Given().GetMaxTroopCount()));
  NLogger::Trace("OnReinforceTroopCapacityUpdated = {0}", _selection.Maximum());
  _selection.MaxSelection();
  RefreshUI();
}
