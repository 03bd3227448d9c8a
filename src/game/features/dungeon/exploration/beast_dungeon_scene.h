// BeastDungeonScene: the game's scene for a floor of the dungeon. It owns the maze, its view, the fog, the
// camera and the figures of the squad, and keeps on the device where the squad was.
#pragma once

#include "base/ordered_map.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/listeners.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/scene_manager.h"
#include "game/features/dungeon/fog/fog_of_war_view.h"

class BeastDungeonCamera;
class DungeonAvatar;
class DungeonDatabaseCell;
class DungeonGrid;
class DungeonGridView;
class DungeonMediator;

class BeastDungeonScene : public BrimObject, public IScene {
 public:
  static constexpr const char* FollowCameraKey = "dungeon_follow_camera";

  /// With `true` the floor is kept on the device; the next floor begins without that.
  void ExitScene(const std::any& para) override;
  void EnterScene(const std::any& para) override;
  void SetVisible(bool visible) override;
  bool Visible() const override;
  void Tick(float delta) override;

  bool IsReady() const { return _ready; }
  // Null before the floor is there.
  DungeonGrid* Grid() const { return _grid.get(); }
  DungeonGridView* GridView() const { return _gridView.get(); }
  const std::shared_ptr<DungeonMediator>& Mediator() const { return _mediator; }
  BeastDungeonCamera* MainCamera() const { return _camera.Get(); }
  /// By beast, in the order in which their models came.
  const OrderedMap<int32_t, Ref<DungeonAvatar>>& DungeonAvatarMap() const { return _dragonMap; }

  /// The player's own choice, which is kept.
  bool IsFollowCamera() const;
  void SetIsFollowCamera(bool follow);
  /// Follows the first beast of the squad, or leaves the view to the player.
  void SetViewMode(bool follow);
  void SaveDungeonStates();

  void DrawGrid(bool showGrid, bool showDisc) const;
  void DrawPaths() const;
  void DrawFogOfWar(bool show) const;
  void DrawFieldOfView(bool show) const;
  void DrawAStarTraverse(bool show) const;

 private:
  /// What has been loaded; the floor is built when all of it is there.
  enum DungeonLoadState { None = 0, Root = 1, Ground = 2, FogOfWarTex2D = 4, FogOfWarMesh = 8, Finish = 15 };

  using Run = std::shared_ptr<DungeonDatabaseCell>;

  void Load(const std::string& name, DungeonLoadState part,
            Ref<engine::SceneObject> BeastDungeonScene::*object);
  void LoadFogPatterns();
  void OnLoaded(DungeonLoadState part);
  void GiveUp(const std::string& missing);
  void StartDungeon();
  void InitFogOfWar(int64_t timestamp);
  /// Where the squad begins, and what it has opened. True when it has been here before.
  bool RestoreState(const Run& run, engine::Vector3& position);
  void SaveInNewRoom();
  void LoadSquad(engine::Vector3 position);
  void LoadBeast(int32_t i_beast, engine::Vector3 position);
  void OnBeastLoaded(int32_t i_beast, engine::Vector3 position, engine::SceneObject* model);
  void TryAddLight(engine::Transform& parent);

  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _root;
  Ref<engine::SceneObject> _ground;
  Ref<engine::SceneObject> _fogOfWarMesh;
  Ref<BeastDungeonCamera> _camera;
  bool _ready = false;
  int64_t _floorTime = 0;  // the `ctime` of this floor; the row may be the next one's already
  int32_t _savedRoom = -1;
  std::shared_ptr<DungeonGrid> _grid;
  std::shared_ptr<FogOfWar> _fogOfWar;
  std::shared_ptr<DungeonGridView> _gridView;
  std::shared_ptr<FogOfWarView> _fogOfWarView;
  FogOfWarView::Pixels _fogOfWarTiles;  // the patterns of the fog's edge
  int32_t _fogOfWarWidth = 0;
  int32_t _fogOfWarHeight = 0;
  std::shared_ptr<DungeonMediator> _mediator;
  OrderedMap<int32_t, Ref<DungeonAvatar>> _dragonMap;
  int32_t _state = None;
  uint32_t _visit = 0;  // a load that answers after the floor was left is dropped
  Listeners _listeners{this};
};

/// The windows over the maze.
namespace BeastDungeonUtils {
void SetupHuds();
void ShutdownHuds();
}  // namespace BeastDungeonUtils
