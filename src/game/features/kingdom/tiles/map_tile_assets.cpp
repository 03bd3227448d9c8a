// Which template each asset takes, and what it tells the object.
#include "game/features/kingdom/tiles/map_tile_assets.h"

#include "data/config/alliance_building.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/trading.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "framework/core/n_logger.h"
#include "framework/ui/base_component.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/tiles/constructions.h"
#include "game/features/march/map/monster_anim_event.h"

// Puts pooled objects on map tiles and takes them away again. Show asks the subclass's
// GenerateObject for a request, OnLoaded places the object that arrives, and OnPlaced lets the
// subclass feed it. Hide cancels a waiting request or gives the object back, so an asset holds at
// most one of the two. The lookups turn a tile's type and resource id into a configured template,
// and a lookup that finds nothing leaves the tile without an object.
REGISTER_COMPONENT(KingdomMapUnknownTile);

namespace {

const StaticTileData* ConfigEntry(int32_t internalId) {
  return ModuleRefer::StaticMapDataModule().Configs().Get(internalId);
}

const StaticTileData* BuildingEntry(TileType type, int32_t level) {
  return ModuleRefer::StaticMapDataModule().Buildings().Get(type, level);
}

/// The entry that a column links to, in the row that the tile names.
template <class Table, class Cell>
const StaticTileData* LinkedEntry(const MapTile& tile, const Table& table, int32_t Cell::*blockTile) {
  // Two lookups: the tile's ResourceId picks the row, and the id in that row's column picks the
  // entry. A missing row gives null, which Create turns into no request.
  const Cell* row = table.Find(tile.ResourceId());
  return row ? ConfigEntry(row->*blockTile) : nullptr;
}

const StaticTileData* EntryOfBuilding(const MapTile& tile) {
  switch (const TileType type = tile.ServerTileType()) {
    case TileType::City: {
      // The level comes from the owner's city, not from the tile's row. Until that city is in the
      // database, level 0 is looked up.
      const auto city = DBRefer::CityDatabase().FindCell(tile.OwnerID());
      return BuildingEntry(type, city ? city->level : 0);
    }
    case TileType::Mine:
      return LinkedEntry(tile, ConfigRefer::BlockResourceTileConfig(),
                         &BlockResourceTileConfigCell::BlockTileType);
    case TileType::GveCamp:
      return LinkedEntry(tile, ConfigRefer::GveTileConfigConfig(), &GveTileConfigConfigCell::ImageConfig);
    case TileType::TradeHub:
      return LinkedEntry(tile, ConfigRefer::TradingPostConfigConfig(),
                         &TradingPostConfigConfigCell::ImageConfig);
    case TileType::MiniWonder:
      return LinkedEntry(tile, ConfigRefer::MiniWonderConfigConfig(),
                         &MiniWonderConfigConfigCell::ImageConfig);
    case TileType::SuperMine:
      return LinkedEntry(tile, ConfigRefer::SuperMineRefreshConfig(),
                         &SuperMineRefreshConfigCell::BuildingInfo);
    case TileType::WonderTower:
      // Here the resource id serves as the level: a tower with ResourceId 3 takes the entry for
      // level 3.
      return BuildingEntry(type, tile.ResourceId());
    default:
      return BuildingEntry(type, 0);
  }
}

}  // namespace

// Does nothing more when an object or a request is already there, so repeated calls don't load
// twice. The view is stored first because Tile() reads it.
void MapTileAsset::Show(ITileView& view) {
  _view = &view;
  if (!Tile().UseReference() && !_asset && !_request) _request = GenerateObject();
}

// Both members are emptied before their old values are used, so a later Show starts from nothing.
void MapTileAsset::Hide() {
  if (const Request waiting = std::exchange(_request, nullptr)) waiting->cancel = true;
  if (const auto object = std::exchange(_asset, nullptr)) GridMapSystem::Pool().Destroy(object.Get());
}

// Both calls are virtual, so a subclass's own clean-up in Hide runs before the new request. It
// needs an earlier Show, which set _view.
void MapTileAsset::Refresh() {
  Hide();
  Show(*_view);
}

MapTileAsset::Request MapTileAsset::Create(const std::string& prefab, Priority priority, bool syncCreate) {
  return GridMapSystem::Pool().Create(prefab, Tile().GridMap().Parent(), To<&MapTileAsset::OnLoaded>(this),
                                      {}, priority, syncCreate);
}

MapTileAsset::Request MapTileAsset::Create(const StaticTileData* entry, Priority priority, bool syncCreate) {
  return entry ? Create(entry->Prefab, priority, syncCreate) : nullptr;
}

MapTileAsset::Request MapTileAsset::CreateFixed(const std::string& prefab) {
  // The name is mapped to itself before Create asks for it, since no collection supplies a route
  // for it.
  GridMapSystem::Pool().AddRouteMapping(prefab, prefab);
  return Create(prefab);
}

void MapTileAsset::OnLoaded(engine::SceneObject* object, const std::any&) {
  // Cleared on failure too, or Show would take the request for one still waiting and never try
  // again.
  _request = nullptr;
  if (!object) {
    OnLoadFailed();
    return;
  }
  // The position is set before OnPlaced, so subclasses find the object already on its tile.
  object->Place().SetLocalPosition(Tile().Position());
  _asset = object;
  OnPlaced(*object);
}

std::vector<MonsterAnimEvent*> MapTileAsset::FindMonsters() const {
  return _asset ? _asset->GetAllInChildren<MonsterAnimEvent>(true) : std::vector<MonsterAnimEvent*>();
}

