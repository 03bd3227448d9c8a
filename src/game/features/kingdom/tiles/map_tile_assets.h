// The tile assets that put one object of the pool "map" on their tile: terrain, buildings, monsters, banners.
#pragma once

#include <any>
#include <string_view>

#include "framework/assets/game_object_pool.h"
#include "framework/core/listeners.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/kingdom/tiles/map_tile_view.h"

class MonsterAnimEvent;

class MapTileAsset : public Managed, public ITileAsset {
 public:
  /// A tile that lies under another one's object shows nothing.
  void Show(ITileView& view) override;
  void Hide() override;
  /// Takes the object anew from the pool.
  void Refresh() override;

  /// Null until it has loaded.
  engine::SceneObject* Object() const { return _asset.Get(); }

 protected:
  using Request = std::shared_ptr<GameObjectRequest>;
  /// The pool makes one new object a frame, the most urgent first.
  enum Priority { Scenery = 0, Building = 100, City = 200, Landmark = 300 };

  /// Gives the request while it waits; none when there is nothing to show or the object is there already.
  virtual Request GenerateObject() = 0;
  /// The object stands on its tile.
  virtual void OnPlaced(engine::SceneObject& /*object*/) {}
  virtual void OnLoadFailed() {}

  Request Create(const std::string& prefab, Priority priority = Scenery, bool syncCreate = false);
  /// Nothing for no entry.
  Request Create(const StaticTileData* entry, Priority priority = Scenery, bool syncCreate = false);
  /// For a template that no collection names.
  Request CreateFixed(const std::string& prefab);

  MapTile& Tile() const { return TileOf(*_view); }
  template <class T>
  T* Find() const {
    return _asset ? _asset->GetInChildren<T>(true) : nullptr;
  }
  std::vector<MonsterAnimEvent*> FindMonsters() const;

 private:
  void OnLoaded(engine::SceneObject* object, const std::any&);

  Request _request;
  Ref<engine::SceneObject> _asset;
  ITileView* _view = nullptr;
};

class MapTileAssetTerrain : public MapTileAsset {
  Request GenerateObject() override { return Create(Tile().Terrain()); }
};

/// For terrain whose absence would be a hole in the ground.
class MapTileAssetTerrainSync : public MapTileAsset {
  Request GenerateObject() override { return Create(Tile().Terrain(), Scenery, true); }
};

class MapTileAssetBuilding : public MapTileAsset {
  Request GenerateObject() override;
};

class MapTileAssetMonster : public MapTileAsset {
 public:
  std::vector<MonsterAnimEvent*> GetMonsterAnimEvents() const { return FindMonsters(); }

 private:
  Request GenerateObject() override;
  void OnPlaced(engine::SceneObject& object) override;
};

class MapTileAssetAllianceBuilding : public MapTileAsset {
 public:
  void Hide() override;

 protected:
  void FeedConstruction();

 private:
  Request GenerateObject() override;
  void OnPlaced(engine::SceneObject&) override { FeedConstruction(); }
  void OnLoadFailed() override;
};

class MapTileAssetAlliancePortal : public MapTileAssetAllianceBuilding {
 public:
  /// The object stays, so that its boss goes on with what it is doing.
  void Refresh() override { FeedConstruction(); }
  std::vector<MonsterAnimEvent*> GetMonsterAnimEvents() const { return FindMonsters(); }
};

class MapTileAssetBanner : public MapTileAsset {
 public:
  void Hide() override;

 private:
  Request GenerateObject() override;
  void OnPlaced(engine::SceneObject& object) override;
};

/// The bubble over a rebel camp, as long as the camp has knights.
class MapTileAssetRebelBubble : public MapTileAsset {
 public:
  void Show(ITileView& view) override;
  void Hide() override;

 private:
  Request GenerateObject() override;
  bool HasKnights() const;
  void Tick();

  Listeners _listeners{this};
};

class MapTileAssetUnknown : public MapTileAsset {
  Request GenerateObject() override { return CreateFixed("kingdom_unknown"); }
  void OnPlaced(engine::SceneObject& object) override;
};

/// The marker of a tile whose type this client doesn't know.
class KingdomMapUnknownTile : public engine::Component {
 public:
  void SetData(int32_t sizeX, int32_t sizeY, int32_t unitsPerTileX, int32_t unitsPerTileY);
  static void Describe(engine::ComponentDescription<KingdomMapUnknownTile>& type);

 private:
  Ref<engine::Transform> _coin;
  Ref<engine::Transform> _border;
};
