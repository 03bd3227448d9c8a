/*
 * Turns text assets and config tables into the collections that tell what the map is made of and
 * what can stand on it. The module creates a collection at the first request, fills it and hands
 * out the same one until OnRemove drops it. Lookups return pointers into these collections, or
 * null when nothing matches, so a caller must not keep them beyond the collection's life. Where a
 * key occurs twice, the first entry wins.
 */
#include "game/features/kingdom/grid/static_map_data.h"

#include <algorithm>
#include <limits>

#include "base/json.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/n_logger.h"
#include "game/base/map_constant.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(StaticMapDataModule, Wake::AtFirstScene);

namespace {

// A parse problem is only logged; the caller still gets whatever the parser returned and has to
// cope with it.
Json LoadJson(const std::string& name) {
  std::string problem;
  Json content = Json::Parse(AssetManager::Instance().LoadText(name), &problem);
  if (!problem.empty()) NLogger::Error("[StaticMapData]{0}: {1}", name, problem);
  return content;
}

/// Numbers may be written as texts.
int32_t Number(const Json& value, int32_t otherwise = 0) {
  return value.IsNull() ? otherwise : static_cast<int32_t>(value.AsLong());
}

}  // namespace

// The order matters, since later lines build on earlier results. With 4 blocks per chunk, 8 chunks
// per map, 10 tiles per block and 2 units per tile, a map has 32 blocks, 320 tiles and 32 * 20 =
// 640 units along that axis.
void MapDimensions::Derive() {
  BlocksPerMapX = BlocksPerChunkX * ChunksPerMapX;
  BlocksPerMapY = BlocksPerChunkY * ChunksPerMapY;
  TilesPerMapX = BlocksPerMapX * TilesPerBlockX;
  TilesPerMapY = BlocksPerMapY * TilesPerBlockY;
  TilesPerChunkX = BlocksPerChunkX * TilesPerBlockX;
  TilesPerChunkY = BlocksPerChunkY * TilesPerBlockY;
  UnitsPerBlockX = TilesPerBlockX * UnitsPerTileX;
  UnitsPerBlockY = TilesPerBlockY * UnitsPerTileY;
  UnitsPerChunkX = BlocksPerChunkX * UnitsPerBlockX;
  UnitsPerChunkY = BlocksPerChunkY * UnitsPerBlockY;
  UnitsPerMapX = BlocksPerMapX * UnitsPerBlockX;
  UnitsPerMapY = BlocksPerMapY * UnitsPerBlockY;
}

bool StaticTerrainCollection::Load(const std::string& atlasPath) {
  const bool isRead = Read(LoadJson(atlasPath));
  if (!isRead) NLogger::Error("[StaticMapData]{0} doesn't describe a map", atlasPath);
  return isRead;
}

bool StaticTerrainCollection::Read(const Json& tileset) {
  // The section's name is also the prefix of its keys: "CHUNKS" holds "CHUNKS_X" and "CHUNKS_Y".
  // Both must be above zero.
  const auto pair = [&tileset](const std::string& section, int32_t& x, int32_t& y) {
    x = Number(tileset[section][section + "_X"]);
    y = Number(tileset[section][section + "_Y"]);
    return x > 0 && y > 0;
  };
  const bool hasSizes =
      pair("CHUNKS", ChunksPerMapX, ChunksPerMapY) && pair("BLOCKS", BlocksPerChunkX, BlocksPerChunkY) &&
      pair("TILES", TilesPerBlockX, TilesPerBlockY) && pair("UNITS", UnitsPerTileX, UnitsPerTileY);
  // Tiles and derived sizes are touched only after this check.
  if (!hasSizes || !tileset["TILESET"].IsArray()) return false;
  Derive();
  _tiles.clear();
  _placeById.clear();
  for (const Json& tile : tileset["TILESET"].Items()) {
    const int32_t id = Number(tile["ID"]);
    // The stored index is the place that the next emplace_back will fill, so nothing may be
    // appended in between. A repeated id is skipped before it takes a place: ids 5, 5, 7 end up as
    // 5 at 0 and 7 at 1. Indices stay right when the vector grows, which pointers would not.
    if (!_placeById.emplace(id, _tiles.size()).second) {
      NLogger::Error("[StaticMapData]two terrain tiles have the id {0}", id);
      continue;
    }
    StaticTerrainData& data = _tiles.emplace_back();
    data.ID = id;
    data.Prefab = tile["PREFAB"].AsText();
    data.Type = static_cast<TileType>(Number(tile["TILE_TYPE"]));
    data.SizeX = Number(tile["SIZE_X"], 1);
    data.SizeY = Number(tile["SIZE_Y"], 1);
  }
  GroundPrefab = tileset["GROUND"].AsText();
  return true;
}

const StaticTerrainData* StaticTerrainCollection::GetStaticTerrainData(int32_t tileID) const {
  const auto found = _placeById.find(tileID);
  return found == _placeById.end() ? nullptr : &_tiles[found->second];
}

void StaticBuildingCollection::Load(const std::string& atlasPath) {
  Read(LoadJson(atlasPath));
}

