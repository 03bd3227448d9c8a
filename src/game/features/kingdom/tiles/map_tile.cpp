// A tile's row, footprint and view.
#include "game/features/kingdom/tiles/map_tile.h"

#include "data/db/kingdom_map.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/player/player_module.h"

namespace {

// Holds a place's row, terrain, view and bounding box together. SetRow, UpdateTerrain and
// ResetToTerrain take changes in and end in Refresh, which builds a new view or only updates the
// present one; the box waits until it is asked for. The row of a larger building lies on its
// corner tile, and FillSlaveTiles points the other tiles there through ReferenceX and ReferenceY.
// CopyOf gives Clone a separate row, and a column missing from its list keeps its default in the
// copy.
std::shared_ptr<KingdomMapDatabaseCell> CopyOf(const KingdomMapDatabaseCell& row) {
  using Cell = KingdomMapDatabaseCell;
  const auto copy = std::make_shared<Cell>();
  const auto take = [&](auto... columns) { (((*copy).*columns = row.*columns), ...); };
  take(&Cell::kid, &Cell::block_id, &Cell::map_x, &Cell::map_y, &Cell::resource_type, &Cell::owner_id,
       &Cell::alliance_id, &Cell::march_id, &Cell::resource_id, &Cell::resource_level, &Cell::resource_amt,
       &Cell::magic_id, &Cell::mtime, &Cell::size_x, &Cell::size_y, &Cell::scout_info);
  return copy;
}

}  // namespace

void MapTile::SetData(const std::any& data) {
  // The pointer form of any_cast gives null for an empty or different value instead of throwing,
  // and the tile then falls back to its terrain.
  const auto* cell = std::any_cast<std::shared_ptr<KingdomMapDatabaseCell>>(&data);
  SetRow(cell ? *cell : nullptr);
}

void MapTile::SetRow(std::shared_ptr<KingdomMapDatabaseCell> cell) {
  // Compares pointers, not contents: new values in the same row only refresh the view, unless the
  // type has changed. `|=` keeps a mark that is still open.
  _boundingBoxChanged |= cell != _cell;
  _cell = std::move(cell);
  // Something else may have taken the place under the same key, as a camp takes a dead monster's.
  _boundingBoxChanged |= _view && Type() != _viewType;
  Refresh(_boundingBoxChanged);
}

void MapTile::UpdateTerrain(int32_t tileID) {
  _boundingBoxChanged |= tileID != _terrainTileID;
  _terrainTileID = tileID;
  Refresh(_boundingBoxChanged);
}

void MapTile::Refresh(bool force) {
  // Comes before the test of _visible, so that changes to tiles out of view are reported too.
  GridMap().MarkTilesChanged();
  if (!_visible) return;
  if (force) {
    Show();
  } else if (_view) {
    _view->Refresh();
  }
}

// Keeps the place and the terrain, unlike Reset, and shows the bare terrain at once if the tile is
// visible.
void MapTile::ResetToTerrain() {
  _cell = nullptr;
  ReferenceX = ReferenceY = INVALID_REFERENCE;
  _boundingBoxChanged = true;
  Refresh(true);
}

void MapTile::Reset(const WorldCoordinate& tileCoords) {
  GridMap().MarkTilesChanged();
  // The old view has to go while _tileCoords still names the old place.
  Hide();
  ReferenceX = ReferenceY = INVALID_REFERENCE;
  _cell = nullptr;
  _isHeldBack = false;
  _terrainTileID = 0;
  _boundingBoxChanged = true;
  _tileCoords = tileCoords;
}

std::unique_ptr<MapTile> MapTile::Clone() const {
  // The copy gets neither the view nor the held-back state.
  auto copy = std::make_unique<MapTile>(_blockData);
  copy->ReferenceX = ReferenceX;
  copy->ReferenceY = ReferenceY;
  copy->_visible = _visible;
  copy->_tileCoords = _tileCoords;
  copy->_terrainTileID = _terrainTileID;
  copy->_cell = _cell ? CopyOf(*_cell) : nullptr;
  return copy;
}

void MapTile::SetHeldBack(bool isHeldBack) {
  _isHeldBack = isHeldBack;
  GridMap().MarkTilesChanged();
  // Letting go later doesn't bring the view back by itself: Hide has cleared _visible, so Refresh
  // passes over the tile until Show is called.
  if (isHeldBack) Hide();
}

void MapTile::Show() {
  Hide();  // the objects of an earlier view would stay on the map
  if (_isHeldBack) return;
  // Set before the view is made, so a tile whose type yields no view still counts as visible, and
  // a later forced Refresh tries again.
  _visible = true;
  // Remembered because the row may change while the view lives, and Hide must return the view
  // under the type it was created for.
  _viewType = Type();
  _view = GridMap().Factory().Create(_viewType);
  if (!_view) return;
  _view->SetTile(this);
  _view->Show();
}

