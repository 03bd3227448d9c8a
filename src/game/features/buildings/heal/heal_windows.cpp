// Windows over HealModule.
#include "game/features/buildings/heal/heal_windows.h"
#include "data/city_constant.h"
#include "game/features/buildings/building_samples.h"

#include <algorithm>
#include <array>

#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "game/ui/icons/unit_cell.h"
#include "game/ui/message_boxes.h"
#include "game/ui/shop_links.h"
#include "net/requests/city.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"

// BaseHealUIMediator is abstract and is not registered; it reaches the screen through its two
// subclasses, which take over its layout.
REGISTER_WINDOW(HospitalUIMediator);
REGISTER_WINDOW(RecycleUIMediator);
REGISTER_WINDOW(DismissUIMediator);

namespace {

HealModule& Heal() {
  return ModuleRefer::HealModule();
}

// Cuts off by default, so that a shortened amount does not look larger than it is. The instant
// price asks for ROUND_UP instead, so that it does not look cheaper.
std::string AmountText(int64_t amount, RoundOffType rounding = RoundOffType::TRUNC_MANTISSA) {
  return NumUtils::Format(amount, NumRuleType::SHOW_ADVANCED_ABBR, rounding);
}

}  // namespace

// Builds the layout for both subclasses. The normal case holds the costs and the buttons that
// start a treatment, the ongoing case the progress with cancel and speed-up. The ongoing case and
// the hint for an empty building start hidden, and Setup switches them by status.
void BaseHealUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child("p_group_capacity").Row();
  window.Bind(FIELD(_topSlider), "p_progress_bar_capacity").In("p_group_capacity");
  window.Bind(FIELD(_topSliderText), "p_value_capacity").In("p_group_capacity");
  window.Child<engine::Text>("p_text_selected").In("p_group_capacity").Label("id_selected");
  window.Bind(FIELD(_selectedValue), "p_value_selected").In("p_group_capacity");
  window.Bind(FIELD(_noContentHintGO), "p_group_no_content").Row().Hidden();
  window.Child<engine::Text>("p_text_no_content")
      .In("p_group_no_content")
      .Label("hospital_no_troops_description");
  window.Bind(FIELD(_unitTable), "p_table_units").Cells<UnitCell>(2);
  window.Bind(FIELD(_caseNormal), "p_case_normal");
  window.Bind(FIELD(_resources), "p_resources").In("p_case_normal");
  window.Child("p_group_buttons").In("p_case_normal").Row();
  window.Bind(FIELD(_quickSelectBtn), "p_btn_quick_select")
      .In("p_group_buttons")
      .Click(&Self::OnQuickSelectClick);
  window.Child<engine::Text>("p_text_quick_select")
      .In("p_btn_quick_select")
      .Label("id_uppercase_quick_select");
  window.Bind(FIELD(_instantBtn), "p_btn_instant").In("p_group_buttons").Click(&Self::OnInstantClick);
  window.Child("p_group_price").In("p_btn_instant").Row();
  window.Child<engine::Image>("p_icon_diamond").In("p_group_price").Sprite("sp_icon_diamond").Size(36, 36);
  window.Bind(FIELD(_instantValue), "p_value_instant").In("p_group_price");
  window.Bind(FIELD(_healBtn), "p_btn_heal").In("p_group_buttons").Click(&Self::OnHealClick);
  window.Bind(FIELD(_healValue), "p_value_heal").In("p_btn_heal");
  window.Bind(FIELD(_caseOnGoing), "p_case_ongoing").Hidden();
  window.Bind(FIELD(_ongoingSlider), "p_progress_bar_ongoing").In("p_case_ongoing");
  window.Bind(FIELD(_ongoingText), "p_text_ongoing").In("p_case_ongoing");
  window.Child("p_group_ongoing").In("p_case_ongoing").Row();
  window.Bind(FIELD(_cancelBtn), "p_btn_cancel").In("p_group_ongoing").Click(&Self::OnCancelClick);
  window.Child<engine::Text>("p_text_cancel").In("p_btn_cancel").Label("id_uppercase_cancel");
  window.Bind(FIELD(_speedupBtn), "p_btn_speed_up").In("p_group_ongoing").Click(&Self::OnSpeedupClick);
  window.Child("p_group_speed_price").In("p_btn_speed_up").Row();
  window.Child<engine::Image>("p_icon_speed_diamond")
      .In("p_group_speed_price")
      .Sprite("sp_icon_diamond")
      .Size(36, 36);
  window.Bind(FIELD(_speedupValue), "p_value_speed_up").In("p_group_speed_price");
}

