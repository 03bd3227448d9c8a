// When each effect of a tile is shown.
#include "game/features/kingdom/tiles/map_tile_effects.h"

#include "data/db/alliance_fortress.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "data/db/wonder.h"
#include "game/base/common_constant.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/tiles/map_tile.h"

namespace {

// Decides from database rows which effects a tile shows. For the effects tied to a row, Show drops
// the old effect, asks CanShow, and creates the one that Path names; Place then positions it and
// Init may adjust it. Border fire ignores the row and goes by the tile's place in its kingdom and
// by whether the next kingdom is active. A missing database cell means no effect.
std::shared_ptr<CityDatabaseCell> CityOn(const KingdomMapDatabaseCell& row) {
  return DBRefer::CityDatabase().FindCell(row.owner_id);
}

// Each cell type has its own state enum, so the template compares with that type's value. A null
// building isn't being built.
template <class Cell>
bool IsBeingBuilt(const std::shared_ptr<Cell>& building) {
  return building && building->state == Cell::EnumState::building;
}

std::string WorkOnFortress(const KingdomMapDatabaseCell& row, const char* construction,
                           const char* demolition) {
  using enum AllianceFortressDatabaseCell::EnumState;
  // Fortresses and towers share this table, keyed by alliance and resource id; the caller picks
  // the effects. Any state but building, repairing or demolishing gives an empty path, which
  // CanShow reads as no effect.
  const auto fortress = DBRefer::AllianceFortressDatabase().FindCell(row.alliance_id, row.resource_id);
  if (!fortress) return "";
  if (fortress->state == building || fortress->state == repairing) return construction;
  return fortress->state == demolishing ? demolition : "";
}

}  // namespace

void MapTileAssetVFX::Show(ITileView& view) {
  _view = &view;
  // Refresh is Show again, so the old effect has to go first; otherwise it would stay after its
  // condition ended.
  Hide();
  // The row is tested before CanShow and Path, because Path may dereference it.
  if (const auto& row = Tile().Row(); row && CanShow(*row)) {
    // The holder is a member, and doesn't call once it is gone.
    _vfx.Create(
        Path(), PoolUsage::MAP, Tile().GridMap().Parent(), [this] { Place(); }, false);
  }
}

void MapTileAssetVFX::Place() {
  // The callback can find no effect, and then there is nothing to place.
  if (!_vfx.Effect()) return;
  engine::Transform& effect = _vfx.Effect()->AttachedObject()->Place();
  effect.SetLocalPosition(Tile().Position());
  // Comes after the position is set, so a subclass can replace it, as the handler's shield does
  // with its offset.
  Init(effect);
}

bool MapTileAssetCityPeaceShield::CanShow(const KingdomMapDatabaseCell& row) const {
  const auto city = CityOn(row);
  // A job id of 0 means that no shield is running.
  return city && city->peace_shield_job_id != 0;
}

bool MapTileAssetCityMarchForbiddenShield::CanShow(const KingdomMapDatabaseCell& row) const {
  const auto city = CityOn(row);
  return city && city->be_controled_job_id != 0;
}

bool MapTileAssetImpaired::CanShow(const KingdomMapDatabaseCell& row) const {
  const auto city = CityOn(row);
  return city && city->state == CityDatabaseCell::EnumState::onfire;
}

bool MapTileAssetMiniWonderPeaceShield::CanShow(const KingdomMapDatabaseCell& row) const {
  using enum MiniWonderDatabaseCell::EnumState;
  // Wonders are found by kingdom and resource id. Both the unopened and the protected state carry
  // the shield.
  const auto wonder = DBRefer::MiniWonderDatabase().FindCell(row.kid, row.resource_id);
  return wonder && (wonder->state == unOpen || wonder->state == protecte);
}

bool MapTileAssetPeaceShield::CanShow(const KingdomMapDatabaseCell&) const {
  // Without a handler nothing is shown, so Init, which runs only after this has passed, can use
  // _handler without a test.
  return _handler && _handler->CanShow(Tile());
}

void MapTileAssetPeaceShield::Init(engine::Transform& effect) {
  effect.SetLocalScale(engine::Vector3(_handler->GetScale()));
  effect.SetLocalPosition(Tile().Position() + _handler->GetOffset());
}

