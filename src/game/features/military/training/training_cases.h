// The three panels of the training window, of which it shows one.
#pragma once

#include <cstdint>

#include "game/features/economy/resources/formula_helper.h"
#include "game/features/military/training/training_module.h"
#include "game/ui/kit.h"
#include "game/ui/recent_change.h"

class BaseSliderComponent;
class ResourceRequirementItem;

/// Lets the player choose how many to train.
class TrainingNormalCaseComponent : public BaseComponent {
 public:
  using Self = TrainingNormalCaseComponent;
  static void Describe(WindowDescription<Self>& part);

  void SetSelectedUnit(int32_t buildingInternalId, int32_t buildingSlotId, int32_t unitInternalId);
  /// The batch has ended, and its buttons have gone from here.
  void FollowBatch() { _batchEnd.Mark(); }
  void FollowCancelledBatch() { _batchEnd.Forget(); }

 private:
  void OnBound() override;
  void OfferMost();
  void UpdateUI();
  void UpateResourceCost();
  void OnButtonTrainClicked();
  void OnButtonInstantTrainClicked();

  Ref<ResourceRequirementItem> _resourceRequirementItem;
  Ref<BaseSliderComponent> _sliderComponent;
  Ref<engine::Button> _buttonTrain;
  Ref<engine::Text> _textTrainTime;
  Ref<engine::Button> _buttonInstantTrain;
  Ref<PriceTag> _instantTrainCost;

  int32_t _unitInternalId = 0;
  int32_t _buildingSlotId = 0;
  int32_t _buildingInternalId = 0;
  int64_t _reservists = 0;  // as shown
  Amounts _allLackResource;
  RecentChange _batchEnd;
};

/// Shows the batch that the building trains.
class TrainingOnGoingCaseComponent : public BaseComponent {
 public:
  using Self = TrainingOnGoingCaseComponent;
  static void Describe(WindowDescription<Self>& part);

  void SetBuildingSlotId(int32_t slotId);
  void OnFrame() override { UpdateUI(); }

 private:
  void UpdateUI();
  void OnButtonCancelClicked();
  void OnButtonInstantFinishClicked();

  Ref<engine::Text> _textTrainingDetail;
  Ref<engine::Slider> _sliderProgress;
  Ref<engine::Text> _textTrainingLeftTime;
  Ref<engine::Button> _buttonInstantFinish;
  Ref<PriceTag> _instantFinishCost;

  int32_t _buildingSlotId = 0;
  TrainingModule::TrainingInfo _training;
};

/// Tells which level of the building opens a kind of troops, and leads there.
class TrainingLockedCaseComponent : public BaseComponent {
 public:
  using Self = TrainingLockedCaseComponent;
  static void Describe(WindowDescription<Self>& part);

  void SetSelectedUnit(int32_t unitInternalId);

 private:
  void OnButtonGotoUpgradeClicked();

  Ref<engine::Text> _textUnlockCondition;
  int32_t _buildinType = 0;
  int32_t _buildingLevel = 0;
};