// Gives 0 without a tile, so that asking for the type needs no check of its own.
int32_t BaseHealUIMediator::BuildingType() const {
  return _param && _param->tileData ? _param->tileData->i_building_type : 0;
}

void BaseHealUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // A parameter of another type casts to null and is treated like a missing one: no rows, no
  // ticker and no job listener.
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_param || !_param->tileData) {
    return;
  }
  // The rows and the case have to stand before the ticker starts, because UpdateTickView reads
  // which case is active.
  Setup();
  GameFacade::Instance().AddTicker(this);
  EventManager::Instance().AddListener(JobChangedEvent::NAME, To<&BaseHealUIMediator::OnJobChanged>(this));
}

// Takes back what OnOpen registered with this object, so that neither ticks nor job events reach a
// closed window.
void BaseHealUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  EventManager::Instance().RemoveListener(JobChangedEvent::NAME, To<&BaseHealUIMediator::OnJobChanged>(this));
}

// Rebuilds the rows from the module's current numbers, so earlier choices are lost. The rows are
// shared pointers that the table receives as well, which is why a count written here shows up
// there after UpdateAllData.
void BaseHealUIMediator::InitData() {
  _unitInfos.clear();
  for (const auto& [id, units] : Heal().HealUnitsDict(Heal().TellHealType(BuildingType()))) {
    if (units.total <= 0) {
      continue;
    }
    // The subclass creates the row, as troops and resources need different kinds of UnitInfo.
    const auto unit = NewUnit();
    unit->unitId = id;
    // Matters while a job runs, when the row shows how many are being treated. A waiting building
    // overwrites it with the quick selection.
    unit->selectedCount = units.healing;
    unit->totalCount = units.total;
    unit->showDismissButton = true;
    unit->needDisplayCount = false;
    unit->valueHandler = To<&BaseHealUIMediator::OnValueChanged>(this);
    unit->dismissHandler = To<&BaseHealUIMediator::OnDismissClick>(this);
    _unitInfos.push_back(unit);
  }
  // The stable sort keeps the dictionary's order among rows that rank equal, so they do not change
  // places between two calls of Setup.
  std::ranges::stable_sort(_unitInfos, [this](const auto& a, const auto& b) { return ComesBefore(*a, *b); });
}

// Reads everything anew from HealModule and picks one of three states: a running job, an empty
// building, or units waiting for a choice. It serves opening, job events and successful answers
// alike, so it must not rely on what was shown before.
void BaseHealUIMediator::Setup() {
  InitData();
  _unitTable->clear();
  _unitTable->SetDataList(_unitInfos);
  _totalUnits = Heal().GetTotalUnits(BuildingType());
  const int64_t capacity = Heal().GetFinalCapacity(BuildingType());
  // A capacity of 0 gives an empty bar instead of a division by zero, and 150 units in room for
  // 100 fill it to 1 rather than 1.5.
  _topSlider->SetValue(
      capacity > 0 ? std::clamp(static_cast<float>(_totalUnits) / static_cast<float>(capacity), 0.f, 1.f)
                   : 0);
  _topSliderText->SetText(AmountText(_totalUnits) + "/" + AmountText(capacity));
  // Lasts while a job runs; in the other two states ShowCost replaces it with the chosen count
  // further down.
  _selectedValue->SetText(AmountText(Heal().GetHealingUnits(BuildingType())) + "/" + AmountText(_totalUnits));

  const HealModule::Status status = Heal().TellHealStatus(BuildingType());
  const bool isWorking = status == HealModule::Status::Working;
  const bool isEmpty = status == HealModule::Status::Empty;
  _noContentHintGO->SetActive(isEmpty);
  BrimUtils::SetVisible(_unitTable, !isEmpty);
  _caseNormal->SetActive(!isWorking);
  // Has to be set before the tick below, since UpdateTickView looks up the job only when this case
  // is active.
  _caseOnGoing->SetActive(isWorking);
  if (isWorking) {
    // Fills the progress at once, so that old values do not stand until the next tick.
    UpdateTickView();
  } else if (isEmpty) {
    // With no rows the costs come out as nothing, which clears old figures and disables the heal
    // button.
    UpdateSelectedView();
  } else {
    OnQuickSelectClick();
  }
}

