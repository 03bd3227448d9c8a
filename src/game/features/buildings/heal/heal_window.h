// BaseHealUIMediator: what the hospital's window and the recycling centre's have in common.
#pragma once

#include <memory>
#include <span>

#include "game/features/buildings/heal/parameters.h"
#include "game/ui/kit.h"

class ResourceRequirementItem;

class BaseHealUIMediator : public Window<BuildingTileParameter> {
 public:
  using Self = BaseHealUIMediator;
  enum class SelectStatus { Empty, Recommond, Max };
  static void Describe(WindowDescription<Self>& window);

 protected:
  /// The keys of what a window calls its work.
  struct Words {
    const char* about;
    const char* room;
    const char* treat;
    const char* cancel;
    const char* nothingHere;
  };
  static void DescribeWith(Pane window, const Words& words);

  void OnOpen() override;
  virtual std::shared_ptr<UnitInfo> NewUnit() const = 0;
  /// Units come in ascending order of it.
  virtual std::pair<int32_t, int32_t> PlaceOf(int32_t unitId) const = 0;
  /// What the quick selection goes through; it begins behind the first.
  virtual std::span<const SelectStatus> SelectSteps() const = 0;
  /// As much as the player can pay for.
  virtual void SoldiersSetRecommond() {}
  /// Time and costs of what is chosen.
  virtual void UpdateSelectedView() = 0;
  virtual void OnHealClick() = 0;
  virtual void OnInstantClick() = 0;
  virtual void OnCancelClick() = 0;

  int32_t BuildingType() const;
  void Setup();
  void ShowCost(int64_t count, int64_t seconds, int64_t price);

  Ref<ResourceRequirementItem> _resources;
  Ref<engine::Button> _instantBtn;
  Ref<engine::Button> _healBtn;
  Ref<engine::Button> _cancelBtn;
  Ref<PriceTag> _instantPrice;

  HealModule::Selection _unitInfos;
  int64_t _totalUnits = 0;

 private:
  enum class Case { Normal, OnGoing };

  void InitData();
  void UpdateTickView();
  void OnValueChanged(const UnitInfo& unit, int64_t count);
  void OnDismissClick(int32_t unitId);
  void OnSpeedupClick();
  void OnQuickSelectClick();
  void SelectQuickly();

  Ref<engine::Image> _building;
  Ref<engine::Slider> _topSlider;
  Ref<engine::Text> _topSliderText;
  Ref<engine::Text> _selectedValue;
  Ref<TableView> _unitTable;
  Ref<StateSwitch> _case;
  Ref<engine::Button> _quickSelectBtn;
  Ref<engine::Text> _healValue;
  Ref<engine::Slider> _ongoingSlider;
  Ref<engine::Text> _ongoingText;
  Ref<engine::Button> _speedupBtn;
  Ref<PriceTag> _speedupPrice;

  HealModule::Status _status = HealModule::Status::Empty;
  size_t _selectedStatusIndex = 0;
  bool _isChosenByHand = false;
};
