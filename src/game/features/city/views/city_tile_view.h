// CityTileView: what stands in a slot of the city. It loads the template of a building or of the empty slot,
// and shows a placeholder while that is still being downloaded.
#pragma once

#include <memory>
#include <string>

#include "base/ref.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/scene_contracts.h"
#include "game/base/tile.h"

class BaseCityBubbleView;
class BuildingsConfigCell;
class CityTile;
class RuralSlotTypeConfigCell;

class CityTileView : public BrimObject,
                     public ITileView,
                     public IDisplayable,
                     public IInteractiveableReceiver {
 public:
  enum class DisplayMode { NotReady = 0, Normal = 1, Preview = 2 };

  DisplayMode displayMode = DisplayMode::NotReady;

  void SetTile(ITile* tile) final;
  ITile* GetTile() const final;
  engine::SceneObject* GetInstance() const { return _instance.Get(); }
  engine::SceneObject* GetAttachRoot() const;
  void SetPreviewInfo(const BuildingsConfigCell* building) { previewBuilding = building; }

  void Create();
  void Show() final;
  void Hide() final;
  /// Ends what is shown and loaded; Create may start anew.
  void Release() override;
  void Reset();

  // What happened to the player's buildings, not only to the one in this slot.
  virtual void OnCityTileAdded() {}
  virtual void OnCityTileModified() {}
  virtual void OnCityTileDelete() {}
  virtual void OnHealJobChanged() {}

  void OnClick(engine::SceneObject&) override {}
  void OnMouseDown(engine::SceneObject&) final {}

  /// The bubble over the view; null when there is none.
  virtual BaseCityBubbleView* GetBubbleView() const { return nullptr; }

 protected:
  /// Where the template stands below its parent.
  virtual engine::Vector3 GetPosition() const = 0;
  virtual std::string GetTilePrafab() const = 0;
  virtual std::string GetDefaultTilePrefab() const = 0;
  virtual engine::Transform* GetTileParent() const = 0;

  virtual void OnCreate() {}
  virtual void OnDestory() {}
  virtual void OnShow() {}
  virtual void OnHide() {}
  virtual void OnAssetLoaded(engine::SceneObject* go, const std::any& userData);

  int32_t SlotId() const;
  const RuralSlotTypeConfigCell* SlotType() const;
  engine::Transform* AttachPlace() const;

  Ref<engine::SceneObject> _instance;
  const BuildingsConfigCell* previewBuilding = nullptr;
  CityTile* _tile = nullptr;  // owns the view
  bool isVisible = false;

 private:
  void GenerateOnDemand();
  void TakeInstance(engine::SceneObject& go);
  std::shared_ptr<GameObjectRequest> Request(const std::string& prefab, bool isPlaceholder);
  /// Slots with lower ids come first.
  int32_t CaculateLoadPriority() const { return INT32_MAX - SlotId(); }

  std::shared_ptr<GameObjectRequest> _request;     // the real template
  std::shared_ptr<GameObjectRequest> _preRequest;  // its placeholder
  bool isCreating = false;
};

/// Marks templates that only stand in for another one.
class CityTileViewPreload : public engine::Component {};
