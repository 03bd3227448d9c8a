// Walls, floors, doors and decoration of a maze.
#include <algorithm>
#include <limits>

#include "engine/math/random.h"
#include "framework/core/n_logger.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

using Type = DungeonCellType;
using Axis = DungeonCellAxis;

// Visits the floor cells of a room row by row, without the walls around it. Visitors that draw
// random numbers depend on this order: another one would give the same draws to other cells.
template <class Visit>
void DungeonGrid::ForEachCellOf(WorldCoordinate room, Visit visit) const {
  const auto [startX, startY] = GetRoomStart(room);
  for (int32_t y = startY; y < startY + GridRoomSize(); ++y) {
    for (int32_t x = startX; x < startX + GridRoomSize(); ++x) visit(x, y);
  }
}

// The type goes through SetCellType and so can't lower a cell that already ranks higher, while the
// axis is set without asking whether the type was taken.
void DungeonGrid::SetWall(int32_t x, int32_t y, Axis axis) {
  SetCellType(x, y, Type::Wall);
  SetCellAxis(x, y, axis);
}

void DungeonGrid::FillRoom(WorldCoordinate room, Type type) {
  ForEachCellOf(room, [&](int32_t x, int32_t y) { SetCellType(x, y, type); });
}

// The four corners belong to both loops. The columns come second, so the corners end up as
// vertical.
void DungeonGrid::InitBoundWalls() {
  for (const int32_t y : {0, _cellHeight - 1}) {
    for (int32_t x = 0; x < _cellWidth; ++x) SetWall(x, y, Axis::Horizontal);
  }
  for (const int32_t x : {0, _cellWidth - 1}) {
    for (int32_t y = 0; y < _cellHeight; ++y) SetWall(x, y, Axis::Vertical);
  }
}

// Covers the same ring as InitBoundWalls but sets only the type. Block has the highest value of
// all cell types, so it wins over whatever stands there.
void DungeonGrid::InitBlocks() {
  for (const int32_t y : {0, _cellHeight - 1}) {
    for (int32_t x = 0; x < _cellWidth; ++x) SetCellType(x, y, Type::Block);
  }
  for (const int32_t x : {0, _cellWidth - 1}) {
    for (int32_t y = 0; y < _cellHeight; ++y) SetCellType(x, y, Type::Block);
  }
}

// Gives each room a floor that outranks walls and doors. InitPath can still raise the rooms it
// uses, since Walkable (7) is above Blank (6).
void DungeonGrid::InitRooms() {
  for (int32_t y = 0; y < _roomHeight; ++y) {
    for (int32_t x = 0; x < _roomWidth; ++x) FillRoom({x, y}, Type::Blank);
  }
}

// Works out the room from each cell's own coordinate, for all cells of the grid including walls.
// FillRoomIndex does it for the floor of a single room.
void DungeonGrid::InitCellRoomIndex() {
  for (DungeonCell& cell : _allCells) {
    cell.SetRoomIndex(RoomCoord2Index(GetRoomCoordByCellCoord(cell.WorldCoordinate())));
  }
}

void DungeonGrid::FillRoomIndex(int32_t x, int32_t y) {
  ForEachCellOf({x, y},
                [&](int32_t cellX, int32_t cellY) { At(cellX, cellY).SetRoomIndex(RoomCoord2Index(x, y)); });
}

// Draws the room's seed from the shared generator, so the order in which rooms are added decides
// which seed each one gets.
void DungeonGrid::AddRoom(WorldCoordinate location) {
  const auto room = std::make_shared<DungeonRoom>();
  room->index = RoomCoord2Index(location);
  room->location = location;
  room->seed = engine::SharedRandom().Range(0, std::numeric_limits<int32_t>::max());
  _allRooms[room->index] = room;
  // This raw pointer doesn't own the room; the shared pointer in `_allRooms` does. Both entries
  // have to be changed together, or this one would dangle.
  _roomsByIndex[static_cast<size_t>(room->index)] = room.get();
}

// Leaves a room alone that is there already, so the rooms of a path keep their floor. A new one is
// covered with decoration wall to wall.
void DungeonGrid::AddEmptyRoom(int32_t x, int32_t y) {
  const int32_t index = RoomCoord2Index(x, y);
  if (_allRooms.contains(index)) {
    return;
  }
  engine::Random& random = engine::SharedRandom();
  AddRoom({x, y});
  ForEachCellOf({x, y}, [&](int32_t cellX, int32_t cellY) {
    // One draw for each cell, after the one that AddRoom took for the seed.
    SetCellWallDistance(cellX, cellY, random.Range(0, 3));
    SetCellTypeForce(cellX, cellY, Type::Decorate, true);
  });
}