// Final step of both subclasses' UpdateSelectedView. It keeps the price for OnInstantClick, so the
// click works with the same number as the label. The instant button is left to the subclasses,
// which set it after this call.
void BaseHealUIMediator::ShowCost(int64_t count, int64_t seconds, int64_t price) {
  _instantDiamond = price;
  _selectedValue->SetText(AmountText(count) + "/" + AmountText(_totalUnits));
  _healValue->SetText(Utils::FormattedSeconds(seconds));
  const std::string text = AmountText(price, RoundOffType::ROUND_UP);
  // Compares the exact price, not the rounded text: with 1000 diamonds a price of 1000 stays plain
  // and 1001 turns red.
  _instantValue->SetText(price > ModuleRefer::ResourceModule().Diamond()
                             ? BrimGUIUtils::GetColoredText("#FF0000FF", text)
                             : text);
  // Depends on the total rather than the choice, so that quick selection can still leave the step
  // where nothing is chosen.
  BrimGUIUtils::ButtonEnable(*_quickSelectBtn, _totalUnits > 0);
  BrimGUIUtils::ButtonEnable(*_healBtn, count > 0);
}

void BaseHealUIMediator::UpdateTickView() {
  const auto job = _caseOnGoing->ActiveSelf()
                       ? ModuleRefer::JobModule().GetUserJob(Heal().GetHealingJob(BuildingType()))
                       : nullptr;
  // The job may already be gone while the case is still shown, until the change of the job runs
  // Setup. Then, or for a job without duration, the last values stay.
  if (job && job->Duration() > 0) {
    _ongoingSlider->SetValue(std::clamp(job->PastPercent(), 0.f, 1.f));
    _ongoingText->SetText(Utils::I18N("id_healing") + " " + Utils::FormattedSeconds(job->LeftTime()));
    _speedupValue->SetText(AmountText(ModuleRefer::JobModule().GetJobSpeedupDiamond(job->JobId())));
  }
}

// Writes the count into the list from which costs and requests are made, then works out the costs
// again. The table is not refreshed, because the change came from one of its cells.
void BaseHealUIMediator::OnValueChanged(const UnitInfo& unit, int64_t count) {
  for (const auto& one : _unitInfos) {
    if (one->unitId == unit.unitId) {
      one->selectedCount = count;
    }
  }
  UpdateSelectedView();
}

void BaseHealUIMediator::OnDismissClick(int32_t unitId) {
  const auto parameter = std::make_shared<DismissUIMediator::Parameter>();
  parameter->unitId = unitId;
  // The type travels with the id, because the popup uses it both to find the name and to choose
  // between dismissing troops and discarding resources.
  parameter->HealType = Heal().TellHealType(BuildingType());
  parameter->total = Heal().HealUnitsDict(parameter->HealType).Get(unitId).total;
  UIManager::Instance().Open(UINameConstant::DismissUIMediator, parameter);
}

void BaseHealUIMediator::OnSpeedupClick() {
  const auto question = std::make_shared<DiamondConsumeParameter>();
  question->title = Utils::I18N("id_uppercase_confirm");
  question->content = Utils::I18N("confirm_gold_spend_cooldown_instant_description");
  question->jobId = _param->tileData->task_job_id;
  // The id is copied when the question opens, so the answer does not depend on which job the tile
  // holds by then.
  question->callback = Delegate<void()>::While(this, [this, job = question->jobId] {
    Heal().SendSpeedup(job, _speedupBtn->Get<engine::RectTransform>());
  });
  UIManager::Instance().Open(UINameConstant::DiamondConsumeUIMediator, question);
}

