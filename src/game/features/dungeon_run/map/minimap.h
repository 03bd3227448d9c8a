// BeastDungeonMinimap: the small map of the dungeon's HUD. A tap opens the big one.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "game/features/dungeon/maze/dungeon_types.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/ui/kit.h"

class BeastDungeonMinimapSystem;
class DungeonMediator;

/// A picture of the image's size that a camera draws into.
std::shared_ptr<engine::TargetTexture> ShowCameraOn(engine::Camera& camera, engine::RawImage& image);

class BeastDungeonMinimap : public BaseComponent {
 public:
  using Self = BeastDungeonMinimap;

  void Show(const std::shared_ptr<DungeonMediator>& mediator);
  /// The outline of the view is only of use while the player moves it himself.
  void SetIsFollowCamera(bool isFollowing);
  void ExploreRoom(int32_t roomIndex, bool openBigMap);
  void FindRoomByType(DungeonRoomType roomType);
  /// What the big map is opened with.
  DungeonMiniMapParameter Map() const;
  void Release() override;
  void OnEnable() override { DrawWhileSeen(); }
  void OnDisable() override { DrawWhileSeen(); }
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSystemCreated(engine::SceneObject* system);
  void UpdateViewport();
  /// A fight hides the map, which then needs no picture.
  void DrawWhileSeen();
  void OnMinimapClick();
  void ShowFind();

  Ref<engine::RawImage> _renderImage;
  Ref<engine::Button> _minimapBtn;
  std::shared_ptr<DungeonMediator> _mediator;
  Ref<BeastDungeonMinimapSystem> _minimap;  // null while it loads
  GameObjectCreateHelper _helper;
  int _bigMapUIId = 0;
  bool _followCamera = false;
};
