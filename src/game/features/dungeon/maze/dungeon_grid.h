// DungeonGrid: the maze of one dungeon floor.
//
// Rooms of roomSize x roomSize cells stand on a grid of their own, with one row or column of wall cells
// between them. x grows to the right and y upwards; cell (x, y) has its middle at (x * cellSize, 0, y *
// cellSize) in the scene.
//
// The constructor builds all of it from the server's data. It draws from the shared random source in a fixed
// order and from fixed seeds, so the same data always gives the same maze: every step here is part of that
// order.
#pragma once

#include <memory>
#include <optional>
#include <unordered_set>
#include <vector>

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "game/features/dungeon/fog/fog_of_war_map.h"
#include "game/features/dungeon/maze/dungeon_cell.h"
#include "game/features/dungeon/maze/dungeon_data.h"
#include "game/features/dungeon/maze/dungeon_door.h"
#include "game/features/dungeon/maze/dungeon_room.h"
#include "game/features/dungeon/maze/dungeon_room_manager.h"

class DungeonGrid : public Managed, public IFogOfWarMap {
 public:
  static constexpr int32_t CellSeed = 10000;
  static constexpr int32_t RoomSeed = 20000;
  static constexpr int32_t DecorateSeed = 30000;
  static constexpr int32_t AdditiveSeed = 40000;
  static constexpr int32_t DecoGenerateMax = 2;         // how deep decoration grows from the walls
  static constexpr float DecoGenerateBaseRate = 0.15f;  // its chance for each neighbour that is no free floor
  static constexpr size_t NeighbourCount = 8;
  static constexpr size_t NeighbourRoomCount = 4;

  using Rooms = OrderedMap<int32_t, std::shared_ptr<DungeonRoom>>;
  using RoomCoords = std::unordered_set<WorldCoordinate>;

  explicit DungeonGrid(std::shared_ptr<::DungeonData> dungeonData);

  /// The cell's type has changed.
  Signal<WorldCoordinate> OnDungeonCellChanged;
  /// A door's cell was shut or opened.
  Signal<WorldCoordinate> OnDungeonCellEnableChanged;
  /// The room's contents were rebuilt.
  Signal<WorldCoordinate> OnDungeonRoomChanged;

  const ::DungeonData& DungeonData() const { return *_dungeonData; }
  DungeonRoomManager& dungeonRoomManager() const { return *_dungeonRoomManager; }
  DungeonDoorManager& dungeonDoorManager() const { return *_doorMgr; }
  /// The rooms that some path uses, in the order in which the paths reach them.
  const Rooms& AllRooms() const { return _allRooms; }

  int32_t RoomWidth() const { return _roomWidth; }
  int32_t RoomHeight() const { return _roomHeight; }
  int32_t CellWidth() const { return _cellWidth; }
  int32_t CellHeight() const { return _cellHeight; }
  float GridCellSize() const { return _dungeonData->cellSize; }
  int32_t GridRoomSize() const { return _dungeonData->roomSize; }
  float GetUnitSize() const { return _dungeonData->cellSize * 0.1f; }
  /// Another number after every change of a cell, and for every grid.
  uint32_t Revision() const { return _revision; }
  /// From one room to the next, in units of the scene.
  float RoomPitch() const { return GridCellSize() * static_cast<float>(GridRoomSize() + 1); }

  // Cells. Places outside the grid give the nearest cell at its border.
  DungeonCell& GetCell(int32_t x, int32_t y);
  const DungeonCell& GetCell(int32_t x, int32_t y) const {
    return const_cast<DungeonGrid*>(this)->GetCell(x, y);
  }
  const DungeonCell& GetCell(WorldCoordinate coords) const { return GetCell(coords.X, coords.Y); }
  const DungeonCell& GetCell(engine::Vector3 worldPos) const;
  /// There must be one.
  const DungeonCell& GetCell(int32_t index) const { return _allCells[static_cast<size_t>(index)]; }
  bool IsCellTypeOf(int32_t x, int32_t y, DungeonCellType type) const {
    return GetCell(x, y).CellType() == type;
  }
  bool IsValidCellCoords(int32_t x, int32_t y) const {
    return x >= 0 && y >= 0 && x < _cellWidth && y < _cellHeight;
  }