// Moves to the subclass's next step and applies it to all rows. For a row of 40, Max selects 40
// and Empty 0, while Recommond leaves the numbers to SoldiersSetRecommond. The counts must be
// written before the table and the costs are refreshed, as both read them.
void BaseHealUIMediator::OnQuickSelectClick() {
  const SelectStatus status = GetNextSelectStatus();
  if (status == SelectStatus::Recommond) {
    SoldiersSetRecommond();
  } else {
    for (const auto& unit : _unitInfos) {
      unit->selectedCount = status == SelectStatus::Max ? unit->totalCount : 0;
    }
  }
  _unitTable->UpdateAllData();
  UpdateSelectedView();
}

void BaseHealUIMediator::OnJobChanged(const IEvent& event) {
  const auto* changed = dynamic_cast<const JobChangedEvent*>(&event);
  // Jobs of other kinds pass by here. One of the window's own kind rebuilds everything, which is
  // how the window changes between the normal and the ongoing case.
  if (changed != nullptr && changed->Job && changed->Job->JobType() == JobType()) {
    Setup();
  }
}

// A refused request changes nothing, so the rows and the player's choice stay for another try.
void BaseHealUIMediator::OnAnswer(bool result, const BaseServiceResponse&) {
  if (result) {
    Setup();
  }
}

void HospitalUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<BaseHealUIMediator>();
  window.Title("id_uppercase_hospital");
  window.Sample([] { return BuildingSamples::Tile(CityConstant::HOSPITAL); });
}

// Dismissing and instant healing keep the window open and rebuild it, while starting a normal
// treatment closes it through OnHealed. The dismissal is sent from the popup, but its answer is
// heard here too, so the list behind the popup stays current.
void HospitalUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  BaseHealUIMediator::OnOpen(parameter);
  auto& services = ServiceManager::Instance();
  services.AddResponseCallback(CityDismissHospitalTroopParameter::SERVICE_EVENT_NAME,
                               To<&Self::OnAnswer>(this));
  services.AddResponseCallback(CityHealTroopInstantParameter::SERVICE_EVENT_NAME, To<&Self::OnAnswer>(this));
  services.AddResponseCallback(CityHealTroopParameter::SERVICE_EVENT_NAME, To<&Self::OnHealed>(this));
}

// Names and delegates have to match those of OnOpen pair by pair; one left behind would still be
// called after closing.
void HospitalUIMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  BaseHealUIMediator::OnClose(parameter);
  auto& services = ServiceManager::Instance();
  services.RemoveResponseCallback(CityDismissHospitalTroopParameter::SERVICE_EVENT_NAME,
                                  To<&Self::OnAnswer>(this));
  services.RemoveResponseCallback(CityHealTroopInstantParameter::SERVICE_EVENT_NAME,
                                  To<&Self::OnAnswer>(this));
  services.RemoveResponseCallback(CityHealTroopParameter::SERVICE_EVENT_NAME, To<&Self::OnHealed>(this));
}

int32_t HospitalUIMediator::JobType() const {
  return UserJobConstant::HEALING_TROOPS;
}

// Higher tiers come first, hence the minus, and within a tier the lower Priority. Tier 3 with
// Priority 5 gives (-3, 5) and so precedes tier 2 with Priority 1, which gives (-2, 1). The order
// also decides who gets scarce resources first in SoldiersSetRecommond.
bool HospitalUIMediator::ComesBefore(const UnitInfo& a, const UnitInfo& b) const {
  const auto* first = ConfigRefer::UnitStatsConfig().Find(a.unitId);
  const auto* second = ConfigRefer::UnitStatsConfig().Find(b.unitId);
  return first != nullptr && second != nullptr &&
         std::pair(-first->Tier, first->Priority) < std::pair(-second->Tier, second->Priority);
}

BaseHealUIMediator::SelectStatus HospitalUIMediator::GetNextSelectStatus() {
  constexpr std::array kSteps{SelectStatus::Recommond, SelectStatus::Max, SelectStatus::Empty};
  // Moves on before reading: from index 0 the calls give Max, Empty, Recommond and then Max again.
  _selectedStatusIndex = (_selectedStatusIndex + 1) % kSteps.size();
  return kSteps[_selectedStatusIndex];
}

