// The maps' mesh, icons and cameras.
#include "game/features/dungeon_run/map/minimap_system.h"

#include <algorithm>

#include "engine/render/mesh_renderer.h"
#include "engine/render/sprite_renderer.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/animation/scene_cameras.h"
#include "game/base/common_constant.h"
#include "game/base/dungeon_events.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "util/sprites/sprite_manager.h"

// Draws the maze as one flat mesh of the opened rooms plus an icon per room, on a layer of its own
// for two cameras. SetGrid must come first, since it binds the parts and builds mesh and icons;
// SetDungeonMediator then copies the direction of the scene's camera. After that, OnFrame opens
// the room in which the squad stands and OnLateFrame moves the small map's camera. Which rooms are
// open is known to the grid's room manager alone, and mesh and icons are brought into line with it
// whenever it reports a change.
REGISTER_PART(BeastDungeonMinimapSystem);

namespace {

using engine::Vector3;

constexpr float CameraDistance = 1.5f;        // of the scene's camera
constexpr float ViewportDepth = 0.6f;         // between its near and its far side
constexpr float SmallestBigMap = 150;         // half the height that it shows
constexpr float BigMapMargin = 0.5f * 0.75f;  // of the diagonal of the opened rooms

void Discard(Ref<engine::SceneObject>& object) {
  if (object) {
    // The reference is emptied before the object goes, so discarding twice does nothing.
    engine::Destroy(std::exchange(object, {}));
  }
}

}  // namespace

const std::vector<MinimapIconCellData>& BeastDungeonMinimapSystem::IconConfigList() {
  // Serves both as the legend and as the table for GenerateIconByType: a type without a row here
  // gets no icon on the maps either.
  static const std::vector<MinimapIconCellData> icons{
      {MiniMapIconType::player, "icon_dargon_soul_minimap_position", "id_dungeon_you"},
      {MiniMapIconType::treasure, "icon_dargon_soul_minimap_box", "id_dungeon_treasure"},
      {MiniMapIconType::next, "icon_dargon_soul_minimap_entrance", "id_dungeon_next_room"},
      {MiniMapIconType::monster, "icon_dargon_soul_minimap_monster", "id_dungeon_monster"},
      {MiniMapIconType::boss, "icon_dargon_soul_minimap_boss", "id_dungeon_boss"}};
  return icons;
}

MiniMapIconType BeastDungeonMinimapSystem::GetIconType(DungeonRoomType roomType) {
  switch (roomType) {
    case DungeonRoomType::Monster:
      return MiniMapIconType::monster;
    case DungeonRoomType::Treasure:
      return MiniMapIconType::treasure;
    case DungeonRoomType::Boss:
      return MiniMapIconType::boss;
    case DungeonRoomType::Next:
      return MiniMapIconType::next;
    default:
      // This value has no row in IconConfigList, so such rooms stay without an icon.
      return MiniMapIconType::none;
  }
}

void BeastDungeonMinimapSystem::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_renderCamera), "p_camera");
  part.Bind(FIELD(_renderCamera2), "p_cameraBig");
  part.Bind(FIELD(_line), "p_viewport");
  part.Bind(FIELD(_root), "p_contents");
}

void BeastDungeonMinimapSystem::SetGrid(DungeonGrid& grid) {
  Bind();
  _grid = &grid;
  // Reaches only what exists already. Whatever is created later, such as the mesh, the icons and
  // the highlight, must be put on the layer itself, or the cameras would leave it out.
  Object().SetLayer(Layer, true);
  // The mask has one bit per layer, so layer 21 alone is drawn. With no tap layers, the cameras
  // take no taps themselves.
  _renderCamera->layers = _renderCamera2->layers = 1u << Layer;
  _renderCamera->tapLayers = _renderCamera2->tapLayers = 0;

  _baseMesh = &engine::SceneObject::Create("gridMesh");
  _baseMesh->Place().SetParent(&_root->Place());
  _mesh = std::make_shared<engine::Mesh>();
  _baseMesh->Add<engine::MeshFilter>().mesh = _mesh;
  _baseMesh->Add<engine::MeshRenderer>().sortingOrder = -1;
  _baseMesh->SetLayer(Layer, true);
  GenerateMesh(*_mesh);
  GenerateIcons();

  Listen().On(grid.OnDungeonRoomChanged, &Self::OnRoomTypeChanged);
  Listen().Event<BeastDungeonOpenChestCompleteEvent>(&Self::OnChestOpen);
}

