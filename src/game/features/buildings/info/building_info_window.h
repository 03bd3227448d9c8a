// BuildingInfoUIMediator: one building of the player's city.
#pragma once

#include "framework/core/scene_contracts.h"
#include "game/features/city/window_parameters.h"
#include "game/ui/kit.h"

// Declares a window opened with a BuildingInfoParameter that is also a focus target: through
// IFocusable it hands out a scene position and a UI object. The tile is held by shared ownership,
// while the building type's config row is only pointed to.
class BuildingResourceAvatar;
class BuildingTypeConfigCell;
class CityTileDatabaseCell;
class SoldierIcon;

// The numbers are written out, so reordering the names leaves them unchanged. Zero is none, which
// is also what a value-initialised variable holds.
enum class BuildingInfoType : int {
  none = 0,
  common = 1,
  barracks = 2,
  university = 3,
  factory = 4,
  trade_post = 5,
  watch_tower = 6,
};

class BuildingInfoUIMediator : public Window<BuildingInfoParameter>, public IFocusable {
 public:
  using Self = BuildingInfoUIMediator;

  // Returns the stored copy and looks nothing up, so the caller gets zero until
  // _objInScenePosition has been written.
  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }
  // Static, so the kind can be asked for without an open window.
  static BuildingInfoType GetBuildingInfoType(int32_t i_building_type);
  static void Describe(WindowDescription<Self>& window);

 private:
  /// What the building opens at a further level.
  enum class Next { Troop, Product, Hint };

  void OnOpen(const BuildingInfoParameter& given) override;
  void OnClose() override;
  void ShowBuilding();
  void ShowNext(Next next);
  void OnCancelButtonClick();
  void OnMoreInfoButtonClick();
  void FillBenefits();
  void FillUnlock();
  void FillNextTroop();
  void FillNextProduct();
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

  std::shared_ptr<CityTileDatabaseCell> _tile;
  // Not owned, and null until it is set.
  const BuildingTypeConfigCell* _buildingTypeConfig = nullptr;
  Ref<SoldierIcon> soldierIcon;
  engine::Vector3 _objInScenePosition{0};
  int64_t _jobId = 0;
};
