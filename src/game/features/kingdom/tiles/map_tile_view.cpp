#include "game/features/kingdom/tiles/map_tile_view.h"

#include "data/config/alliance_building.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/trading.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "util/platform/performance_utils.h"

namespace {

using Found = std::optional<TileTemplate>;

GameObjectPool& Pool() {
  return GameObjectPoolManager::Instance().GetPool(PoolUsage::MAP);
}

Found Named(const StaticTileData* data, int32_t priority = 0) {
  return data ? Found(TileTemplate{data->Prefab, priority}) : std::nullopt;
}

const StaticTileData* FromTables(int32_t internalId) {
  return ModuleRefer::StaticMapDataModule().Configs().Get(internalId);
}

Found Terrain(const MapTile& tile) {
  return Named(tile.StaticTerrains().GetStaticTerrainData(tile.TerrainTileID()));
}

/// Water and black earth: holes in the ground would catch the eye.
Found TerrainAtOnce(const MapTile& tile) {
  Found found = Terrain(tile);
  if (found) found->syncCreate = true;
  return found;
}

/// The number of the tile's picture among the map objects of the tables.
template <class Table, class Cell>
const StaticTileData* PictureOf(const Table& table, const MapTile& tile, int32_t Cell::*picture) {
  const Cell* row = table.Find(tile.ResourceId());
  return row ? FromTables(row->*picture) : nullptr;
}

Found Building(const MapTile& tile) {
  const StaticBuildingCollection& buildings = ModuleRefer::StaticMapDataModule().Buildings();
  const TileType type = tile.ServerTileType();
  switch (type) {
    case TileType::City: {
      const auto city = DBRefer::CityDatabase().FindCell(tile.OwnerID());
      return Named(buildings.Get(type, city ? city->level : 0), 200);
    }
    case TileType::Mine:
      return Named(PictureOf(ConfigRefer::BlockResourceTileConfig(), tile,
                             &BlockResourceTileConfigCell::BlockTileType),
                   100);
    case TileType::GveCamp:
      return Named(PictureOf(ConfigRefer::GveTileConfigConfig(), tile, &GveTileConfigConfigCell::ImageConfig),
                   100);
    case TileType::TradeHub:
      return Named(
          PictureOf(ConfigRefer::TradingPostConfigConfig(), tile, &TradingPostConfigConfigCell::ImageConfig),
          100);
    case TileType::MiniWonder:
      return Named(
          PictureOf(ConfigRefer::MiniWonderConfigConfig(), tile, &MiniWonderConfigConfigCell::ImageConfig),
          100);
    case TileType::SuperMine:
      return Named(
          PictureOf(ConfigRefer::SuperMineRefreshConfig(), tile, &SuperMineRefreshConfigCell::BuildingInfo),
          100);
    case TileType::WonderTower:
      return Named(buildings.Get(type, tile.ResourceId()), 300);
    default:
      return Named(buildings.Get(type, 0), 100);
  }
}

Found Monster(const MapTile& tile) {
  const StaticTileData* data = tile.GetData() ? FromTables(tile.ResourceId()) : nullptr;
  return data && data->monster ? Named(data) : std::nullopt;
}

Found AllianceBuilding(const MapTile& tile) {
  if (!tile.GetData()) return std::nullopt;
  const StaticTileData* data = PictureOf(ConfigRefer::AllianceBuildingsConfig(), tile,
                                         &AllianceBuildingsConfigCell::KingdomBuildingInfo);
  if (data && data->Prefab.empty()) NLogger::Error("staticTileData.Prefab is null.");
  return Named(data, 300);
}

Found Banner(const MapTile& tile) {
  const std::string* banner = ModuleRefer::StaticMapDataModule().Banners().Get(tile.ServerTileType());
  return banner ? Found(TileTemplate{*banner}) : std::nullopt;
}

Found Unknown(const MapTile&) {
  return TileTemplate{"kingdom_unknown"};
}

/// Which views there are, with the types that use them. The first one is for all other types.
struct ViewKind {
  std::vector<TileType> types;
  std::vector<MapTileAsset::Find> assets;
};

const std::vector<ViewKind>& ViewKinds() {
  using enum TileType;
  static const std::vector<ViewKind> kinds = {
      {{}, {Unknown}},
      {{None, TileType::Terrain},
       PerformanceUtils::IsLowMemoryDevice() ? std::vector<MapTileAsset::Find>{}
                                             : std::vector<MapTileAsset::Find>{::Terrain}},
      {{Water, BlackEarth}, {TerrainAtOnce}},
      {{Mountain}, {::Terrain}},
      {{City, Camp, Mine, TradeHub, DigMonster, DigMonsterAim, GveCamp, Wonder, WonderTower, MiniWonder,
        SuperMine},
       {Building, Banner}},
      {{TileType::Monster}, {::Monster, Banner}},
      {{AllianceFortress, AllianceTower, AlliancePortal, AllianceHospital}, {AllianceBuilding, Banner}},
  };
  return kinds;
}

}  // namespace

