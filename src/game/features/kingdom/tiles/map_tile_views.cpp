// Which view each tile type has.
#include "game/features/kingdom/tiles/map_tile_views.h"

#include "game/base/module_refer.h"
#include "game/features/march/map/monster_anim_event.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/features/throne/wonders/wonder_tower_module.h"
#include "util/platform/performance_utils.h"

// Composes the asset lists of the special views and decides which pool serves each tile type. Base
// constructors run first, so the border fire comes before anything added here. The factory's
// constructor fills the pool map once; creating and destroying a view both look the type up in it,
// and a type without an entry goes to the pool of unknown views.
MapTileViewTerrain::MapTileViewTerrain() {
  if (!PerformanceUtils::IsLowMemoryDevice()) Add<MapTileAssetTerrain>();
}

MapTileViewWonder::MapTileViewWonder() {
  AddAsset(std::make_shared<MapTileAssetPeaceShield>(&ModuleRefer::WonderModule()));
}

MapTileViewWonderTower::MapTileViewWonderTower() {
  AddAsset(std::make_shared<MapTileAssetPeaceShield>(&ModuleRefer::WonderTowerModule()));
}

// The asset is added through the member that keeps it, so the view can later ask that same object
// for its animation events.
MapTileViewMonster::MapTileViewMonster() {
  AddAsset(_monster);
  Add<MapTileAssetBanner>();
}

MapTileViewAlliancePortal::MapTileViewAlliancePortal() {
  AddAsset(_alliancePortal);
  Add<MapTileAssetBanner, MapTileAssetUnderConstruction>();
}

void MapTileViewAlliancePortal::RotationOnce() const {
  for (MonsterAnimEvent* boss : GetMonsterAnimEvents()) boss->RotationOnce();
}

template <class View>
void MapTileViewFactory::AddPools(std::initializer_list<TileType> types) {
  // Each type gets its own pool, even where types share a view class: a view released as Camp is
  // reused for Camp, not for Mine.
  for (const TileType type : types) _pools[type] = std::make_unique<MapTileViewPool<View>>();
}

MapTileViewFactory::MapTileViewFactory() {
  using enum TileType;
  AddPools<MapTileViewTerrain>({None, Terrain});
  AddPools<MapTileViewWater>({Water});
  AddPools<MapTileViewMountain>({Mountain});
  AddPools<MapTileViewBlackEarth>({BlackEarth});
  AddPools<MapTileViewCity>({City});
  AddPools<MapTileViewBuilding>({Camp, Mine, TradeHub, DigMonster, DigMonsterAim});
  AddPools<MapTileViewMonster>({Monster});
  AddPools<MapTileViewGveCamp>({GveCamp});
  AddPools<MapTileViewWonder>({Wonder});
  AddPools<MapTileViewWonderTower>({WonderTower});
  AddPools<MapTileViewMiniWonder>({MiniWonder});
  AddPools<MapTileViewSuperMine>({SuperMine});
  AddPools<MapTileViewAllianceFortress>({AllianceFortress, AllianceTower});
  AddPools<MapTileViewAlliancePortal>({AlliancePortal});
  AddPools<MapTileViewAllianceHospital>({AllianceHospital});
}

IMapTileViewPool& MapTileViewFactory::PoolOf(TileType type) {
  const auto found = _pools.find(type);
  return found == _pools.end() ? _unknownPool : *found->second;
}

// A null tile gives a null view, and dynamic_cast of null is null, so that case falls through to
// the empty list, as do views of other classes.
std::vector<MonsterAnimEvent*> MapUtils::GetMonsterAnimEvents(const MapTile* tile) {
  const MapTileView* view = tile ? tile->View() : nullptr;
  if (const auto* monster = dynamic_cast<const MapTileViewMonster*>(view))
    return monster->GetMonsterAnimEvents();
  if (const auto* portal = dynamic_cast<const MapTileViewAlliancePortal*>(view))
    return portal->GetMonsterAnimEvents();
  return {};
}
