/*
 * Lays out and runs a window for choosing units to treat and for following the running job,
 * leaving costs and requests to subclasses. Setup copies units, total and status from HealModule
 * into members and shows either the selection or the job. A changed count, set by hand or by quick
 * selection, lands in _unitInfos and goes on to UpdateSelectedView. UpdateTickView compares the
 * module with the stored total and status on each frame and calls Setup again when they differ, so
 * Setup has to run before the first tick.
 */
#include "game/features/buildings/heal/heal_window.h"

#include <algorithm>

#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "framework/ui/feed_in_place.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "game/ui/icons/unit_cell.h"

namespace {

HealModule& Heal() {
  return ModuleRefer::HealModule();
}

std::string OutOf(int64_t part, int64_t whole) {
  return AmountFormat::Short(part) + "/" + AmountFormat::Short(whole);
}

}  // namespace

void BaseHealUIMediator::DescribeWith(Pane window, const Words& words) {
  auto [left, right] = window.Columns(2, 5);
  left.Stage().Image(BIND(_building));
  Pane totals = left.Card();
  totals.Text(words.room).Bold();
  totals.Bar(BIND(_topSlider, "p_progress_bar_capacity")).Caption(BIND(_topSliderText, "p_value_capacity"));
  totals.Figure("id_selected", BIND(_selectedValue, "p_value_selected"));

  right.Paragraph(words.about).Small();
  right.List<UnitCell>(BIND(_unitTable, "p_table_units")).Empty(words.nothingHere);
  Pane cases = right.States(BIND(_case));
  Pane normal = cases.Column().Name("p_case_normal");
  normal.Part(BIND(_resources, "p_resources"));
  Pane buttons = normal.Foot();
  buttons.Button(BIND(_quickSelectBtn, "p_btn_quick_select"), "id_uppercase_quick_select",
                 &Self::OnQuickSelectClick);
  buttons.Button(BIND(_instantBtn, "p_btn_instant"), "id_uppercase_instant_finish", &Self::OnInstantClick)
      .Yellow()
      .Price(BIND(_instantPrice, "p_value_instant"));
  buttons.Button(BIND(_healBtn, "p_btn_heal"), words.treat, &Self::OnHealClick)
      .Green()
      .Detail("sp_icon_time", BIND(_healValue, "p_value_heal"));
  Pane ongoing = cases.Column().Name("p_case_ongoing");
  ongoing.Bar(BIND(_ongoingSlider, "p_progress_bar_ongoing")).Caption(BIND(_ongoingText, "p_text_ongoing"));
  Pane ongoingButtons = ongoing.Foot();
  ongoingButtons.Button(BIND(_cancelBtn, "p_btn_cancel"), words.cancel, &Self::OnCancelClick).Red();
  ongoingButtons
      .Button(BIND(_speedupBtn, "p_btn_speed_up"), "id_uppercase_instant_finish", &Self::OnSpeedupClick)
      .Yellow()
      .Price(BIND(_speedupPrice, "p_value_speed_up"));
}

int32_t BaseHealUIMediator::BuildingType() const {
  return Given().tileData->i_building_type;
}

void BaseHealUIMediator::OnOpen() {
  // BuildingType() reads through tileData unchecked, so a window without a tile has to close
  // before anything asks for it.
  if (!Given().tileData) {
    CloseSelf();
    return;
  }
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(BuildingType());
  ShowSprite(_building, type ? type->ImagePath : "");
  Setup();
  Listen().EveryFrame(&Self::UpdateTickView);
  // The tick notices a new total or status but not new benefits, which change times and costs, so
  // these need their own way into Setup.
  Listen().Event<BenefitsChangedEvent>(&Self::Setup);
}

/// Those who are being treated are neither chosen again nor given up.
void BaseHealUIMediator::InitData() {
  const bool isWorking = Heal().TellHealStatus(BuildingType()) == HealModule::Status::Working;
  _unitInfos.clear();
  for (const auto& [id, units] : Heal().HealUnitsDict(Heal().TellHealType(BuildingType()))) {
    if (units.total > 0) {
      const auto unit = _unitInfos.emplace_back(NewUnit());
      unit->unitId = id;
      unit->selectedCount = units.healing;
      unit->totalCount = units.total;
      unit->showDismissButton = units.total > units.healing;
      unit->needDisplayCount = false;
      // Without a handler OnValueChanged is not called for the row, so selectedCount stays at the
      // number being treated.
      if (!isWorking) {
        unit->valueHandler = To<&Self::OnValueChanged>(this);
      }
      unit->dismissHandler = To<&Self::OnDismissClick>(this);
    }
  }
  std::ranges::stable_sort(_unitInfos, {}, [this](const auto& unit) { return PlaceOf(unit->unitId); });
}

