// DungeonTileView: what shows a tile, as a list of assets that each show one part of it. Views are kept for
// reuse, by the type of cell or room that they are for.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "base/ordered_map.h"
#include "game/features/dungeon/maze/dungeon_types.h"
#include "game/features/dungeon/tiles/dungeon_tile.h"
#include "game/features/dungeon/tiles/dungeon_tile_assets.h"

// Shows a tile through a list of assets and keeps the views for reuse. A factory finds the pool
// for a type, which hands out a waiting view or makes one whose constructor adds its assets.
// SetTile must come before Show, because the assets ask the view for the tile's position, location
// and grid. Destroy puts the view back, but neither it nor the pool hides the view or clears its
// tile, so the caller must hide it first.
class DungeonTileView : public Managed, public ITileView {
 public:
  // A tile of another class leaves null here, just as a null tile does.
  void SetTile(ITile* tile) override { _tile = dynamic_cast<DungeonTile*>(tile); }
  ITile* GetTile() const override { return _tile; }

  virtual void Show();
  virtual void Hide();
  void Refresh();
  virtual void OnEnable();
  virtual void OnDisable();
  void OnSightChanged();

  // This and the two getters below read the tile without a check, so they need one to be set.
  engine::Vector3 Position() const { return _tile->GetPosition(); }
  const WorldCoordinate& Location() const { return _tile->Location(); }
  DungeonGridView& GridView() const { return _tile->GridView(); }

  void AddAsset(std::shared_ptr<DungeonTileAsset> asset) { _assets.push_back(std::move(asset)); }
  // The index follows the order of adding; one past the end throws std::out_of_range.
  DungeonTileAsset& GetAsset(size_t index) const { return *_assets.at(index); }
  /// The first one of a class, or null.
  template <class T>
  T* GetTileAsset() const {
    for (const auto& asset : _assets) {
      // A base class matches as well. Asking a monster room's view for DungeonTileSingleAsset
      // passes over the monsters, which aren't derived from it, and gives the god light.
      if (T* found = dynamic_cast<T*>(asset.get())) return found;
    }
    return nullptr;
  }

 private:
  std::vector<std::shared_ptr<DungeonTileAsset>> _assets;
  DungeonTile* _tile = nullptr;  // owned by the grid's view, which outlives the tile's
};

/// A view with one asset of each class, in this order.
template <class... Assets>
class DungeonTileViewOf : public DungeonTileView {
 public:
  // The fold runs from left to right, so the indices follow the template's arguments: in the
  // gear's floor view 0 is the gear, 1 the drain and 2 the border. Every view makes its own
  // assets, as they keep the state of one tile.
  DungeonTileViewOf() { (AddAsset(std::make_shared<Assets>()), ...); }
};

class DungeonCellTileViewWall : public DungeonTileViewOf<DungeonCellTileAssetWall> {};
class DungeonCellTileViewBlock : public DungeonTileViewOf<DungeonCellTileAssetBlock> {};
/// A floor with something on it.
template <class... Assets>
using FloorView = DungeonTileViewOf<Assets..., DungeonCellTileAssetDrain, DungeonCellTileAssetBorder>;
class DungeonCellTileViewDecorate : public FloorView<DungeonCellTileAssetDecorate> {};
class DungeonCellTileViewDoor : public FloorView<DungeonCellTileAssetDoor> {};
class DungeonCellTileViewGear : public FloorView<DungeonCellTileAssetGear> {};
class DungeonCellTileViewTreasure : public FloorView<DungeonCellTileAssetTreasure> {};
class DungeonCellTileViewTreasureDoor : public FloorView<DungeonCellTileAssetTreasureDoor> {};
class DungeonCellTileViewTreasureDoorL : public FloorView<DungeonCellTileAssetTreasureDoorL> {};
class DungeonCellTileViewTreasureDoorR : public FloorView<DungeonCellTileAssetTreasureDoorR> {};
// With no arguments of its own the list starts with the drain, at index 0.
class DungeonCellTileViewWalkable : public FloorView<> {};

class DungeonRoomTileViewNone : public DungeonTileViewOf<DungeonRoomTileAssetGodLight> {};
class DungeonRoomTileViewMonster
    : public DungeonTileViewOf<DungeonRoomTileAssetMonster, DungeonRoomTileAssetGodLight> {};
class DungeonRoomTileViewBoss
    : public DungeonTileViewOf<DungeonRoomTileAssetMonster, DungeonRoomTileAssetNext,
                               DungeonRoomTileAssetGodLight> {};
class DungeonRoomTileViewNext
    : public DungeonTileViewOf<DungeonRoomTileAssetNext, DungeonRoomTileAssetGodLight> {};
class DungeonRoomTileViewEntrance
    : public DungeonTileViewOf<DungeonRoomTileAssetEntrance, DungeonRoomTileAssetGodLight> {};
class DungeonRoomTileViewTrigger : public DungeonTileViewOf<DungeonRoomTileAssetTrigger> {};

// Hides the class of the views, so that a factory can hold pools of different ones in a single
// map.
class IDungeonTileViewPool {
 public:
  virtual ~IDungeonTileViewPool() = default;
  virtual std::shared_ptr<DungeonTileView> Allocate() = 0;
  /// Takes back views of its own class only.
  virtual void Release(std::shared_ptr<DungeonTileView> view) = 0;
  virtual void Clear() = 0;
};

template <class View>
class DungeonTileViewPool final : public IDungeonTileViewPool {
 public:
  std::shared_ptr<DungeonTileView> Allocate() override {
    if (_pool.empty()) {
      return std::make_shared<View>();
    }
    // The view released last goes out first. It still points to its former tile until SetTile is
    // called.
    auto view = std::move(_pool.back());
    _pool.pop_back();
    return view;
  }
  void Release(std::shared_ptr<DungeonTileView> view) override {
    // A null or a view of another class fails the cast and is dropped, which keeps the pool to one
    // class.
    if (auto own = std::dynamic_pointer_cast<View>(std::move(view))) _pool.push_back(std::move(own));
  }
  // Drops only the views that wait here; those handed out aren't tracked and can still be released
  // later.
  void Clear() override { _pool.clear(); }

 private:
  std::vector<std::shared_ptr<View>> _pool;
};

/// A pool for each type of cell or room that shows anything.
template <class Type>
class DungeonTileViewFactory {
 public:
  std::shared_ptr<DungeonTileView> Create(Type type) const {
    const auto* pool = _pools.Find(type);
    // Find gives a pointer to the map's entry, hence the double dereference. Null means that
    // nothing is shown for this type.
    return pool ? (*pool)->Allocate() : nullptr;
  }
  void Destroy(Type type, std::shared_ptr<DungeonTileView> view) const {
    // The type must be the one given to Create, or a pool of another class discards the view.
    // Without a pool the view is simply let go.
    if (const auto* pool = _pools.Find(type)) (*pool)->Release(std::move(view));
  }

 protected:
  template <class View>
  void AddPool(Type type) {
    // A second call for the same type replaces the pool together with the views waiting in it.
    _pools[type] = std::make_shared<DungeonTileViewPool<View>>();
  }

 private:
  OrderedMap<Type, std::shared_ptr<IDungeonTileViewPool>> _pools;
};

class DungeonCellTileViewFactory final : public DungeonTileViewFactory<DungeonCellType> {
 public:
  DungeonCellTileViewFactory();
};

class DungeonRoomTileViewFactory final : public DungeonTileViewFactory<DungeonRoomType> {
 public:
  DungeonRoomTileViewFactory();
};
