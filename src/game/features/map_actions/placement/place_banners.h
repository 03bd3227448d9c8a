// The buttons that ride on a footprint which the player drags over the map: they confirm its place, or give
// up.
#pragma once

#include "game/ui/back_key.h"
#include "game/ui/kit.h"
#include "game/ui/scene/scene_ui_mediator.h"
#include "util/coordinate.h"

/// The placer keeps it, and writes the footprint's new place into `mountPoint`.
struct PlaceBannerParameter : SceneUIMediator::SceneUIParameter {
  int32_t i_alliance_building = 0;  // 0 for a city
};

DECLARE_WINDOW(AdvancedTeleportCityPlaceBanner, PlaceBannerParameter);
DECLARE_WINDOW(AllianceTeleportCityPlaceBanner, PlaceBannerParameter);
DECLARE_WINDOW(AllianceFortressPlaceBanner, PlaceBannerParameter);

class BasePlaceBanner : public Window<PlaceBannerParameter, SceneUIMediator>, public IBackKeyWindow {
 public:
  using Self = BasePlaceBanner;
  void OnBackKey() override { OnCancelClick(); }
  static void Describe(WindowDescription<Self>& window);

  /// Takes the footprint's first tile, and whether something is in its way.
  void UpdateBanner(const WorldCoordinate& coordinate, bool isCollide);
  /// A narrow footprint leaves the buttons less room.
  void FixPosition(int32_t sizeX, int32_t sizeY);

  engine::Vector3 RootPosition() const override { return Given().mountPoint; }
  engine::Camera* GetActiveSceneCamera() override;

 protected:
  virtual void ShowCollision(bool isCollide) = 0;
  /// The footprint's first tile within its kingdom.
  Coordinate Target() const;
  void OnCancelClick();

 private:
  Ref<engine::Transform> _bannerTransform;
  WorldCoordinate _coordinate;
};
