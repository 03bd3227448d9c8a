// BeastDungeonMinimapSystem: draws the maze a second time, simply, for the cameras of the small and the big
// map. While it lives, it also opens the rooms that the squad reaches.
#pragma once

#include <vector>

#include "base/ordered_map.h"
#include "engine/camera/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/mesh.h"
#include "framework/core/listeners.h"
#include "framework/ui/base_component.h"
#include "game/features/dungeon/maze/dungeon_types.h"
#include "game/features/dungeon_run/hud/minimap_icon_cell.h"
#include "util/coordinate.h"

class BeastDungeonOpenChestCompleteEvent;
class DungeonGrid;
class DungeonMediator;
class DungeonRoom;

class BeastDungeonMinimapSystem : public BaseComponent {
 public:
  using Self = BeastDungeonMinimapSystem;
  /// Only the cameras of the maps draw it.
  static constexpr int Layer = 21;

  /// The icons of the maps, and their legend.
  static const std::vector<MinimapIconCellData>& IconConfigList();
  static MiniMapIconType GetIconType(DungeonRoomType roomType);

  void SetGrid(DungeonGrid& grid);
  void SetDungeonMediator(const std::shared_ptr<DungeonMediator>& mediator);
  engine::Camera& RenderCamera() const { return *_renderCamera; }
  engine::Camera& RenderCameraBig() const { return *_renderCamera2; }

  // The outline of what the scene's camera sees.
  void ShowViewport() { _line->SetEnabled(true); }
  void HideViewport() { _line->SetEnabled(false); }

  /// Opens a room as if the squad had entered it.
  void AddOpenRoom(int32_t roomIndex);
  /// The same for the first closed room of a type, with a light on it. False when there is none.
  bool FindRoom(DungeonRoomType roomType);
  /// Lights up a place on the maps for a moment.
  static void HighLight(engine::Vector3 place);
  /// Puts the camera of the big map above all opened rooms.
  void UpdateBigCamera();

  /// The squares of the opened rooms; walls leave holes.
  void GenerateMesh(engine::Mesh& mesh) const;

  void Release() override;
  void OnFrame() override;
  void OnLateFrame() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  using Icons = OrderedMap<int32_t, Ref<engine::SceneObject>>;  // by room

  void AddRoomSquares(int32_t roomIndex, std::vector<glm::vec3>& vertices, std::vector<int>& indices) const;
  void GenerateIcons();
  Ref<engine::SceneObject> GenerateIconByType(MiniMapIconType type, WorldCoordinate cell);
  /// The cell of the room's chest if that is meant, otherwise its middle.
  WorldCoordinate GetSpawnCoord(const DungeonRoom& room, DungeonElementType type) const;
  void ShowChestAtWayDown(const DungeonRoom& room);
  void RemoveChestAtWayDown(int32_t roomIndex);
  void OnRoomOpened();
  void OnRoomTypeChanged(WorldCoordinate roomCoords);
  void OnChestOpen(const BeastDungeonOpenChestCompleteEvent& event);

  Ref<engine::Camera> _renderCamera;
  Ref<engine::Camera> _renderCamera2;
  Ref<engine::LineRenderer> _line;
  Ref<engine::SceneObject> _root;
  std::weak_ptr<DungeonMediator> _mediator;
  DungeonGrid* _grid = nullptr;  // lives as long as the mediator
  engine::Vector3 _offset{0};    // from a map's camera to what it looks at
  std::shared_ptr<engine::Mesh> _mesh;
  Ref<engine::SceneObject> _baseMesh;
  Icons _allIcons;
  Icons _allAdditiveTreasureIcons;  // of chests that stand beside a way down
  Ref<engine::SceneObject> _playIcon;
};
