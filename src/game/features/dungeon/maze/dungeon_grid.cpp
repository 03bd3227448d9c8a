// The maze's cells and rooms: building order, lookups and conversions.
#include "game/features/dungeon/maze/dungeon_grid.h"

#include <algorithm>
#include <cmath>

#include "engine/math/random.h"
#include "framework/core/n_logger.h"
#include "game/features/battle/scene/debug_draw.h"

using engine::Vector3;

namespace {

/// More rooms than any floor has; a damaged row must not fill the memory.
constexpr int32_t MostRoomsPerSide = 64;

}  // namespace

// Each room brings its own cells and the wall before them, and the last + 1 closes the far side: 3
// rooms of 9 cells give 3 * (9 + 1) + 1 = 31. Sizes are computed from _dungeonData and from each
// other, so the order in which the header declares these members matters.
DungeonGrid::DungeonGrid(std::shared_ptr<::DungeonData> dungeonData)
    : _dungeonData(std::move(dungeonData)),
      _roomWidth(std::clamp(_dungeonData->maze.width, 0, MostRoomsPerSide)),
      _roomHeight(std::clamp(_dungeonData->maze.height, 0, MostRoomsPerSide)),
      _cellWidth(_roomWidth * (GridRoomSize() + 1) + 1),
      _cellHeight(_roomHeight * (GridRoomSize() + 1) + 1) {
  _neighbourCells.reserve(NeighbourCount);
  _neighbourRooms.reserve(NeighbourRoomCount);
  const auto count = static_cast<size_t>(_cellWidth * _cellHeight);
  _allCells.reserve(count);
  _roomsByIndex.resize(static_cast<size_t>(_roomWidth * _roomHeight));
  _doorMgr = std::make_unique<DungeonDoorManager>(*this);
  _dungeonRoomManager = std::make_unique<DungeonRoomManager>(*this);
  engine::Random& random = engine::SharedRandom();
  // Each cell draws one number in index order; another draw inside the loop would shift the
  // RandomSeed of the cells that follow.
  random.Seed(CellSeed);
  for (int32_t index = 0; index < static_cast<int32_t>(count); ++index) {
    _allCells.emplace_back(CellIndex2Coord(index)).RandomSeed = random.Range(100, 100000000);
  }
  Init();
}

void DungeonGrid::Init() {
  InitBoundWalls();
  InitRooms();
  InitCellRoomIndex();
  const DungeonMazeData& maze = _dungeonData->maze;
  InitPath(maze.main_path);
  for (const auto& path : maze.branch_path) InitPath(path);
  for (const auto& path : maze.treasure_path) InitPath(path);
  InitPath(maze.hidden_path);
  GenerateRoomDecorate(_allRooms);
  for (const auto& [index, room] : _allRooms) {
    room->type = GetRoomTypeByIndex(index);
    if (HasMonster(index)) CreateRoomMonsterData(*room);
    if (HasBoss(index)) CreateRoomBossData(*room);
  }
  for (const auto& [index, room] : _allRooms) InitGodLight(*room);
  SetDoorsState();
  // SetCellTypeForce takes merged wall pieces apart, so types forced after this step can undo some
  // of its work.
  CombineWall();
  GenerateAdditiveLayer();
  for (const auto& [index, room] : _allRooms) CreateContents(*room);
  ProcessBomb();
}

DungeonCell& DungeonGrid::GetCell(int32_t x, int32_t y) {
  return At(std::clamp(x, 0, _cellWidth - 1), std::clamp(y, 0, _cellHeight - 1));
}

const DungeonCell& DungeonGrid::GetCell(Vector3 worldPos) const {
  return GetCell(ConvertCellPositionToCoords(worldPos.x, worldPos.z));
}

// The counter is shared by all grids, so a number given to one grid is not handed to the next.
void DungeonGrid::MarkChanged() {
  static uint32_t revisions = 0;
  _revision = ++revisions;
}

void DungeonGrid::SetCellType(int32_t x, int32_t y, DungeonCellType type) {
  if (At(x, y).SetType(type)) {
    MarkChanged();
    OnDungeonCellChanged({x, y});
  }
}

