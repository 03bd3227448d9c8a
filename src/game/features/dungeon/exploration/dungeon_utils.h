// DungeonUtils: rules of the maze that several parts share, and the two files in which a floor is kept.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "game/features/dungeon/maze/dungeon_theme.h"

class DungeonGrid;
class FogOfWar;
class IDungeonDifficult;
struct DungeonData;

/// Where the squad is on a floor, and what it has opened.
struct DungeonSaveState {
  float x = 0, y = 0, z = 0;
  std::vector<int32_t> openRooms;
  std::vector<int32_t> enteredRooms;  // older files have none

  void ReadJson(const Json& token);
  Json ToJson() const;
};

namespace DungeonUtils {

// One folder for each kind of dungeon and player, one file for each floor: `timestamp` is the ctime of the dungeon row.
std::string GetDungeonSavePath(int32_t secret);
std::string GetFogOfWarSavePath(int32_t secret);
void SaveDungeonState(const DungeonSaveState& state, int32_t secret, int64_t timestamp);
/// None without a file, or when it is damaged.
std::optional<DungeonSaveState> LoadDungeonState(int32_t secret, int64_t timestamp);
void DeleteDungeonState(int32_t secret);
void SaveFogOfWar(const FogOfWar& fogOfWar, int32_t secret, int64_t timestamp);
/// Rows from the lowest up, 1 for what has been seen. None without a file, or when it is damaged.
std::optional<std::vector<std::vector<uint8_t>>> LoadFogOfWar(int32_t secret, int64_t timestamp);
void DeleteFogOfWar(int32_t secret);

/// A row of the normal or the secret difficulties, or null.
const IDungeonDifficult* FindDifficult(int64_t i_difficult);

bool IsTreasureRoom(int32_t roomIndex, const DungeonData& data);
bool IsHiddenRoom(int32_t roomIndex, const DungeonData& data);
/// The room from which a treasure room is entered, -1 when there is none.
int32_t GetTreasureRoomPreviousRoom(int32_t roomIndex, const DungeonData& data);

bool CheckCellCanDestroy(WorldCoordinate coordinate, const DungeonGrid& grid);
bool CheckCellRoomOK(WorldCoordinate cellCoord, const DungeonGrid& grid);
bool CheckWallCanDestroy(WorldCoordinate coordinate, const DungeonGrid& grid);
/// Walls at the border and around treasure rooms withstand a blast.
bool ShouldBeBlock(const DungeonGrid& grid, WorldCoordinate coordinate);
/// A blast makes a way through such a wall, where there is none yet.
bool IsWallBetweenRooms(const DungeonGrid& grid, WorldCoordinate coordinate);
/// A blast: clears decoration, and turns walls between rooms into doors.
void RemoveWalls(DungeonGrid& grid, WorldCoordinate coordinate, int32_t radius, bool triggerEvent);
WorldCoordinate GetCellSize(int32_t x, int32_t y);

/// The template of a wall or decoration piece, empty for none. The same seed gives the same piece.
std::string RandomCellPresentation(const DungeonData& dungeonData, DungeonCellType cellType,
                                   int32_t wallDistance, int32_t sizeX, int32_t sizeY,
                                   DungeonCellAxis cellAxis, int32_t randomSeed);
/// By weight. A seed of 0 draws from the shared source as it is.
const DungeonTileData* RandomTileData(const std::vector<DungeonTileData>& list, int32_t seed);
const DungeonGodLightData* RandomGodLightData(const std::vector<DungeonGodLightData>& list);

}  // namespace DungeonUtils
