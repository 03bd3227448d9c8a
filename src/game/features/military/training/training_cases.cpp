// Choosing a count, waiting for a batch, and the way to a locked kind of troops.
#include "game/features/military/training/training_cases.h"

#include <algorithm>

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/military/training/parameters.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/costs/resource_requirement_item.h"

// Holds three panels: choosing a batch, watching a running one, and a unit that is still locked.
// Each is given its unit or building slot by a setter, which refreshes what it shows. In the
// first, the slider's count drives everything: UpateResourceCost derives costs, missing resources,
// time and diamonds from it, and the buttons act on those results. The second keeps a copy of the
// training's data and works out the time left from it. The third leads to the building that is
// required.
REGISTER_PART(TrainingNormalCaseComponent);
REGISTER_PART(TrainingOnGoingCaseComponent);
REGISTER_PART(TrainingLockedCaseComponent);

namespace {

/// What one unit costs, the resource with the highest priority first.
std::vector<std::pair<int32_t, int32_t>> SortedTrainingResources(int32_t unitInternalId) {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  if (unit == nullptr) {
    return {};
  }
  // Sorted as a copy, so the configuration keeps its own order.
  std::vector<std::pair<int32_t, int32_t>> needs(unit->TrainingResource.begin(),
                                                 unit->TrainingResource.end());
  // Resources of equal priority stay in the configured order, and one without a row counts as 0.
  // Priorities 1, 3 and a missing row come out as 3, 1, missing.
  std::ranges::stable_sort(needs, std::greater(), [](const auto& need) {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(need.first);
    return resource ? resource->Priority : 0;
  });
  return needs;
}

}  // namespace

void TrainingNormalCaseComponent::Describe(WindowDescription<Self>& part) {
  part.Part(BIND(_resourceRequirementItem));
  part.Part(BIND(_sliderComponent));
  part.Foot()
      .Button(BIND(_buttonInstantTrain), "id_uppercase_train_now", &Self::OnButtonInstantTrainClicked)
      .Price(BIND(_instantTrainCost))
      .Yellow();
  part.Foot()
      .Button(BIND(_buttonTrain, "p_btn_train"), "id_uppercase_train", &Self::OnButtonTrainClicked)
      .Detail("sp_icon_time", BIND(_textTrainTime));
}

void TrainingNormalCaseComponent::OnBound() {
  Listen().On(_sliderComponent->valueChanged, &Self::UpateResourceCost);
  Listen().EverySecond([this] {  // they grow by themselves
    if (std::exchange(_reservists, ModuleRefer::ResourceModule().Reservist()) != _reservists) {
      // The offer comes first, since the costs are worked out from the slider's count.
      OfferMost();
      UpateResourceCost();
    }
  });
}

void TrainingNormalCaseComponent::SetSelectedUnit(int32_t buildingInternalId, int32_t buildingSlotId,
                                                  int32_t unitInternalId) {
  _buildingInternalId = buildingInternalId;
  _buildingSlotId = buildingSlotId;
  _unitInternalId = unitInternalId;
  UpdateUI();
}

/// Unless the player has chosen a number.
void TrainingNormalCaseComponent::OfferMost() {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const int64_t most = training.GetMaxTrainingCountPertime(_buildingInternalId, _unitInternalId);
  const int64_t affordable = training.GetMaxTrainingCountWithCurrentResource(_unitInternalId);
  // Offers what the resources allow, but lets the slider run to the limit of a batch. With
  // resources for 50 and a limit of 200 it offers 50 out of 200, and the player can go higher and
  // buy the rest with diamonds; with resources for 340 it offers 200.
  _sliderComponent->SetupFor(_unitInternalId, std::min(affordable, most), 0, most);
}

void TrainingNormalCaseComponent::UpdateUI() {
  OfferMost();
  // A reference, so that the exchange below resets the guide's own number to -1 and the advice is
  // used once. If 20 are advised and 50 offered, the slider goes to 20; if 80 are advised, it
  // stays at 50.
  if (int64_t& advised = ModuleRefer::GuideModule().TargetCount; advised > 0) {
    const int64_t enough = std::exchange(advised, -1);
    if (enough < _sliderComponent->CurCount()) {  // otherwise the offer goes on following what comes
      _sliderComponent->SetCurCount(enough);
    }
  }
  UpateResourceCost();
}

