// What a tile of the kingdom map shows. A view is an ordered list of assets, each an object from the map's pool: the
// terrain, a building, its sign. There is one kind of view for each kind of tile; views are used again.
#pragma once

#include <any>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/managed.h"
#include "base/ref.h"
#include "data/tile_type.h"
#include "framework/assets/game_object_pool.h"

namespace engine {
class SceneObject;
}
class MapTile;

/// For components of map objects that show something of their tile: signs, construction sites, markers.
class IMapTileReceiver {
 public:
  virtual ~IMapTileReceiver() = default;
  /// Called when the object takes its place, and whenever the tile's data have changed.
  virtual void SetTile(MapTile& tile) = 0;
  /// The object goes back to its pool.
  virtual void ReleaseTile() {}
};

/// The object that an asset asks for.
struct TileTemplate {
  std::string prefab;
  int32_t priority = 0;     // higher ones are made first
  bool syncCreate = false;  // as soon as the template has loaded
};

/// One object on a tile.
class MapTileAsset : public Managed {
 public:
  /// What to show on a tile; nothing when it has no such thing.
  using Find = std::optional<TileTemplate> (*)(const MapTile& tile);

  explicit MapTileAsset(Find find) : _find(find) {}
  ~MapTileAsset() override { Hide(); }

  void Show(MapTile& tile);
  void Hide();
  /// Takes the object anew; one of the same template only learns of the tile's new data.
  void Refresh();
  engine::SceneObject* Object() const { return _asset.Get(); }

 private:
  void OnLoaded(engine::SceneObject* object, const std::any&);
  void TellReceivers();

  Find _find;
  MapTile* _tile = nullptr;  // while shown
  std::string _prefab;
  std::shared_ptr<GameObjectRequest> _request;
  Ref<engine::SceneObject> _asset;
};

class MapTileView {
 public:
  MapTileView(size_t kind, const std::vector<MapTileAsset::Find>& assets);

  void SetTile(MapTile* tile) { _mapTile = tile; }
  MapTile* GetTile() const { return _mapTile; }
  void Show();
  void Hide();
  /// Does nothing while hidden.
  void Refresh();
  const std::vector<std::shared_ptr<MapTileAsset>>& Assets() const { return _assets; }
  size_t Kind() const { return _kind; }

 private:
  size_t _kind;
  std::vector<std::shared_ptr<MapTileAsset>> _assets;
  MapTile* _mapTile = nullptr;
  bool _visible = false;
};

class MapTileViewFactory {
 public:
  MapTileViewFactory();

  /// A view for that type; types that this client doesn't know get a marker.
  std::shared_ptr<MapTileView> Create(TileType type);
  /// Takes a hidden view back.
  void Destroy(std::shared_ptr<MapTileView> view) { _pools[view->Kind()].push_back(std::move(view)); }

 private:
  std::vector<std::vector<std::shared_ptr<MapTileView>>> _pools;  // by kind of view
};