// A merged wall piece is split even when triggerEvent is false. With events, the other half is
// announced too, though its type stayed the same, because it now stands as a single cell.
void DungeonGrid::SetCellTypeForce(int32_t x, int32_t y, DungeonCellType type, bool triggerEvent) {
  if (At(x, y).SetTypeForce(type)) {
    MarkChanged();
    const std::optional<WorldCoordinate> rest = SplitWall(At(x, y));
    if (triggerEvent) OnDungeonCellChanged({x, y});
    if (triggerEvent && rest) OnDungeonCellChanged(*rest);
  }
}

// ReferenceID is -1 in a single cell and in the first of a piece; the second holds the first's
// index. A first cell at (4, 0) with CellWidth 2 has its second at (5, 0). With both sizes 1 the
// sum leads back to the cell itself, and there is nothing to split.
std::optional<WorldCoordinate> DungeonGrid::SplitWall(DungeonCell& cell) {
  DungeonCell& first = cell.ReferenceID == -1 ? cell : _allCells[static_cast<size_t>(cell.ReferenceID)];
  const auto [x, y] = first.WorldCoordinate();
  DungeonCell& second = At(x + first.CellWidth - 1, y + first.CellHeight - 1);
  if (first == second) {
    return std::nullopt;
  }
  first.CellWidth = first.CellHeight = 1;
  second.ReferenceID = -1;
  // The answer is the half that was not passed in: for (5, 0) it is (4, 0).
  return (cell == first ? second : first).WorldCoordinate();
}

void DungeonGrid::SetCellEnable(int32_t x, int32_t y, bool enable, bool triggerEvent) {
  if (At(x, y).SetEnable(enable)) {
    MarkChanged();
    if (triggerEvent) OnDungeonCellEnableChanged({x, y});
  }
}

DungeonRoom* DungeonGrid::GetRoom(int32_t index) const {
  return index >= 0 && index < std::ssize(_roomsByIndex) ? _roomsByIndex[static_cast<size_t>(index)]
                                                         : nullptr;
}

// Both coordinates are checked before they become an index: with 4 rooms per row, (4, 0) would
// otherwise turn into index 4, which is room (0, 1).
DungeonRoom* DungeonGrid::GetRoom(int32_t x, int32_t y) const {
  return x < 0 || y < 0 || x >= _roomWidth || y >= _roomHeight ? nullptr : GetRoom(RoomCoord2Index(x, y));
}

DungeonRoom* DungeonGrid::GetDungeonRoom(WorldCoordinate cellCoord) const {
  const WorldCoordinate room = GetRoomCoordByCellCoord(cellCoord);
  return GetRoom(room.X, room.Y);
}

int32_t DungeonGrid::StartRoomIndex() const {
  const auto& path = _dungeonData->maze.main_path;
  return path.empty() ? -1 : path.front();
}

int32_t DungeonGrid::EndRoomIndex() const {
  const auto& path = _dungeonData->maze.main_path;
  return path.empty() ? -1 : path.back();
}

// A negative index ends in cell (0, 0); one past the end keeps its column but is moved to the last
// row.
WorldCoordinate DungeonGrid::CellIndex2Coord(int32_t index) const {
  return {std::max(0, index % _cellWidth), std::clamp(index / _cellWidth, 0, _cellHeight - 1)};
}

WorldCoordinate DungeonGrid::RoomIndex2Coord(int32_t index) const {
  // Without rooms the remainder would divide by zero, or the clamp would get an upper limit below
  // its lower one.
  if (_roomWidth == 0 || _roomHeight == 0) {
    return {};
  }
  return {index % _roomWidth, std::clamp(index / _roomWidth, 0, _roomHeight - 1)};
}

// Cell 0 is the border wall, hence the - 1. With a pitch of 10, cells 1 to 10 give room 0 and cell
// 11 gives room 1. Beyond the far border the result is not limited, and GetRoom then answers null.
WorldCoordinate DungeonGrid::GetRoomCoordByCellCoord(WorldCoordinate cell) const {
  const int32_t pitch = GridRoomSize() + 1;
  return {std::max(0, (cell.X - 1) / pitch), std::max(0, (cell.Y - 1) / pitch)};
}

WorldCoordinate DungeonGrid::GetRoomStart(int32_t x, int32_t y) const {
  const int32_t pitch = GridRoomSize() + 1;
  return {x * pitch + 1, y * pitch + 1};
}