  // These need a cell inside the grid, and tell their event only of a change.
  void SetCellType(int32_t x, int32_t y, DungeonCellType type);
  void SetCellTypeForce(int32_t x, int32_t y, DungeonCellType type, bool triggerEvent);
  void SetCellEnable(int32_t x, int32_t y, bool enable, bool triggerEvent);
  void SetCellAxis(int32_t x, int32_t y, DungeonCellAxis axis) { At(x, y).CellAxis = axis; }
  void SetCellWallDistance(int32_t x, int32_t y, int32_t distance) { At(x, y).SetWallDistance(distance); }

  // Rooms; null where no path leads.
  DungeonRoom* GetRoom(int32_t index) const;
  DungeonRoom* GetRoom(int32_t x, int32_t y) const;
  DungeonRoom* GetRoom(engine::Vector3 position) const { return GetRoom(GetCell(position).RoomIndex()); }
  DungeonRoom* GetDungeonRoom(WorldCoordinate cellCoord) const;
  /// -1 without a main path.
  int32_t StartRoomIndex() const;
  int32_t EndRoomIndex() const;

  int32_t CellCoord2Index(int32_t x, int32_t y) const { return x + y * _cellWidth; }
  int32_t CellCoord2Index(WorldCoordinate coord) const { return CellCoord2Index(coord.X, coord.Y); }
  WorldCoordinate CellIndex2Coord(int32_t index) const;
  int32_t RoomCoord2Index(int32_t x, int32_t y) const { return x + y * _roomWidth; }
  int32_t RoomCoord2Index(WorldCoordinate coord) const { return RoomCoord2Index(coord.X, coord.Y); }
  WorldCoordinate RoomIndex2Coord(int32_t index) const;
  /// A wall belongs to the room on its left or below it.
  WorldCoordinate GetRoomCoordByCellCoord(WorldCoordinate cellCoord) const;
  WorldCoordinate GetRoomStart(int32_t x, int32_t y) const;
  WorldCoordinate GetRoomStart(WorldCoordinate room) const { return GetRoomStart(room.X, room.Y); }
  WorldCoordinate GetRoomCenter(WorldCoordinate room) const;
  engine::Vector3 GetCellCenter(int32_t x, int32_t y) const;
  engine::Vector3 GetCellCenter(WorldCoordinate coord) const { return GetCellCenter(coord.X, coord.Y); }
  engine::Vector3 GetCellCenter(int32_t cellIndex) const { return GetCellCenter(CellIndex2Coord(cellIndex)); }
  /// The middle cell of a room, in the scene.
  engine::Vector3 GetRoomPosition(int32_t roomIndex) const {
    return GetCellCenter(GetRoomCenter(RoomIndex2Coord(roomIndex)));
  }
  /// The nearest cell, also outside the grid.
  WorldCoordinate ConvertCellPositionToCoords(float wx, float wz) const;
  WorldCoordinate ConvertRoomPositionToCoords(float wx, float wz) const;
  /// Where the squad begins.
  engine::Vector3 GetStartPosition() const { return GetRoomPosition(StartRoomIndex()); }

  bool IsBlindSpot(WorldCoordinate spot) const override;
  int32_t GetWidth() const override { return _cellWidth; }
  int32_t GetHeight() const override { return _cellHeight; }

