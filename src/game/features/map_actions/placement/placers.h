// Placers: while one lives, the player chooses on the map where his city or a building of the alliance goes.
//
// A placer shows the thing on its footprint, a square for each tile. The player drags it; it snaps to the
// tiles, and squares on which it can't stand are red. The buttons that ride on it are its banner,
// place_banners.h.
#pragma once

#include <memory>
#include <vector>

#include "base/ref.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/listeners.h"
#include "util/coordinate.h"

class BasePlaceBanner;
class GridMapSystem;
class KingdomCamera;
class MapTile;
struct PlaceBannerParameter;

enum class PlaceType {
  None = 0,
  AdvanceTeleport = 1,
  AllianceTeleport = 2,
  AllianceFortress = 3,
  AlliancePortal = 4
};

class BasePlacer : public BrimObject {
 public:
  /// Starts to build the footprint.
  void CreateBaseResource();
  void Drag(const DragGesture& gesture);
  /// The view has moved. It comes back to a footprint that a pinch has pushed over its edge; false when the
  /// player has gone elsewhere.
  bool StaysInView();
  /// Whether the player can reach its buttons without moving the view.
  bool IsInReach() const;
  /// Takes everything off the map, and gives the view back to the player.
  void Release() override;

 protected:
  /// Takes the tile at which the footprint is first shown.
  explicit BasePlacer(const WorldCoordinate& initCoordinate);

  /// Opens the banner.
  virtual BasePlaceBanner* CreateBanner(const std::shared_ptr<PlaceBannerParameter>& parameter) = 0;
  virtual std::string GetPrefabPath() const = 0;
  // In tiles.
  virtual int32_t GetSizeX() const = 0;
  virtual int32_t GetSizeY() const = 0;
  virtual bool CanDrag() { return true; }
  /// Whether the thing may cover that tile, which is loaded.
  virtual bool IsFree(const MapTile& tile) const;

 private:
  GridMapSystem* Map() const;
  KingdomCamera* Camera() const;
  void Setup(engine::SceneObject& root);
  void AddBlock(engine::SceneObject& block, int32_t x, int32_t y);
  void AddModel(engine::SceneObject& model);
  void OnDragUpdated(const DragGesture& gesture);
  void OnDragEnded();
  /// Keeps the footprint in the middle of the screen.
  void AdjustCamera();
  void CheckCollider();
  void MoveTo(const engine::Vector3& place);
  /// Of the banner, in shares of the screen.
  engine::Vector3 OffCentre() const;
  WorldCoordinate Origin() const;

  WorldCoordinate _coordinate;
  Ref<engine::SceneObject> _rootGo;
  std::vector<Ref<engine::SceneObject>> _blocks;
  Ref<BasePlaceBanner> _banner;
  std::shared_ptr<PlaceBannerParameter> _bannerPlace;  // the banner follows it
  GameObjectCreateHelper _helper;
  Listeners _listeners{this};
};

/// Only strong lords may live in the middle of a kingdom.
int32_t LowestLevelOnBlackEarth();
bool MayLiveOnBlackEarth();

/// Null for a kind that nobody can place. `i_alliance_building` counts for buildings only.
std::shared_ptr<BasePlacer> CreatePlacer(PlaceType type, const WorldCoordinate& place,
                                         int32_t i_alliance_building);