// Each side runs from -1 to `size` and so takes in the corners, which closes the ring. With 8
// cells to a room that makes 10 cells a side. The vertical sides come last and give the corners
// their axis.
void DungeonGrid::GenerateWallForRoom(WorldCoordinate room) {
  const auto [startX, startY] = GetRoomStart(room);
  const int32_t size = GridRoomSize();
  for (int32_t i = -1; i <= size; ++i) SetWall(startX + i, startY + size, Axis::Horizontal);
  for (int32_t i = -1; i <= size; ++i) SetWall(startX + i, startY - 1, Axis::Horizontal);
  for (int32_t i = -1; i <= size; ++i) SetWall(startX - 1, startY + i, Axis::Vertical);
  for (int32_t i = -1; i <= size; ++i) SetWall(startX + size, startY + i, Axis::Vertical);
}

// Turns a list of room indexes into walled, walkable rooms and joins them with doors. Indexes
// outside the grid are logged and dropped before any room is touched.
void DungeonGrid::InitPath(const std::vector<int32_t>& wanted) {
  std::vector<int32_t> path;  // a damaged row may name rooms that the grid hasn't got
  for (const int32_t index : wanted) {
    if (index >= 0 && index < _roomWidth * _roomHeight) {
      path.push_back(index);
    } else {
      NLogger::Error("[DungeonGrid] there is no room {0}", index);
    }
  }
  engine::Random& random = engine::SharedRandom();
  // The seed is fixed, so the same path gives its rooms the same seeds. The state is kept and put
  // back below, so that other users of the shared generator aren't thrown into this fixed
  // sequence.
  const engine::Random::State state = random.GetState();
  random.Seed(RoomSeed);
  for (const int32_t index : path) {
    const WorldCoordinate location = RoomIndex2Coord(index);
    GenerateWallForRoom(location);
    // Walkable outranks Wall, so a wall set later for another room can't cover this floor.
    FillRoom(location, Type::Walkable);
    // A path may pass through a room twice; the second time the room and its seed stay as they
    // are.
    if (!_allRooms.contains(index)) {
      AddRoom(location);
    }
  }
  random.SetState(state);
  // Doors come last, because their openings have to be cut into walls that already stand.
  GenerateRoomDoor(path);
}

// Takes the rooms in pairs of neighbours on the path, so a path of n rooms needs at most n - 1
// doors and one of a single room or none needs no door.
void DungeonGrid::GenerateRoomDoor(const std::vector<int32_t>& path) {
  for (size_t i = 1; i < path.size(); ++i) {
    const WorldCoordinate room = RoomIndex2Coord(path[i - 1]);
    const DoorDirection direction = GetDoorDirection(room, RoomIndex2Coord(path[i]));
    if (_doorMgr->HasDoor(room, direction)) {
      continue;
    }
    // Without a door object the wall between the two rooms stays closed.
    if (DungeonDoor* door = _doorMgr->CreateDoor(room.X, room.Y, direction)) {
      for (const int32_t index : door->Cells()) {
        const auto [x, y] = CellIndex2Coord(index);
        // Door (2) outranks Wall (1), so the opening replaces the wall without force and a later
        // SetWall can't close it. Floors are higher still.
        SetCellType(x, y, Type::Door);
      }
    }
  }
}

DoorDirection DungeonGrid::GetDoorDirection(WorldCoordinate current, WorldCoordinate next) {
  if (current.X != next.X && current.Y != next.Y) {
    NLogger::Error("path point {0} and point {1} is not neibour", current.ToString(), next.ToString());
  }
  // Up means a larger Y: from room (2, 1) to room (2, 2) the step is (0, 1), which gives Up.
  const WorldCoordinate step = next - current;
  return step.X == 1    ? DoorDirection::Right
         : step.X == -1 ? DoorDirection::Left
         : step.Y == 1  ? DoorDirection::Up
         : step.Y == -1 ? DoorDirection::Down
                        : DoorDirection::Right;
}

