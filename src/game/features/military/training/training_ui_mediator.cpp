// A list of troops above one of three panels.
#include "game/features/military/training/training_ui_mediator.h"
#include "data/city_constant.h"
#include "game/features/buildings/building_samples.h"

#include <algorithm>

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/military/training/training_troop_windows.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "game/ui/shop_links.h"
#include "net/requests/city.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Lets the player pick a unit and then train it, follow the running batch or see what unlocks it.
// OnOpen builds the list and makes the first choice; clicks and database changes then lead to
// SelectUnit, which picks the panel and hands it the slot or unit. The normal panel turns the
// slider's count into costs, missing resources and a diamond price, which its buttons use. The
// ongoing panel keeps a copy of the batch, which Tick redraws. Requests go through TrainingModule,
// and changed database rows bring the window up to date.
REGISTER_PART(TrainingItem);
REGISTER_PART(TrainingNormalCaseComponent);
REGISTER_PART(TrainingOnGoingCaseComponent);
REGISTER_PART(TrainingLockedCaseComponent);
REGISTER_WINDOW(TrainingUIMediator);

namespace {

std::string PriceText(int64_t price) {
  // Red only if the player has less than the price: with 50 diamonds a price of 50 stays white and
  // 51 turns red. The instant training button draws the line at the same point.
  const bool isLacking = ModuleRefer::ResourceModule().Diamond() < price;
  return BrimGUIUtils::GetColoredText(isLacking ? "#FF0000FF" : "#FFFFFFFF", std::to_string(price));
}

}  // namespace

void TrainingItem::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(150, 180);
  part.Bind(FIELD(_button), "p_btn_troop").Click(&Self::OnButtonClicked).Size(150, 180);
  part.Bind(FIELD(_rootSelected), "p_selected").In("p_btn_troop").Sprite("sp_card_on");
  part.Bind(FIELD(_imageTroopIcon), "p_icon_troop").In("p_btn_troop");
  part.Bind(FIELD(_textTroopName), "p_text_troop_name").In("p_btn_troop");
  part.Bind(FIELD(_textTroopLevel), "p_text_troop_level").In("p_btn_troop");
  part.Bind(FIELD(_rootOnGoing), "p_icon_ongoing").In("p_btn_troop").Sprite("sp_icon_time");
  part.Bind(FIELD(_rootLocked), "p_icon_locked").In("p_btn_troop").Sprite("sp_icon_lock");
}

void TrainingItem::OnFeedData(const DataObject& data) {
  // Kept for OnButtonClicked, which needs the unit id and the callback later. Data of another type
  // or an unknown unit leaves the cell's widgets untouched.
  _data = data.Shared<Data>();
  const auto* unit = _data ? ConfigRefer::UnitStatsConfig().Find(_data->UnitInternalId) : nullptr;
  if (unit == nullptr) {
    return;
  }
  const TrainingModule& training = ModuleRefer::TrainingModule();
  _rootSelected->SetActive(_data->Selected);
  // Compares the unit as well as the slot, so only the unit in training gets the clock, not the
  // whole list of a busy building.
  BrimUtils::SetVisible(_rootOnGoing, training.IsOnTraining(_data->BuildingSlotId, unit->InternalId));
  BrimUtils::SetVisible(_rootLocked, !training.IsUnlocked(unit->InternalId));
  _textTroopName->SetText(unit->LocName());
  _textTroopLevel->SetText(Utils::GetRomaNumeralsBelowTen(unit->Tier));
  SpriteManager::Instance().LoadSprite(unit->ImagePath(), _imageTroopIcon, "sp_icon_missing");
}

void TrainingItem::OnButtonClicked() {
  if (_data && _data->ClickCallback) {
    _data->ClickCallback(_data->UnitInternalId);
  }
}

void TrainingNormalCaseComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_resourceRequirementItem), "p_resource_requirement");
  part.Bind(FIELD(_sliderComponent), "p_group_slider");
  part.Child("p_group_time").Row();
  part.Child<engine::Image>("p_icon_time").In("p_group_time").Sprite("sp_icon_time").Size(36, 36);
  part.Bind(FIELD(_textTrainTime), "p_text_train_time").In("p_group_time");
  part.Child("p_group_buttons").Row();
  part.Bind(FIELD(_buttonInstantTrain), "p_btn_instant_train")
      .In("p_group_buttons")
      .Click(&Self::OnButtonInstantTrainClicked);
  part.Child("p_group_cost").In("p_btn_instant_train").Row();
  part.Child<engine::Image>("p_icon_diamond").In("p_group_cost").Sprite("sp_icon_diamond").Size(36, 36);
  part.Bind(FIELD(_textInstantTrainCost), "p_value_instant_cost").In("p_group_cost");
  part.Bind(FIELD(_buttonTrain), "p_btn_train").In("p_group_buttons").Click(&Self::OnButtonTrainClicked);
  part.Child<engine::Text>("p_text_train").In("p_btn_train").Label("id_uppercase_train");
}

