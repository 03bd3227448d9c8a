// BuildingInfoUIMediator: one building of the player's city. BuildingMoreInfoMediator: all its levels as a
// table.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/scene_contracts.h"
#include "framework/ui/layout_scroll_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"
#include "game/ui/kit.h"

// Declares two windows and the list element that goes with the second. The level window keeps its
// rows as shared BuildingInfo objects, each with its cell texts already made into strings, a
// selected flag and a click delegate. The element takes such a row through FeedData and has a
// click handler of its own, so what a click means can be decided outside the element.
class BuildingResourceAvatar;
class BuildingsConfigCell;
class BuildingTypeConfigCell;
class CityTileDatabaseCell;
class SoldierIcon;

enum class BuildingInfoType : int {
  none = 0,
  common = 1,
  barracks = 2,
  university = 3,
  factory = 4,
  trade_post = 5,
  watch_tower = 6,
};

class BuildingInfoUIMediator : public UIMediator, public IFocusable {
 public:
  using Self = BuildingInfoUIMediator;
  using Parameter = BuildingInfoParameter;

  // The parameter arrives as the base UIParameter, so it has to be cast to Parameter before its
  // own fields can be read.
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }
  static BuildingInfoType GetBuildingInfoType(int32_t i_building_type);
  static void Describe(WindowDescription<Self>& window);

 private:
  /// What the building opens at a further level.
  enum class Next { Troop, Product, Hint };

  void ShowNext(Next next);
  void OnCancelButtonClick();
  void OnMoreInfoButtonClick();
  void FillBenefits();
  void FillUnlock();
  void ShowTips(const char* key);

  Ref<engine::SceneObject> _objInUI;
  Ref<engine::Text> _title;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _lvText;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Text> _cancelText;
  Ref<engine::Image> _building;
  Ref<engine::SceneObject> _bonuses;
  Ref<PartList> layoutScrollView;
  Ref<engine::SceneObject> _opensCard;
  Ref<StateSwitch> _opens;
  Ref<engine::Text> troopUnlockText;
  Ref<engine::RectTransform> troopAvatar;
  Ref<engine::Text> _resourceUnlockText;
  Ref<BuildingResourceAvatar> resourceAvatar;
  Ref<engine::Text> tipsText;
  Ref<PartList> _warehouseBenefit;
  Ref<engine::SceneObject> _warehouseEmpty;

  // Shared ownership keeps the parameter alive for methods that run after OnOpen has returned.
  std::shared_ptr<Parameter> _param;
  std::shared_ptr<CityTileDatabaseCell> _tile;
  // A plain pointer that owns nothing and is null until it is set.
  const BuildingTypeConfigCell* _buildingTypeConfig = nullptr;
  Ref<SoldierIcon> soldierIcon;
  engine::Vector3 _objInScenePosition{0};
  int64_t _jobId = 0;
};

class BuildingMoreInfoMediator : public UIMediator {
 public:
  using Self = BuildingMoreInfoMediator;

  class Parameter : public UIParameter {
   public:
    int32_t buildingType = 0;
    int32_t buildingLevel = 0;
  };
  /// One level.
  struct BuildingInfo {
    // Null in a fresh row, so it has to be filled before anything reads the level's config through
    // it.
    const BuildingsConfigCell* configCell = nullptr;
    bool selected = false;
    std::vector<std::string> columns;
    // Receives the row itself by reference, so one handler can serve all rows and may change the
    // row it is given.
    Delegate<void(BuildingInfo&)> onClick;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  // Deliberately empty: closing this window needs no work beyond what the override replaces.
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static BuildingInfoType GetBuildingInfoType(int32_t buildingType);
  static void Describe(WindowDescription<Self>& window);

 private:
  // Has the same signature as BuildingInfo::onClick, which lets it be bound there directly.
  void OnClickData(BuildingInfo& row);

  Ref<engine::Text> buildingName;
  Ref<engine::Text> buildingDiscription;
  Ref<engine::RectTransform> titleLayout;
  Ref<LayoutScrollView> layoutScroll;
  // Rows are held by shared pointer, so a row's address stays the same when the vector grows.
  std::vector<std::shared_ptr<BuildingInfo>> allDatas;
  // Empty until a row is chosen. Being a shared pointer, it can refer to a row of allDatas without
  // copying it.
  std::shared_ptr<BuildingInfo> selectData;
};

class BuildingMoreInfoElement : public BaseLayoutScrollElement {
 public:
  using Self = BuildingMoreInfoElement;
  void FeedData(const DataObject& data) override;  // a BuildingInfo
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> zebraStrip0;
  Ref<engine::SceneObject> zebraStrip1;
  Ref<engine::SceneObject> zebraStripCurrent;
  Ref<engine::RectTransform> layoutGroup;
};
