// BuildingConstructionUIMediator: begins a new building or the next level of one.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/scene_contracts.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/ui/kit.h"

// Declares the window that starts a new building or the next level of one, with one button for an
// ordinary build and another for an instant one that has a price. The selection window opens it
// with a slot, a building type and the target slot. A change in the city data leads to UpdateUI,
// so the window follows it while open. As an IFocusable it also pairs a position in the scene with
// an object in the UI, and ResetTileView takes back the preview it has put in the city.
class BuildingResourceAvatar;
class BuildingsConfigCell;
class BuildingTypeConfigCell;
class CityExtDatabaseCell;
class CityTile;
class ConstructionRequire;
class ConstructionReward;
class SoldierIcon;

class BuildingConstructionUIMediator : public UIMediator, public IFocusable {
 public:
  using Self = BuildingConstructionUIMediator;
  using Parameter = BuildingConstructionParameter;
  using Mode = Parameter::Mode;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  // The flag starts as false, so the answer stays false until the window's own code sets it.
  bool IsFastRecoverCamera() override { return _fastReoverCamera; }
  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }
  /// Ends the preview in the city.
  void ResetTileView();
  static void Describe(WindowDescription<Self>& window);

 private:
  /// What the level opens.
  enum class Area { Nothing = -1, Benefits, Troop, Product, Researches, Goods };

  void Init();
  void ShowArea(Area area);
  void UpdateUI();
  // The changed cell is ignored and the whole window is refreshed, so it makes no difference which
  // entry changed or how many did.
  void OnCityExtChanged(const std::shared_ptr<CityExtDatabaseCell>&) { UpdateUI(); }
  // What the level opens, by the kind of building.
  void ShowBenefits();
  void ShowTroops();
  void ShowProducts();
  void ShowResearches();
  void ShowTradeGoods();

  void OnBuildBtnClick();
  void OnInstantBuildBtnClick();
  void CheckRes();
  void DoBuild(bool result);
  void ConfirmInstant();
  void Send(bool isInstant, int64_t diamond, const Ref<engine::Button>& lockable);
  /// Asks before an upgrade that ends the beginner's shield.
  void AskForShield(Delegate<void()> goOn);
  void GoToBuilding(int32_t buildingType, int32_t level);
  Amounts LackingShopItems() const;

  Ref<engine::SceneObject> _objInUI;
  Ref<engine::Text> _title;
  Ref<engine::Image> _building;
  Ref<engine::Text> _levelFrom;
  Ref<engine::Text> _levelTo;
  Ref<engine::Text> _rightTitle;
  Ref<engine::Text> _buildTime;
  Ref<ConstructionRequire> require;
  Ref<ConstructionReward> reward;
  Ref<engine::SceneObject> _bringsCard;
  Ref<StateSwitch> _brings;
  Ref<PartList> commonLayout;
  Ref<engine::Text> troopUnlockText;
  Ref<engine::RectTransform> troopAvatar;
  Ref<engine::Text> resourceUnlockText;
  Ref<BuildingResourceAvatar> resourceAvatar;
  Ref<PartList> technologyLayout;
  Ref<engine::Text> _tradePostUpgradeUnlockText;
  Ref<PartList> tradepostLayout;
  Ref<engine::Button> _build;
  Ref<engine::Text> _buildText;
  Ref<engine::Button> _instantBuild;
  Ref<PriceTag> _instantPrice;

  std::shared_ptr<Parameter> _param;
  // Both config pointers are plain observers and start as null: the window doesn't own the cells
  // and must not delete them. Whatever reads them has to run after they are set.
  const BuildingsConfigCell* _buildingsConfigcell = nullptr;  // the level to be reached
  const BuildingTypeConfigCell* _buildingTypeConfigCell = nullptr;
  std::shared_ptr<CityTile> _cityTile;  // shows the building already
  Ref<SoldierIcon> soldierIcon;
  engine::Vector3 _objInScenePosition{0};
  bool _fastReoverCamera = false;
};