// Shares out the player's resources greedily in row order, so the highest tiers are served first
// and later rows get what remains. With 1000 of a resource, 50 troops at 30 each are cut to 33 and
// reserve 990; the next kind, at 4 each, can take 2 from the remaining 10.
void HospitalUIMediator::SoldiersSetRecommond() {
  Amounts reserved;
  for (const auto& unit : _unitInfos) {
    const auto* troop = ConfigRefer::UnitStatsConfig().Find(unit->unitId);
    if (troop == nullptr) {
      continue;
    }
    int64_t count = unit->totalCount;
    for (const auto& [resource, each] : troop->HealingResource) {
      const int64_t left = ModuleRefer::ResourceModule().GetResourceAmount(resource) - reserved.Get(resource);
      // Each resource can only lower the count, so the scarcest one decides. A cost of 0 is
      // divided as 1 to avoid a division by zero, and a negative remainder ends as 0.
      count = std::max<int64_t>(0, std::min(count, left / std::max(each, 1)));
    }
    unit->selectedCount = count;
    // A separate loop, because the count is final only after all resources were checked. If one
    // allows 40 and the next 25, both must be reserved for 25.
    for (const auto& [resource, each] : troop->HealingResource) {
      reserved[resource] += count * each;
    }
  }
}

void HospitalUIMediator::UpdateSelectedView() {
  // Kept as a member because OnHealClick works out the shortage from it; it has to follow each
  // change of the choice.
  _cost = Heal().CalculateHealCost(_unitInfos);
  const int64_t seconds = Heal().GetBenefitHealTimeCost(_cost.seconds);
  // The price is based on the time after benefits, the same that the heal button shows, together
  // with the resource costs after benefits.
  ShowCost(
      _cost.count, seconds,
      Heal().GetInstantCost(seconds, BuildingType(), Heal().GetBenefitHealResourceCost(_cost.resources)));
  BrimGUIUtils::ButtonEnable(*_instantBtn, _totalUnits > 0);
  // Emptied first, so that resources which the new choice no longer needs do not stay in the list.
  _resources->ClearAllRequirement();
  for (const auto& [resource, amount] : _cost.resources) {
    _resources->AddRequirement(resource, ModuleRefer::ResourceModule().GetResourceAmount(resource), amount);
  }
}

// Starts at once when nothing is lacking. Otherwise the player is asked first, and the request
// then carries the diamonds that stand in for the shortage.
void HospitalUIMediator::OnHealClick() {
  const Amounts lacking = ModuleRefer::ResourceModule().GetLackResources(_cost.resources);
  // The shortage is captured by value, as the dialog may call this long after the method has
  // returned.
  const auto heal = [this, lacking] {
    Heal().SendHealTroops(_param->tileData->i_slot, FormulaHelper::Resources2Diamond(lacking), _unitInfos,
                          _healBtn->Get<engine::RectTransform>());
  };
  if (lacking.empty()) {
    heal();
  } else {
    Utils::OpenResourceNotEnoughMediator(
        Utils::I18N("id_uppercase_lacking_resource"), Utils::I18N("id_not_enough_resources_tip"),
        Utils::I18N("id_uppercase_get_and_use"), lacking, Delegate<void()>::While(this, heal));
  }
}

void HospitalUIMediator::OnInstantClick() {
  const auto question = std::make_shared<DiamondConsumeParameter>();
  question->title = Utils::I18N("id_uppercase_confirm");
  question->content = Utils::I18N("id_instant_speedup_tip");
  // The price that ShowCost stored last, so question and button speak of the same amount.
  question->price = _instantDiamond;
  question->callback = Delegate<void()>::While(this, [this] {
    Heal().SendInstantHealTroops(_param->tileData->i_slot, _unitInfos,
                                 _instantBtn->Get<engine::RectTransform>());
  });
  UIManager::Instance().Open(UINameConstant::DiamondConsumeUIMediator, question);
}

