// The hospital and the recycling centre: what waits there, and treating it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/service/service_response.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/buildings/heal/heal_module.h"
#include "game/features/city/window_parameters.h"

// Declares the windows in which units waiting in a building are treated, and a dialog that takes
// some of them off the list. The shared base holds the widgets, the parameter the window was
// opened with and the unit list, and asks its subclasses through virtual methods for what differs:
// the unit type, the order, the next selection step, the costs and the requests. The choice lives
// in the units of that one list, which both the base and its subclasses can reach.
class BaseSliderComponent;
class ResourceRequirementItem;

/// What both have in common.
class BaseHealUIMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = BaseHealUIMediator;
  using Parameter = BuildingTileParameter;
  // Recommond changes something only where SoldiersSetRecommond is overridden, because the base
  // version is empty.
  enum class SelectStatus : int { Empty = 0, Recommond = 1, Max = 2 };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  // The elapsed time is dropped here, so UpdateTickView can't add up ticks and has to take
  // progress from another source.
  void Tick(float) override { UpdateTickView(); }
  static void Describe(WindowDescription<Self>& window);

 protected:
  // A factory, so that the base can fill its list without knowing the concrete type: SoldierInfo
  // for the hospital, RecycleInfo for recycling.
  virtual std::shared_ptr<UnitInfo> NewUnit() const = 0;
  // Used with a standard sort, this has to be a strict order: false for two units that rank the
  // same.
  virtual bool ComesBefore(const UnitInfo& a, const UnitInfo& b) const = 0;
  virtual SelectStatus GetNextSelectStatus() = 0;
  /// As much as the player can pay for.
  virtual void SoldiersSetRecommond() {}
  /// Time and costs of what is chosen.
  virtual void UpdateSelectedView() = 0;
  virtual int32_t JobType() const = 0;
  virtual void OnHealClick() = 0;
  virtual void OnInstantClick() = 0;
  virtual void OnCancelClick() = 0;

  int32_t BuildingType() const;
  void Setup();
  // Three numbers of the same type stand in a row, so swapped arguments compile without complaint.
  void ShowCost(int64_t count, int64_t seconds, int64_t price);
  void OnAnswer(bool result, const BaseServiceResponse&);

  Ref<engine::Text> _topSliderText;
  Ref<engine::Slider> _topSlider;
  Ref<engine::Text> _selectedValue;
  Ref<engine::SceneObject> _noContentHintGO;
  Ref<TableView> _unitTable;
  Ref<engine::SceneObject> _caseNormal;
  Ref<ResourceRequirementItem> _resources;
  Ref<engine::Text> _healValue;
  Ref<engine::Button> _quickSelectBtn;
  Ref<engine::Button> _instantBtn;
  Ref<engine::Text> _instantValue;
  Ref<engine::Button> _healBtn;
  Ref<engine::SceneObject> _caseOnGoing;
  Ref<engine::Slider> _ongoingSlider;
  Ref<engine::Text> _ongoingText;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Button> _speedupBtn;
  Ref<engine::Text> _speedupValue;

  // Shared ownership keeps the parameter alive for as long as this window holds it.
  std::shared_ptr<Parameter> _param;
  HealModule::Selection _unitInfos;
  int64_t _totalUnits = 0;
  int64_t _instantDiamond = 0;
  size_t _selectedStatusIndex = 0;

 private:
  void InitData();
  void UpdateTickView();
  void OnValueChanged(const UnitInfo& unit, int64_t count);
  void OnDismissClick(int32_t unitId);
  void OnSpeedupClick();
  void OnQuickSelectClick();
  void OnJobChanged(const IEvent& event);
};

// Unlike the recycling window, this one overrides SoldiersSetRecommond and keeps a cost as a
// member.
class HospitalUIMediator : public BaseHealUIMediator {
 public:
  using Self = HospitalUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  std::shared_ptr<UnitInfo> NewUnit() const override { return std::make_shared<SoldierInfo>(); }
  bool ComesBefore(const UnitInfo& a, const UnitInfo& b) const override;
  SelectStatus GetNextSelectStatus() override;
  void SoldiersSetRecommond() override;
  void UpdateSelectedView() override;
  int32_t JobType() const override;
  void OnHealClick() override;
  void OnInstantClick() override;
  void OnCancelClick() override;

 private:
  void OnHealed(bool result, const BaseServiceResponse&);

  // A member and not a local, so that one method can work it out and a later click can read it.
  HealModule::Cost _cost;
};

// Leaves SoldiersSetRecommond at the empty base version.
class RecycleUIMediator : public BaseHealUIMediator {
 public:
  using Self = RecycleUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  std::shared_ptr<UnitInfo> NewUnit() const override { return std::make_shared<RecycleInfo>(); }
  bool ComesBefore(const UnitInfo& a, const UnitInfo& b) const override;
  SelectStatus GetNextSelectStatus() override;
  void UpdateSelectedView() override;
  int32_t JobType() const override;
  void OnHealClick() override;
  void OnInstantClick() override;
  void OnCancelClick() override;
};

/// Takes some units off a hospital for good.
class DismissUIMediator : public UIMediator {
 public:
  using Self = DismissUIMediator;

  class Parameter : public UIParameter {
   public:
    int32_t unitId = 0;
    int64_t total = 0;
    // The field has the name of its own type, so inside this class the type must be written with
    // HealModule:: in front. A caller that leaves it unset gets Hospital.
    HealModule::HealType HealType = HealModule::HealType::Hospital;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnValueChanged(int64_t count);
  void OnDismissClick();
  void OnDismissed(bool result, const BaseServiceResponse& response);

  Ref<engine::Text> _description;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _dismissBtn;
  std::shared_ptr<Parameter> _param;
};
