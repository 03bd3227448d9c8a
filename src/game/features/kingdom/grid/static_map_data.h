// What the kingdom map is made of: its dimensions, and the template and footprint of everything that can
// stand on it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/tile_type.h"
#include "framework/core/module_manager.h"

class BlockTileConfigCell;
class Json;
class MonsterConfigCell;
class NpcMonsterConfigCell;

struct StaticTileData {
  virtual ~StaticTileData() = default;

  std::string Prefab;  // also the path of its asset
  int32_t SizeX = 1;   // in tiles
  int32_t SizeY = 1;
};

struct StaticTypedTileData : StaticTileData {
  TileType Type = TileType::None;
};

struct StaticBuildingData : StaticTypedTileData {
  int32_t Level = 0;
};

struct StaticTerrainData : StaticTypedTileData {
  int32_t ID = 0;  // as the files of blocks name it
};

struct StaticMonsterData : StaticTileData {
  const MonsterConfigCell* monster = nullptr;
  const NpcMonsterConfigCell* npcMonster = nullptr;
};

struct StaticBlockTileData : StaticTileData {
  const BlockTileConfigCell* blockTileCell = nullptr;
};

struct StaticBannerData {
  int32_t Type = 0;  // of the tile
  std::string Prefab;
};

/// A kingdom is a square of chunks, these of blocks, these of tiles, these of the scene's units.
struct MapDimensions {
  int32_t TilesPerBlockX = 0, TilesPerBlockY = 0;
  int32_t BlocksPerChunkX = 0, BlocksPerChunkY = 0;
  int32_t ChunksPerMapX = 0, ChunksPerMapY = 0;
  int32_t UnitsPerTileX = 0, UnitsPerTileY = 0;
  // What follows from these.
  int32_t BlocksPerMapX = 0, BlocksPerMapY = 0;
  int32_t TilesPerMapX = 0, TilesPerMapY = 0;
  int32_t TilesPerChunkX = 0, TilesPerChunkY = 0;
  int32_t UnitsPerChunkX = 0, UnitsPerChunkY = 0;
  int32_t UnitsPerBlockX = 0, UnitsPerBlockY = 0;
  int32_t UnitsPerMapX = 0, UnitsPerMapY = 0;

  void Derive();
};

/// The ground and what grows on it.
class StaticTerrainCollection : public MapDimensions {
 public:
  /// False, with a log line, when the text asset is missing or incomplete.
  bool Load(const std::string& atlasPath);
  bool Read(const Json& tileset);

  const StaticTerrainData* GetStaticTerrainData(int32_t tileID) const;
  const std::vector<StaticTerrainData>& Tiles() const { return _tiles; }

  std::string GroundPrefab;

 private:
  std::vector<StaticTerrainData> _tiles;  // in the file's order
  std::unordered_map<int32_t, size_t> _placeById;
};

/// Buildings by type and level.
class StaticBuildingCollection {
 public:
  void Load(const std::string& atlasPath);
  void Read(const Json& buildings);

  const StaticBuildingData* Get(TileType type, int32_t level) const;
  /// The first of that type, whatever its level.
  const StaticBuildingData* GetOneByType(TileType type) const;
  /// The lowest number there is for a type without buildings.
  int32_t GetMaxLevelByType(TileType type) const;
  const std::vector<StaticBuildingData>& All() const { return _buildingList; }

 private:
  std::vector<StaticBuildingData> _buildingList;
};

/// Monsters and map objects from the tables, by internal id.
class StaticConfigCollection {
 public:
  void LoadMonster();
  void LoadBlockTile();

  const StaticTileData* Get(int32_t internalId) const;
  const std::vector<std::shared_ptr<StaticTileData>>& All() const { return _configList; }

 private:
  void Add(int32_t internalId, std::shared_ptr<StaticTileData> tile);

  std::vector<std::shared_ptr<StaticTileData>> _configList;
  std::unordered_map<int32_t, std::shared_ptr<StaticTileData>> _configDict;
};

/// The signs that stand above map objects, by tile type.
class StaticBannerCollection {
 public:
  void Load(const std::string& bannerPath);

  /// Null when that type has no sign.
  const StaticBannerData* Get(TileType type) const;
  const std::vector<StaticBannerData>& All() const { return _bannerList; }

 private:
  std::vector<StaticBannerData> _bannerList;
};

/// Loads each collection when it is first asked for.
class StaticMapDataModule : public BaseModule {
 public:
  const StaticTerrainCollection& PvPTerrains();
  const StaticTerrainCollection& Terrains() { return PvPTerrains(); }
  const StaticBuildingCollection& Buildings();
  const StaticBannerCollection& Banners();
  const StaticConfigCollection& Configs();

  void OnRemove() override;

 private:
  std::unique_ptr<StaticTerrainCollection> _pvpTerrains;
  std::unique_ptr<StaticBuildingCollection> _buildings;
  std::unique_ptr<StaticConfigCollection> _configs;
  std::unique_ptr<StaticBannerCollection> _banners;
};
