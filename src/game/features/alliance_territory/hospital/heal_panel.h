// AllianceHospitalHealPanel: one member's wounded in the alliance's hospital. The player chooses which of his
// own to heal, for honour and time or for diamonds; an ally's he can only heal all together, for diamonds.
#pragma once

#include "data/db/alliance_hospital.h"
#include "game/features/buildings/heal/heal_module.h"
#include "game/ui/kit.h"

class AllianceHospitalHealPanel : public Part<AllianceHospitalTroopData> {
 public:
  using Self = AllianceHospitalHealPanel;
  /// What the quick selection chooses.
  enum class Status { None = 0, Empty = 1, Recommend = 2, Max = 3 };
  static void Describe(WindowDescription<Self>& part);

  void Release() override;

 private:
  enum class Case { Normal, Ongoing };
  struct Row {
    int32_t unitId = 0;
    int64_t selected = 0;
    int64_t total = 0;
    bool canDismiss = false;
    bool canChoose = false;

    bool operator==(const Row&) const = default;
  };
  using Rows = std::vector<Row>;

  static void DescribeNormal(Pane normal);
  static void DescribeOngoing(Pane ongoing);
  void OnFeed(const AllianceHospitalTroopData& troops) override;
  void ShowCapacity();
  void ShowButtons();
  void ListUnits();
  Rows RowsNow() const;
  void ShowTroops();
  void ShowRows();
  /// As many as the player's honour heals.
  void SelectRecommended();
  void UpdateSelected();
  void UpdateHealing();
  bool IsOwn() const;
  /// Tells the player that he can't command an ally's troops.
  bool RefuseForAlly() const;

  void OnValueChanged(const UnitInfo& unit, int64_t count);
  void OnDismissClick(int32_t unitId);
  void OnQuickSelectClick();
  void OnHealClick();
  void OnInstantHealClick();
  void OnCancelClick();
  void OnSpeedupClick();
  void Heal(const Amounts& troops, int64_t diamond);

  Ref<engine::SceneObject> _beds;
  Ref<engine::Slider> _capacitySlider;
  Ref<engine::Text> _capacityValue;
  Ref<engine::Text> _selectedValue;
  Ref<engine::Text> _resValue;
  Ref<engine::SceneObject> _mask;  // says that an ally's troops are healed all together
  Ref<TableView> _tableView;
  Ref<StateSwitch> _case;
  Ref<engine::Button> _quickSelectBtn;
  Ref<engine::Button> _instantHealBtn;
  Ref<PriceTag> _instantValue;
  Ref<engine::Button> _healBtn;
  Ref<engine::Text> _healTime;
  Ref<engine::Text> _curingHint;
  Ref<engine::Slider> _timeSlider;
  Ref<engine::Text> _timeText;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Button> _speedupBtn;
  Ref<PriceTag> _speedupValue;

  HealModule::Selection _troopInfos;
  Rows _shown;
  int64_t _choosingFrom = 0;  // whose troops these are; 0 while they are being healed
  bool _isChosenByHand = false;
  Status _currentStatus = Status::None;
  int64_t _totalHonor = 0;  // that the selection needs
  int64_t _instantDiamond = 0;
};