  // Doors and how rooms connect.
  DungeonDoor* GetDoor(int32_t roomX, int32_t roomY, DoorDirection direction) const {
    return _doorMgr->GetDoor(roomX, roomY, direction);
  }
  DungeonDoor* GetDoor(int32_t gridX, int32_t gridY) const { return _doorMgr->GetDoor(gridX, gridY); }
  /// The step from a room to its neighbour.
  static WorldCoordinate GetOffset(DoorDirection direction);
  static DoorDirection GetDoorDirection(WorldCoordinate current, WorldCoordinate next);
  void SetDoorsState();
  /// Whether a triggered switch opens that treasure room.
  bool GearDoorOpen(int32_t roomIndex) const;
  /// Opens the doors of a cleared room, but for those to rooms that stay shut.
  void ProcessRoomDoors(int32_t x, int32_t y);
  void ProcessDoorState(int32_t roomX, int32_t roomY, DoorDirection direction);
  /// Switches off all barriers of a room, which opens its doors.
  void CloseDoor(WorldCoordinate roomCoord);
  /// A locked treasure room, a hidden one without a door, or none at all.
  bool IsRoomIsolate(int32_t roomIndex) const;
  /// The nearest other room that is not isolated, or null.
  DungeonRoom* GetNearbyRoom(int32_t roomIndex) const;
  /// The isolated room whose middle is nearest to a cell, -1 when none is.
  int32_t GetNearestRoom(WorldCoordinate cellCoord) const;
  /// The rooms behind a room's doors, whatever their state.
  std::vector<DungeonRoom*> GetAroundConnectivityRoom(int32_t roomIdx) const;
  std::vector<DungeonRoom*> GetAroundConnectivityRoom(int32_t x, int32_t y) const;

  // The graphs of the path search. Both lists are reused by the next call.
  const std::vector<DungeonCell*>& Neighbours(const DungeonCell* current,
                                              const std::vector<WorldCoordinate>& validRooms);
  int64_t Cost(const DungeonCell& current) const { return current.CanWalk() ? current.Cost : 100; }
  const std::vector<DungeonRoom*>& NeighbourRooms(const DungeonRoom* current);
  int64_t Cost(const DungeonRoom& current, const DungeonRoom& next) const;
  /// Inside the grid, and in one of these rooms.
  bool IsValidCellCoords(WorldCoordinate coords, const std::vector<WorldCoordinate>& validRooms) const;

  // Walls, floors and decoration.
  void InitBoundWalls();
  void InitRooms();
  void InitCellRoomIndex();
  void InitPath(const std::vector<int32_t>& path);
  void GenerateRoomDecorate(const Rooms& rooms);
  void CombineWall();
  void GenerateAdditiveLayer();
  float GetGenerateRate(int32_t gridX, int32_t gridY) const;
  bool CheckNeedChange(int32_t x, int32_t y) const;
  /// The cells in and around a room that a blast can break. Whether there is a room behind a wall is not
  /// told.
  std::vector<int32_t> GetDestroyable(WorldCoordinate roomCoord) const;
  void InitBlocks();
  void FillRoomIndex(int32_t x, int32_t y);
  void AddEmptyRoom(int32_t x, int32_t y);

  // Contents of the rooms.
  bool HasMonster(int32_t roomIndex) const { return _dungeonData->maze_ext.monster_list.contains(roomIndex); }
  bool HasBoss(int32_t roomIndex) const { return _dungeonData->maze_ext.boss_list.contains(roomIndex); }
  bool HasGear(int32_t roomIndex) const { return _dungeonData->maze_ext.gear_list.contains(roomIndex); }
  bool HasTreasure(int32_t roomIndex) const {
    return _dungeonData->maze_ext.treasure_list.contains(roomIndex);
  }
  DungeonRoomType GetRoomTypeByIndex(int32_t roomIndex) const;
  void CreateRoomMonsterData(DungeonRoom& room);
  void CreateRoomBossData(DungeonRoom& room);
  void CreateRoomMonsterElement(DungeonRoom& room, int32_t monsterGroupId);
  void CreateRoomGearData(DungeonRoom& room);
  void CreateRoomTreasureData(DungeonRoom& room, int32_t deltaX, int32_t deltaY);
  void InitGodLight(DungeonRoom& room);
  void ProcessBomb();
  /// A free cell at least that far from the room's walls; it is taken from now on. None when the room is
  /// full.
  std::optional<WorldCoordinate> RandomizeTileFromRoom(int32_t seed, WorldCoordinate roomCoords,
                                                       RoomCoords& tiles, int32_t deltaX, int32_t deltaY,
                                                       bool includeAdditiveLayer);
  void FillRoomRandomSet(WorldCoordinate roomCoords, RoomCoords& tiles, int32_t deltaX, int32_t deltaY) const;
  /// Gives a room the contents that the data has for it by now.
  void UpdateRoom(int32_t roomIdx);
  void ClearRoomData(DungeonRoom& room);
  void PostInitRoomData(DungeonRoom& room);
  void ClearRoomTreasureData(const DungeonElementTreasure& treasure) { Free(treasure.location); }
  void ClearRoomGearData(const DungeonElementGear& gear) { Free(gear.location); }