// Decoration grows in from the walls in three rounds, is cleared away at the doors and then has
// its nooks filled. The fixed seed makes the outcome repeatable, as long as the rooms come in the
// same order.
void DungeonGrid::GenerateRoomDecorate(const Rooms& rooms) {
  engine::SharedRandom().Seed(DecorateSeed);
  const auto cells = static_cast<size_t>(GridRoomSize() * GridRoomSize());
  for (const auto& [index, room] : rooms) {
    const WorldCoordinate start = GetRoomStart(room->location);
    RoomBuffer buffer(cells);
    // Each round counts the decoration of the one before as occupied. In a bare walkable room the
    // first round can therefore reach only cells that touch a wall, the second one cell further,
    // and the third one more.
    for (int i = 0; i < 3; ++i) {
      GetRoomData(start, buffer);
      GenerateDecorate(start, buffer);
    }
    ClearDecorateNearDoor(room->location);
    // The clearing changed the grid behind the buffer's back. Without reading it again,
    // SmoothDecorate would write the cleared decoration back.
    GetRoomData(start, buffer);
    SmoothDecorate(start, buffer);
  }
}

void DungeonGrid::ClearBuffer(RoomBuffer& buffer, Type cellType) const {
  // The distance starts at 100 so that the std::min in GenerateDecorate takes any smaller one.
  std::ranges::fill(buffer, DecorateGenerateTemp{cellType, 100});
}

// The buffer holds the room row by row and must have one entry for each floor cell. With rooms of
// 10 cells a side, entry 23 is column 3, row 2.
void DungeonGrid::GetRoomData(WorldCoordinate start, RoomBuffer& buffer) const {
  for (size_t i = 0; i < buffer.size(); ++i) {
    const auto at = static_cast<int32_t>(i);
    const DungeonCell& cell = GetCell(start.X + at % GridRoomSize(), start.Y + at / GridRoomSize());
    buffer[i] = {cell.CellType(), cell.WallDistance()};
  }
}

// Visits four strips along the walls, each DecoGenerateMax deep, and passes the distance from that
// strip's wall, beginning with 1. Where two strips cross, a cell is visited once for each, with
// the distance from either wall. DecoGenerateMax must not exceed the room's size, or columns and
// rows would fall outside the buffer.
template <class Visit>
void DungeonGrid::ForEachCellAtWalls(Visit visit) const {
  const int32_t size = GridRoomSize();
  for (int32_t column = 0; column < DecoGenerateMax; ++column) {
    for (int32_t row = 0; row < size; ++row) visit(column, row, column + 1);
  }
  for (int32_t column = 0; column < size; ++column) {
    for (int32_t row = size - DecoGenerateMax; row < size; ++row) visit(column, row, size - row);
  }
  for (int32_t column = size - DecoGenerateMax; column < size; ++column) {
    // With a size of 10, column 9 lies at distance 1 and column 7 at distance 3.
    for (int32_t row = 0; row < size; ++row) visit(column, row, size - column);
  }
  for (int32_t column = 0; column < size; ++column) {
    for (int32_t row = 0; row < DecoGenerateMax; ++row) visit(column, row, row + 1);
  }
}

// The rate is read from the grid while results go to the buffer, so all cells of a round are
// judged by the state before it and not by the order of the visits.
void DungeonGrid::GenerateDecorate(WorldCoordinate start, RoomBuffer& buffer) {
  ForEachCellAtWalls([&](int32_t column, int32_t row, int32_t distance) {
    DecorateGenerateTemp& cell = buffer[static_cast<size_t>(column + row * GridRoomSize())];
    // A cell in a corner comes up for both walls and keeps the shorter distance.
    cell.dis2Wall = std::min(cell.dis2Wall, distance);
    const float rate = GetGenerateRate(start.X + column, start.Y + row);
    // The number is drawn even when the rate is 0, so the count of draws doesn't depend on what
    // the room looks like. A corner cell gets two draws and so two chances.
    if (engine::SharedRandom().Value() < rate) {
      cell.type = Type::Decorate;
    }
  });
  WriteBack(start, buffer, true);
}

// Looks at the grid and writes to the buffer, so a cell filled here doesn't make its neighbour a
// nook in the same pass. The distances stay as GenerateDecorate left them.
void DungeonGrid::SmoothDecorate(WorldCoordinate start, RoomBuffer& buffer) {
  ForEachCellAtWalls([&](int32_t column, int32_t row, int32_t) {
    const int32_t x = start.X + column;
    const int32_t y = start.Y + row;
    if (IsCellTypeOf(x, y, Type::Walkable) && CheckNeedChange(x, y)) {
      buffer[static_cast<size_t>(column + row * GridRoomSize())].type = Type::Decorate;
    }
  });
  WriteBack(start, buffer, false);
}

