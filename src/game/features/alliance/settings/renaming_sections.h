// The sections with a row of input for each of several names: those of the ranks, and those of fortresses.
#pragma once

#include <vector>

#include "data/tile_type.h"
#include "game/features/alliance/parts/validated_input_field.h"
#include "game/features/alliance/settings/base_collapse_component.h"

/// 3 to 10 bytes of Latin letters, digits, spaces and CJK ideographs.
bool IsFitRankName(std::string_view name);

class AllianceChangeRankComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeRankComponent;
  static void Describe(WindowDescription<Self>& part);

  bool IsOkay() const;

 private:
  void OnBound() override;
  void OnExpanded() override;
  void ShowCurrentNames();
  void UpdateButton() { BrimGUIUtils::ButtonEnable(*_buttonChangeRank, IsOkay()); }
  void OnButtonChangeRankClicked();

  Ref<PartList> _changeRankCellArray;
  Ref<engine::Button> _buttonChangeRank;
};

class AllianceChangeBuildingCell : public BaseComponent {
 public:
  using Self = AllianceChangeBuildingCell;
  static void Describe(WindowDescription<Self>& part);

  void SetData(const std::string& configName, const std::string& name, bool editable,
               Delegate<void()> action);
  /// Calls the action if the name has been changed to a fit one.
  void DoModify() const;
  bool IsOkay() const { return _isOkay; }
  bool IsChanged() const { return _changed; }
  bool Editable() const { return _editable; }
  std::string Name() const { return _validatedInputField->Input().GetText(); }

 private:
  void OnBound() override;
  void UpdateStatus();

  Ref<engine::Text> _textAllianceBuildingOldName;
  Ref<ValidatedInputField> _validatedInputField;
  std::string _previousName;
  Delegate<void()> _modifyAction;
  bool _editable = false;
  bool _changed = false;
  bool _isOkay = true;
};

/// Only the frame: the server has no operation that renames a fortress, and the settings hide this section.
class AllianceChangeBuildingComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeBuildingComponent;
  static void Describe(WindowDescription<Self>& part);

  struct ChangeNameOperation {
    TileType tileType;
    int64_t buildingId = 0;
    std::string name;
  };
  void AddChangeNameOperation(ChangeNameOperation change) {
    _allChangeNameOperationList.push_back(std::move(change));
  }

 private:
  void OnCollapsed() override { _changeBuildingCellList->Clear(); }
  void OnExpanded() override;

  Ref<PartList> _changeBuildingCellList;
  std::vector<ChangeNameOperation> _allChangeNameOperationList;
};