/// The player's own choice stays when others come or go.
void BaseHealUIMediator::Setup() {
  // Has to come before InitData, which clears _unitInfos and the choice with it.
  const Amounts chosen = ChosenUnits(_unitInfos);
  InitData();
  FeedInPlace(*_unitTable, _unitInfos, &UnitInfo::unitId);
  _totalUnits = Heal().GetTotalUnits(BuildingType());
  const int64_t capacity = Heal().GetFinalCapacity(BuildingType());
  // No capacity gives an empty bar instead of a division by zero. An overfull building, say 120 of
  // 100, stops at 1 while the text still shows both numbers.
  _topSlider->SetValue(
      capacity > 0 ? std::min(1.f, static_cast<float>(_totalUnits) / static_cast<float>(capacity)) : 0);
  _topSliderText->SetText(OutOf(_totalUnits, capacity));

  const HealModule::Status before = std::exchange(_status, Heal().TellHealStatus(BuildingType()));
  // A choice by hand holds only within one status; once a job starts or ends it is dropped, and
  // quick selection takes over again.
  _isChosenByHand &= before == _status;
  _case->Show(_status == HealModule::Status::Working ? Case::OnGoing : Case::Normal);
  if (_status == HealModule::Status::Working) {
    _selectedValue->SetText(OutOf(Heal().GetHealingUnits(BuildingType()), _totalUnits));
    // The total and status that the tick compares were stored just above, so this call fills the
    // job's bar at once and does not lead back into Setup.
    UpdateTickView();
  } else if (_isChosenByHand) {
    for (const auto& unit : _unitInfos) {
      // With 30 chosen and only 20 left, the choice shrinks to 20; units that have come since do
      // not raise it.
      unit->selectedCount = std::min(unit->totalCount, chosen.Get(unit->unitId));
    }
    _unitTable->UpdateAllData();
    UpdateSelectedView();
  } else if (_status == HealModule::Status::Waiting) {
    // New units in an unchanged status repeat the current step for the longer list. Entering
    // Waiting from another status moves one step on, which is also how the window opens, since
    // _status starts as Empty.
    before == _status ? SelectQuickly() : OnQuickSelectClick();
  } else {
    UpdateSelectedView();
  }
}

void BaseHealUIMediator::ShowCost(int64_t count, int64_t seconds, int64_t price) {
  _selectedValue->SetText(OutOf(count, _totalUnits));
  _healValue->SetText(Utils::FormatSimpleTime(seconds));
  _instantPrice->ShowDiamonds(price);
  BrimGUIUtils::ButtonEnable(*_quickSelectBtn, _totalUnits > 0);
  BrimGUIUtils::ButtonEnable(*_instantBtn, count > 0);
  BrimGUIUtils::ButtonEnable(*_healBtn, count > 0);
}

void BaseHealUIMediator::UpdateTickView() {
  const bool hasOthers = Heal().GetTotalUnits(BuildingType()) != _totalUnits;  // more may come at any time
  if (hasOthers || Heal().TellHealStatus(BuildingType()) != _status) {
    Setup();
    return;
  }
  const auto job = _case->Shown<Case>() == Case::OnGoing
                       ? ModuleRefer::JobModule().GetUserJob(Heal().GetHealingJob(BuildingType()))
                       : nullptr;
  if (job && job->Duration() > 0) {
    _ongoingSlider->SetValue(std::clamp(job->PastPercent(), 0.f, 1.f));
    _ongoingText->SetText(Utils::I18N("id_healing") + " " + Utils::FormatSimpleTime(job->LeftTime()));
    _speedupPrice->ShowDiamonds(ModuleRefer::JobModule().GetJobSpeedupDiamond(job->JobId()));
  }
}

void BaseHealUIMediator::OnValueChanged(const UnitInfo& unit, int64_t count) {
  const auto changed = std::ranges::find(_unitInfos, unit.unitId, &UnitInfo::unitId);
  // The exchange returns the old count, so a cell that reports the number it already has does not
  // turn a quick selection into a choice by hand.
  if (changed != _unitInfos.end() && std::exchange((*changed)->selectedCount, count) != count) {
    _isChosenByHand = true;
    UpdateSelectedView();
  }
}

void BaseHealUIMediator::OnDismissClick(int32_t unitId) {
  Open<DismissUIMediator>({.unitId = unitId, .HealType = Heal().TellHealType(BuildingType())});
}

void BaseHealUIMediator::OnSpeedupClick() {
  const int64_t job = Heal().GetHealingJob(BuildingType());  // it may run in another building of the kind
  // The job is captured by value, so the answer concerns the job that was asked about even if
  // another has started meanwhile.
  AskToFinishJob(job, Weakly(this, [this, job] { Heal().SendSpeedup(job, _speedupBtn); }));
}

void BaseHealUIMediator::OnQuickSelectClick() {
  _selectedStatusIndex = (_selectedStatusIndex + 1) % SelectSteps().size();
  _isChosenByHand = false;
  SelectQuickly();
}

void BaseHealUIMediator::SelectQuickly() {
  const SelectStatus status = SelectSteps()[_selectedStatusIndex];
  for (const auto& unit : _unitInfos) {
    // Recommond starts from 0 as well, so a subclass that does not override SoldiersSetRecommond
    // selects nothing in that step.
    unit->selectedCount = status == SelectStatus::Max ? unit->totalCount : 0;
  }
  if (status == SelectStatus::Recommond) {
    SoldiersSetRecommond();
  }
  _unitTable->UpdateAllData();
  UpdateSelectedView();
}
