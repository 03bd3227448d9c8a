/*
 * Shows one member's wounded and turns the player's choice among them into requests to heal, speed
 * up or cancel. Each feed rebuilds the unit list, decides whether the former choice survives, and
 * lets ShowTroops fill in counts, rows and prices. UpdateSelected stores the honour and diamond
 * prices that the heal buttons read later, so it has to run after a count changes. While troops
 * are being healed, a listener on each frame moves the bar and the speed-up price. Release ends
 * the listeners and forgets whose troops were shown.
 */
#include "game/features/alliance_territory/hospital/heal_panel.h"

#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/user_info_ext.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/buildings/heal/parameters.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/icons/unit_cell.h"
#include "util/ui/ui_utils.h"

REGISTER_PART(AllianceHospitalHealPanel);

namespace {

AllianceHospitalModule& Hospital() {
  return ModuleRefer::AllianceHospitalModule();
}

}  // namespace

void AllianceHospitalHealPanel::Describe(WindowDescription<Self>& part) {
  auto [left, right] = part.Columns(2, 5);
  left.Stage().Image("alliance_sites/sp_map_hospital");
  Pane totals = left.Card();
  Pane beds = totals.Column(BIND(_beds, "p_beds"));
  beds.Text("alliance_hospital_beds").Bold();
  beds.Bar(BIND(_capacitySlider, "p_progress_bar_capacity"))
      .Caption(BIND(_capacityValue, "p_value_capacity"));
  totals.Figure("alliance_hospital_to_heal", BIND(_selectedValue, "p_value_selected"));
  totals.Figure("alliance_hospital_cost", BIND(_resValue, "p_value_honor"),
                "sp_icon_resource_alliance_honor");
  right.Paragraph(BIND(_mask, "p_mask"), "alliance_hospital_allies_troops_tip").Small();
  right.List<UnitCell>(BIND(_tableView, "p_table_units")).Empty("hospital_no_troops_description");
  // Both cases are built once, and ShowButtons picks the one to show on each feed.
  Pane cases = right.States(BIND(_case));
  DescribeNormal(cases.Column().Name("p_case_normal"));
  DescribeOngoing(cases.Column().Name("p_case_ongoing"));
}

void AllianceHospitalHealPanel::DescribeNormal(Pane normal) {
  Pane buttons = normal.Foot();
  buttons.Button(BIND(_quickSelectBtn, "p_btn_quick_select"), "id_uppercase_quick_select",
                 &Self::OnQuickSelectClick);
  buttons.Button(BIND(_instantHealBtn, "p_btn_instant"), "id_uppercase_instant", &Self::OnInstantHealClick)
      .Yellow()
      .Price(BIND(_instantValue, "p_value_instant"));
  buttons.Button(BIND(_healBtn, "p_btn_heal"), "id_uppercase_heal", &Self::OnHealClick)
      .Green()
      .Detail("sp_icon_time", BIND(_healTime, "p_value_heal"));
}