// The slot comes from the job's own data and not from this window's tile, because the job is
// looked up by kind of building and may belong to another one. Without that data there is no slot
// to name, and the click does nothing.
void HospitalUIMediator::OnCancelClick() {
  const auto trace =
      HealTroopTraceData::GetData(ModuleRefer::JobModule().GetUserJob(Heal().GetHealingJob(BuildingType())));
  if (!trace) {
    return;
  }
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_confirm");
  box->content = Utils::I18N("hospital_heal_confirm");
  box->confirmCallback = Delegate<void()>::While(this, [this, slot = trace->i_slot] {
    Heal().SendCancelHealTroops(slot, _cancelBtn->Get<engine::RectTransform>());
  });
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

// Closes only on success; after a refusal the window stays open with its choice.
void HospitalUIMediator::OnHealed(bool result, const BaseServiceResponse&) {
  if (result) {
    CloseSelf();
  }
}

void RecycleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<BaseHealUIMediator>();
  window.Title("id_uppercase_recycling");
  window.Sample([] { return BuildingSamples::Tile(CityConstant::RECYCLING_CENTER); });
}

// Starting a normal repair needs no callback here: the base class hears of the new job and changes
// to the ongoing case.
void RecycleUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  BaseHealUIMediator::OnOpen(parameter);
  auto& services = ServiceManager::Instance();
  services.AddResponseCallback(CityDiscardRecycleResourceParameter::SERVICE_EVENT_NAME,
                               To<&Self::OnAnswer>(this));
  services.AddResponseCallback(CityRepairResourceByDiamondParameter::SERVICE_EVENT_NAME,
                               To<&Self::OnAnswer>(this));
}

void RecycleUIMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  BaseHealUIMediator::OnClose(parameter);
  auto& services = ServiceManager::Instance();
  services.RemoveResponseCallback(CityDiscardRecycleResourceParameter::SERVICE_EVENT_NAME,
                                  To<&Self::OnAnswer>(this));
  services.RemoveResponseCallback(CityRepairResourceByDiamondParameter::SERVICE_EVENT_NAME,
                                  To<&Self::OnAnswer>(this));
}

int32_t RecycleUIMediator::JobType() const {
  return UserJobConstant::REPAIRING_RESOURCE;
}

// Lower Priority first, with no tiers as for troops; equal ones keep their order through the
// stable sort.
bool RecycleUIMediator::ComesBefore(const UnitInfo& a, const UnitInfo& b) const {
  const auto* first = ConfigRefer::ResourceMainConfig().Find(a.unitId);
  const auto* second = ConfigRefer::ResourceMainConfig().Find(b.unitId);
  return first != nullptr && second != nullptr && first->Priority < second->Priority;
}

BaseHealUIMediator::SelectStatus RecycleUIMediator::GetNextSelectStatus() {
  // Flips between 0 and 1: from 0 it goes to 1, which is Empty, and from 1 to 0, which is Max. The
  // limit treats larger values as 1, since 1 - 2 would wrap around in an unsigned type.
  _selectedStatusIndex = 1 - std::min<size_t>(_selectedStatusIndex, 1);
  return _selectedStatusIndex == 0 ? SelectStatus::Max : SelectStatus::Empty;
}

void RecycleUIMediator::UpdateSelectedView() {
  const HealModule::Cost cost = Heal().CalculateRepairCost(_unitInfos);
  const int64_t seconds = Heal().GetBenefitRepairTimeCost(cost.seconds);
  // Repairs are priced by time alone, so no resource costs are passed.
  ShowCost(cost.count, seconds, Heal().GetInstantCost(seconds, BuildingType(), {}));
  BrimGUIUtils::ButtonEnable(*_instantBtn, cost.count > 0);
}

void RecycleUIMediator::OnHealClick() {
  Heal().SendRepairResource(_param->tileData->i_slot, _unitInfos, _healBtn->Get<engine::RectTransform>());
}

void RecycleUIMediator::OnInstantClick() {
  // A price equal to the player's diamonds still goes through. Above that nothing is sent and the
  // shop opens instead.
  if (_instantDiamond > ModuleRefer::ResourceModule().Diamond()) {
    Utils::OpenIAPDefaultShop();
  } else {
    Heal().SendInstantRepairResource(_param->tileData->i_slot, _unitInfos,
                                     _instantBtn->Get<engine::RectTransform>());
  }
}

