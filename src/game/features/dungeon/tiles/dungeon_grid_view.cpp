// Finds the tiles that the camera sees.
#include "game/features/dungeon/tiles/dungeon_grid_view.h"

#include <algorithm>
#include <bit>

#include "engine/camera/camera.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/kingdom/camera_utils.h"

using engine::Vector3;

namespace {

// Keeps the cells and the rooms of a maze as two layers of tiles, each with a quad tree over the
// same square of ground. When the camera's matrix changes, UpdateCamera starts a new pass: Cull
// walks both trees and stamps the tiles in sight with the number of the pass, then ShowVisible
// goes by these stamps to hide and show. Events of the grid and the fog reach single tiles between
// passes. Initialize must come first, as most methods use the grid without a check.
constexpr uint32_t AllPlanes = 0b111111;

/// Leaves those planes that cut through the box. None when the box lies behind one of them.
std::optional<uint32_t> PlanesThrough(const engine::Bounds& box, const engine::Frustum& frustum,
                                      uint32_t planes) {
  for (size_t i = 0; i < frustum.size(); ++i) {
    if (planes >> i & 1) {
      const float distance = frustum[i].DistanceTo(box.center);
      // How far the box extends along the plane's normal. With the normal (0.6, 0, 0.8) and
      // extents of (5, 1, 5) it is 3 + 4 = 7: at a distance below -7 the box lies wholly behind
      // the plane, from 7 on wholly in front.
      const float reach = glm::dot(glm::abs(frustum[i].normal), box.extents);
      if (distance < -reach) {
        return std::nullopt;
      }
      // A box wholly in front clears the plane's bit. What lies inside the box is in front too, so
      // its children need not be tested against that plane.
      planes &= ~(uint32_t{distance >= reach} << i);
    }
  }
  return planes;
}

}  // namespace

// Null outside of the layer, which lets callers ask for neighbours beyond the edge. In a layer 10
// wide, (3, 2) is tile 23.
DungeonTile* DungeonGridView::Layer::At(WorldCoordinate location) const {
  const bool isInside = location.X >= 0 && location.Y >= 0 && location.X < width && location.Y < height;
  return isInside ? tiles[static_cast<size_t>(location.X + location.Y * width)].get() : nullptr;
}

// The old tiles must go while their grid is still there, hence Release first. It also lets go of
// the fog, so FollowFog has to be called after this.
void DungeonGridView::Initialize(std::shared_ptr<DungeonGrid> grid, engine::Transform* root) {
  Release();
  _grid = std::move(grid);
  _root = root;
  InitGridView();
}

// Appends to a layer that must be empty. X runs fastest, as At expects with its index of x + y *
// width.
template <class Tile>
void DungeonGridView::FillLayer(Layer& layer, int32_t width, int32_t height) {
  layer.width = width;
  layer.height = height;
  for (int32_t y = 0; y < height; ++y) {
    for (int32_t x = 0; x < width; ++x) {
      layer.tiles.push_back(std::make_unique<Tile>(*this, WorldCoordinate(x, y)));
    }
  }
}

void DungeonGridView::InitGridView() {
  if (!_grid) {
    return;
  }
  _grid->OnDungeonCellChanged.Add(To<&DungeonGridView::OnDungeonCellChanged>(this));
  _grid->OnDungeonRoomChanged.Add(To<&DungeonGridView::OnDungeonRoomChanged>(this));
  _grid->OnDungeonCellEnableChanged.Add(To<&DungeonGridView::OnDungeonCellEnableChanged>(this));
  FillLayer<DungeonCellTile>(_cells, _grid->CellWidth(), _grid->CellHeight());
  FillLayer<DungeonRoomTile>(_rooms, _grid->RoomWidth(), _grid->RoomHeight());

  // Only with a power of two a leaf covers exactly one room; a larger square does no harm.
  const auto rooms =
      std::bit_ceil(static_cast<uint32_t>(std::max({_grid->RoomWidth(), _grid->RoomHeight(), 1})));
  // The exponent of the power of two: a maze of 5 by 3 rooms gets a square of 8 by 8, thus a depth
  // of 3.
  const int32_t roomDepth = std::countr_zero(rooms);
  // One level finer than the next power of two asks for: a GridRoomSize of 7 gives 3 + 1 = 4, so
  // 16 leaves along the side of a room. Several leaves may then share a cell, which Cull allows
  // for.
  const int32_t cellDepth =
      std::countr_zero(std::bit_ceil(static_cast<uint32_t>(_grid->GridRoomSize() + 1))) + 1;
  const float size = static_cast<float>(rooms) * _grid->RoomPitch();
  _cells.tree.root = DivideQuadTree(_cells, Vector3(0), size, roomDepth + cellDepth,
                                    &DungeonGrid::ConvertCellPositionToCoords);
  _rooms.tree.root =
      DivideQuadTree(_rooms, Vector3(0), size, roomDepth, &DungeonGrid::ConvertRoomPositionToCoords);
  for (const auto& [index, room] : _grid->AllRooms()) AddTrigger(*room);
}

