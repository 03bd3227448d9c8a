// BuildingSelectUIMediator: chooses what to build in an empty slot, or what to turn a building into.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/scene_contracts.h"
#include "framework/service/service_response.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"
#include "game/ui/kit.h"

// Declares a window that offers building types in a table, and the table cell that shows one of
// them. Both work on BuildingSelectSlotData records: the window holds them through shared pointers
// in cellDatas, and a cell has a shared pointer to one in _cellData. A record carries its state
// flags together with a handler that takes a record, so a cell can report a tap without naming the
// window's class.
class BuildingTypeConfigCell;
class CityTile;

// Held by shared pointer on both sides, so a flag changed through one holder is seen by the
// others.
struct BuildingSelectSlotData {
  bool isSelected = false;
  bool isUnlock = false;
  bool isReachMax = false;  // no further building can be turned into the type
  // Not owned: the record only points at the config entry, and the pointer is null until it is
  // filled in.
  const BuildingTypeConfigCell* buildingTypeConfigCell = nullptr;
  Delegate<void(const std::shared_ptr<BuildingSelectSlotData>&)> onCellSelectedHandler;
};

class BuildingSelectUIMediator : public UIMediator, public IFocusable {
 public:
  using Self = BuildingSelectUIMediator;
  using Parameter = BuildingSelectParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnShow() override;
  void OnHide() override;
  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }
  /// Ends the preview in the city.
  void ResetTileView();
  static void Describe(WindowDescription<Self>& window);

 private:
  using CellData = std::shared_ptr<BuildingSelectSlotData>;

  void InitBuildData();
  void InitTransformData();
  void AddType(const BuildingTypeConfigCell& type, bool isReachMax);
  void OnCellSelectedHandler(const CellData& data);
  /// The list has stopped at a building.
  void OnFocused(const DataObject& item);
  void ShowChoice();
  void ShowLimit(const char* key);
  void OnChooseBtnClick();
  void OnTransformClick();
  void OnTransformed(bool result, const BaseServiceResponse& response);

  Ref<engine::Text> _textTitle;
  Ref<engine::SceneObject> _objInUI;
  Ref<TableView> _table;
  Ref<engine::Text> _infoTitle;
  Ref<engine::Text> _description;
  Ref<engine::Text> _avaliableAmount;
  Ref<engine::SceneObject> _switchLimitGO;
  Ref<engine::Text> _switchLimitHint;
  Ref<engine::Button> _chooseBtn;
  Ref<engine::Text> _chooseText;

  std::vector<CellData> cellDatas;
  std::shared_ptr<Parameter> _param;
  // Shares ownership with the list, so the record stays valid here even after cellDatas is cleared
  // or refilled.
  CellData _selectedCellData;
  int64_t transformTime = 0;            // seconds
  std::shared_ptr<CityTile> _cityTile;  // shows the chosen building already
  // The zero vector until it is set; ObjInScenePosition hands it out as it stands.
  engine::Vector3 _objInScenePosition{0};
};

class BuildingSelectSlot : public TableViewCellBase {
 public:
  using Self = BuildingSelectSlot;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnCellClick();

  Ref<engine::SceneObject> _selected;
  Ref<engine::Image> _buildingIcon;
  Ref<engine::Image> _lockIcon;
  Ref<engine::Text> _normalName;
  Ref<engine::Button> clickArea;
  std::shared_ptr<BuildingSelectSlotData> _cellData;
};