// Adds to what is already listed, unlike the terrain reader, which starts afresh.
void StaticBuildingCollection::Read(const Json& buildings) {
  for (const Json& building : buildings.Items()) {
    StaticBuildingData data;
    data.Type = static_cast<TileType>(Number(building["Type"]));
    data.Level = Number(building["Level"]);
    data.Prefab = building["Prefab"].AsText();
    data.SizeX = Number(building["SizeX"], 1);
    data.SizeY = Number(building["SizeY"], 1);
    // Has to come before the push, because Get searches the same list and would find the new entry
    // itself.
    if (Get(data.Type, data.Level)) {
      NLogger::Error("[StaticMapData]building {0} of level {1} is listed twice",
                     static_cast<int32_t>(data.Type), data.Level);
      continue;
    }
    _buildingList.push_back(std::move(data));
  }
}

const StaticBuildingData* StaticBuildingCollection::Get(TileType type, int32_t level) const {
  const auto found = std::ranges::find_if(_buildingList, [=](const StaticBuildingData& data) {
    return data.Type == type && data.Level == level;
  });
  return found == _buildingList.end() ? nullptr : &*found;
}

const StaticBuildingData* StaticBuildingCollection::GetOneByType(TileType type) const {
  const auto found = std::ranges::find(_buildingList, type, &StaticBuildingData::Type);
  return found == _buildingList.end() ? nullptr : &*found;
}

int32_t StaticBuildingCollection::GetMaxLevelByType(TileType type) const {
  // This start value is also the answer for a type without buildings, so check for it before
  // calculating with the result; subtracting 1 from it would overflow.
  int32_t highest = std::numeric_limits<int32_t>::min();
  for (const StaticBuildingData& data : _buildingList)
    if (data.Type == type) highest = std::max(highest, data.Level);
  return highest;
}

// The list and the dictionary share each entry. The list takes its copy first, since the move
// afterwards leaves the pointer empty. With a repeated id the dictionary keeps the earlier entry,
// while the list holds both.
void StaticConfigCollection::Add(int32_t internalId, std::shared_ptr<StaticTileData> tile) {
  _configList.push_back(tile);
  _configDict.emplace(internalId, std::move(tile));
}

void StaticConfigCollection::LoadMonster() {
  for (const MonsterConfigCell* monster : ConfigRefer::MonsterConfig().Rows()) {
    const NpcMonsterConfigCell* npc = monster->MonsterInfo2Cell();
    if (!npc) continue;  // there is nothing to show for it
    const auto data = std::make_shared<StaticMonsterData>();
    // The entry only points at the table rows, so these must outlive it.
    data->monster = monster;
    data->npcMonster = npc;
    data->Prefab = npc->Model;
    // One width serves both axes, so the footprint is square.
    data->SizeX = data->SizeY = npc->MonsterWidth;
    Add(monster->InternalId, data);
  }
}

void StaticConfigCollection::LoadBlockTile() {
  for (const BlockTileConfigCell* tile : ConfigRefer::BlockTileConfig().Rows()) {
    const auto data = std::make_shared<StaticBlockTileData>();
    data->blockTileCell = tile;
    data->Prefab = tile->Prefab;
    // Radius is taken as the full side: a value of 3 gives 3 by 3 tiles.
    data->SizeX = data->SizeY = tile->Radius;
    Add(tile->InternalId, data);
  }
}

const StaticTileData* StaticConfigCollection::Get(int32_t internalId) const {
  const auto found = _configDict.find(internalId);
  return found == _configDict.end() ? nullptr : found->second.get();
}

void StaticBannerCollection::Load(const std::string& bannerPath) {
  const Json banners = LoadJson(bannerPath);
  for (const Json& banner : banners.Items())
    _bannerList.push_back({Number(banner["Type"]), banner["Prefab"].AsText()});
}

const StaticBannerData* StaticBannerCollection::Get(TileType type) const {
  // Banners keep their type as a plain number, hence the cast before comparing.
  const auto found = std::ranges::find(_bannerList, static_cast<int32_t>(type), &StaticBannerData::Type);
  return found == _bannerList.end() ? nullptr : &*found;
}

const StaticTerrainCollection& StaticMapDataModule::PvPTerrains() {
  // The pointer is set before loading and the result of Load is not looked at, so a failed load
  // isn't tried again; the derived sizes then stay 0.
  if (!_pvpTerrains) {
    _pvpTerrains = std::make_unique<StaticTerrainCollection>();
    _pvpTerrains->Load(KingdomConstant::MASTER_ATLAS_NAME);
  }
  return *_pvpTerrains;
}

const StaticBuildingCollection& StaticMapDataModule::Buildings() {
  if (!_buildings) {
    _buildings = std::make_unique<StaticBuildingCollection>();
    _buildings->Load(KingdomConstant::SERVER_ATLAS_NAME);
  }
  return *_buildings;
}

const StaticBannerCollection& StaticMapDataModule::Banners() {
  if (!_banners) {
    _banners = std::make_unique<StaticBannerCollection>();
    _banners->Load(KingdomConstant::SERVER_BANNER_NAME);
  }
  return *_banners;
}

const StaticConfigCollection& StaticMapDataModule::Configs() {
  if (!_configs) {
    _configs = std::make_unique<StaticConfigCollection>();
    // Monsters and map objects share one set of ids. Monsters go in first, so Get would return the
    // monster if both tables used the same id.
    _configs->LoadMonster();
    _configs->LoadBlockTile();
  }
  return *_configs;
}

// Ends the life of every reference and pointer handed out so far. A later request would load the
// collection anew.
void StaticMapDataModule::OnRemove() {
  _pvpTerrains.reset();
  _buildings.reset();
  _configs.reset();
  _banners.reset();
}