void AllianceHospitalHealPanel::DescribeOngoing(Pane ongoing) {
  ongoing.Text(BIND(_curingHint, "p_text_curing")).Centered();
  ongoing.Bar(BIND(_timeSlider, "p_progress_bar_ongoing")).Caption(BIND(_timeText, "p_text_ongoing"));
  Pane buttons = ongoing.Foot();
  buttons.Button(BIND(_cancelBtn, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelClick).Red();
  buttons.Button(BIND(_speedupBtn, "p_btn_speed_up"), "id_uppercase_instant", &Self::OnSpeedupClick)
      .Yellow()
      .Price(BIND(_speedupValue, "p_value_speed_up"));
}

// With _choosingFrom back at 0, the next feed of unhealed troops counts as a new member and starts
// from the default choice. With _shown empty, ShowRows hands the table its items again instead of
// comparing them with rows that are gone.
void AllianceHospitalHealPanel::Release() {
  Listen().End();
  _choosingFrom = 0;
  _shown.clear();
  _tableView->SetItems(HealModule::Selection());
}

bool AllianceHospitalHealPanel::IsOwn() const {
  return Item().uid == ModuleRefer::PlayerModule().Uid();
}

// Returns true when the caller must stop. Healing at once and speeding up don't ask here, since
// diamonds may be spent on an ally's troops too.
bool AllianceHospitalHealPanel::RefuseForAlly() const {
  if (!IsOwn()) Toast("toast_cannot_use_allies_troops");
  return !IsOwn();
}

void AllianceHospitalHealPanel::OnFeed(const AllianceHospitalTroopData& troops) {
  // Each feed registers its listeners again below, so the former ones have to go first or they
  // would pile up.
  Listen().End();
  ShowCapacity();
  ShowButtons();
  // Has to be read before ListUnits, which reuses the unit objects and overwrites their
  // selectedCount.
  const Amounts chosen = ChosenUnits(_troopInfos);
  ListUnits();
  // Every change in the hospital brings the troops anew. What the player has chosen stays.
  const int64_t choosingFrom = troops.IsHealing() ? 0 : troops.uid;
  // The default choice returns when the member changes and when healing starts or ends. Two feeds
  // of uid 7 without healing keep the choice: the first finds 0 and resets, the second finds 7. A
  // feed during healing sets 0, so the next one with 7 resets again. An ally's troops start at Max
  // because they are healed all together.
  if (std::exchange(_choosingFrom, choosingFrom) != choosingFrom || choosingFrom == 0) {
    _currentStatus = IsOwn() ? Status::Recommend : Status::Max;
    _isChosenByHand = false;
  }
  // Puts the choice by hand back after ListUnits, cut to what is left: 10 chosen of a unit that
  // now has 6 becomes 6.
  if (_isChosenByHand) {
    for (const auto& unit : _troopInfos)
      unit->selectedCount = std::min(unit->totalCount, chosen.Get(unit->unitId));
  }
  ShowTroops();
  // Honour changes the recommended counts as well as the colour of the cost, so the whole of
  // ShowTroops runs. A choice by hand stays as it is.
  Listen().On(DBRefer::UserInfoExtDatabase().OnBatchChanged, &Self::ShowTroops);  // it has the honor
  if (troops.IsHealing()) {
    Listen().EveryFrame(&Self::UpdateHealing);
    UpdateHealing();
  }
}

void AllianceHospitalHealPanel::ShowCapacity() {
  // The capacity is that of the player's own wounded, so it says nothing about an ally's.
  SetVisible(_beds, IsOwn());
  const int64_t wounded = Item().TotalWounded();
  const int64_t capacity = Hospital().AllianceHospitalCapacity();
  // Dividing as float gives 0.25 for 30 of 120, where whole numbers would give 0. More wounded
  // than beds stop at a full bar.
  _capacitySlider->SetValue(std::min(1.f, static_cast<float>(wounded) / static_cast<float>(capacity)));
  _capacityValue->SetText(UIUtils::GetSimpleDisplayText(wounded, capacity));
}

void AllianceHospitalHealPanel::ShowButtons() {
  const bool isHealing = Item().IsHealing();
  const bool hasTroops = !Item().troopDetails.empty();
  _case->Show(isHealing ? Case::Ongoing : Case::Normal);
  SetVisible(_mask, !isHealing && !IsOwn());
  _curingHint->SetText(Utils::I18N(IsOwn() ? "alliance_hospital_your_troops_healing"
                                           : "alliance_hospital_allies_troops_healing"));
  SetGray(_cancelBtn, !IsOwn());
  // The instant button is left out because it also works for an ally; UpdateSelected enables it by
  // the selected count.
  for (const auto& button : {_quickSelectBtn, _healBtn}) {
    BrimGUIUtils::ButtonEnable(*button, hasTroops);
    // Comes after ButtonEnable, so that the grey of an ally's button is what remains. A click that
    // gets through is answered by RefuseForAlly.
    if (hasTroops) SetGray(button, !IsOwn());
  }
}

void AllianceHospitalHealPanel::ListUnits() {
  const HealModule::Selection former = std::exchange(_troopInfos, {});
  for (const AllianceHospitalTroopSub& troops : Item().troopDetails) {
    const auto known = std::ranges::find(former, troops.troopId, &UnitInfo::unitId);
    // A unit that was listed before keeps its object. ShowRows doesn't set the items again while
    // the ids are the same, so the table still holds the old objects and would miss the new
    // numbers if these were replaced.
    const auto unit = known == former.end() ? std::make_shared<SoldierInfo>() : *known;
    unit->unitId = troops.troopId;
    unit->totalCount = troops.total;
    // During healing this is the final count, and UpdateSelected sums it. Otherwise OnFeed or
    // ShowTroops replaces it.
    unit->selectedCount = troops.healing;
    unit->needDisplayCount = false;
    // Those who are being healed are neither chosen again nor given up.
    unit->showDismissButton = IsOwn() && troops.total > troops.healing;
    unit->dismissHandler = To<&Self::OnDismissClick>(this);
    // Cleared first because a reused unit may still have the handler from before the healing
    // began.
    unit->valueHandler = {};
    if (IsOwn() && !Item().IsHealing()) unit->valueHandler = To<&Self::OnValueChanged>(this);
    _troopInfos.push_back(unit);
  }
}

void AllianceHospitalHealPanel::ShowTroops() {
  if (!Item().IsHealing() && !_isChosenByHand) {
    // Recommend also starts from 0, because SelectRecommended skips units without stats and would
    // leave their old count standing.
    for (const auto& unit : _troopInfos)
      unit->selectedCount = _currentStatus == Status::Max ? unit->totalCount : 0;
    if (_currentStatus == Status::Recommend) SelectRecommended();
  }
  ShowRows();
  UpdateSelected();
}

/// The player may be choosing in a row that hasn't changed.
void AllianceHospitalHealPanel::ShowRows() {
  const Rows former = std::exchange(_shown, RowsNow());
  // New items are set only when the units or their order differ, or when there are none. With the
  // same units and other numbers the rows are just updated, and with nothing changed the table
  // isn't touched.
  if (_shown.empty() || !std::ranges::equal(former, _shown, {}, &Row::unitId, &Row::unitId)) {
    _tableView->SetItems(_troopInfos);
  } else if (former != _shown) {
    _tableView->UpdateAllData();
  }
}

// A snapshot of what a row shows, for comparing with the last one. The handler counts only as
// present or absent.
AllianceHospitalHealPanel::Rows AllianceHospitalHealPanel::RowsNow() const {
  Rows rows;
  for (const auto& unit : _troopInfos) {
    rows.push_back({unit->unitId, unit->selectedCount, unit->totalCount, unit->showDismissButton,
                    static_cast<bool>(unit->valueHandler)});
  }
  return rows;
}

// Spends the honour in list order, so earlier units come first. With 100 honour, 20 wounded at 3
// each are all taken and leave 40; of the next 10 at 7 each, 40 / 7 = 5 are taken and 5 honour is
// left. A unit that costs nothing is taken whole, which also avoids dividing by zero.
void AllianceHospitalHealPanel::SelectRecommended() {
  int64_t honor = Hospital().Honor();
  for (const auto& unit : _troopInfos) {
    const auto* stats = ConfigRefer::UnitStatsConfig().Find(unit->unitId);
    if (!stats) continue;
    const int64_t each = stats->AllianceHealHonor;
    unit->selectedCount = each > 0 ? std::min(unit->totalCount, honor / each) : unit->totalCount;
    honor -= unit->selectedCount * each;
  }
}

void AllianceHospitalHealPanel::UpdateSelected() {
  int64_t selected = 0, seconds = 0;
  _totalHonor = 0;
  for (const auto& unit : _troopInfos) {
    selected += unit->selectedCount;
    if (const auto* stats = ConfigRefer::UnitStatsConfig().Find(unit->unitId)) {
      _totalHonor += unit->selectedCount * stats->AllianceHealHonor;
      seconds += unit->selectedCount * stats->AllianceHealingTime;
    }
  }
  // The benefit is applied once to the summed seconds, not to each unit.
  seconds = ModuleRefer::BenefitModule().GetValueInt64("calc_alliance_healing_time_cost", seconds);
  const int64_t honor = Hospital().Honor();
  const std::string owned = AmountFormat::Whole(honor);
  _instantDiamond = Hospital().InstantDiamond(_totalHonor, seconds, honor);
  _selectedValue->SetText(UIUtils::GetSimpleDisplayText(selected, Item().TotalWounded()));
  std::string cost = AmountFormat::Whole(_totalHonor);
  if (!Item().IsHealing()) {  // else it is paid
    // With 500 needed and 300 owned this reads 500/300, the 300 in red.
    cost += "/" + (honor < _totalHonor ? UIUtils::Colorful(owned, ColorConstant::TEXT_RED) : owned);
  }
  _resValue->SetText(cost);
  _healTime->SetText(Utils::FormatSimpleTime(seconds));
  _instantValue->ShowDiamonds(_instantDiamond);
  BrimGUIUtils::ButtonEnable(*_instantHealBtn, selected > 0);
  // For an ally the button keeps the state that ShowButtons gave it.
  if (IsOwn()) BrimGUIUtils::ButtonEnable(*_healBtn, selected > 0);
}

/// When the healing ends, the changed row brings the panel its new troops.
void AllianceHospitalHealPanel::UpdateHealing() {
  if (!Item().IsHealing()) return;
  _timeSlider->SetValue(Item().HealingProgress());
  _timeText->SetText(Utils::I18N("id_healing") + " " + Utils::FormatSimpleTime(Item().LeftSeconds()));
  // Falls as the time runs down: at 60 seconds per diamond, 150 seconds left cost 150 / 60 = 2.
  _speedupValue->ShowDiamonds(Hospital().SpeedupDiamond(Item().LeftSeconds()));
}

void AllianceHospitalHealPanel::OnValueChanged(const UnitInfo& unit, int64_t count) {
  const auto changed = std::ranges::find(_troopInfos, unit.unitId, &UnitInfo::unitId);
  // A call with the count that the unit already has is ignored. It would otherwise mark the
  // default as chosen by hand, and the recommended counts would stop following the honour.
  if (changed != _troopInfos.end() && std::exchange((*changed)->selectedCount, count) != count) {
    _isChosenByHand = true;
    // Records the new count without telling the table, so the next ShowRows sees no difference and
    // leaves the row that the player is using alone.
    _shown = RowsNow();
    UpdateSelected();
  }
}

void AllianceHospitalHealPanel::OnDismissClick(int32_t unitId) {
  Open<DismissUIMediator>({.unitId = unitId, .HealType = HealModule::HealType::AllianceHospital});
}

void AllianceHospitalHealPanel::OnQuickSelectClick() {
  if (RefuseForAlly()) return;
  // Goes round from Recommend to Max to Empty and back. After a choice by hand it goes on from the
  // last status, so the first tap on the player's own fresh list gives Max.
  _currentStatus = _currentStatus == Status::Recommend ? Status::Max
                   : _currentStatus == Status::Max     ? Status::Empty
                                                       : Status::Recommend;
  // Must be cleared before ShowTroops, which otherwise keeps the counts chosen by hand.
  _isChosenByHand = false;
  ShowTroops();
}

void AllianceHospitalHealPanel::Heal(const Amounts& troops, int64_t diamond) {
  Hospital().SendHealRequest(Item().uid, troops, diamond, _healBtn);
}

void AllianceHospitalHealPanel::OnHealClick() {
  if (RefuseForAlly()) return;
  // With 500 needed and 300 owned, 200 are lacking and are offered for diamonds. At zero or below,
  // the honour is enough and the request goes out with 0 diamonds.
  const int64_t lacking = _totalHonor - Hospital().Honor();
  // The price is for these troops, whatever is chosen when the player agrees to it.
  const Amounts troops = ChosenUnits(_troopInfos);
  if (lacking <= 0) return Heal(troops, 0);
  OfferWithDeed(_healBtn, {{ConfigRefer::ResourceMainConfig().s2i("resource_alliance_honor"), lacking}},
                Weakly<int64_t>(this, [this, troops](int64_t diamond) { Heal(troops, diamond); }));
}

void AllianceHospitalHealPanel::OnInstantHealClick() {
  if (!AffordDiamonds(_instantDiamond)) return;
  // Takes uid, troops and price by value, because a feed may change the panel while the question
  // is open. The player then pays the price he was shown.
  const auto heal = [this, uid = Item().uid, troops = ChosenUnits(_troopInfos), price = _instantDiamond] {
    Hospital().SendInstantHealRequest(uid, troops, price, _instantHealBtn);
  };
  // The honour that goes along with the diamonds, at most what is needed: with 500 needed and 300
  // owned the question names 300. When it is 0, the question leaves honour out.
  const int64_t honor = std::min(_totalHonor, Hospital().Honor());
  AskForDiamonds("id_uppercase_confirm",
                 honor > 0 ? Utils::I18N("alliance_hospital_instant_confirm", "0", AmountFormat::Whole(honor))
                           : Utils::I18N("id_instant_speedup_tip"),
                 _instantDiamond, Weakly(this, heal));
}

void AllianceHospitalHealPanel::OnCancelClick() {
  if (RefuseForAlly()) return;
  Ask("id_uppercase_confirm", "hospital_heal_confirm").Risky().OnYes(this, [this] {
    Hospital().SendCancelHealRequest(_cancelBtn);
  });
}

void AllianceHospitalHealPanel::OnSpeedupClick() {
  // The price is fixed at the click and sent as it was shown, though the time runs on while the
  // question is open.
  const int64_t price = Hospital().SpeedupDiamond(Item().LeftSeconds());
  // With no time left there is nothing to buy, so no question comes up.
  if (Item().LeftSeconds() == 0 || !AffordDiamonds(price)) return;
  const auto finish = [this, uid = Item().uid, price] {
    Hospital().SendSpeedupHealRequest(uid, price, _speedupBtn);
  };
  AskForDiamonds("id_uppercase_confirm", Utils::I18N("confirm_gold_spend_cooldown_instant_description"),
                 price, Weakly(this, finish));
}