WorldCoordinate DungeonGrid::GetRoomCenter(WorldCoordinate room) const {
  const int32_t half = GridRoomSize() / 2;
  return GetRoomStart(room) + WorldCoordinate(half, half);
}

Vector3 DungeonGrid::GetCellCenter(int32_t x, int32_t y) const {
  return {static_cast<float>(x) * GridCellSize(), 0, static_cast<float>(y) * GridCellSize()};
}

WorldCoordinate DungeonGrid::ConvertCellPositionToCoords(float wx, float wz) const {
  const float size = GridCellSize();
  return {static_cast<int32_t>(std::floor((wx + size / 2) / size)),
          static_cast<int32_t>(std::floor((wz + size / 2) / size))};
}

// No half cell is added here: a room's area runs from the middle of one wall to the middle of the
// next, as in DungeonRoomManager::GetRoomBound.
WorldCoordinate DungeonGrid::ConvertRoomPositionToCoords(float wx, float wz) const {
  return {static_cast<int32_t>(std::floor(wx / RoomPitch())),
          static_cast<int32_t>(std::floor(wz / RoomPitch()))};
}

bool DungeonGrid::IsBlindSpot(WorldCoordinate spot) const {
  if (!IsValidCellCoords(spot.X, spot.Y)) {
    return true;
  }
  // The jambs of a treasure door block the view whether it is shut or open, its opening only while
  // it is shut. Common doors and decoration fall to the default and do not block it.
  switch (GetCell(spot).CellType()) {
    case DungeonCellType::None:
    case DungeonCellType::Wall:
    case DungeonCellType::TreasureDoorL:
    case DungeonCellType::TreasureDoorR:
    case DungeonCellType::Blank:
    case DungeonCellType::Block:
      return true;
    case DungeonCellType::TreasureDoor: {
      const DungeonDoor* door = GetDoor(spot.X, spot.Y);
      return door && door->enabled;
    }
    default:
      return false;
  }
}

void DungeonGrid::DebugDrawInfo(bool showGrid, bool showDisc) const {
  const float half = GridCellSize() / 2;
  if (showGrid) {
    DebugDraw::SetColor({0, 1, 0, 1});
    const Vector3 upper = GetCellCenter(_cellWidth, _cellHeight) - Vector3(half, 0, half);
    for (int32_t x = 0; x <= _cellWidth; ++x) {
      const float at = static_cast<float>(x) * GridCellSize() - half;
      DebugDraw::DrawLine({at, 0, -half}, {at, 0, upper.z});
    }
    for (int32_t y = 0; y <= _cellHeight; ++y) {
      const float at = static_cast<float>(y) * GridCellSize() - half;
      DebugDraw::DrawLine({-half, 0, at}, {upper.x, 0, at});
    }
  }
  if (!showDisc) {
    return;
  }
  using Type = DungeonCellType;
  static const OrderedMap<Type, engine::Color> colors = {
      {Type::Block, {0, 0, 0, 0.5f}},         {Type::Wall, {1, 0, 0, 0.5f}},
      {Type::Decorate, {0, 1, 1, 0.5f}},      {Type::Door, {0, 0, 1, 0.5f}},
      {Type::Treasure, {1, 1, 0, 0.5f}},      {Type::TreasureDoor, {0, 1, 0, 0.5f}},
      {Type::TreasureDoorL, {1, 0, 1, 0.5f}}, {Type::TreasureDoorR, {1, 0, 1, 0.5f}},
      {Type::Gear, {1, 0.5f, 0, 0.5f}}};
  for (const DungeonCell& cell : _allCells) {
    // Types without a colour in the table, such as Walkable, are not drawn.
    if (const engine::Color* color = colors.Find(cell.CellType())) {
      const auto& [x, y] = cell.WorldCoordinate();
      DebugDraw::SetColor(*color);
      DebugDraw::DrawSolidDisc(GetCellCenter(x, y), engine::up, half);
      DebugDraw::DrawLabel(GetCellCenter(x, y), Format("({0}, {1})", x, y));
    }
  }
}

void DungeonGrid::DebugDrawPaths(const std::vector<const DungeonCell*>& cells) const {
  DebugDraw::SetColor(engine::Color::White());
  for (const DungeonCell* cell : cells) {
    DebugDraw::DrawSolidDisc(GetCellCenter(cell->WorldCoordinate()), engine::up, GridCellSize() / 2);
  }
}