void TrainingNormalCaseComponent::Bind() {
  // SetSelectedUnit calls Bind on each refresh. The guard keeps the slider's listener from being
  // added again each time, which would repeat the cost calculation for every change.
  if (!initialized) {
    BaseComponent::Bind();
    _sliderComponent->AddChangedListener(To<&Self::OnSliderValueChanged>(this));
  }
}

void TrainingNormalCaseComponent::Show() {
  // SelectUnit calls Show on each refresh, but only a panel that was hidden goes back to choosing
  // the count by itself. One already on screen keeps its flag, so a database change does not undo
  // what OnButtonInstantTrainClicked has set.
  if (!Object().ActiveSelf()) {
    _autoSelectCount = true;
  }
  Object().SetActive(true);
}

void TrainingNormalCaseComponent::Hide() {
  Object().SetActive(false);
}

// Expects Show to have run before, since UpdateUI reads the flag that Show may set. The three ids
// are stored because the cost calculation and both buttons use them later.
void TrainingNormalCaseComponent::SetSelectedUnit(int32_t buildingInternalId, int32_t buildingSlotId,
                                                  int32_t unitInternalId) {
  Bind();
  _buildingInternalId = buildingInternalId;
  _buildingSlotId = buildingSlotId;
  _unitInternalId = unitInternalId;
  UpdateUI();
}

void TrainingNormalCaseComponent::UpdateUI() {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const int32_t most = training.GetMaxTrainingCountPertime(_buildingInternalId, _unitInternalId);
  // Offers as many as both the capacity and the resources allow: a capacity of 200 with resources
  // for 120 gives 120. With the flag off, the slider's present count is kept instead.
  const int64_t chosen =
      _autoSelectCount ? std::min(most, training.GetMaxTrainingCountWithCurrentResource(_unitInternalId))
                       : _sliderComponent->CurCount();
  // Capped once more because a kept count can be above the capacity, for instance after the
  // capacity has dropped. The upper end is the capacity and not what the resources allow, so the
  // player can choose more and pay for the shortage in diamonds.
  _sliderComponent->Setup(std::min<int64_t>(chosen, most), most, 1);
  UpateResourceCost();
}

void TrainingNormalCaseComponent::UpateResourceCost() {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const int64_t count = _sliderComponent->CurCount();
  // Both buttons work from this map, so it is emptied before each calculation; otherwise a
  // shortage from a larger count would remain after the slider moves down.
  _allLackResource.clear();
  _resourceRequirementItem->ClearAllRequirement();
  if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(_unitInternalId)) {
    std::vector<std::pair<int32_t, int32_t>> needs(unit->TrainingResource.begin(),
                                                   unit->TrainingResource.end());
    // Highest priority first. The sort is stable, so resources of equal priority keep the order of
    // the unit's table, and a resource without a configuration row counts as priority 0.
    std::ranges::stable_sort(needs, std::greater(), [](const auto& need) {
      const auto* resource = ConfigRefer::ResourceMainConfig().Find(need.first);
      return resource ? resource->Priority : 0;
    });
    for (const auto& [resource, each] : needs) {
      const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(resource);
      const int64_t needed = training.GetTrainResourceCost(each, count);
      _resourceRequirementItem->AddRequirement(resource, owned, needed);
      // Only shortages are stored: 300 owned of 500 needed adds 200. An empty map therefore means
      // that the batch can be paid in full, which OnButtonTrainClicked uses as its test.
      if (owned < needed) {
        _allLackResource[resource] = needed - owned;
      }
    }
  }
  _textTrainTime->SetText(Utils::FormattedSeconds(training.GetTrainingCostTime(_unitInternalId, count)));
  // The instant price has two parts, the diamonds for the missing resources and those for the
  // training time. It is stored so that the click sends the same number that the button shows.
  _instantTrainCostDiamond = FormulaHelper::Resources2Diamond(_allLackResource) +
                             training.GetInstantTrainCost(_unitInternalId, count);
  _textInstantTrainCost->SetText(PriceText(_instantTrainCostDiamond));
  // Grey for a count of 0; both click handlers make the same test themselves.
  for (const auto& button : {_buttonTrain, _buttonInstantTrain}) {
    if (count <= 0) {
      BrimGUIUtils::SetGray(button->Object());
    } else {
      BrimGUIUtils::ResetGray(button->Object());
    }
  }
}