// Triggers belong to neither layer. They are shown here at once, and the camera's passes never
// hide them.
void DungeonGridView::AddTrigger(const DungeonRoom& room) {
  if (HasTrigger(room.type) && !_triggers.contains(room.index)) {
    _triggers.emplace(room.index, std::make_unique<DungeonRoomTileTrigger>(*this, room.location))
        .first->second->Show();
  }
}

// Halves the side until the depth is used up: 320 at a depth of 5 ends in leaves of 10, 1024 of
// them.
DungeonGridView::Node DungeonGridView::DivideQuadTree(const Layer& layer, Vector3 min, float size,
                                                      int32_t depth,
                                                      WorldCoordinate (DungeonGrid::*toCoords)(float, float)
                                                          const) const {
  auto node = std::make_unique<Tree::Node>();
  node->data.aabb = {min, min + Vector3(size, _grid->GridCellSize(), size)};
  const float half = size / 2;
  if (depth == 0) {
    // Asks for the middle because a corner would lie on the border between tiles. Where the square
    // reaches beyond the maze the tile is null, and Cull passes over such a leaf.
    node->data.tile = layer.At(((*_grid).*toCoords)(min.x + half, min.z + half));
    return node;
  }
  const Vector3 corners[] = {{0, 0, 0}, {0, 0, half}, {half, 0, half}, {half, 0, 0}};
  for (size_t i = 0; i < node->children.size(); ++i) {
    node->children[i] = DivideQuadTree(layer, min + corners[i], half, depth - 1, toCoords);
  }
  return node;
}

// Tiles are hidden before the grid is dropped, since giving a view back asks the grid for the type
// of the cell or room.
void DungeonGridView::Release() {
  for (const auto& [room, trigger] : _triggers) trigger->Hide();
  for (Layer* layer : {&_cells, &_rooms}) {
    for (const auto& tile : layer->tiles) tile->Hide();
  }
  if (_grid) {
    _grid->OnDungeonCellChanged.Remove(To<&DungeonGridView::OnDungeonCellChanged>(this));
    _grid->OnDungeonRoomChanged.Remove(To<&DungeonGridView::OnDungeonRoomChanged>(this));
    _grid->OnDungeonCellEnableChanged.Remove(To<&DungeonGridView::OnDungeonCellEnableChanged>(this));
  }
  if (_fog) {
    _fog->OnFogOfWarChanged.Remove(To<&DungeonGridView::OnFogOfWarChanged>(this));
  }
  _triggers.clear();
  // The tree holds plain pointers to the tiles, so both have to go together.
  _cells = {};
  _rooms = {};
  _grid = nullptr;
  _fog = nullptr;
  _root = nullptr;
  // No camera has a matrix of zeros, so the next UpdateCamera makes a full pass even if the camera
  // has not moved.
  _lastSight = engine::Matrix(0);
  // The next pass is then number 2. New tiles carry 0, which must not equal the number of the pass
  // before, or Cull would take them for already shown.
  _circle = 1;
}

void DungeonGridView::FollowFog(std::shared_ptr<FogOfWar> fog) {
  _fog = std::move(fog);
  _fog->OnFogOfWarChanged.Add(To<&DungeonGridView::OnFogOfWarChanged>(this));
}

/// High pieces look out over the cell behind them, and the fog's edge is soft: one more cell all around.
bool DungeonGridView::IsInFog(const DungeonCell& cell, int32_t reach) const {
  const auto& [x, y] = cell.WorldCoordinate();
  // With a reach of 1, a cell of 1 by 1 at (4, 4) asks for the 3 by 3 cells from (3, 3) on.
  // Without fog the answer is false.
  return _fog && _fog->Covers(x - reach, y - reach, cell.CellWidth + 2 * reach, cell.CellHeight + 2 * reach);
}

// A single cell that is neither wall nor fogged settles it; an area without cells counts as
// hiding.
bool DungeonGridView::HidesWallBehind(WorldCoordinate first, int32_t width, int32_t height) const {
  for (int32_t y = first.Y; y < first.Y + height; ++y) {
    for (int32_t x = first.X; x < first.X + width; ++x) {
      if (!_grid->IsCellTypeOf(x, y, DungeonCellType::Wall) && !(_fog && _fog->Covers(x, y, 1, 1))) {
        return false;
      }
    }
  }
  return true;
}

// For a change at (5, 5) this goes through columns and rows 3 to 6. Cells beyond the edge or
// without a view are passed over.
void DungeonGridView::TellOfSight(WorldCoordinate changed) const {
  const auto& [x, y] = changed;
  for (int32_t row = y - 2; row <= y + 1; ++row) {  // pieces are up to two cells long
    for (int32_t column = x - 2; column <= x + 1; ++column) {
      const DungeonTile* tile = _cells.At({column, row});
      if (tile && tile->TileView()) tile->TileView()->OnSightChanged();
    }
  }
}

