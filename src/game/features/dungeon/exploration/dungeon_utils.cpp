// Rules of rooms, cells and blasts; random choices by weight.
#include "game/features/dungeon/exploration/dungeon_utils.h"

#include <algorithm>

#include "data/config/dungeon.h"
#include "engine/math/random.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

namespace {

/// The cells above, below, left and right of one.
std::array<WorldCoordinate, 4> Around(WorldCoordinate cell) {
  return {{{cell.X, cell.Y + 1}, {cell.X, cell.Y - 1}, {cell.X - 1, cell.Y}, {cell.X + 1, cell.Y}}};
}

/// The first whose running sum of weights reaches the drawn number.
template <class Item>
const Item* DrawByWeight(const std::vector<Item>& list) {
  if (list.empty()) {
    return nullptr;
  }
  // The draw isn't scaled to the total of the weights, so each ratio counts as it stands. With
  // ratios 0.2, 0.3 and 0.5 and a draw of 0.4, the sums run 0.2, 0.5, and the second item is
  // taken.
  const float drawn = engine::SharedRandom().Value();
  float sum = 0;
  for (const Item& item : list) {
    sum += item.ratio;
    if (drawn <= sum) {
      return &item;
    }
  }
  // Reached when the draw lies above the sum of all weights; the last item then takes what
  // remains. With ratios 0.2 and 0.3, a draw of 0.9 ends here.
  return &list.back();
}

/// What a blast does to the doors that it makes or widens.
struct BlownDoors {
  // Doors that touch a monster room. A door is entered once for each cell blown into it, so both
  // lists can hold the same pointer several times.
  std::vector<DungeonDoor*> toShut;
  std::vector<DungeonDoor*> toOpen;
};

/// Makes a wall cell part of the door between a room and its neighbour on the right or above. False without a
/// neighbour.
bool BreakThrough(DungeonGrid& grid, WorldCoordinate cell, const DungeonRoom& room, DoorDirection direction,
                  bool triggerEvent, BlownDoors& doors) {
  const auto [nextX, nextY] = room.location + DungeonGrid::GetOffset(direction);
  const DungeonRoom* next = grid.GetRoom(nextX, nextY);
  // Nothing has been changed up to here, so on false the caller can still turn the cell into a
  // block.
  if (!next) {
    return false;
  }
  DungeonDoorManager& manager = grid.dungeonDoorManager();
  // An earlier cell of the same blast may have made this door already, so it is looked up first.
  // Only a new door is cleared; a known one keeps its cells and gains this one.
  DungeonDoor* door = manager.GetDoor(room.location, direction);
  if (!door) {
    door = manager.CreateDoor(room.location.X, room.location.Y, direction);
    door->Clear();
  }
  manager.AddCellToDoor(cell, *door);
  grid.SetCellTypeForce(cell.X, cell.Y, DungeonCellType::Door, triggerEvent);
  // A monster room on either side outweighs the door type. A door of another type than common,
  // with no monster room beside it, goes into neither list and is not switched by the blast.
  if (room.type == DungeonRoomType::Monster || next->type == DungeonRoomType::Monster) {
    doors.toShut.push_back(door);
  } else if (door->doorType == DoorType::common) {
    doors.toOpen.push_back(door);
  }
  return true;
}

// Decides what becomes of one wall cell: part of a door, a block, or no change at all.
void BlowUpWall(DungeonGrid& grid, WorldCoordinate cell, bool triggerEvent, BlownDoors& doors) {
  const DungeonRoom* room = grid.GetRoom(grid.GetCell(cell).RoomIndex());
  bool holds = !room || DungeonUtils::ShouldBeBlock(grid, cell);
  if (!holds) {
    // A room owns the wall line on its right and upper side, at an offset equal to the room size.
    // With a size of 10, offset (10, 4) leads to the right and (4, 10) up; the corner (10, 10)
    // takes the first branch and counts as right. A wall at (3, 4) matches neither and stays a
    // wall.
    const WorldCoordinate offset = cell - grid.GetRoomStart(room->location);
    if (offset.X == grid.GridRoomSize()) {
      holds = !BreakThrough(grid, cell, *room, DoorDirection::Right, triggerEvent, doors);
    } else if (offset.Y == grid.GridRoomSize()) {
      holds = !BreakThrough(grid, cell, *room, DoorDirection::Up, triggerEvent, doors);
    }
  }
  if (holds) {
    // RemoveWalls acts on walls and decoration only, so a later blast passes over this cell.
    grid.SetCellTypeForce(cell.X, cell.Y, DungeonCellType::Block, triggerEvent);
  }
}

}  // namespace