void TrainingNormalCaseComponent::OnSliderValueChanged(int64_t value) {
  _autoSelectCount |= value != _previousInstantTrainCount;
  UpateResourceCost();
}

void TrainingNormalCaseComponent::OnButtonTrainClicked() {
  if (_sliderComponent->CurCount() <= 0) {
    return;
  }
  // Raised for each click with a count above 0, before it is known whether resources are missing,
  // so it does not mean that a request was sent.
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::TrainingUIMediator, "p_btn_train"));
  // Runs at once or later from the box about missing resources, and reads the count and shortages
  // only then. The diamonds cover just the missing resources, since the training time is waited
  // out here; hence instant is false.
  const auto train = [this] {
    ModuleRefer::TrainingModule().SendTrainRequest(_unitInternalId, _sliderComponent->CurCount(),
                                                   _buildingSlotId,
                                                   FormulaHelper::Resources2Diamond(_allLackResource), false,
                                                   _buttonTrain->Get<engine::RectTransform>());
  };
  if (_allLackResource.empty()) {
    train();
  } else {
    Utils::OpenResourceNotEnoughMediator(
        Utils::I18N("id_uppercase_lacking_resource"), Utils::I18N("id_not_enough_resources_tip"),
        Utils::I18N("id_uppercase_get_and_use"), _allLackResource, Delegate<void()>::While(this, train));
  }
}

void TrainingNormalCaseComponent::OnButtonInstantTrainClicked() {
  const int64_t count = _sliderComponent->CurCount();
  if (count <= 0) {
    return;
  }
  // The full price is checked before anything is sent, and a player who cannot pay is led to the
  // diamond offer instead.
  if (ModuleRefer::ResourceModule().Diamond() < _instantTrainCostDiamond) {
    Utils::ShowGetMoreDiamond();
    return;
  }
  ModuleRefer::TrainingModule().SendTrainRequest(_unitInternalId, count, _buildingSlotId,
                                                 _instantTrainCostDiamond, true,
                                                 _buttonInstantTrain->Get<engine::RectTransform>());
  // Remembered so that a slider event with this same count leaves _autoSelectCount off.
  _previousInstantTrainCount = count;
  // After instant training the panel can stay open, and the next refresh would otherwise move the
  // slider back to the highest possible count. With the flag off, UpdateUI keeps the count just
  // used, so the player can repeat the batch.
  _autoSelectCount = false;
}

void TrainingOnGoingCaseComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_textTrainingDetail), "p_text_training_detail");
  part.Bind(FIELD(_sliderProgress), "p_progress_bar");
  part.Bind(FIELD(_textTrainingLeftTime), "p_text_left_time");
  part.Child("p_group_ongoing_buttons").Row();
  part.Bind(FIELD(_buttonCancel), "p_btn_cancel")
      .In("p_group_ongoing_buttons")
      .Click(&Self::OnButtonCancelClicked);
  part.Child<engine::Text>("p_text_cancel").In("p_btn_cancel").Label("id_uppercase_cancel");
  part.Bind(FIELD(_buttonInstantFinish), "p_btn_instant_finish")
      .In("p_group_ongoing_buttons")
      .Click(&Self::OnButtonInstantFinishClicked);
  part.Child("p_group_finish_cost").In("p_btn_instant_finish").Row();
  part.Child<engine::Image>("p_icon_finish_diamond")
      .In("p_group_finish_cost")
      .Sprite("sp_icon_diamond")
      .Size(36, 36);
  part.Bind(FIELD(_textInstantFinishCost), "p_value_finish_cost").In("p_group_finish_cost");
}

void TrainingOnGoingCaseComponent::SetBuildingSlotId(int32_t slot) {
  Bind();
  _buildingSlotId = slot;
  // The result is not needed: if no batch can be read, _training comes back empty with unit id 0,
  // and UpdateUI stops when it finds no unit for it.
  ModuleRefer::TrainingModule().GetTrainingInfoByBuildingSlotId(slot, _training);
  UpdateUI();
}

