// What can be placed on the map: the player's city, in two ways, and the alliance's buildings.
#include "game/features/map_actions/placement/placers.h"

#include "data/config/alliance_building.h"
#include "data/config/game_configs.h"
#include "data/config/map_block.h"
#include "data/db/alliance_fortress.h"
#include "data/db/city.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/placement/place_banners.h"
#include "game/features/player/player_module.h"

namespace {

// Opens the concrete banner, then finds it again by its registered name as the base type that the
// placer works with. The result may be null, and BasePlacer tests it before each use.
template <class Banner>
BasePlaceBanner* OpenBanner(const std::shared_ptr<PlaceBannerParameter>& parameter) {
  Open<Banner>(parameter);
  return UIManager::Instance().FindUIMediator<BasePlaceBanner>(WindowSignature<Banner>::Name());
}

class CityPlacer : public BasePlacer {
 protected:
  explicit CityPlacer(const WorldCoordinate& place) : BasePlacer(place) {
    const StaticBuildingCollection& buildings = ModuleRefer::StaticMapDataModule().Buildings();
    const auto& city = ModuleRefer::PlayerModule().City();
    // The level is capped at the highest one for which there is map data: with data up to 25, a
    // city of level 30 looks like one of 25. Without a known city, level 1 is taken.
    _staticTileData = buildings.Get(
        TileType::City, std::min(buildings.GetMaxLevelByType(TileType::City), city ? city->level : 1));
  }
  // Without map data the path is empty and the footprint is a single tile.
  std::string GetPrefabPath() const override { return _staticTileData ? _staticTileData->Prefab : ""; }
  int32_t GetSizeX() const override { return _staticTileData ? _staticTileData->SizeX : 1; }
  int32_t GetSizeY() const override { return _staticTileData ? _staticTileData->SizeY : 1; }

 private:
  const StaticTileData* _staticTileData;
};

class AdvancedTeleportCityPlacer : public CityPlacer {
 public:
  explicit AdvancedTeleportCityPlacer(const WorldCoordinate& place) : CityPlacer(place) {}

 private:
  BasePlaceBanner* CreateBanner(const std::shared_ptr<PlaceBannerParameter>& parameter) override {
    return OpenBanner<AdvancedTeleportCityPlaceBanner>(parameter);
  }
  bool IsFree(const MapTile& tile) const override {
    // The common check comes first; black earth then only matters for a lord whose level is too
    // low.
    return BasePlacer::IsFree(tile) && (!tile.IsBlackEarth() || MayLiveOnBlackEarth());
  }
};

/// The city stays where the server has found room for it. Whoever tries to drag it is told so, a few times.
class AllianceTeleportCityPlacer : public CityPlacer {
 public:
  // This first notice isn't taken from _tipsCount, so up to four can appear in all.
  explicit AllianceTeleportCityPlacer(const WorldCoordinate& place) : CityPlacer(place) { Tell(); }

 private:
  static constexpr int32_t TIPS_COUNT = 3;

  BasePlaceBanner* CreateBanner(const std::shared_ptr<PlaceBannerParameter>& parameter) override {
    return OpenBanner<AllianceTeleportCityPlaceBanner>(parameter);
  }
  bool CanDrag() override {
    // Every update of a drag asks this, many times for one gesture. The cooling flag lets one
    // notice through until the timer has run out, and the count ends them after three. The answer
    // stays false throughout, so the footprint never moves.
    if (!_isCooling && _tipsCount > 0) {
      --_tipsCount;
      Tell();
      _isCooling = true;
      _cooling.After(1, [this] { _isCooling = false; });
    }
    return false;
  }
  static void Tell() { Toast("toast_relocator_issue_tip"); }

  int32_t _tipsCount = TIPS_COUNT;
  bool _isCooling = false;
  // Its own listeners, as those of BasePlacer are private.
  Listeners _cooling{this};
};

class AllianceFortressPlacer : public BasePlacer {
 public:
  AllianceFortressPlacer(const WorldCoordinate& place, int32_t i_alliance_building)
      : BasePlacer(place),
        _allianceBuildingsConfigCell(ConfigRefer::AllianceBuildingsConfig().Find(i_alliance_building)),
        _blockTileConfigCell(_allianceBuildingsConfigCell
                                 ? _allianceBuildingsConfigCell->KingdomBuildingInfo2Cell()
                                 : nullptr) {}

 private:
  BasePlaceBanner* CreateBanner(const std::shared_ptr<PlaceBannerParameter>& parameter) override {
    // Has to be written before the banner opens, because the banner finds the building through it.
    // An unknown building leaves 0.
    parameter->i_alliance_building =
        _allianceBuildingsConfigCell ? _allianceBuildingsConfigCell->InternalId : 0;
    return OpenBanner<AllianceFortressPlaceBanner>(parameter);
  }
  std::string GetPrefabPath() const override {
    return _blockTileConfigCell ? _blockTileConfigCell->Prefab : "";
  }
  // Radius is used as the full side in tiles, so a value of 3 covers 3 by 3 tiles.
  int32_t GetSizeX() const override { return _blockTileConfigCell ? _blockTileConfigCell->Radius : 1; }
  int32_t GetSizeY() const override { return GetSizeX(); }

  /// The first building may stand anywhere but on black earth; all others need the alliance's own territory.
  bool IsFree(const MapTile& tile) const override {
    // These tests hold for the first building too, so they come before the exception for it.
    if (!BasePlacer::IsFree(tile) || tile.IsBlackEarth()) return false;
    if (_allianceBuildingsConfigCell && _allianceBuildingsConfigCell->Id == "alliance_fortress") return true;
    const auto buildings = DBRefer::AllianceFortressDatabase().GetAllianceFortressByAllianceId(
        ModuleRefer::PlayerModule().AllianceID());
    // Each square is judged alone and needs just one building whose territory contains it, so a
    // footprint may span the territories of two neighbours. An alliance without buildings has no
    // free tile for anything but its fortress.
    return std::ranges::any_of(buildings,
                               [&](const auto& building) { return building->ContainsTile(tile.Location()); });
  }

  // Must stay declared before _blockTileConfigCell: members are initialised in this order, and the
  // second is read from the first.
  const AllianceBuildingsConfigCell* _allianceBuildingsConfigCell;
  const BlockTileConfigCell* _blockTileConfigCell;
};

}  // namespace

// Without a configured value the limit is 0.
int32_t LowestLevelOnBlackEarth() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::BLACK_LAND_MIGRATE_MIN_LEVEL,
                                                      0);
}

bool MayLiveOnBlackEarth() {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  // As long as the player's data isn't there, nobody is held back.
  return !user || user->level >= LowestLevelOnBlackEarth();
}

std::shared_ptr<BasePlacer> CreatePlacer(PlaceType type, const WorldCoordinate& place,
                                         int32_t i_alliance_building) {
  switch (type) {
    case PlaceType::AdvanceTeleport:
      return std::make_shared<AdvancedTeleportCityPlacer>(place);
    case PlaceType::AllianceTeleport:
      return std::make_shared<AllianceTeleportCityPlacer>(place);
    case PlaceType::AllianceFortress:
      return std::make_shared<AllianceFortressPlacer>(place, i_alliance_building);
    // None and AlliancePortal end here as well, so callers must be ready for null.
    default:
      NLogger::Error("[PlaceTile] Error type {0}", static_cast<int>(type));
      return nullptr;
  }
}