// The normal table is asked first, so its row wins if both tables know the id.
const IDungeonDifficult* DungeonUtils::FindDifficult(int64_t i_difficult) {
  if (const auto* row = ConfigRefer::DungeonDifficultConfig().Find(i_difficult)) {
    return row;
  }
  return ConfigRefer::DungeonSecretConfig().Find(i_difficult);
}

// Only the last room of a path is a treasure room, not those on the way to it. Empty paths must be
// skipped, as they have no last element.
bool DungeonUtils::IsTreasureRoom(int32_t roomIndex, const DungeonData& data) {
  return std::ranges::any_of(data.maze.treasure_path,
                             [=](const auto& path) { return !path.empty() && path.back() == roomIndex; });
}

// Unlike the treasure paths, every entry of this list counts.
bool DungeonUtils::IsHiddenRoom(int32_t roomIndex, const DungeonData& data) {
  return std::ranges::find(data.maze.hidden_path, roomIndex) != data.maze.hidden_path.end();
}

int32_t DungeonUtils::GetTreasureRoomPreviousRoom(int32_t roomIndex, const DungeonData& data) {
  for (const auto& path : data.maze.treasure_path) {
    // A path of one room has nothing before its end. For the path 4, 7, 9, room 9 gives 7; the
    // first path that ends in the room decides.
    if (path.size() >= 2 && path.back() == roomIndex) {
      return path[path.size() - 2];
    }
  }
  return -1;
}

bool DungeonUtils::CheckCellCanDestroy(WorldCoordinate coordinate, const DungeonGrid& grid) {
  return grid.GetCell(coordinate).CanDestroy();
}

bool DungeonUtils::CheckCellRoomOK(WorldCoordinate cellCoord, const DungeonGrid& grid) {
  return CheckCellCanDestroy(cellCoord, grid) || grid.GetRoom(grid.GetCell(cellCoord).RoomIndex());
}

// Looks at the four neighbours only, not at the cell itself.
bool DungeonUtils::CheckWallCanDestroy(WorldCoordinate coordinate, const DungeonGrid& grid) {
  return std::ranges::all_of(Around(coordinate),
                             [&](WorldCoordinate near) { return CheckCellRoomOK(near, grid); });
}

bool DungeonUtils::ShouldBeBlock(const DungeonGrid& grid, WorldCoordinate cell) {
  const auto isOfTreasureRoom = [&grid](WorldCoordinate at) {
    return IsTreasureRoom(grid.GetCell(at).RoomIndex(), grid.DungeonData());
  };
  // The border is tested first, so the neighbours are looked up only for inner cells, where all
  // four lie within the grid.
  return cell.X == 0 || cell.Y == 0 || cell.X == grid.CellWidth() - 1 || cell.Y == grid.CellHeight() - 1 ||
         isOfTreasureRoom(cell) || std::ranges::any_of(Around(cell), isOfTreasureRoom);
}

// Foretells, without changing anything, where BlowUpWall would make a new door, so both must read
// the offsets in the same way.
bool DungeonUtils::IsWallBetweenRooms(const DungeonGrid& grid, WorldCoordinate cell) {
  const DungeonRoom* room = grid.GetRoom(grid.GetCell(cell).RoomIndex());
  if (!room || grid.GetCell(cell).CellType() != DungeonCellType::Wall || ShouldBeBlock(grid, cell)) {
    return false;
  }
  const WorldCoordinate offset = cell - grid.GetRoomStart(room->location);
  const bool isRight = offset.X == grid.GridRoomSize(), isAbove = offset.Y == grid.GridRoomSize();
  if (isRight && isAbove) {  // a corner
    // A corner lies on both wall lines and has no single direction, so it counts if a wall next to
    // it does. Neighbours in the same room lie on one line at most and are answered without a
    // further step.
    return std::ranges::any_of(Around(cell),
                               [&](WorldCoordinate near) { return IsWallBetweenRooms(grid, near); });
  }
  const DoorDirection direction = isAbove ? DoorDirection::Up : DoorDirection::Right;
  const auto [nextX, nextY] = room->location + DungeonGrid::GetOffset(direction);
  // For a cell on neither line the direction above is merely a default, which this first test
  // rules out.
  return (isRight || isAbove) && grid.GetRoom(nextX, nextY) &&
         !grid.GetDoor(room->location.X, room->location.Y, direction);
}