void DungeonGridView::OnFogOfWarChanged(const FogOfWar::Cells& cells) {
  for (const WorldCoordinate& cell : cells) TellOfSight(cell);
  // Rooms hear of it once for the whole change, and only those that the last pass saw.
  for (const DungeonTile* room : _rooms.last) {
    if (room->TileView()) room->TileView()->OnSightChanged();
  }
}

Vector3 DungeonGridView::GetClosestPoint(Vector3 position) const {
  const AABB& box = _grid->dungeonRoomManager().Boundary();
  // A box with its minimum above its maximum is empty, so there is nothing to clamp to and the
  // position stays as it is.
  return box.min.x > box.max.x ? position : glm::clamp(position, box.min, box.max);
}

void DungeonGridView::UpdateCamera(const engine::Camera* camera) {
  if (!camera || !_cells.tree.root || !_rooms.tree.root) {
    return;
  }
  const engine::Matrix sight = camera->ProjectionMatrix() * camera->ViewMatrix();
  // Stores the new matrix and compares the old one in a single step. While the camera rests no
  // pass runs, so changes to the maze must reach the tiles through the event handlers.
  if (std::exchange(_lastSight, sight) == sight) {
    return;
  }
  _frustumPlanes = CameraUtils::CalculateFrustumWorldPlanes(*camera);
  const AABB box = CameraUtils::CalculateFrustomWorldAABB(*camera, camera->nearDistance, camera->farDistance);
  ++_circle;
  // Starts with a bit for each of the six planes, as nothing is known yet about the root.
  for (Layer* layer : {&_cells, &_rooms}) Cull(*layer->tree.root, box, AllPlanes, *layer);
  for (Layer* layer : {&_cells, &_rooms}) ShowVisible(*layer);
}

void DungeonGridView::Cull(const Tree::Node& node, const AABB& frustumBox, uint32_t crossed, Layer& layer) {
  // With no bit left the node is wholly in view, and everything below it is taken without another
  // test.
  if (crossed != 0) {
    const auto left = frustumBox.Intersects(node.data.aabb)
                          ? PlanesThrough(node.data.aabb.ToBounds(), _frustumPlanes, crossed)
                          : std::nullopt;
    if (!left) {
      return;
    }
    crossed = *left;
  }
  if (DungeonTile* tile = node.data.tile) {
    // The stamp keeps a tile that several leaves share from being listed twice.
    const int64_t lastSeen = std::exchange(tile->circle, _circle);
    if (lastSeen != _circle) {
      layer.current.push_back(tile);
      // A stamp from the pass before means the tile is still shown. In pass 8 a tile with 7 stays
      // as it is, while one with 5 has to be shown again.
      if (lastSeen != _circle - 1) layer.fresh.push_back(tile);
    }
  } else if (node.children[0]) {
    for (const Node& child : node.children) Cull(*child, frustumBox, crossed, layer);
  }
}

// Needs the stamps of a finished Cull: a tile in the last list without the current number has left
// the view.
void DungeonGridView::ShowVisible(Layer& layer) const {
  for (DungeonTile* tile : layer.last) {
    if (tile->circle != _circle) tile->Hide();
  }
  for (DungeonTile* tile : layer.fresh) tile->Show();
  // What this pass saw becomes the last list. Swapping keeps the memory of both vectors, and the
  // clear then drops the outdated tiles.
  std::swap(layer.last, layer.current);
  layer.current.clear();
  layer.fresh.clear();
}

void DungeonGridView::RefreshTile(WorldCoordinate location, bool force) {
  if (DungeonTile* tile = _cells.At(location)) {
    tile->Refresh(force);
  }
}

DungeonCellTile* DungeonGridView::GetCellTile(int32_t x, int32_t y) const {
  // The cast holds because FillLayer puts nothing but cell tiles into this layer; null stays null.
  return static_cast<DungeonCellTile*>(_cells.At({x, y}));
}

DungeonRoomTile* DungeonGridView::GetRoomTile(int32_t x, int32_t y) const {
  return static_cast<DungeonRoomTile*>(_rooms.At({x, y}));
}

void DungeonGridView::OnDungeonCellChanged(WorldCoordinate location) {
  RefreshTile(location, true);
  // Comes after the refresh, so that the new view is told as well as its neighbours.
  TellOfSight(location);
}

void DungeonGridView::OnDungeonCellEnableChanged(WorldCoordinate location) {
  if (DungeonTile* tile = _cells.At(location)) {
    tile->OnEnableChanged();
  }
}

void DungeonGridView::OnDungeonRoomChanged(WorldCoordinate location) {
  if (DungeonTile* tile = _rooms.At(location)) {
    tile->Refresh(true);
  }
  const DungeonRoom* room = _grid->GetRoom(location.X, location.Y);
  if (!room) {
    return;
  }
  const auto known = _triggers.find(room->index);
  if (known == _triggers.end()) {
    // A room may get its type only now; AddTrigger leaves out those that need no trigger.
    AddTrigger(*room);
  } else if (HasTrigger(room->type)) {
    known->second->Refresh(true);
  } else {
    known->second->Hide();
  }
}
