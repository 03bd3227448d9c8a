// The tile assets that show a state with an effect: shields, fire, building work, and the edge of a kingdom.
#pragma once

#include <array>

#include "framework/assets/visual_effect.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/kingdom/tiles/map_tile_view.h"
#include "game/features/kingdom/tiles/peace_shield_handler.h"

class KingdomMapDatabaseCell;

/// One effect while a condition holds. The condition is looked at whenever the tile is shown or refreshed.
class MapTileAssetVFX : public ITileAsset {
 public:
  void Show(ITileView& view) override;
  void Refresh() override { Show(*_view); }
  void Hide() override { _vfx.Destroy(); }

 protected:
  virtual bool CanShow(const KingdomMapDatabaseCell& row) const = 0;
  virtual std::string Path() const = 0;
  /// The effect stands on its tile.
  virtual void Init(engine::Transform& /*effect*/) {}

  MapTile& Tile() const { return TileOf(*_view); }

 private:
  void Place();

  ITileView* _view = nullptr;
  EffectCreater _vfx;
};

class MapTileAssetCityPeaceShield : public MapTileAssetVFX {
  bool CanShow(const KingdomMapDatabaseCell& row) const override;
  std::string Path() const override { return PrefabPathConstant::VFX_SCENE_CITYBUFF_1; }
};

class MapTileAssetCityMarchForbiddenShield : public MapTileAssetVFX {
  bool CanShow(const KingdomMapDatabaseCell& row) const override;
  std::string Path() const override { return PrefabPathConstant::VFX_SCENE_MARCH_FORBIDDEN_1; }
};

class MapTileAssetMiniWonderPeaceShield : public MapTileAssetVFX {
  bool CanShow(const KingdomMapDatabaseCell& row) const override;
  std::string Path() const override { return PrefabPathConstant::VFX_SCENE_CITYBUFF_2; }
};

/// A shield that a module decides on.
class MapTileAssetPeaceShield : public MapTileAssetVFX {
 public:
  /// The handler outlives the map.
  explicit MapTileAssetPeaceShield(const IMapTileAssetPeaceShieldHandler* handler) : _handler(handler) {}

 private:
  bool CanShow(const KingdomMapDatabaseCell&) const override;
  std::string Path() const override {
    return _handler ? _handler->GetPath() : PrefabPathConstant::VFX_SCENE_CITYBUFF_2;
  }
  void Init(engine::Transform& effect) override;

  const IMapTileAssetPeaceShieldHandler* _handler;
};

/// The smoke of a burning city.
class MapTileAssetImpaired : public MapTileAssetVFX {
  bool CanShow(const KingdomMapDatabaseCell& row) const override;
  std::string Path() const override { return PrefabPathConstant::VFX_TILES_CITY_IMPAIRED; }
};

/// An alliance's building that is being built, repaired or pulled down.
class MapTileAssetUnderConstruction : public MapTileAssetVFX {
  bool CanShow(const KingdomMapDatabaseCell&) const override { return !Path().empty(); }
  std::string Path() const override;
};

/// The line between two kingdoms is drawn once, by the first row and column of one of them. The last row and
/// column burn only where no kingdom follows.
class MapTileAssetBorderFire : public ITileAsset {
 public:
  enum BorderVisualEffect { Horizional = 0, Vertical = 1, Count = 2 };

  void Show(ITileView& view) override;
  void Refresh() override { Show(*_view); }
  void Hide() override;

 private:
  /// `across` is the step from a tile to its neighbour beyond that kind of line.
  void Update(BorderVisualEffect kind, bool isFirst, bool isLast, const struct WorldCoordinate& across);

  ITileView* _view = nullptr;
  std::array<std::unique_ptr<EffectCreater>, Count> _vfxCreaterList;  // most tiles never need one
};