void DungeonUtils::RemoveWalls(DungeonGrid& grid, WorldCoordinate center, int32_t radius, bool triggerEvent) {
  // Switching doors waits until all cells are done, so that each door has its full set of cells by
  // then.
  BlownDoors doors;
  // The blast is a square, not a circle: radius 2 covers 5 by 5 cells. Those outside the grid are
  // skipped.
  for (int32_t dy = -radius; dy <= radius; ++dy) {
    for (int32_t dx = -radius; dx <= radius; ++dx) {
      const WorldCoordinate cell = center + WorldCoordinate(dx, dy);
      if (!grid.IsValidCellCoords(cell.X, cell.Y)) {
        continue;
      }
      const DungeonCellType type = grid.GetCell(cell).CellType();
      if (type == DungeonCellType::Decorate) {
        grid.SetCellTypeForce(cell.X, cell.Y, DungeonCellType::Walkable, triggerEvent);
      } else if (type == DungeonCellType::Wall) {
        BlowUpWall(grid, cell, triggerEvent, doors);
      }
    }
  }
  DungeonDoorManager& manager = grid.dungeonDoorManager();
  for (DungeonDoor* door : doors.toShut) manager.EnableDoor(door, true, triggerEvent);
  for (DungeonDoor* door : doors.toOpen) manager.EnableDoor(door, false, triggerEvent);
  // A pass of its own, so that all doors in this list have been switched before any corner is
  // adjusted.
  for (DungeonDoor* door : doors.toOpen) manager.FixDisabledDoorCorner(door, triggerEvent);
}

WorldCoordinate DungeonUtils::GetCellSize(int32_t x, int32_t y) {
  // The smaller side comes first, so pieces of 1 by 3 and 3 by 1 share the key (1, 3).
  return {std::min(x, y), std::max(x, y)};
}

std::string DungeonUtils::RandomCellPresentation(const DungeonData& dungeonData, DungeonCellType cellType,
                                                 int32_t wallDistance, int32_t sizeX, int32_t sizeY,
                                                 DungeonCellAxis cellAxis, int32_t randomSeed) {
  const auto* layers = dungeonData.theme->sortedAssets.Find(cellType);
  // The empty case must leave here, since the clamp below needs an upper bound of at least 0.
  if (!layers || layers->empty()) {
    return "";
  }
  const int32_t deepest = static_cast<int32_t>(layers->size()) - 1;
  // Distance 1 means the first layer, and greater distances end at the last one. With three
  // layers, distance 0 gives index 0, 2 gives 1, and 5 gives 2.
  const auto& layer = (*layers)[static_cast<size_t>(std::clamp(wallDistance - 1, 0, deepest))];
  const auto* pieces = layer.Find(GetCellSize(sizeX, sizeY));
  const DungeonTileData* piece = pieces ? RandomTileData(*pieces, randomSeed) : nullptr;
  // Each piece keeps its horizontal template first and its vertical one second. Any other axis, or
  // a piece without the second name, yields the empty string.
  const size_t name = cellAxis == DungeonCellAxis::Vertical ? 1 : 0;
  const bool runsAlongAWall =
      cellAxis == DungeonCellAxis::Vertical || cellAxis == DungeonCellAxis::Horizontal;
  return piece && runsAlongAWall && name < piece->name.size() ? piece->name[name] : "";
}

const DungeonTileData* DungeonUtils::RandomTileData(const std::vector<DungeonTileData>& list, int32_t seed) {
  if (!list.empty() && seed != 0) {
    // This reseeds the source that others share, so their later draws follow from this seed too.
    // An empty list leaves the source alone.
    engine::SharedRandom().Seed(seed);
  }
  return DrawByWeight(list);
}

const DungeonGodLightData* DungeonUtils::RandomGodLightData(const std::vector<DungeonGodLightData>& list) {
  return DrawByWeight(list);
}
