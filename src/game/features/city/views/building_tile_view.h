// BuildingTileView: a building with everything around it - lock, scaffolding, timer bar, level plate. Views
// of certain building types derive from it and add their bubbles.
#pragma once

#include <memory>

#include "framework/assets/game_object_create_helper.h"
#include "framework/service/service_response.h"
#include "game/features/city/views/async_asset_loader.h"
#include "game/features/city/views/city_tile_view.h"

class CityLevelBoard;
class CityTileDatabaseCell;

class BuildingTileView : public CityTileView {
 public:
  enum class LockStatus { None = 0, Locked = 1, CanUnlock = 2, Unlocked = 3 };

  /// The player's row of the slot; null when there is none.
  const std::shared_ptr<CityTileDatabaseCell>& TileData() const;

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
  virtual void TryAddLevelBoard();
  virtual void TryRemoveLevelBoard() { _bannerLoader->Unload(); }
  /// The job that the timer bar shows.
  virtual int64_t GetJobId() const;
  virtual void TryAddTimebar();
  virtual void TryRemoveTimebar();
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
  void OnShow() override { UpdateDisplay(); }
  void OnHide() override { ClearDisplay(); }
  void OnAssetLoaded(engine::SceneObject* go, const std::any& userData) override;

  void TryAddLockStatus();
  void TryRemoveLockStatus();
  /// The moving model of a building at work, or the still one.
  void TryShowAnimationMesh();
  void ShowStaticMesh();
  bool IsShown() const;

  int _timerbarRuntimeID = 0;
  int _headUIRuntimeID = 0;  // of the window that a derived view has opened
  GameObjectCreateHelper _helper;

 private:
  /// Puts an effect over the slot when it arrives.
  void CreateEffect(const char* name, bool belowGroups, Delegate<void(engine::SceneObject&)> onCreated);
  void OpenCircleMenu();

  GameObjectCreateHelper _constructHelper;
  std::shared_ptr<AsyncAssetLoader> _bannerLoader = std::make_shared<AsyncAssetLoader>("city");
  Ref<engine::SceneObject> _constructionGo;
  Ref<engine::SceneObject> _lockGo;
  LockStatus _lockStatus = LockStatus::None;
  mutable std::shared_ptr<CityTileDatabaseCell> _tileData;
};