// Goes through SetCellType, which can only raise a cell: decoration takes hold on Walkable, but a
// chest or a gear in the grid stays.
void DungeonGrid::WriteBack(WorldCoordinate start, const RoomBuffer& buffer, bool withDistance) {
  for (int32_t column = 0; column < GridRoomSize(); ++column) {
    for (int32_t row = 0; row < GridRoomSize(); ++row) {
      const DecorateGenerateTemp& cell = buffer[static_cast<size_t>(column + row * GridRoomSize())];
      SetCellType(start.X + column, start.Y + row, cell.type);
      if (withDistance) SetCellWallDistance(start.X + column, start.Y + row, cell.dis2Wall);
    }
  }
}

// The chance grows with the number of the four direct neighbours that aren't Walkable, be it wall
// or decoration. A cell in a bare corner has two of them and gets twice the base rate; one with
// open floor all around gets 0.
float DungeonGrid::GetGenerateRate(int32_t x, int32_t y) const {
  int occupied = 0;
  for (const auto& [nearX, nearY] : {std::pair(x - 1, y), {x + 1, y}, {x, y + 1}, {x, y - 1}}) {
    const Type type = GetCell(nearX, nearY).CellType();
    if (type == Type::Door) {
      // Nothing may grow right in front of an opening, however many other sides are occupied.
      return 0;
    }
    occupied += type != Type::Walkable;
  }
  return static_cast<float>(occupied) * DecoGenerateBaseRate;
}

// Finds a cell in the bend of an L whose arms both reach one cell past it. For side -1 and height
// 1, the cells to the left, above, lower left and upper right must all be blocked. The four
// combinations cover the four ways the L can lie.
bool DungeonGrid::CheckNeedChange(int32_t x, int32_t y) const {
  const auto isBlocked = [&](int32_t stepX, int32_t stepY) {
    return !GetCell(x + stepX, y + stepY).CanWalk();
  };
  for (const int32_t side : {-1, 1}) {
    for (const int32_t height : {-1, 1}) {
      if (isBlocked(side, 0) && isBlocked(0, height) && isBlocked(side, -height) &&
          isBlocked(-side, height)) {
        return true;
      }
    }
  }
  return false;
}

void DungeonGrid::ClearDecorateNearDoor(WorldCoordinate room) {
  for (const DoorDirection direction : AllDoorDirections) {
    if (const DungeonDoor* door = _doorMgr->GetDoor(room, direction)) {
      ClearDoorNearby(*door);
    }
  }
}

// Makes a way on both sides of the opening, so cells of the neighbouring room are cleared as well.
// An upright door at x = 10 clears x 7 to 9 and 11 to 13 for each of its cells.
void DungeonGrid::ClearDoorNearby(const DungeonDoor& door) {
  constexpr int32_t Depth = 3;
  const bool isUpright = door.doorAxis == DoorAxis::Vertical;
  // `endIdx` is one past the door's last cell.
  for (int32_t i = door.startIdx; i < door.endIdx; ++i) {
    const auto [x, y] = _doorMgr->CellAt(door, i);
    for (int32_t k = -Depth; k <= Depth; ++k) {
      // Force is needed because Walkable ranks below Decorate. Step 0 is left out to keep the
      // opening itself a Door.
      if (k != 0) SetCellTypeForce(x + (isUpright ? k : 0), y + (isUpright ? 0 : k), Type::Walkable, false);
    }
  }
}

void DungeonGrid::CombineWall() {
  for (const auto& [index, room] : _allRooms) CombineWallForRoom(*room);
}

