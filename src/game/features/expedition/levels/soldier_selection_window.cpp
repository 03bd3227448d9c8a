// PVESoldierSelectUIMediator: the last step before a battle of the expedition. The troops are the level's
// own; the player chooses the beast that leads them.
#include "data/config/city_pve.h"
#include "game/base/economy_events.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/parts/dinosaur_cell.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/parameters.h"
#include "game/features/march/selection/beast_choice.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/features/march/selection/troop_totals.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/unit_cell.h"
#include "game/ui/kit.h"

// Lets the player choose a beast for a march with lent soldiers, then starts the battle through
// the window's own parameter. The choice of a beast drives the rest: ChooseBeast derives a
// capacity from it, builds a new selection, fills it and has the table, totals and buttons drawn
// from that. Clearing and refilling work on the same selection, and changed benefits run the whole
// chain again. The troops and the beast have to be written into the parameter before the challenge
// begins.
class PVESoldierSelectUIMediator : public Window<CityPVEMarchParam> {
 public:
  using Self = PVESoldierSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowBeastTable();
  void ChooseBeast(DinosaurInfo* beast);
  void OnBenefitsChanged();
  // A tap on the beast that is already selected passes null. ChooseBeast handles this like another
  // choice, so capacity and troops are worked out again.
  void OnBeastClick(DinosaurInfo& beast) { ChooseBeast(beast.selected ? nullptr : &beast); }
  void ShowMarchStateInfo();
  void ClearOrFillSelection();
  void OnMarchStart();
  void March();
  void OnReinforceTroopCapacityUpdated(const ReinforceTroopCapacityEvent& event);

  BeastChoice _beasts;
  TroopSelection _selection;
  Ref<TableView> _beastTable;
  Ref<TableView> _soldierTable;
  Ref<TroopTotals> _totals;
  Ref<engine::Button> _marchBtn;
  Ref<engine::Text> _clearText;
};
REGISTER_WINDOW(PVESoldierSelectUIMediator);

void PVESoldierSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_march").Sample([] {
    CityPVEMarchParam march;
    march.i_level = ConfigRefer::CityPveMainConfig().Rows()[0]->InternalId;
    return march;
  });
  auto [left, right] = window.Columns(2, 3);
  Pane beasts = left.Card().Grow();
  beasts.Heading("march_leading_beast");
  beasts.List<DinosaurCell>(BIND(_beastTable, "p_beast_table"), 3).Empty("march_no_beast_yet_tip");
  left.Part(BIND(_totals));
  right.Paragraph("expedition_lent_troops");
  right.List<UnitCell>(BIND(_soldierTable, "p_soldier_table")).Empty("march_no_troops_tip");
  Pane foot = right.Foot();
  foot.Button("id_uppercase_clear", &Self::ClearOrFillSelection)
      .Name("p_btn_clear")
      .Caption(BIND(_clearText, "p_text_clear"));
  foot.Button(BIND(_marchBtn, "p_btn_march"), "id_uppercase_send_march", &Self::OnMarchStart);
}

void PVESoldierSelectUIMediator::OnOpen() {
  _totals->SetLoadIcon(Given().GetTroopLoadImage());
  // This also chooses the first beast, which fills the soldier table and the totals for the
  // opening.
  ShowBeastTable();
  Listen().Event<BenefitsChangedEvent>(&Self::OnBenefitsChanged);
  Listen().Event<ReinforceTroopCapacityEvent>(&Self::OnReinforceTroopCapacityUpdated);
}

void PVESoldierSelectUIMediator::ShowBeastTable() {
  BeastChoice::Beasts beasts;
  for (const auto& beast : ModuleRefer::CityPVEModule().GetPVEBeasts()) {
    // The info lives behind a shared pointer, so its address stays the same when the vector grows
    // or is moved. Clicks and ChooseBeast work with such addresses.
    DinosaurInfo& info = *beasts.emplace_back(std::make_shared<DinosaurInfo>());
    info.dinoCell = beast;
    info.showStatus = false;
  }
  _beasts.Show(*_beastTable, std::move(beasts), To<&Self::OnBeastClick>(this));
  // First() looks among the beasts that Show has just been given, so the two calls can't change
  // places.
  ChooseBeast(_beasts.First());
}