void MapTile::Hide() {
  _visible = false;
  if (!_view) return;
  _view->Hide();
  GridMap().Factory().Destroy(_viewType, std::move(_view));
}

template <class Visit>
void MapTile::VisitSlaveTiles(Visit visit) const {
  // Holds the row through the loop, even if a visit leads to _cell being replaced.
  const auto cell = _cell;
  if (!cell) return;
  // A 2 by 2 building at (10, 20) visits (10, 21), (11, 20) and (11, 21). Its own tile and places
  // without a tile are left out.
  for (int32_t x = 0; x < cell->size_x; ++x)
    for (int32_t y = 0; y < cell->size_y; ++y)
      if (x || y)
        if (MapTile* tile = GridMap().GetTileAt(_tileCoords + WorldCoordinate(x, y))) visit(*tile, *cell);
}

void MapTile::FillSlaveTiles() {
  VisitSlaveTiles([](MapTile& tile, const KingdomMapDatabaseCell& cell) {
    const bool isNew = tile.ReferenceX != cell.map_x || tile.ReferenceY != cell.map_y;
    if (!isNew && !tile._cell) return;  // nothing to tell its view
    // The reference is set before SetRow, so that a view built there already finds the tile to be
    // part of the building.
    tile.ReferenceX = cell.map_x;
    tile.ReferenceY = cell.map_y;
    // A tile that had no row before would look unchanged to SetRow, so the new view has to be
    // forced here.
    tile._boundingBoxChanged = true;
    tile.SetRow(nullptr);
  });
}

// The extent comes from _cell, so this must run while the building's row is still in place.
void MapTile::ClearSlaveTiles() {
  VisitSlaveTiles([](MapTile& tile, const KingdomMapDatabaseCell&) { tile.ResetToTerrain(); });
}

int32_t MapTile::KID() const {
  return Location().K;
}
const StaticTerrainData* MapTile::Terrain() const {
  return StaticTerrains().GetStaticTerrainData(_terrainTileID);
}
bool MapTile::InUserKingdom() const {
  return ModuleRefer::PlayerModule().Kid() == KID();
}
TileType MapTile::ServerTileType() const {
  return _cell ? static_cast<TileType>(_cell->resource_type) : TileType::None;
}
TileType MapTile::Type() const {
  // A row outranks the terrain beneath it.
  if (_cell) return ServerTileType();
  const StaticTerrainData* terrain = Terrain();
  return terrain ? terrain->Type : TileType::None;
}
bool MapTile::ValidForTeleport() const {
  const TileType type = Type();
  return type == TileType::None || type == TileType::Terrain || type == TileType::DigMonsterAim ||
         type == TileType::DigMonster;
}
bool MapTile::IsBlackEarth() const {
  const Coordinate location = Location();
  return MapUtils::IsBlackEarth(location.X, location.Y);
}
int32_t MapTile::Level() const {
  return _cell ? _cell->resource_level : 0;
}
int32_t MapTile::ResourceId() const {
  return _cell ? _cell->resource_id : 0;
}
int64_t MapTile::OwnerID() const {
  return _cell ? _cell->owner_id : 0;
}
int64_t MapTile::AllianceID() const {
  return _cell ? _cell->alliance_id : 0;
}
Coordinate MapTile::Location() const {
  return MapUtils::ConvertTileWorldCoordinateToCoordinate(_tileCoords, StaticTerrains());
}
engine::Vector3 MapTile::Position() const {
  return MapUtils::CalculatePosition(_tileCoords, StaticTerrains());
}
GridMapSystem& MapTile::GridMap() const {
  return _blockData.GridMap();
}
const StaticTerrainCollection& MapTile::StaticTerrains() const {
  return GridMap().StaticTerrains();
}

WorldCoordinate MapTile::GetSize() const {
  // A slave tile counts as a single one, since the corner tile already covers the whole footprint.
  if (UseReference()) return {1, 1};
  if (_cell) return {_cell->size_x, _cell->size_y};
  const StaticTerrainData* terrain = Terrain();
  return terrain ? WorldCoordinate(terrain->SizeX, terrain->SizeY) : WorldCoordinate(1, 1);
}

const AABB& MapTile::BoundingBox() {
  if (_boundingBoxChanged) UpdateBoundingBox();
  return _boundingBox;
}

void MapTile::UpdateBoundingBox() {
  const StaticTerrainCollection& map = StaticTerrains();
  const WorldCoordinate size = GetSize();
  const engine::Vector3 corner = Position();
  // The box is flat. With 10 units to a tile, a footprint of 2 by 3 reaches (20, 0, 30) from the
  // corner.
  _boundingBox = {corner,
                  corner + engine::Vector3(size.X * map.UnitsPerTileX, 0, size.Y * map.UnitsPerTileY)};
  // The mark is taken back only here; until then SetRow and UpdateTerrain go on forcing a new
  // view.
  _boundingBoxChanged = false;
}