// Joins at most one pair of wall cells above the room and one to its right into a piece of double
// length. A door in between breaks a pair, since both cells have to be Wall. The draws continue
// from wherever the shared generator stands.
void DungeonGrid::CombineWallForRoom(const DungeonRoom& room) {
  const auto [startX, startY] = GetRoomStart(room.location);
  const int32_t size = GridRoomSize();
  const auto isWall = [this](int32_t x, int32_t y) { return IsCellTypeOf(x, y, Type::Wall); };
  std::vector<WorldCoordinate> above;
  std::vector<WorldCoordinate> beside;
  // Stops at size - 2 because each step also looks at i + 1; the corners of the ring are left out.
  for (int32_t i = 0; i <= size - 2; ++i) {
    if (isWall(startX + i, startY + size) && isWall(startX + i + 1, startY + size)) {
      above.emplace_back(startX + i, startY + size);
    }
    if (isWall(startX + size, startY + i) && isWall(startX + size, startY + i + 1)) {
      beside.emplace_back(startX + size, startY + i);
    }
  }
  CombineOneOf(above, {1, 0});
  CombineOneOf(beside, {0, 1});
}

// The first cell carries the piece and the second points back to it. From (5, 8) with step (1, 0),
// cell (5, 8) becomes 2 wide and 1 high, and (6, 8) refers to it. An empty list takes no draw.
void DungeonGrid::CombineOneOf(const std::vector<WorldCoordinate>& walls, WorldCoordinate step) {
  if (walls.empty()) {
    return;
  }
  const auto chosen = engine::SharedRandom().Range(0, static_cast<int32_t>(walls.size()));
  const WorldCoordinate first = walls[static_cast<size_t>(chosen)];
  DungeonCell& cell = At(first.X, first.Y);
  cell.CellWidth = 1 + step.X;
  cell.CellHeight = 1 + step.Y;
  At(first.X + step.X, first.Y + step.Y).ReferenceID = CellCoord2Index(first);
}

// For each room the drain is placed before the edges, and both use the same kind of layer on a
// cell. The drain keeps one cell away from the walls, where the room's edges go.
void DungeonGrid::GenerateAdditiveLayer() {
  engine::SharedRandom().Seed(AdditiveSeed);
  for (const auto& [index, room] : _allRooms) {
    GenerateAdditiveDecorateForRoom(*room);
    GenerateWallEdgeForRoom(index);
  }
}

// Lays one piece of two cells, flat or upright with equal chance, on a random free spot. The
// excluded rooms take no draws.
void DungeonGrid::GenerateAdditiveDecorateForRoom(const DungeonRoom& room) {
  if (room.type == DungeonRoomType::Boss || room.type == DungeonRoomType::Next ||
      room.type == DungeonRoomType::Entrance) {
    return;
  }
  engine::Random& random = engine::SharedRandom();
  const bool isFlat = random.Value() < 0.5f;
  const WorldCoordinate step(isFlat ? 1 : 0, isFlat ? 0 : 1);
  const auto [startX, startY] = GetRoomStart(room.location);
  // Leaves a border of one cell free on each side. With a size of 10, the piece may cover offsets
  // 1 to 8, so a flat one starts at 1 to 7 in x.
  const int32_t last = GridRoomSize() - 2;
  std::vector<WorldCoordinate> free;
  for (int32_t x = startX + 1; x <= startX + last - step.X; ++x) {
    for (int32_t y = startY + 1; y <= startY + last - step.Y; ++y) {
      // Both cells must be without a layer, since the piece would otherwise share a cell with an
      // earlier one.
      if (!GetCell(x, y).AdditiveLayer && !GetCell(x + step.X, y + step.Y).AdditiveLayer)
        free.emplace_back(x, y);
    }
  }
  if (free.empty()) {
    return;
  }
  const WorldCoordinate chosen =
      free[static_cast<size_t>(random.Range(0, static_cast<int32_t>(free.size())))];
  AdditiveLayer& layer = At(chosen.X, chosen.Y).CreateAdditiveLayer();
  layer.cellAxis = isFlat ? Axis::Horizontal : Axis::Vertical;
  layer.cellWidth = 1 + step.X;
  layer.cellHeight = 1 + step.Y;
  At(chosen.X + step.X, chosen.Y + step.Y).CreateAdditiveLayer().referenceID = CellCoord2Index(chosen);
}

// Takes indexes into `_allCells`, not coordinates, and doesn't check their range. An empty list
// changes nothing.
void DungeonGrid::RandomAdditiveLayerSingle(const std::vector<int32_t>& cells) {
  if (cells.empty()) {
    return;
  }
  const auto chosen = engine::SharedRandom().Range(0, static_cast<int32_t>(cells.size()));
  AdditiveLayer& layer =
      _allCells[static_cast<size_t>(cells[static_cast<size_t>(chosen)])].CreateAdditiveLayer();
  layer.cellAxis = Axis::Vertical;
  layer.cellWidth = layer.cellHeight = 1;
}

