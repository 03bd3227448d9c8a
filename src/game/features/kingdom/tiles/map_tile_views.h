// The views of the kinds of tiles, and the factory that keeps a pool of them for each tile type.
#pragma once

#include <unordered_map>

#include "game/features/kingdom/tiles/map_tile_assets.h"
#include "game/features/kingdom/tiles/map_tile_effects.h"

/// The fire along a kingdom's edge, which every tile may have, and then these assets.
template <class... Assets>
class MapTileViewBase : public MapTileView {
 public:
  // The border fire is asset 0 in each of these views, because this constructor runs before those
  // of derived classes and the list is still empty.
  MapTileViewBase() { Add<MapTileAssetBorderFire, Assets...>(); }

 protected:
  // The comma fold appends from left to right, so the order of the type arguments is the order of
  // the assets. Each asset is built without arguments.
  template <class... More>
  void Add() {
    (AddAsset(std::make_shared<More>()), ...);
  }
};

/// A device with little memory does without woods.
class MapTileViewTerrain : public MapTileViewBase<> {
 public:
  MapTileViewTerrain();
};
class MapTileViewWater : public MapTileViewBase<MapTileAssetTerrainSync> {};
class MapTileViewMountain : public MapTileViewBase<MapTileAssetTerrain> {};
class MapTileViewBlackEarth : public MapTileViewBase<MapTileAssetTerrainSync> {};
class MapTileViewUnknown : public MapTileViewBase<MapTileAssetUnknown> {};

// After the border fire at 0, the building is asset 1 and the banner asset 2; extra assets follow
// from 3.
template <class... Assets>
using MapTileViewOfBuilding = MapTileViewBase<MapTileAssetBuilding, MapTileAssetBanner, Assets...>;

class MapTileViewBuilding : public MapTileViewOfBuilding<> {};
class MapTileViewCity : public MapTileViewBuilding {
 public:
  MapTileViewCity() {
    // Appended behind the building's own list, so these three become assets 3, 4 and 5.
    Add<MapTileAssetCityPeaceShield, MapTileAssetCityMarchForbiddenShield, MapTileAssetImpaired>();
  }
};
class MapTileViewGveCamp : public MapTileViewOfBuilding<MapTileAssetRebelBubble> {};
class MapTileViewMiniWonder : public MapTileViewOfBuilding<MapTileAssetMiniWonderPeaceShield> {};
class MapTileViewSuperMine : public MapTileViewOfBuilding<> {};
class MapTileViewWonder : public MapTileViewOfBuilding<> {
 public:
  // The shield needs a module as its constructor argument, which Add cannot pass, so the
  // constructor appends it by hand.
  MapTileViewWonder();
};
class MapTileViewWonderTower : public MapTileViewOfBuilding<> {
 public:
  MapTileViewWonderTower();
};

using MapTileViewOfAllianceBuilding =
    MapTileViewBase<MapTileAssetAllianceBuilding, MapTileAssetBanner, MapTileAssetUnderConstruction>;
class MapTileViewAllianceFortress : public MapTileViewOfAllianceBuilding {};
class MapTileViewAllianceHospital : public MapTileViewOfAllianceBuilding {};

class MapTileViewMonster : public MapTileViewBase<> {
 public:
  MapTileViewMonster();
  std::vector<MonsterAnimEvent*> GetMonsterAnimEvents() const { return _monster->GetMonsterAnimEvents(); }

 private:
  // Made before the constructor's body runs, so it is not null when the body adds it. The member
  // and the asset list share its ownership.
  std::shared_ptr<MapTileAssetMonster> _monster = std::make_shared<MapTileAssetMonster>();
};

class MapTileViewAlliancePortal : public MapTileViewBase<> {
 public:
  MapTileViewAlliancePortal();
  std::vector<MonsterAnimEvent*> GetMonsterAnimEvents() const {
    return _alliancePortal->GetMonsterAnimEvents();
  }
  /// Gives the portal's boss its one random turn.
  void RotationOnce() const;

 private:
  std::shared_ptr<MapTileAssetAlliancePortal> _alliancePortal =
      std::make_shared<MapTileAssetAlliancePortal>();
};

template <class View>
class MapTileViewPool : public IMapTileViewPool {
 public:
  // Hands out the view that was released last, and builds a new one only when none is idle.
  std::unique_ptr<MapTileView> Allocate() override {
    if (_pool.empty()) return std::make_unique<View>();
    std::unique_ptr<MapTileView> view = std::move(_pool.back());
    _pool.pop_back();
    return view;
  }
  /// A view of another class is dropped.
  void Release(std::unique_ptr<MapTileView> view) override {
    // Null fails the cast too, so the pool holds no empty entries. A class derived from View
    // passes: a MapTileViewCity would be kept by a pool of MapTileViewBuilding.
    if (dynamic_cast<View*>(view.get())) _pool.push_back(std::move(view));
  }
  // Destroys the idle views only; those handed out belong to their holders.
  void Clear() override { _pool.clear(); }

 private:
  std::vector<std::unique_ptr<MapTileView>> _pool;
};

class MapTileViewFactory : public IMapTileViewFactory {
 public:
  MapTileViewFactory();

  /// A type that this client doesn't know gets a marker.
  std::unique_ptr<MapTileView> Create(TileType type) override { return PoolOf(type).Allocate(); }
  // Pass the type that the view was created with. If a tile has changed its type since, the new
  // type may lead to a pool of another class, which destroys the view instead of keeping it.
  void Destroy(TileType type, std::unique_ptr<MapTileView> view) override {
    PoolOf(type).Release(std::move(view));
  }

 private:
  template <class View>
  void AddPools(std::initializer_list<TileType> types);
  IMapTileViewPool& PoolOf(TileType type);

  std::unordered_map<TileType, std::unique_ptr<IMapTileViewPool>> _pools;
  // Serves all the types that have no entry in the map, so their views are interchangeable.
  MapTileViewPool<MapTileViewUnknown> _unknownPool;
};