void BeastDungeonMinimapSystem::SetDungeonMediator(const std::shared_ptr<DungeonMediator>& mediator) {
  _mediator = mediator;
  const BeastDungeonCamera& camera = mediator->BeastDungeonCamera();
  const engine::Transform& place = camera.EngineCamera()->Place();
  // Taken once, here. If the scene's camera is at (0, 20, -20) and looks at (0, 0, 0), the offset
  // is (0, -30, 30), and a map camera looking at the same point is placed at (0, 30, -30).
  _offset = CameraDistance * (camera.GetLookAtPosition() - place.Position());
  _renderCamera->Place().SetRotation(place.Rotation());
  _renderCamera2->Place().SetRotation(place.Rotation());
  _renderCamera2->SetEnabled(false);
}

void BeastDungeonMinimapSystem::GenerateMesh(engine::Mesh& mesh) const {
  std::vector<glm::vec3> vertices;
  std::vector<int> indices;
  for (const auto& [index, room] : _grid->AllRooms()) {
    if (_grid->dungeonRoomManager().RoomOpened(index)) {
      AddRoomSquares(index, vertices, indices);
    }
  }
  // Drops the old triangles before the vertices change, so that none refers to a vertex that is
  // gone.
  mesh.Clear();
  mesh.SetVertices(vertices);
  mesh.SetTriangles(indices);
  // One colour per vertex, so the count must follow the vertices.
  mesh.SetColors(std::vector<engine::Color>(vertices.size(), engine::Color(0.5f, 0.5f, 0.5f, 1)));
}

/// A lattice of corners, and a square for each cell that the map shows: the room's own and its right and
/// upper wall.
void BeastDungeonMinimapSystem::AddRoomSquares(int32_t roomIndex, std::vector<glm::vec3>& vertices,
                                               std::vector<int>& indices) const {
  const WorldCoordinate start = _grid->GetRoomStart(_grid->RoomIndex2Coord(roomIndex));
  const float cell = _grid->GridCellSize();
  // From the middle of the first cell back by half a cell on both axes. The lattice's y runs along
  // the world's z.
  const Vector3 corner = _grid->GetCellCenter(start) - Vector3(cell / 2, 0, cell / 2);
  // The room's cells and one wall make size + 1 squares a side, which need one corner more. A room
  // of 10 has 12 corners a side, 144 vertices and at most 121 squares.
  const int32_t corners = _grid->GridRoomSize() + 2;
  // All rooms share the same two vectors, so indices count from where this room's vertices begin.
  const auto first = static_cast<int>(vertices.size());
  for (int32_t y = 0; y < corners; ++y) {
    for (int32_t x = 0; x < corners; ++x) {
      vertices.push_back(corner + Vector3(static_cast<float>(x) * cell, 0, static_cast<float>(y) * cell));
    }
  }
  for (int32_t y = 0; y + 1 < corners; ++y) {
    for (int32_t x = 0; x + 1 < corners; ++x) {
      if (_grid->GetCell({start.X + x, start.Y + y}).DisplayInMinimap()) {
        // With 12 corners a side and first at 144, the square at x 2, y 1 has at 158 and above
        // 170. Its triangles are 158, 159, 171 and 158, 171, 170, which wind the same way and so
        // face the same side.
        const int at = first + y * corners + x;
        const int above = at + corners;
        indices.insert(indices.end(), {at, at + 1, above + 1, at, above + 1, above});
      }
    }
  }
}

void BeastDungeonMinimapSystem::GenerateIcons() {
  for (const auto& [index, room] : _grid->AllRooms()) {
    if (auto icon =
            GenerateIconByType(GetIconType(room->type), GetSpawnCoord(*room, DungeonElementType::None))) {
      // Closed rooms get their icon too, only inactive, so opening a room later just has to switch
      // it on.
      icon->SetActive(_grid->dungeonRoomManager().RoomOpened(index));
      _allIcons[index] = icon;
    }
    ShowChestAtWayDown(*room);
  }
  // The cell is only a starting value: OnFrame hides this icon or moves it to the squad. It is in
  // neither map, so OnRoomOpened leaves it alone.
  _playIcon = GenerateIconByType(MiniMapIconType::player, {0, 0});
}

