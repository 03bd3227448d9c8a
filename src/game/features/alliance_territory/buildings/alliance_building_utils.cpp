/*
 * Finds the database row of the alliance building on a map tile, and turns a building's kind and
 * state and the player's rank into the texts and colours that windows show. The lookup starts from
 * the tile's alliance and type. The colour overloads share one table, except that the portal's own
 * states have a rule of their own.
 */
#include "game/features/alliance_territory/buildings/alliance_building_utils.h"

#include "data/config/alliance_building.h"
#include "data/db/alliance_hospital.h"
#include "data/db/kingdom_map.h"
#include "data/tile_type.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/ui/ui_utils.h"

using Type = AllianceBuildingsConfigCell::EnumType;

std::shared_ptr<IAllianceBuildingData> AllianceBuildingUtils::GetBuildingDatabaseCell(
    const KingdomMapDatabaseCell& mapCell) {
  const int64_t alliance = mapCell.AllianceID();
  switch (static_cast<TileType>(mapCell.resource_type)) {
    case TileType::AllianceFortress:
    case TileType::AllianceTower:
      // Portal and hospital are found by the alliance alone, but a fortress or tower also needs
      // the tile's resource id to tell it from the alliance's others.
      return DBRefer::AllianceFortressDatabase().FindCell(alliance, mapCell.resource_id);
    case TileType::AlliancePortal:
      return DBRefer::AlliancePortalDatabase().FindCell(alliance);
    case TileType::AllianceHospital:
      return DBRefer::AllianceHospitalDatabase().FindCell(alliance);
    default:
      // Any tile that isn't one of the four types above ends here, so callers have to test the
      // result for null.
      NLogger::Error("Unknown TileType:{0}, KingdomMapDatabaseCell.Location:{1}", mapCell.resource_type,
                     mapCell.Location().ToString());
      return nullptr;
  }
}

std::string AllianceBuildingUtils::GetColorByBuildingState(AllianceBuildingState state) {
  switch (state) {
    case AllianceBuildingState::complete:
    case AllianceBuildingState::un_complete:
    case AllianceBuildingState::un_defend:
      return ColorConstant::TEXT_ORANGE;
    case AllianceBuildingState::broken:
    case AllianceBuildingState::demolishing:
      return ColorConstant::TEXT_RED;
    // Building, repairing and defending are among the states that come here.
    default:
      return ColorConstant::TEXT_GREEN;
  }
}

std::string AllianceBuildingUtils::GetColorByBuildingState(AllianceFortressDatabaseCell::EnumState state) {
  // The cast goes by number, so both enums must give the same state the same value.
  return GetColorByBuildingState(static_cast<AllianceBuildingState>(state));
}

std::string AllianceBuildingUtils::GetColorByBuildingState(AlliancePortalDatabaseCell::EnumState state) {
  using enum AlliancePortalDatabaseCell::EnumState;
  // Unlike the shared table, this never gives red.
  return state == un_complete || state == complete ? ColorConstant::TEXT_ORANGE : ColorConstant::TEXT_GREEN;
}

std::string AllianceBuildingUtils::ColoredState(const IAllianceBuildingData& building) {
  // GetState gives an AllianceBuildingState, so the shared table colours every building here,
  // portals included.
  return UIUtils::Colorful(building.GetStateDes(), GetColorByBuildingState(building.GetState()));
}

bool AllianceBuildingUtils::MeCanBuild(const AllianceBuildingsConfigCell& cell) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // A portal needs R4; every other kind needs R5.
  return cell.BuildingType() == Type::Portal ? player.IsR4orAbove() : player.IsR5orAbove();
}

// Goes by the kind alone and doesn't look at the rank, so it makes sense only after MeCanBuild has
// said no. A change of the ranks there needs new texts here.
std::string AllianceBuildingUtils::GetCannotbuildingReason(const AllianceBuildingsConfigCell& cell) {
  switch (cell.BuildingType()) {
    case Type::Portal:
      return Utils::I18N("toast_alliance_r4_needed");
    case Type::Hospital:
      return Utils::I18N("toast_alliance_hospital_not_enough_rank");
    default:
      return Utils::I18N("toast_alliance_place_fortress_leader");
  }
}