void MapTileAsset::Show(MapTile& tile) {
  _tile = &tile;
  if (tile.UseReference() || _asset || _request) return;
  const Found found = _find(tile);
  if (!found) return;
  _prefab = found->prefab;
  _request = Pool().Create(_prefab, tile.GridMap().Parent(), To<&MapTileAsset::OnLoaded>(this), {},
                           found->priority, found->syncCreate);
}

void MapTileAsset::OnLoaded(engine::SceneObject* object, const std::any&) {
  _request = nullptr;
  if (!object) {
    NLogger::Warn("[MapTileAsset]{0} can't be loaded", _prefab);
    return;
  }
  object->Place().SetLocalPosition(_tile->Position());
  _asset = object;
  TellReceivers();
}

void MapTileAsset::TellReceivers() {
  for (auto* receiver : _asset->GetAllInChildren<IMapTileReceiver>(true)) receiver->SetTile(*_tile);
}

void MapTileAsset::Hide() {
  if (_request) _request->cancel = true;
  _request = nullptr;
  if (_asset) {
    for (auto* receiver : _asset->GetAllInChildren<IMapTileReceiver>(true)) receiver->ReleaseTile();
    Pool().Destroy(_asset.Get());
  }
  _asset = nullptr;
}

void MapTileAsset::Refresh() {
  const Found found = _tile->UseReference() ? std::nullopt : _find(*_tile);
  if (_asset && found && found->prefab == _prefab) {
    TellReceivers();
    return;
  }
  Hide();
  Show(*_tile);
}

MapTileView::MapTileView(size_t kind, const std::vector<MapTileAsset::Find>& assets) : _kind(kind) {
  for (const MapTileAsset::Find find : assets) _assets.push_back(std::make_shared<MapTileAsset>(find));
}

void MapTileView::Show() {
  _visible = true;
  for (const auto& asset : _assets) asset->Show(*_mapTile);
}

void MapTileView::Hide() {
  _visible = false;
  for (const auto& asset : _assets) asset->Hide();
}

void MapTileView::Refresh() {
  if (!_visible) return;
  for (const auto& asset : _assets) asset->Refresh();
}

MapTileViewFactory::MapTileViewFactory() : _pools(ViewKinds().size()) {}

std::shared_ptr<MapTileView> MapTileViewFactory::Create(TileType type) {
  const std::vector<ViewKind>& kinds = ViewKinds();
  const auto found = std::ranges::find_if(kinds, [type](const ViewKind& kind) {
    return std::ranges::find(kind.types, type) != kind.types.end();
  });
  const auto kind = found == kinds.end() ? 0 : static_cast<size_t>(found - kinds.begin());
  auto& pool = _pools[kind];
  if (pool.empty()) return std::make_shared<MapTileView>(kind, kinds[kind].assets);
  std::shared_ptr<MapTileView> view = std::move(pool.back());
  pool.pop_back();
  return view;
}