WorldCoordinate BeastDungeonMinimapSystem::GetSpawnCoord(const DungeonRoom& room,
                                                         DungeonElementType type) const {
  // The chest is meant if the caller asks for it or the room is a treasure room. If the room holds
  // none, its middle is used.
  const bool isChest = type == DungeonElementType::Treasure || room.type == DungeonRoomType::Treasure;
  const auto chest = isChest ? room.GetElement<DungeonElementTreasure>() : nullptr;
  return chest ? chest->location : _grid->GetRoomCenter(room.location);
}

Ref<engine::SceneObject> BeastDungeonMinimapSystem::GenerateIconByType(MiniMapIconType type,
                                                                       WorldCoordinate cell) {
  const auto row = std::ranges::find(IconConfigList(), type, &MinimapIconCellData::roomType);
  auto* icon = row == IconConfigList().end()
                   ? nullptr
                   : GameObjectCreateHelper::CreateTemplateGameObject(
                         PrefabPathConstant::TEMPLATE_DUNGEON_MINIMAP_ICON, &_root->Place());
  // Covers a type without a row as well as a template that could not be made. Past this point row
  // is valid.
  if (icon == nullptr) {
    return {};
  }
  icon->SetLayer(Layer, true);
  icon->Place().SetPosition(_grid->GetCellCenter(cell));
  if (auto* picture = icon->GetInChildren<engine::SpriteRenderer>(true)) {
    SpriteManager::Instance().LoadSprite(row->icon, *picture, "sp_icon_missing");
  }
  for (auto* turner : icon->GetAllInChildren<LookAtCamera>(true)) {
    // The small map's camera serves for both maps, as SetDungeonMediator gives the two cameras the
    // same rotation.
    turner->SetCamera(_renderCamera.Get());
  }
  return icon;
}

void BeastDungeonMinimapSystem::OnRoomTypeChanged(WorldCoordinate roomCoords) {
  const int32_t index = _grid->RoomCoord2Index(roomCoords);
  const DungeonRoom* room = _grid->GetRoom(index);
  if (room == nullptr) {
    return;
  }
  bool isShown = true;
  if (auto* old = _allIcons.Find(index); old && *old) {
    // Read before the old icon is destroyed, so that its replacement keeps the same visibility.
    isShown = (*old)->ActiveSelf();
    Discard(*old);
  }
  // The new type may have no icon, and then no entry may remain.
  _allIcons.erase(index);
  if (auto icon =
          GenerateIconByType(GetIconType(room->type), GetSpawnCoord(*room, DungeonElementType::None))) {
    icon->SetActive(isShown);
    _allIcons[index] = icon;
  }
  ShowChestAtWayDown(*room);
}

/// That room has an icon of its own.
void BeastDungeonMinimapSystem::ShowChestAtWayDown(const DungeonRoom& room) {
  // Removed first in every case, so that repeated calls leave one icon at most and a room that has
  // stopped being a way down loses its own.
  RemoveChestAtWayDown(room.index);
  if (room.type != DungeonRoomType::Next || !room.GetElement<DungeonElementTreasure>()) {
    return;
  }
  if (auto icon =
          GenerateIconByType(MiniMapIconType::treasure, GetSpawnCoord(room, DungeonElementType::Treasure))) {
    icon->SetActive(_grid->dungeonRoomManager().RoomOpened(room.index));
    _allAdditiveTreasureIcons[room.index] = icon;
  }
}

void BeastDungeonMinimapSystem::RemoveChestAtWayDown(int32_t roomIndex) {
  if (auto* icon = _allAdditiveTreasureIcons.Find(roomIndex)) {
    Discard(*icon);
  }
  _allAdditiveTreasureIcons.erase(roomIndex);
}

void BeastDungeonMinimapSystem::OnChestOpen(const BeastDungeonOpenChestCompleteEvent& event) {
  RemoveChestAtWayDown(event.roomIndex);
}

