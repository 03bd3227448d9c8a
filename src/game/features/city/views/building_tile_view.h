// BuildingTileView: a building with everything around it - lock, scaffolding, timer bar, level plate. Views
// of certain building types derive from it and add their bubbles.
#pragma once

#include <memory>

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/listeners.h"
#include "framework/service/service_response.h"
#include "game/base/common_constant.h"
#include "game/features/city/overlays/city_timerbar.h"
#include "game/features/city/views/async_asset_loader.h"
#include "game/features/city/views/city_tile_view.h"

class CityLevelBoard;
class CityTileDatabaseCell;

class BuildingTileView : public CityTileView {
 public:
  enum class LockStatus { None = 0, Locked = 1, CanUnlock = 2, Unlocked = 3 };

  /// The player's row of the slot; null when there is none.
  std::shared_ptr<CityTileDatabaseCell> TileData() const;

  void Release() override;
  void OnCityTileAdded() override { UpdateDisplay(); }
  void OnCityTileModified() override { UpdateDisplay(); }
  void OnCityTileDelete() override { UpdateDisplay(); }
  void OnClick(engine::SceneObject& go) override;

  void UpdateDisplay();
  void ClearDisplay();
  void TryAddHeadIcon();
  LockStatus GetLockStatus() const;
  bool IsBuildingUnlock() const;
  /// No job of its own, no work.
  bool IsIdleState() const;
  CityLevelBoard* GetCityLevelBoard() const;

  void PlayBuildingCompleteVfx();
  void PlayBuildingUnlockVfx();
  void OnCityBuildingComplete(bool success, const BaseServiceResponse& response);
  void OnBuildingUnlock(bool success, const BaseServiceResponse& response);

 protected:
  // What a derived view listens to: as long as it is created, and as long as it is seen as the building it
  // is.
  virtual void ListenWhileCreated(Listeners&) {}
  virtual void ListenWhileShown(Listeners&) {}

  virtual void TryAddLevelBoard();
  virtual void TryRemoveLevelBoard() { _bannerLoader->Unload(); }
  /// The job that the timer bar shows.
  virtual int64_t GetJobId() const;
  virtual void TryAddTimebar();
  virtual void TryRemoveTimebar();
  /// The head icon gives way while the bar shows a button.
  virtual void ShareRoomWithTimebar(CityTimerbarUIParameter& bar);
  virtual void TryAddConstructionAnimation();
  virtual void TryRemoveConstructionAnimation();
  virtual void DoAddHeadIcon() {}
  virtual void TryRemoveHeadIcon();
  virtual void TryAddBeast() {}
  virtual void TryRemoveBeast() {}
  virtual void HandleBuildingComplete() { PlayBuildingCompleteVfx(); }
  virtual void HandleBuildingUnlock();
  virtual bool IsWorkingState() const;
  virtual void ShowIdleStatus();

  engine::Vector3 GetPosition() const override;
  std::string GetTilePrafab() const override;
  std::string GetDefaultTilePrefab() const override { return "citybuilding_preload"; }
  engine::Transform* GetTileParent() const override;
  void OnCreate() override;
  void OnDestory() override;
  void OnShow() override;
  void OnHide() override;
  void OnAssetLoaded(engine::SceneObject* go, const std::any& userData) override;

  void TryAddLockStatus();
  void TryRemoveLockStatus();
  /// The moving model of a building at work, or the still one.
  void TryShowAnimationMesh();
  void ShowStaticMesh();
  /// Starts the tutorial of the building's feature, unless the player is through with it or the menu lacks the
  /// button that it leads to.
  void OfferTutorial(const char* sequence, const char* button) const;
  /// The player is in the city, and this is no preview.
  bool IsShown() const;
  int32_t BuildingType() const;
  /// A child of the building's template; it may lack any.
  engine::Transform* FindChild(const char* name) const;
  void ShowChild(const char* name, bool isShown) const;

  int _headUIRuntimeID = 0;  // of the window that a derived view has opened

 private:
  /// Puts an effect below `root`, over the slot, when it arrives.
  void CreateEffect(GameObjectCreateHelper& helper, const char* name, Ref<engine::SceneObject> root,
                    Delegate<void(engine::SceneObject&)> onCreated);
  void ClickLocked(const CityTileDatabaseCell& row) const;
  void OpenCircleMenu();
  void CloseOutdatedMenu();

  Listeners _whileCreated{this};
  Listeners _whileShown{this};
  int _timerbarRuntimeID = 0;
  int _menuRuntimeID = 0;          // of the circle menu that was opened last
  int64_t _menuJobId = 0;          // what was under way then
  GameObjectCreateHelper _helper;  // effects that end themselves
  GameObjectCreateHelper _lockHelper;
  GameObjectCreateHelper _constructHelper;
  std::shared_ptr<AsyncAssetLoader> _bannerLoader = std::make_shared<AsyncAssetLoader>(PoolUsage::CITY);
  Ref<engine::SceneObject> _constructionGo;
  Ref<engine::SceneObject> _lockGo;
  LockStatus _lockStatus = LockStatus::None;
};