// Works from the copy in _training and the server's clock alone, so Tick can call it often without
// reading the job again.
void TrainingOnGoingCaseComponent::UpdateUI() {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(_training.unitInternalId);
  if (unit == nullptr) {
    return;
  }
  // Held at 0, because the finishing time can pass before the building's row changes; a negative
  // rest would spoil the text, the price and the bar.
  const int64_t left =
      std::max<int64_t>(0, _training.finishedTime - ServerTime::Instance().ServerTimestampInSeconds());
  _textTrainingLeftTime->SetText(Utils::FormattedSeconds(left));
  _textTrainingDetail->SetText(
      Utils::I18N("id_training_in_progress", "0", unit->LocName(), "1", _training.trainingCount));
  // Falls with the time left, so it is stored anew on each call for the finish button to pick up.
  _speedUpCostDiamon = FormulaHelper::Time2Diamond(static_cast<float>(left), TimeCategory::Train);
  _textInstantFinishCost->SetText(PriceText(_speedUpCostDiamon));
  // At least 1, to avoid dividing by zero. With 200 seconds in total and 50 left, the bar stands
  // at 1 - 50 / 200 = 0.75.
  const auto total = static_cast<float>(std::max<int64_t>(1, _training.totalTime));
  _sliderProgress->SetValue(1 - static_cast<float>(left) / total);
}

void TrainingOnGoingCaseComponent::OnButtonCancelClicked() {
  const auto parameter = std::make_shared<TrainingCancelUIMediator::Parameter>();
  parameter->buildingSlotId = _buildingSlotId;
  parameter->unitInternalId = _training.unitInternalId;
  parameter->unitCount = _training.trainingCount;
  UIManager::Instance().Open(UINameConstant::TrainingCancelUIMediator, parameter);
}

void TrainingOnGoingCaseComponent::OnButtonInstantFinishClicked() {
  const auto question = std::make_shared<DiamondConsumeParameter>();
  question->title = Utils::I18N("id_uppercase_confirm");
  question->content = Utils::I18N("confirm_gold_spend_cooldown_instant_description");
  question->jobId = _training.jobId;
  // Job, price and button are copied at the click. The price keeps changing behind the question,
  // but the request carries the one from the moment of asking, and the callback does not need this
  // panel to be alive.
  question->callback = [job = _training.jobId, price = _speedUpCostDiamon,
                        lockable = Ref(_buttonInstantFinish->Get<engine::RectTransform>())] {
    ModuleRefer::TrainingModule().SendSpeedUpRequest(job, price, lockable);
  };
  UIManager::Instance().Open(UINameConstant::DiamondConsumeUIMediator, question);
}

void TrainingLockedCaseComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_textUnlockCondition), "p_text_unlock_condition");
  part.Bind(FIELD(_buttonGotoUpgrade), "p_btn_goto_upgrade").Click(&Self::OnButtonGotoUpgradeClicked);
  part.Child<engine::Text>("p_text_goto_upgrade").In("p_btn_goto_upgrade").Label("id_uppercase_go_to");
}

void TrainingLockedCaseComponent::SetSelectedUnit(int32_t unitInternalId) {
  Bind();
  const auto* needed = ModuleRefer::TrainingModule().GetUnitRequireBuilding(unitInternalId);
  const auto* type = needed ? needed->Type2Cell() : nullptr;
  if (type != nullptr) {
    // Kept for the button, which looks for a building by this type and level when it is pressed.
    _buildinType = needed->Type;
    _buildingLevel = needed->Level;
    _textUnlockCondition->SetText(
        Utils::I18N("id_level_requirements_tip", "0", needed->Level, "1", type->LocName()));
  }
}

void TrainingLockedCaseComponent::OnButtonGotoUpgradeClicked() {
  // The building is looked up before the window closes, and afterwards only this local is used,
  // not the panel's fields. If none is found, the window stays open.
  if (const auto building = DBRefer::CityTileDatabase().GetClosest(_buildinType, _buildingLevel)) {
    UIManager::Instance().Close(UINameConstant::TrainingUIMediator);
    ModuleRefer::CityModule().TryMove2Slot(building->i_slot, true);
  }
}

void TrainingUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Bind(FIELD(_textTitle), "p_full_screen_title_text");
  window.Child("p_group_troop").Row();
  window.Bind(FIELD(_imageTroop), "p_image_troop").In("p_group_troop").Size(150, 150);
  window.Child("p_group_troop_texts").In("p_group_troop");
  window.Child("p_group_troop_name").In("p_group_troop_texts").Row();
  window.Bind(FIELD(_imageTroopIcon), "p_icon_troop_type").In("p_group_troop_name").Size(40, 40);
  window.Bind(FIELD(_textTroopName), "p_text_name").In("p_group_troop_name");
  window.Bind(FIELD(_textTroopType), "p_text_type").In("p_group_troop_name");
  window.Bind(FIELD(_textOwnAmount), "p_text_own").In("p_group_troop_name");
  window.Bind(FIELD(_buttonTroopInfo), "p_btn_troop_info")
      .In("p_group_troop_name")
      .Click(&Self::OnButtonTroopInfoClicked)
      .Size(130, 48);
  window.Child<engine::Text>("p_text_troop_info").In("p_btn_troop_info").Label("id_uppercase_info");
  window.Bind(FIELD(_textTroopDesc), "p_text_desc").In("p_group_troop_texts").Size(900, 72);
  window.Bind(FIELD(_tableView), "p_table_troops").Cells<TrainingItem>(1, true).Size(1200, 200);
  window.Bind(FIELD(_trainingNormalCaseComponent), "p_case_normal");
  // This panel and the locked one start hidden, so neither shows with empty texts before
  // SelectUnit makes its choice.
  window.Bind(FIELD(_trainingOnGoingCaseComponent), "p_case_ongoing").Hidden();
  window.Bind(FIELD(_trainingLockedCaseComponent), "p_case_locked").Hidden();
  window.Sample([] { return BuildingSamples::Work(CityConstant::BARRACKS); });
}

void TrainingUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const auto* type = _parameter ? training.GetBuildingTrainUnitType(_parameter->i_building) : nullptr;
  const auto* building = type ? type->BuildingType2Cell() : nullptr;
  // Leaves before anything is subscribed, so the database handlers below can rely on _parameter
  // being set.
  if (building == nullptr) {
    return;
  }
  _textTitle->SetText(building->LocNameUppercase());
  _allTrainingItemData.clear();
  _selectUnitId = 0;
  bool isLeading = true;  // the last one that is open from the start of the list is chosen
  for (const auto* unit : training.GetAllUnitStatsConfigCellWithUnitType(type->InternalId)) {
    const auto data = std::make_shared<TrainingItem::Data>();
    data->BuildingSlotId = _parameter->i_slot;
    data->UnitInternalId = unit->InternalId;
    data->ClickCallback = To<&Self::SelectUnit>(this);
    _allTrainingItemData.push_back(data);
    isLeading = isLeading && training.IsUnlocked(unit->InternalId);
    // For open, open, locked, open the second is chosen, because isLeading does not become true
    // again after the first locked unit. If even the first is locked, the test for 0 picks it, so
    // a list that is not empty always has a selection.
    if (isLeading || _selectUnitId == 0) {
      _selectUnitId = unit->InternalId;
    }
  }
  _tableView->clear();
  _tableView->SetDataList(_allTrainingItemData);
  UpdateUI();
  // From here on the window is called from outside. Each registration has its counterpart in
  // OnClose with the same handler; one added here must be removed there too, or a closed window
  // would go on being called.
  GameFacade::Instance().AddTicker(this);
  DBRefer::CityExtDatabase().OnModify.Add(To<&Self::OnCityExtDataChagned>(this));
  DBRefer::CityTileDatabase().OnModify.Add(To<&Self::OnCityTileDataChanged>(this));
  EventManager::Instance().AddListener("closeTrainUI", To<&Self::OnTrainSuccess>(this));
  ServiceManager::Instance().AddResponseCallback(CitySpeedUpByDiamondParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnSpeedUpCallback>(this));
}

void TrainingUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  DBRefer::CityExtDatabase().OnModify.Remove(To<&Self::OnCityExtDataChagned>(this));
  DBRefer::CityTileDatabase().OnModify.Remove(To<&Self::OnCityTileDataChanged>(this));
  EventManager::Instance().RemoveListener("closeTrainUI", To<&Self::OnTrainSuccess>(this));
  ServiceManager::Instance().RemoveResponseCallback(CitySpeedUpByDiamondParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnSpeedUpCallback>(this));
}