// Builds the list and the missing resources anew each time, so nothing is left over from another
// unit or count. It must run after every change of the slider, as both buttons rely on
// _allLackResource or the price set here.
void TrainingNormalCaseComponent::UpateResourceCost() {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const int64_t count = _sliderComponent->CurCount();
  _allLackResource.clear();
  _resourceRequirementItem->ClearAllRequirement();
  for (const auto& [resource, each] : SortedTrainingResources(_unitInternalId)) {
    const int64_t owned = training.GetCurrentResourceCount(resource);
    const int64_t needed = training.GetTrainResourceCost(each, count);
    const int64_t first = training.GetTrainResourceCost(each, 1);
    // Who can't train a single one sees in red what is missing.
    _resourceRequirementItem->AddRequirement(resource, owned, count <= 0 && owned < first ? first : needed);
    // Reckoned from the cost of the chosen count, not from the cost of a single unit that the row
    // may show instead.
    if (owned < needed) {
      _allLackResource[resource] = needed - owned;
    }
  }
  _textTrainTime->SetText(Utils::FormatSimpleTime(training.GetTrainingCostTime(_unitInternalId, count)));
  // The price covers the missing resources as well as the time: 120 diamonds for the one and 300
  // for the other show as 420.
  _instantTrainCost->ShowDiamonds(FormulaHelper::Resources2Diamond(_allLackResource) +
                                  training.GetInstantTrainCost(_unitInternalId, count));
  SetGray(_buttonTrain, count <= 0);
  SetGray(_buttonInstantTrain, count <= 0);
}

void TrainingNormalCaseComponent::OnButtonTrainClicked() {
  // Graying the button is only a matter of looks here, so the count is checked again.
  if (_sliderComponent->CurCount() <= 0 || !_batchEnd.IsSeen()) {
    return;
  }
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::TrainingUIMediator, "p_btn_train"));
  // What the player lacks is bought with the training. While he is asked, the panel may come to show others.
  const auto train = [this, unit = _unitInternalId, count = _sliderComponent->CurCount(),
                      slot = _buildingSlotId](int64_t diamond) {
    // Unit, count and slot are the values from the moment of the click, and the diamonds are added
    // when the request is sent.
    ModuleRefer::TrainingModule()
        .SendTrainRequest(unit, count, slot, diamond, false, _buttonTrain)
        .Then(this, &CloseWindow<TrainingUIMediator>);
  };
  // With nothing missing, the request goes out at once with 0 diamonds. Otherwise OfferWithDeed
  // gets the missing resources and the request as the deed to follow.
  if (_allLackResource.empty()) {
    train(0);
  } else {
    OfferWithDeed(_buttonTrain, _allLackResource, Weakly<int64_t>(this, train));
  }
}

void TrainingNormalCaseComponent::OnButtonInstantTrainClicked() {
  const int64_t count = _sliderComponent->CurCount();
  // The price already includes the missing resources, so there is no separate offer to buy them as
  // in OnButtonTrainClicked.
  if (count <= 0 || !_batchEnd.IsSeen() || !AffordDiamonds(_instantTrainCost->Price())) {
    return;
  }
  ModuleRefer::TrainingModule().SendTrainRequest(_unitInternalId, count, _buildingSlotId,
                                                 _instantTrainCost->Price(), true, _buttonInstantTrain);
  _sliderComponent->SetCurCount(count);  // the next batch is as large, whatever this one has cost
}

void TrainingOnGoingCaseComponent::Describe(WindowDescription<Self>& part) {
  Pane batch = part.Card().Centered().Grow();
  batch.Heading(BIND(_textTrainingDetail));
  batch.Bar(BIND(_sliderProgress)).Caption(BIND(_textTrainingLeftTime));
  part.Foot().Button("id_uppercase_cancel", &Self::OnButtonCancelClicked).Red();
  part.Foot()
      .Button(BIND(_buttonInstantFinish), "id_uppercase_finish_now", &Self::OnButtonInstantFinishClicked)
      .Price(BIND(_instantFinishCost));
}