void BeastDungeonMinimapSystem::OnRoomOpened() {
  // Rebuilt whole from all opened rooms. The mesh filter holds this same mesh, so it needs no new
  // assignment.
  GenerateMesh(*_mesh);
  for (const auto* icons : {&_allIcons, &_allAdditiveTreasureIcons}) {
    for (const auto& [index, icon] : *icons) {
      if (icon) {
        icon->SetActive(_grid->dungeonRoomManager().RoomOpened(index));
      }
    }
  }
}

void BeastDungeonMinimapSystem::AddOpenRoom(int32_t roomIndex) {
  // OnFrame comes here on every frame with a squad; without this test the mesh would be rebuilt
  // each time.
  if (_grid->dungeonRoomManager().UpdateRooms(roomIndex)) {
    OnRoomOpened();
  }
}

void BeastDungeonMinimapSystem::HighLight(Vector3 place) {
  VisualEffectManager::Instance().Create(
      PrefabPathConstant::VFX_MINIMAP_HIGHLIGHT_1, PoolUsage::DUNGEON, nullptr,
      [place](bool success, IVisualEffect* effect) {
        // The effect is touched only on success. The place is captured by value, as the callback
        // may run after HighLight has returned.
        if (success) {
          effect->AttachedObject()->SetLayer(Layer, true);
          effect->AttachedObject()->Place().SetPosition(place);
        }
      },
      false);
}

bool BeastDungeonMinimapSystem::FindRoom(DungeonRoomType roomType) {
  for (const auto& [index, room] : _grid->AllRooms()) {
    // Takes the first match in the grid's order, which need not be the nearest to the squad.
    if (room->type != roomType || _grid->dungeonRoomManager().RoomOpened(index)) {
      continue;
    }
    AddOpenRoom(index);
    HighLight(_grid->GetRoomPosition(index));
    return true;
  }
  return false;
}

void BeastDungeonMinimapSystem::UpdateBigCamera() {
  const AABB& rooms = _grid->dungeonRoomManager().Boundary();
  // Looks at the middle of the box around the opened rooms. For a box from (0, 0, 0) to (300, 0,
  // 400) that is (150, 0, 200); the diagonal is 500 and the half height 187.5. Diagonals below 400
  // stay at the minimum of 150.
  _renderCamera2->Place().SetPosition((rooms.min + rooms.max) * 0.5f - _offset);
  _renderCamera2->orthographicSize =
      std::max(BigMapMargin * glm::length(rooms.max - rooms.min), SmallestBigMap);
}

void BeastDungeonMinimapSystem::OnFrame() {
  // The grid is a bare pointer that lives only as long as the mediator, so it is used here only
  // while the mediator is held.
  const auto mediator = _mediator.lock();
  const bool isSquadHere = mediator && _grid && mediator->DungeonCruiseController().HasBeastCreate();
  SetVisible(_playIcon, isSquadHere);
  if (!isSquadHere) {
    return;
  }
  const Vector3 squad = mediator->DungeonCruiseController().CurrentPosition();
  const int32_t room = _grid->GetCell(squad).RoomIndex();
  _grid->dungeonRoomManager().Enter(room);
  AddOpenRoom(room);
  if (_playIcon) {
    _playIcon->Place().SetPosition(squad);
  }
}

void BeastDungeonMinimapSystem::OnLateFrame() {
  const auto mediator = _mediator.lock();
  if (!mediator) {
    return;
  }
  const BeastDungeonCamera& camera = mediator->BeastDungeonCamera();
  _renderCamera->Place().SetPosition(camera.GetLookAtPosition() - _offset);
  const engine::Camera& lens = *camera.EngineCamera();
  // The outline is taken at a depth of 0.6 between the two sides: with near 1 and far 101, at a
  // distance of 61.
  const auto corners =
      lens.Corners(lens.nearDistance + ViewportDepth * (lens.farDistance - lens.nearDistance));
  _line->points.assign(corners.begin(), corners.end());
}

void BeastDungeonMinimapSystem::Release() {
  // Listening ends first, because the handlers use the grid, which is set to null below.
  Listen().End();
  BaseComponent::Release();
  Discard(_baseMesh);
  _mediator.reset();
  _grid = nullptr;
}