// Goes along the outermost floor cells and also along the line of the walls, because door openings
// there need edges too. AddWallEdge passes over the walls themselves.
void DungeonGrid::GenerateWallEdgeForRoom(int32_t roomIndex) {
  const auto [startX, startY] = GetRoomStart(RoomIndex2Coord(roomIndex));
  const int32_t last = GridRoomSize() - 1;
  for (int32_t x = startX; x <= startX + last; ++x) {
    for (const int32_t y : {startY + last, startY + last + 1, startY, startY - 1}) AddWallEdge({x, y});
  }
  for (int32_t y = startY; y <= startY + last; ++y) {
    for (const int32_t x : {startX, startX - 1, startX + last, startX + last + 1}) AddWallEdge({x, y});
  }
}

// Picks a single axis for the cell from the walls around it; the first match wins, and corners are
// tried before sides. A cell without a wall near it gets no layer.
void DungeonGrid::AddWallEdge(WorldCoordinate coords) {
  const auto [x, y] = coords;
  const auto isWall = [&](int32_t stepX, int32_t stepY) {
    return IsCellTypeOf(x + stepX, y + stepY, Type::Wall);
  };
  const Type type = GetCell(coords).CellType();
  if (type == Type::None || type == Type::Block || type == Type::Wall) {
    return;
  }
  struct Corner {
    int32_t x, y;
    Axis inner, outer;
  };
  constexpr Corner corners[] = {{-1, 1, Axis::WallOnLeftUp, Axis::EdgeOnLeftUp},
                                {1, 1, Axis::WallOnRightUp, Axis::EdgeOnRightUp},
                                {-1, -1, Axis::WallOnLeftDown, Axis::EdgeOnLeftDown},
                                {1, -1, Axis::WallOnRightDown, Axis::EdgeOnRightDown}};
  struct Side {
    int32_t x, y;
    Axis axis;
  };
  constexpr Side sides[] = {{-1, 0, Axis::WallOnLeft},
                            {1, 0, Axis::WallOnRight},
                            {0, 1, Axis::WallOnUp},
                            {0, -1, Axis::WallOnDown}};
  std::optional<Axis> axis;
  for (const Corner& corner : corners) {
    // A corner counts only if the two sides next to it agree. With walls to the left, above and
    // upper left the result is WallOnLeftUp (2 + 1 = 3); with only the upper left one it is
    // EdgeOnLeftUp. If just one side is a wall, the corner is skipped and the loop over the sides
    // decides.
    if (!axis && isWall(corner.x, corner.y) && isWall(corner.x, 0) == isWall(0, corner.y)) {
      axis = isWall(corner.x, 0) ? corner.inner : corner.outer;
    }
  }
  for (const Side& side : sides) {
    if (!axis && isWall(side.x, side.y)) axis = side.axis;
  }
  if (axis) {
    AdditiveLayer& layer = At(x, y).CreateAdditiveLayer();
    layer.cellAxis = *axis;
    layer.cellWidth = layer.cellHeight = 1;
    layer.additiveLayerType = AdditiveLayerType::Edge;
  }
}

// Collects decoration and breakable walls, first of the room's floor and then of the ring around
// it.
std::vector<int32_t> DungeonGrid::GetDestroyable(WorldCoordinate roomCoord) const {
  std::vector<int32_t> cells;
  const auto add = [&](int32_t x, int32_t y) {
    const int32_t index = CellCoord2Index(x, y);
    const Type type = GetCell(x, y).CellType();
    const bool breaks =
        type == Type::Decorate || (type == Type::Wall && !DungeonUtils::ShouldBeBlock(*this, {x, y}));
    // The ring's corners are met by the rows and by the columns; without the search they would be
    // listed twice.
    if (breaks && std::ranges::find(cells, index) == cells.end()) cells.push_back(index);
  };
  ForEachCellOf(roomCoord, add);
  const auto [startX, startY] = GetRoomStart(roomCoord);
  const int32_t size = GridRoomSize();
  for (const int32_t y : {startY + size, startY - 1}) {
    for (int32_t x = startX - 1; x <= startX + size; ++x) add(x, y);
  }
  for (const int32_t x : {startX - 1, startX + size}) {
    for (int32_t y = startY - 1; y <= startY + size; ++y) add(x, y);
  }
  return cells;
}