void TrainingOnGoingCaseComponent::SetBuildingSlotId(int32_t slotId) {
  _buildingSlotId = slotId;
  ModuleRefer::TrainingModule().GetTrainingInfoByBuildingSlotId(slotId, _training);
  UpdateUI();
}

// Works only from the copy in _training and the server's clock, so it can be repeated without
// asking for the training again. Without a known unit the panel is left unchanged.
void TrainingOnGoingCaseComponent::UpdateUI() {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(_training.unitInternalId);
  if (unit == nullptr) {
    return;
  }
  const int64_t now = ServerTime::Instance().ServerTimestampInMilliseconds();
  // finishedTime is in seconds and the clock in milliseconds. With a finish at 1000 and a clock of
  // 970500, 29500 are left; a batch that is overdue gives 0 instead of a negative time.
  const int64_t millisecondsLeft = std::max<int64_t>(0, _training.finishedTime * 1000 - now);
  const float secondsLeft = static_cast<float>(millisecondsLeft) / 1000;
  _textTrainingLeftTime->SetText(Utils::FormattedMilliseconds(millisecondsLeft));
  _textTrainingDetail->SetText(Utils::I18N("id_training_in_progress", "0", unit->LocName(), "1",
                                           AmountFormat::Whole(_training.trainingCount)));
  _instantFinishCost->ShowDiamonds(FormulaHelper::Time2Diamond(secondsLeft, TimeCategory::Train));
  // The share already done: 29.5 seconds left out of 118 give 0.75. The lower bound of 1 prevents
  // a division by zero when totalTime is 0.
  _sliderProgress->SetValue(1 - secondsLeft / static_cast<float>(std::max<int64_t>(1, _training.totalTime)));
}

// Cancels nothing itself; the window opened here asks first and sends the request for the slot.
void TrainingOnGoingCaseComponent::OnButtonCancelClicked() {
  Open<TrainingCancelUIMediator>({.buildingSlotId = _buildingSlotId,
                                  .unitInternalId = _training.unitInternalId,
                                  .unitCount = _training.trainingCount});
}

void TrainingOnGoingCaseComponent::OnButtonInstantFinishClicked() {
  // Job and price are captured at the click, so a price that falls while the player is being asked
  // doesn't change what is sent.
  AskToFinishJob(_training.jobId,
                 Weakly(this, [this, job = _training.jobId, price = _instantFinishCost->Price()] {
                   ModuleRefer::TrainingModule()
                       .SendSpeedUpRequest(job, price, _buttonInstantFinish)
                       .Then(this, &CloseWindow<TrainingUIMediator>);
                 }));
}

void TrainingLockedCaseComponent::Describe(WindowDescription<Self>& part) {
  Pane condition = part.CardRow().Centered().Grow();
  condition.Image("sp_icon_lock");
  condition.Heading(BIND(_textUnlockCondition));
  part.Foot().Button("id_uppercase_go_to", &Self::OnButtonGotoUpgradeClicked);
}

void TrainingLockedCaseComponent::SetSelectedUnit(int32_t unitInternalId) {
  const auto* needed = ModuleRefer::TrainingModule().GetUnitRequireBuilding(unitInternalId);
  // If the required building or its type isn't found, the former text and target stay in place.
  if (const auto* type = needed ? needed->Type2Cell() : nullptr) {
    _buildinType = needed->Type;
    _buildingLevel = needed->Level;
    _textUnlockCondition->SetText(
        Utils::I18N("id_level_requirements_tip", "0", needed->Level, "1", type->LocName()));
  }
}

void TrainingLockedCaseComponent::OnButtonGotoUpgradeClicked() {
  // If no such building is found, the window stays open and the view doesn't move.
  if (const auto building = DBRefer::CityTileDatabase().GetClosest(_buildinType, _buildingLevel)) {
    CloseWindow<TrainingUIMediator>();
    ModuleRefer::CityModule().TryMove2Slot(building->i_slot, true);
  }
}