/// The number of troops follows the beast.
void PVESoldierSelectUIMediator::ChooseBeast(DinosaurInfo* beast) {
  // The choice comes first because ChosenId() is read below for the capacity, and again for the
  // load in ShowMarchStateInfo.
  _beasts.Choose(beast);
  const CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  const int64_t capacity = expedition.CalculateMaxTroopCount(_beasts.ChosenId());
  // The selection is replaced as a whole, so whatever the player had cleared is forgotten here.
  // OnBenefitsChanged has to restore it for that reason.
  _selection = TroopSelection(expedition.GetAllPVESoldiers(Given().i_level, Given().special, capacity));
  // The limit is set before MaxSelection, so that the fill is made against the new beast's
  // capacity.
  _selection.SetMaximum(capacity);
  _selection.MaxSelection();
  _soldierTable->SetItems(_selection.Soldiers());
  ShowMarchStateInfo();
}

/// What the player has cleared stays cleared.
void PVESoldierSelectUIMediator::OnBenefitsChanged() {
  // This is read before ChooseBeast, which fills the selection again and would hide that it was
  // empty.
  const bool isCleared = _selection.Count() == 0;
  // The same beast is chosen anew by its id, because its capacity may differ under the new
  // benefits.
  ChooseBeast(_beasts.Find(_beasts.ChosenId()));
  if (isCleared) {
    // ChooseBeast has just filled the selection, so its count is above 0 and this call takes the
    // clearing branch.
    ClearOrFillSelection();
  }
}

void PVESoldierSelectUIMediator::ShowMarchStateInfo() {
  // The load takes two steps: the chosen beast's benefits are applied first, then the march
  // parameter turns the result into the value shown.
  _totals->Show(_selection, Given().GetRealLoadValue(
                                TroopSelection::WithBenefits(_selection.Load(), _beasts.ChosenId())));
  const bool isEmpty = _selection.Count() == 0;
  // An empty selection can't march. The other button then offers to fill the troops instead of
  // clearing them.
  BrimGUIUtils::ButtonEnable(*_marchBtn, !isEmpty);
  _clearText->SetText(Utils::I18N(isEmpty ? "id_uppercase_quick_select" : "id_uppercase_clear"));
}

/// The counts of lent soldiers can't be set one by one, so what was cleared is also filled here.
void PVESoldierSelectUIMediator::ClearOrFillSelection() {
  _selection.Count() > 0 ? _selection.ClearSelection() : _selection.MaxSelection();
  _soldierTable->UpdateAllData();
  ShowMarchStateInfo();
}

void PVESoldierSelectUIMediator::OnMarchStart() {
  // The choice is stored before DoWhenFree, since March takes no arguments and finds it in the
  // parameter.
  Given().soliderTroops = _selection.Chosen();
  Given().beastInternalId = _beasts.ChosenId();
  DoWhenFree(*this, _marchBtn, To<&Self::March>(this));
}

/// The player may have ordered a battle, gone back and chosen another beast. Then that battle begins now.
void PVESoldierSelectUIMediator::March() {
  if (ModuleRefer::CityPVEModule().ResultData().needDisplay) {
    return CloseSelf();
  }
  // Success and failure both close the window.
  Given().Challenge(_marchBtn).Then(this, &Self::CloseSelf).Else(this, &Self::CloseSelf);
}

void PVESoldierSelectUIMediator::OnReinforceTroopCapacityUpdated(const ReinforceTroopCapacityEvent& event) {
  Given().SetMaxTroopCount(event.LeftCapacity);
  // The limit can shrink here but not grow. With a maximum of 500 and a parameter that gives 300
  // it becomes 300; if the parameter later gives 800 it stays at 300, until ChooseBeast sets a new
  // capacity.
  _selection.SetMaximum(std::min(_selection.Maximum(), Given().GetMaxTroopCount()));
  NLogger::Trace("OnReinforceTroopCapacityUpdated = {0}", _selection.Maximum());
}
