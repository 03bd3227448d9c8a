// MapTileView: what a tile of the kingdom map shows. It is an ordered list of assets, each one visual part:
// the terrain, a building, its banner, a shield. Views come from pools and go from tile to tile.
#pragma once

#include <memory>
#include <vector>

#include "data/tile_type.h"
#include "game/base/tile.h"

class MapTile;

class ITileAsset {
 public:
  virtual ~ITileAsset() = default;
  /// The view has a tile, and outlives the asset.
  virtual void Show(ITileView& view) = 0;
  virtual void Refresh() = 0;
  virtual void Hide() = 0;
};

class MapTileView : public ITileView {
 public:
  void SetTile(ITile* tile) override;
  ITile* GetTile() const override;
  virtual void Show();
  virtual void Hide();
  /// Does nothing while the view is hidden.
  void Refresh();

  void AddAsset(std::shared_ptr<ITileAsset> asset) { _assets.push_back(std::move(asset)); }
  ITileAsset& GetAsset(size_t index) const { return *_assets.at(index); }

 private:
  std::vector<std::shared_ptr<ITileAsset>> _assets;
  MapTile* _mapTile = nullptr;
  bool _visible = false;
};

/// The tile of a view that is shown.
MapTile& TileOf(const ITileView& view);

class IMapTileViewPool {
 public:
  virtual ~IMapTileViewPool() = default;
  virtual std::unique_ptr<MapTileView> Allocate() = 0;
  virtual void Release(std::unique_ptr<MapTileView> view) = 0;
  virtual void Clear() = 0;
};

class IMapTileViewFactory {
 public:
  virtual ~IMapTileViewFactory() = default;
  /// May give none.
  virtual std::unique_ptr<MapTileView> Create(TileType type) = 0;
  /// Takes a hidden view back.
  virtual void Destroy(TileType type, std::unique_ptr<MapTileView> view) = 0;
};
