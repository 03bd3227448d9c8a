// DungeonTheme: the templates that dress a maze. One text asset for each kind of dungeon.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "game/features/dungeon/maze/dungeon_types.h"
#include "util/coordinate.h"

namespace DungeonConstants {

inline constexpr const char* PREFAB_PATH = "Prefab/BeastDungeon/Tiles/";
inline constexpr const char* VFX_PATH = "Prefab/VFX/Dungeon/";
inline constexpr const char* AVATAR_PATH = "Prefab/Dungeon/";
/// The themes of the normal and of the secret dungeon.
inline constexpr const char* ASSET_CONFIG_0 = "dungeon_tile_assets";
inline constexpr const char* ASSET_CONFIG_1 = "laboratory_tile_assets";
inline constexpr const char* FOG_OF_WAR_TEXTURE2D = "fog_of_war_32x32";

}  // namespace DungeonConstants

/// One piece of a wall or a decoration.
struct DungeonTileData {
  std::vector<std::string> name;  // for a cell that runs along x, and along y
  float ratio = 0;                // its weight within its group
  int32_t x = 0;                  // footprint in cells, whichever way it lies
  int32_t y = 0;

  void ReadJson(const Json& token);
};

struct DungeonGodLightData {
  std::string name;
  float ratio = 0;

  void ReadJson(const Json& token);
  bool operator==(const DungeonGodLightData&) const = default;
};

/// What lies on a cell besides its own piece: a drain or the foot of a wall.
struct AdditiveLayer {
  DungeonCellAxis cellAxis = DungeonCellAxis::Horizontal;
  AdditiveLayerType additiveLayerType = AdditiveLayerType::Decorate;
  int32_t cellWidth = 1;
  int32_t cellHeight = 1;
  int32_t referenceID = -1;  // the cell that carries the piece, when that is another one

  bool operator==(const AdditiveLayer&) const = default;
};

/// Template names are without folder; an absent one shows nothing.
struct DungeonTheme {
  using Layer = OrderedMap<WorldCoordinate, std::vector<DungeonTileData>>;  // by (smaller, larger) side

  std::string terrain;
  float fogHeight = 0;
  float godLightRatio = 0;  // the chance of a room to have one
  std::vector<DungeonGodLightData> godLights;
  std::vector<std::string> drain;
  /// By cell type a list for each distance from the wall, beginning with 1.
  OrderedMap<DungeonCellType, std::vector<std::vector<DungeonTileData>>> assets;
  OrderedMap<DungeonCellAxis, std::string> border;
  std::string smallBox, bigBox;
  std::string entrance;  // also the way down
  std::string entranceAnimation;
  std::string beastLight;
  std::string treasureDoorAnimation;
  std::vector<std::string> treasureDoorL, treasureDoorR;
  std::vector<std::vector<std::string>> treasureDoorC;
  std::vector<std::string> ruinedWalls;
  std::string gear;
  /// Made of `assets` by SortAssets; the weights of a group add up to 1.
  OrderedMap<DungeonCellType, std::vector<Layer>> sortedAssets;

  void ReadJson(const Json& token);
  void SortAssets();

  /// Reads a theme's text asset and sorts it; an empty theme and a log line when that fails.
  static std::shared_ptr<DungeonTheme> Load(const std::string& asset);
};