std::string MapTileAssetUnderConstruction::Path() const {
  // Show has checked the row before this runs. Path is worked out twice for each effect: in
  // CanShow, to see whether it is empty, and again for the creation.
  const KingdomMapDatabaseCell& row = *Tile().Row();
  switch (Tile().ServerTileType()) {
    case TileType::AllianceFortress:
      return WorkOnFortress(row, PrefabPathConstant::VFX_KINGDOM_ALLIANCE_FORTRESS_UNDER_CONSTRUCTION,
                            PrefabPathConstant::VFX_KINGDOM_ALLIANCE_FORTRESS_UNDER_DESTRUCTION);
    case TileType::AllianceTower:
      return WorkOnFortress(row, PrefabPathConstant::VFX_KINGDOM_ALLIANCE_TOWER_UNDER_CONSTRUCTION,
                            PrefabPathConstant::VFX_KINGDOM_ALLIANCE_TOWER_UNDER_DESTRUCTION);
    case TileType::AlliancePortal:
      return IsBeingBuilt(DBRefer::AlliancePortalDatabase().FindCell(row.alliance_id))
                 ? PrefabPathConstant::VFX_KINGDOM_ALLIANCE_PORTAL_UNDER_CONSTRUCTION
                 : "";
    case TileType::AllianceHospital:
      return IsBeingBuilt(DBRefer::AllianceHospitalDatabase().FindCell(row.alliance_id))
                 ? PrefabPathConstant::VFX_KINGDOM_ALLIANCE_HOSPITAL_UNDER_CONSTRUCTION
                 : "";
    default:
      return "";
  }
}

void MapTileAssetBorderFire::Show(ITileView& view) {
  _view = &view;
  const MapTile& tile = TileOf(view);
  const MapDimensions& map = tile.StaticTerrains();
  // The place within the kingdom, counted from 0. With 512 tiles a side, Y 0 is the first row and
  // Y 511 the last, since 511 + 1 == 512.
  const WorldCoordinate place =
      MapUtils::CalculateRelativeCoordinate(tile.TileCoords(), map.TilesPerMapX, map.TilesPerMapY);
  Update(Horizional, place.Y == 0, place.Y + 1 == map.TilesPerMapY, {0, 1});
  Update(Vertical, place.X == 0, place.X + 1 == map.TilesPerMapX, {1, 0});
}

void MapTileAssetBorderFire::Update(BorderVisualEffect kind, bool isFirst, bool isLast,
                                    const WorldCoordinate& across) {
  constexpr const char* Paths[Count] = {PrefabPathConstant::VFX_BORDER_FIRE_HORIZIONAL,
                                        PrefabPathConstant::VFX_BORDER_FIRE_VERTICAL};
  const MapTile& tile = TileOf(*_view);
  const MapDimensions& map = tile.StaticTerrains();
  const WorldCoordinate beyond = tile.TileCoords() + across;
  std::unique_ptr<EffectCreater>& fire = _vfxCreaterList[kind];
  // Inner tiles have no fire. A last tile has none while the kingdom beyond is active, because
  // that kingdom's first row or column draws the shared line.
  if (!isFirst && (!isLast || tile.GridMap().IsKingdomActive(MapUtils::CalculateKingdomID(beyond, map)))) {
    if (fire) fire->Destroy();
    return;
  }
  if (!fire) fire = std::make_unique<EffectCreater>();
  // A fire that is loading or burning is left alone, so a refresh doesn't start it anew.
  if (fire->GetCreateState() != EffectCreater::CreateState::none) return;
  // A first tile burns at its own position, a last one at that of the neighbour beyond, so both
  // lie on the line between the kingdoms.
  fire->Create(Paths[kind], PoolUsage::MAP, tile.GridMap().Parent(),
               isFirst ? tile.Position() : MapUtils::CalculatePosition(beyond, map), true);
}

void MapTileAssetBorderFire::Hide() {
  // The creators are kept for the next Show. An entry is null where the tile never had that line.
  for (const auto& fire : _vfxCreaterList) {
    if (fire) fire->Destroy();
  }
}