void RecycleUIMediator::OnCancelClick() {
  // Sent straight away, without the confirming question that the hospital asks.
  Heal().SendCancelRecycle(_param->tileData->i_slot, _cancelBtn->Get<engine::RectTransform>());
}

void DismissUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(660, 0).Title("id_uppercase_dismiss_troops");
  window.Bind(FIELD(_description), "p_text_description").Size(580, 72);
  window.Bind(FIELD(_slider), "p_group_slider");
  window.Bind(FIELD(_dismissBtn), "p_btn_dismiss").Click(&Self::OnDismissClick);
  window.Child<engine::Text>("p_text_dismiss").Label("id_uppercase_dismiss");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->unitId = ConfigRefer::UnitStatsConfig().s2i("infantry_t1");
    parameter->total = 80;
    return parameter;
  });
}

void DismissUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_param) {
    // A default parameter replaces a missing one, so the methods below can read _param without a
    // check.
    _param = std::make_shared<Parameter>();
  }
  const auto* troop = ConfigRefer::UnitStatsConfig().Find(_param->unitId);
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(_param->unitId);
  // The type decides which name counts, not which lookup succeeds, because one number may be an id
  // in both tables. An id without an entry gives an empty name.
  const bool isResource = _param->HealType == HealModule::HealType::RecyleCenter;
  const std::string name =
      isResource ? (resource ? resource->LocName() : "") : (troop ? troop->LocName() : "");
  _description->SetText(Utils::I18N("hospital_dismiss_troops_description", "0", name));
  _slider->Setup(0, _param->total, 1);
  _slider->AddChangedListener(To<&Self::OnValueChanged>(this));
  // Nothing is chosen at first, so this call disables the button before the slider has moved.
  OnValueChanged(0);
  // The popup serves both buildings and sends one of two requests, so it listens for either
  // answer.
  for (const char* answer : {CityDismissHospitalTroopParameter::SERVICE_EVENT_NAME,
                             CityDiscardRecycleResourceParameter::SERVICE_EVENT_NAME}) {
    ServiceManager::Instance().AddResponseCallback(answer, To<&Self::OnDismissed>(this));
  }
}

void DismissUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _slider->RemoveChangedListener(To<&Self::OnValueChanged>(this));
  for (const char* answer : {CityDismissHospitalTroopParameter::SERVICE_EVENT_NAME,
                             CityDiscardRecycleResourceParameter::SERVICE_EVENT_NAME}) {
    ServiceManager::Instance().RemoveResponseCallback(answer, To<&Self::OnDismissed>(this));
  }
}

void DismissUIMediator::OnValueChanged(int64_t count) {
  _dismissBtn->SetInteractable(count > 0);
}

void DismissUIMediator::OnDismissClick() {
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_dismiss_troops");
  box->content = Utils::I18N("hospital_dismiss_troops_confirm");
  box->confirmText = Utils::I18N("id_uppercase_confirm");
  box->cancelText = Utils::I18N("id_uppercase_cancel");
  box->buttonState = MessageBoxButtonState::cancelGreen;
  // The amount is fixed when the box opens; moving the slider afterwards does not change what the
  // player confirms.
  box->confirmCallback = Delegate<void()>::While(this, [this, amount = _slider->CurCount()] {
    const Ref<engine::RectTransform> lockable = _dismissBtn->Get<engine::RectTransform>();
    // Anything but the recycling centre counts as troops here, the alliance hospital included.
    if (_param->HealType == HealModule::HealType::RecyleCenter) {
      Heal().SendDiscardRepairUnits(_param->unitId, amount, lockable);
    } else {
      Heal().SendDismissHealUnits(_param->unitId, amount, lockable);
    }
  });
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

// On success the window underneath updates itself through its own callback. On failure the popup
// stays, so the player can try again.
void DismissUIMediator::OnDismissed(bool result, const BaseServiceResponse&) {
  if (result) {
    CloseSelf();
  }
}