MapTileAsset::Request MapTileAssetBuilding::GenerateObject() {
  const TileType type = Tile().ServerTileType();
  // Only a DigMonster looks for a guard. When its id isn't in the table, it goes on to the
  // building lookup like other types, with level 0.
  if (const auto* guard = type == TileType::DigMonster
                              ? ConfigRefer::NpcMonsterConfig().Find(Tile().ResourceId())
                              : nullptr) {
    return CreateFixed(guard->Model);
  }
  // The priority follows the type: 300 for a wonder tower, 200 for a city, 100 for the rest.
  return Create(EntryOfBuilding(Tile()), type == TileType::WonderTower ? Landmark
                                         : type == TileType::City      ? City
                                                                       : Building);
}

MapTileAsset::Request MapTileAssetMonster::GenerateObject() {
  const StaticTileData* entry = Tile().Row() ? ConfigEntry(Tile().ResourceId()) : nullptr;
  // The cast lets through only monster entries. An id that leads to another kind of entry, or to
  // none, shows nothing.
  return dynamic_cast<const StaticMonsterData*>(entry) ? Create(entry, Building) : nullptr;
}

void MapTileAssetMonster::OnPlaced(engine::SceneObject&) {
  // The object comes from a pool and may have served another tile, so each monster is reset before
  // it turns.
  for (MonsterAnimEvent* monster : FindMonsters()) {
    monster->Reset();
    monster->RotationOnce();
  }
}

MapTileAsset::Request MapTileAssetAllianceBuilding::GenerateObject() {
  if (!Tile().Row()) return nullptr;
  const StaticTileData* entry = LinkedEntry(Tile(), ConfigRefer::AllianceBuildingsConfig(),
                                            &AllianceBuildingsConfigCell::KingdomBuildingInfo);
  if (entry && entry->Prefab.empty()) NLogger::Error("staticTileData.Prefab is null.");
  return Create(entry, Landmark);
}

void MapTileAssetAllianceBuilding::OnLoadFailed() {
  NLogger::Error("MapTileAssetAllianceBuilding Load fail:{0}", Tile().Location().ToString());
}

// Does nothing until the object has loaded. OnPlaced calls it then, so a portal refreshed while
// loading still gets its data.
void MapTileAssetAllianceBuilding::FeedConstruction() {
  if (auto* construction = Find<IConstruction>()) construction->SetData(Tile());
}

void MapTileAssetAllianceBuilding::Hide() {
  // Must come before the base Hide, which drops the object; after that Find gives null and the
  // construction would keep its data.
  if (auto* construction = Find<IConstruction>()) construction->Reset();
  MapTileAsset::Hide();
}

MapTileAsset::Request MapTileAssetBanner::GenerateObject() {
  // The banner depends on the type alone, so neither the row's level nor its resource id matters
  // here.
  const StaticBannerData* banner = ModuleRefer::StaticMapDataModule().Banners().Get(Tile().ServerTileType());
  return banner ? Create(banner->Prefab, Building) : nullptr;
}

void MapTileAssetBanner::OnPlaced(engine::SceneObject&) {
  // The component receives a pointer to the tile itself, and Hide releases it before the object
  // returns to the pool.
  if (auto* banner = Find<BaseComponent>()) banner->FeedData(&Tile());
}

void MapTileAssetBanner::Hide() {
  if (auto* banner = Find<BaseComponent>()) banner->Release();
  MapTileAsset::Hide();
}

void MapTileAssetRebelBubble::Show(ITileView& view) {
  MapTileAsset::Show(view);
  // Watches each frame even when no bubble was requested; without knights the first Tick calls
  // Hide, which ends the listening.
  _listeners.EveryFrame(&MapTileAssetRebelBubble::Tick);
}

void MapTileAssetRebelBubble::Hide() {
  MapTileAsset::Hide();
  _listeners.End();
}

MapTileAsset::Request MapTileAssetRebelBubble::GenerateObject() {
  return HasKnights() ? CreateFixed("kingdom_rebel_bubble") : nullptr;
}

bool MapTileAssetRebelBubble::HasKnights() const {
  const Coordinate place = Tile().Location();
  // The camp is found by the tile's place, not by its resource id. No camp counts as no knights.
  const auto camp = DBRefer::GveCampDatabase().FindCell(place.K, place.X, place.Y);
  return camp && camp->knight_amount >= 1;
}

void MapTileAssetRebelBubble::Tick() {
  // Hiding also stops the ticks, so knights who come back later are seen only at the next Show or
  // Refresh.
  if (!HasKnights()) Hide();
}

void MapTileAssetUnknown::OnPlaced(engine::SceneObject&) {
  auto* marker = Find<KingdomMapUnknownTile>();
  const auto& row = Tile().Row();
  const StaticTerrainCollection& map = Tile().StaticTerrains();
  // Without a row there is no size to show, and the marker stays as the template has it.
  if (marker && row) marker->SetData(row->size_x, row->size_y, map.UnitsPerTileX, map.UnitsPerTileY);
}

void KingdomMapUnknownTile::Describe(engine::ComponentDescription<KingdomMapUnknownTile>& type) {
  type.Field("coin", &KingdomMapUnknownTile::_coin);
  type.Field("border", &KingdomMapUnknownTile::_border);
}

void KingdomMapUnknownTile::SetData(int32_t sizeX, int32_t sizeY, int32_t unitsPerTileX,
                                    int32_t unitsPerTileY) {
  // Half the footprint puts the coin in the middle. For 2 x 4 tiles of 100 units each, it stands
  // at (100, 0, 200), while the border is scaled to (2, 1, 4) in tiles.
  _coin->SetLocalPosition(engine::Vector3(sizeX * unitsPerTileX, 0, sizeY * unitsPerTileY) * 0.5f);
  _border->SetLocalScale({sizeX, 1, sizeY});
}