  void DebugDrawInfo(bool showGrid, bool showDisc) const;
  void DebugDrawPaths(const std::vector<const DungeonCell*>& cells) const;

 private:
  /// One cell of a room while decoration grows.
  struct DecorateGenerateTemp {
    DungeonCellType type = DungeonCellType::None;
    int32_t dis2Wall = 0;
  };
  using RoomBuffer = std::vector<DecorateGenerateTemp>;

  void Init();
  void MarkChanged();
  DungeonCell& At(int32_t x, int32_t y) { return _allCells[static_cast<size_t>(CellCoord2Index(x, y))]; }
  void Free(WorldCoordinate cell) { SetCellTypeForce(cell.X, cell.Y, DungeonCellType::Walkable, true); }

  template <class Visit>
  void ForEachCellOf(WorldCoordinate room, Visit visit) const;
  void AddRoom(WorldCoordinate location);
  void FillRoom(WorldCoordinate room, DungeonCellType type);
  void GenerateWallForRoom(WorldCoordinate room);
  void SetWall(int32_t x, int32_t y, DungeonCellAxis axis);
  void GenerateRoomDoor(const std::vector<int32_t>& path);

  void ClearBuffer(RoomBuffer& buffer, DungeonCellType cellType) const;
  void GetRoomData(WorldCoordinate start, RoomBuffer& buffer) const;
  /// Along each of the four walls in turn, so that the corners come twice.
  template <class Visit>
  void ForEachCellAtWalls(Visit visit) const;
  void GenerateDecorate(WorldCoordinate start, RoomBuffer& buffer);
  void ClearDecorateNearDoor(WorldCoordinate room);
  void ClearDoorNearby(const DungeonDoor& door);
  void SmoothDecorate(WorldCoordinate start, RoomBuffer& buffer);
  void WriteBack(WorldCoordinate start, const RoomBuffer& buffer, bool withDistance);

  void CombineWallForRoom(const DungeonRoom& room);
  void CombineOneOf(const std::vector<WorldCoordinate>& walls, WorldCoordinate step);
  /// Ends the wall piece of two cells that a cell belongs to. Returns the other one, if there was such a
  /// piece.
  std::optional<WorldCoordinate> SplitWall(DungeonCell& cell);
  void GenerateAdditiveDecorateForRoom(const DungeonRoom& room);
  void GenerateWallEdgeForRoom(int32_t roomIndex);
  void AddWallEdge(WorldCoordinate coords);
  void RandomAdditiveLayerSingle(const std::vector<int32_t>& cells);

  void CreateContents(DungeonRoom& room);

  uint32_t _revision = 0;
  std::shared_ptr<::DungeonData> _dungeonData;
  int32_t _roomWidth;
  int32_t _roomHeight;
  int32_t _cellWidth;
  int32_t _cellHeight;
  std::unique_ptr<DungeonDoorManager> _doorMgr;
  std::unique_ptr<DungeonRoomManager> _dungeonRoomManager;
  std::vector<DungeonCell> _allCells;
  Rooms _allRooms;
  std::vector<DungeonRoom*> _roomsByIndex;  // the same, null where no path leads
  std::vector<DungeonCell*> _neighbourCells;
  std::vector<DungeonRoom*> _neighbourRooms;
};