void TrainingUIMediator::UpdateUI() {
  if (_selectUnitId != 0) {
    SelectUnit(_selectUnitId);
  }
}

// Serves both a click on the list and a refresh of the unit already chosen, so it has to be
// harmless when repeated with the same id.
void TrainingUIMediator::SelectUnit(int32_t unitInternalId) {
  _selectUnitId = unitInternalId;
  for (const auto& data : _allTrainingItemData) {
    const bool isChosen = data->UnitInternalId == unitInternalId;
    // Only rows whose mark changes are redrawn: normally two when the player picks another unit,
    // none on a refresh.
    if (data->Selected != isChosen) {
      data->Selected = isChosen;
      _tableView->updateChild(data);
    }
  }
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const bool isBusy = training.IsUnderTraining(_parameter->i_slot);
  const bool isUnlocked = training.IsUnlocked(unitInternalId);
  // A running batch comes before the lock: while the building is busy, the ongoing panel shows for
  // whichever unit is selected, even a locked one. The conditions exclude each other, so one panel
  // is visible at a time.
  BrimUtils::SetVisible(_trainingOnGoingCaseComponent, isBusy);
  BrimUtils::SetVisible(_trainingLockedCaseComponent, !isBusy && !isUnlocked);
  if (isBusy || !isUnlocked) {
    _trainingNormalCaseComponent->Hide();
  }
  if (isBusy) {
    _trainingOnGoingCaseComponent->SetBuildingSlotId(_parameter->i_slot);
  } else if (isUnlocked) {
    // Show comes before SetSelectedUnit, because it decides whether the count is chosen anew and
    // SetSelectedUnit already uses that decision.
    _trainingNormalCaseComponent->Show();
    _trainingNormalCaseComponent->SetSelectedUnit(_parameter->i_building, _parameter->i_slot, unitInternalId);
  } else {
    _trainingLockedCaseComponent->SetSelectedUnit(unitInternalId);
  }
  ShowUnit(unitInternalId);
}

void TrainingUIMediator::ShowUnit(int32_t unitInternalId) {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  if (unit == nullptr) {
    return;
  }
  // The total number owned, unlike the info window's slider, which counts only the units in the
  // city.
  const int64_t owned = ModuleRefer::TrainingModule().GetCurrentOwnUnitCount(unitInternalId);
  _textOwnAmount->SetText(
      Utils::I18N("id_own_num", "1",
                  NumUtils::Format(owned, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA)));
  _textTroopName->SetText(unit->LocName());
  SpriteManager::Instance().LoadSprite(unit->ImagePath(), _imageTroop, "sp_icon_missing");
  if (const auto* troopClass = unit->TroopClass2Cell()) {
    SpriteManager::Instance().LoadSprite(troopClass->Icon, _imageTroopIcon, "sp_icon_missing");
    _textTroopType->SetText(Utils::I18N(troopClass->Name));
    _textTroopDesc->SetText(Utils::I18N(troopClass->Description));
  }
}

void TrainingUIMediator::Tick(float) {
  // Skipped while the panel or one of its parents is inactive, so no text or price is worked out
  // for a building that is not training.
  if (_trainingOnGoingCaseComponent->Object().ActiveInHierarchy()) {
    _trainingOnGoingCaseComponent->UpdateUI();
  }
}

void TrainingUIMediator::OnCityTileDataChanged(const std::shared_ptr<CityTileDatabaseCell>& row) {
  // Rows of other buildings change nothing shown for this slot. The start and the end of a batch
  // arrive here and make SelectUnit switch panels.
  if (row->i_slot == _parameter->i_slot) {
    UpdateUI();
  }
}

void TrainingUIMediator::OnCityExtDataChagned(const std::shared_ptr<CityExtDatabaseCell>& row) {
  // The table can hold rows of other players; only the player's own affects the troop counts shown
  // here.
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    UpdateUI();
  }
}

void TrainingUIMediator::OnButtonTroopInfoClicked() {
  const auto parameter = std::make_shared<TrainingTroopInfoUIMediator::Parameter>();
  // Hands over the unit selected at the moment of the click; the info window keeps this id even if
  // the selection behind it changes.
  parameter->UnitInternalId = _selectUnitId;
  UIManager::Instance().Open(UINameConstant::TrainingTroopInfoUIMediator, parameter);
}
