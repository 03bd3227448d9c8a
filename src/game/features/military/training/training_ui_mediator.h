// TrainingUIMediator: trains troops in a building, or shows what it trains.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/service/service_response.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/military/training/training_module.h"

// Declares a training screen built from a list of unit kinds and three panels: one to choose an
// amount, one to follow a running batch and one for a kind that is still locked. The mediator
// holds the selected unit id and the data of the list rows, and each row carries a callback that
// takes a unit id. The panels hold no reference to each other or to the mediator; they get the ids
// they work on through their setters. The mediator closes itself once training succeeds or a
// speed-up is answered.
class BaseSliderComponent;
class CityExtDatabaseCell;
class CityTileDatabaseCell;
class ResourceRequirementItem;
class UnitStatsConfigCell;

/// One kind of troops in the list.
class TrainingItem : public TableViewCellBase {
 public:
  using Self = TrainingItem;
  // Carries what a row needs, so that it can be drawn and clicked without knowing the mediator.
  // ClickCallback takes the unit id, so one handler can serve all rows.
  struct Data {
    int32_t BuildingSlotId = 0;
    int32_t UnitInternalId = 0;
    bool Selected = false;
    Delegate<void(int32_t unitInternalId)> ClickCallback;
  };

  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnButtonClicked();

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _rootSelected;
  Ref<engine::Image> _imageTroopIcon;
  Ref<engine::Text> _textTroopName;
  Ref<engine::Text> _textTroopLevel;
  Ref<engine::Image> _rootOnGoing;
  Ref<engine::Image> _rootLocked;
  // Shared ownership keeps the data alive for this row even if the list that supplied it is
  // rebuilt.
  std::shared_ptr<Data> _data;
};

/// Chooses how many to train.
class TrainingNormalCaseComponent : public BaseComponent {
 public:
  using Self = TrainingNormalCaseComponent;
  // The three ids have the same type, so the compiler accepts them in a wrong order: building
  // first, then slot, then unit.
  void SetSelectedUnit(int32_t buildingInternalId, int32_t buildingSlotId, int32_t unitInternalId);
  void Show();
  void Hide();
  void Bind() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void UpdateUI();
  void UpateResourceCost();
  void OnSliderValueChanged(int64_t value);
  void OnButtonTrainClicked();
  void OnButtonInstantTrainClicked();

  Ref<BaseSliderComponent> _sliderComponent;
  Ref<ResourceRequirementItem> _resourceRequirementItem;
  Ref<engine::Text> _textTrainTime;
  Ref<engine::Button> _buttonTrain;
  Ref<engine::Button> _buttonInstantTrain;
  Ref<engine::Text> _textInstantTrainCost;

  // The ids are 0 until SetSelectedUnit provides them; they are 32 bits wide, whereas amounts and
  // costs here use 64.
  int32_t _unitInternalId = 0;
  int32_t _buildingSlotId = 0;
  int32_t _buildingInternalId = 0;
  int64_t _previousInstantTrainCount = 0;
  bool _autoSelectCount = true;  // as many as can be paid for
  int64_t _instantTrainCostDiamond = 0;
  Amounts _allLackResource;
};

/// Shows what is being trained.
class TrainingOnGoingCaseComponent : public BaseComponent {
 public:
  using Self = TrainingOnGoingCaseComponent;
  // The slot is enough to identify a batch, so this panel does not depend on which unit is
  // selected in the list.
  void SetBuildingSlotId(int32_t slot);
  void UpdateUI();
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnButtonCancelClicked();
  void OnButtonInstantFinishClicked();

  Ref<engine::Text> _textTrainingDetail;
  Ref<engine::Slider> _sliderProgress;
  Ref<engine::Text> _textTrainingLeftTime;
  Ref<engine::Button> _buttonCancel;
  Ref<engine::Button> _buttonInstantFinish;
  Ref<engine::Text> _textInstantFinishCost;

  TrainingModule::TrainingInfo _training;
  int32_t _buildingSlotId = 0;
  int64_t _speedUpCostDiamon = 0;
};

/// Tells what opens a kind of troops.
class TrainingLockedCaseComponent : public BaseComponent {
 public:
  using Self = TrainingLockedCaseComponent;
  // Takes no slot or building, because whether a kind is open is a matter of the unit and not of
  // the place that trains it.
  void SetSelectedUnit(int32_t unitInternalId);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnButtonGotoUpgradeClicked();

  Ref<engine::Text> _textUnlockCondition;
  Ref<engine::Button> _buttonGotoUpgrade;
  int32_t _buildinType = 0;
  int32_t _buildingLevel = 0;
};

class TrainingUIMediator : public UIMediator, public ITicker {
 public:
  using Self = TrainingUIMediator;
  using Parameter = BuildingWorkParameter;

  // The parameter arrives as the base type while _parameter holds a BuildingWorkParameter, so the
  // window has to be opened with that kind.
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  void SelectUnit(int32_t unitInternalId);
  void ShowUnit(int32_t unitInternalId);
  void OnButtonTroopInfoClicked();
  void OnCityTileDataChanged(const std::shared_ptr<CityTileDatabaseCell>& row);
  void OnCityExtDataChagned(const std::shared_ptr<CityExtDatabaseCell>& row);
  // The event is not read: any training success delivered here closes the window.
  void OnTrainSuccess(const IEvent&) { CloseSelf(); }
  void OnSpeedUpCallback(bool, const BaseServiceResponse&) { CloseSelf(); }

  Ref<engine::Text> _textTitle;
  Ref<engine::Image> _imageTroop;
  Ref<engine::Image> _imageTroopIcon;
  Ref<engine::Text> _textTroopName;
  Ref<engine::Text> _textTroopType;
  Ref<engine::Text> _textOwnAmount;
  Ref<engine::Text> _textTroopDesc;
  Ref<engine::Button> _buttonTroopInfo;
  Ref<TableView> _tableView;
  Ref<TrainingNormalCaseComponent> _trainingNormalCaseComponent;
  Ref<TrainingOnGoingCaseComponent> _trainingOnGoingCaseComponent;
  Ref<TrainingLockedCaseComponent> _trainingLockedCaseComponent;

  std::shared_ptr<Parameter> _parameter;
  // The entries are shared pointers, so a change to Selected made here is visible to a row that
  // holds the same entry.
  std::vector<std::shared_ptr<TrainingItem::Data>> _allTrainingItemData;
  int32_t _selectUnitId = 0;
};
