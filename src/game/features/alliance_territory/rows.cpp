// Members of this feature's table and database rows that need the game's modules.
#include "data/config/alliance_building.h"
#include "data/config/game_configs.h"
#include "data/config/map_block.h"
#include "data/db/alliance.h"
#include "data/db/alliance_building_row.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "game/base/common_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance_territory/ceremony/alliance_ceremony_module.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/ui/amount_format.h"
#include "util/localization/i18n.h"
#include "util/ui/ui_utils.h"

namespace {

/// By AllianceBuildingState.
constexpr const char* BuildingStateTexts[] = {
    "building_status_under_construction", "id_completed",
    "building_status_unfinished",         "building_status_damaged",
    "building_status_not_garrisoned",     "building_status_garrisoned",
    "building_status_under_repair",       "building_status_being_sabotaged",
};

/// The server may send a state as any number.
template <class State>
bool IsKnown(State state) {
  // The cast turns a negative number into a huge one, so one comparison covers both ends. With the
  // eight texts above, 0 to 7 are known, while 8 and -1 are not.
  return static_cast<size_t>(state) < std::size(BuildingStateTexts);
}

/// Each member's points have a limit, so a small alliance can't open every chest.
std::string HintForAlliance(int32_t neededPoints) {
  // A limit that is missing or 0 is raised to 1, as it is the divisor below.
  const int32_t most = std::max(1, ConfigRefer::GameConfigsConfig().GetIntValue(
                                       GameConfigNameConstant::ALLIANCE_CEREMONY_PERSONAL_SCORE_LIMIT, 0));
  // Division rounded up: 1000 points at 300 a member give 1299 / 300 = 4, since three members
  // could reach only 900.
  const int32_t members = (neededPoints + most - 1) / most;
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  // Too few members is told with the number needed. An alliance that is large enough, and also a
  // player without one, gets the text about activity.
  return alliance && alliance->member_count < members
             ? Utils::I18N("alliance_ceremony_more_members_needed", "0", members, "1", most)
             : Utils::I18N("alliance_ceremony_not_enough_activity");
}

}  // namespace

bool AllianceCeremonyRewardConfigCell::IsActivityClaimed() const {
  return ModuleRefer::AllianceCeremonyModule().IsActivityClaimed(InternalId);
}

// Both scores must be reached, and reaching them exactly is enough: the alliance's points alone
// don't open a chest for a member who has done too little.
bool AllianceCeremonyRewardConfigCell::IsActivityCanClaim() const {
  AllianceCeremonyModule& ceremony = ModuleRefer::AllianceCeremonyModule();
  return ceremony.GetAlliancePoint() >= ScoreAlliance && ceremony.GetPersonalPoint() >= ScorePerson &&
         !IsActivityClaimed();
}

// The order of the checks carries the meaning. After claimed, claimable and too few alliance
// points are ruled out, only the player's own points can be lacking, so the last text needs no
// check.
std::string AllianceCeremonyRewardConfigCell::GetStateHint() const {
  AllianceCeremonyModule& ceremony = ModuleRefer::AllianceCeremonyModule();
  if (IsActivityClaimed()) return Utils::I18N("id_uppercase_claimed");
  if (IsActivityCanClaim()) return Utils::I18N("alliance_ceremony_rewards_can_claim");
  if (ceremony.GetAlliancePoint() < ScoreAlliance) return HintForAlliance(ScoreAlliance);
  // Only what the player has so far is red; the required points keep the normal colour.
  const std::string points =
      UIUtils::Colorful(AmountFormat::Whole(ceremony.GetPersonalPoint()), ColorConstant::TEXT_RED);
  return Utils::I18N("alliance_ceremony_chest_activity_require", "0", points, "1",
                     AmountFormat::Whole(ScorePerson));
}

// Follows the row to its building and from there to the map tile that holds the name. If either
// config row is missing, the name is empty.
template <class Row>
std::string AllianceBuildingRow<Row>::GetLocName() const {
  const AllianceBuildingsConfigCell* building = GetAllianceBuilding();
  const BlockTileConfigCell* tile = building ? building->KingdomBuildingInfo2Cell() : nullptr;
  return tile ? tile->LocName() : "";
}

template <class Row>
Coordinate AllianceBuildingRow<Row>::GetLocation() const {
  return Coordinate(static_cast<int32_t>(Self().kid), static_cast<int32_t>(Self().map_x),
                    static_cast<int32_t>(Self().map_y));
}

// Null when the table has no building with this id, so callers must check, as GetLocName does.
template <class Row>
AllianceBuildingsConfigCell* AllianceBuildingRow<Row>::GetAllianceBuilding() const {
  return ConfigRefer::AllianceBuildingsConfig().Find(static_cast<int32_t>(Self().i_alliance_building));
}

// Opens the panel to choose troops for a march to the building; no march is sent from here.
template <class Row>
void AllianceBuildingRow<Row>::SendTroops(const Coordinate& location, const KingdomMapDatabaseCell& mapCell) {
  using MarchType = MarchDatabaseCell::EnumType;
  // Settled by the row type: a fortress gets a reinforce march, the hospital and the portal get a
  // build march.
  const MarchType type =
      std::is_same_v<Row, AllianceFortressDatabaseCell> ? MarchType::reinforce : MarchType::build;
  ModuleRefer::MarchModule().OpenGarrisonPanel(MarchUtils::GenerateStartMarchParameter(
      location, type, static_cast<TileType>(mapCell.resource_type), mapCell.resource_id));
}

// An unknown number counts as un_complete here, while GetStateDes returns an empty text for it. A
// state of 12 is thus treated as unfinished but not described as such.
template <class Row>
AllianceBuildingState AllianceBuildingRow<Row>::GetState() const {
  return IsKnown(Self().state) ? static_cast<AllianceBuildingState>(Self().state)
                               : AllianceBuildingState::un_complete;
}

template <class Row>
std::string AllianceBuildingRow<Row>::GetStateDes() const {
  // The state is the index into BuildingStateTexts, so a new state needs its text at the same
  // position. IsKnown must come first to keep the index inside the array.
  return IsKnown(Self().state) ? Utils::I18N(BuildingStateTexts[static_cast<size_t>(Self().state)]) : "";
}

// The template's members are defined in this source file, so other files can link to them only for
// the rows instantiated here. A further kind of building needs its own line.
template class AllianceBuildingRow<AllianceFortressDatabaseCell>;
template class AllianceBuildingRow<AllianceHospitalDatabaseCell>;
template class AllianceBuildingRow<AlliancePortalDatabaseCell>;

// The three Demolish methods share a signature, but each goes through the module that handles its
// building. They act on the coordinates given, not on those of the row.
void AllianceFortressDatabaseCell::Demolish(int32_t mapX, int32_t mapY) {
  ModuleRefer::AllianceModule().TakeBackAllianceBuilding(mapX, mapY);
}

void AllianceHospitalDatabaseCell::Demolish(int32_t mapX, int32_t mapY) {
  ModuleRefer::AllianceHospitalModule().Demolish(mapX, mapY);
}

void AlliancePortalDatabaseCell::Demolish(int32_t mapX, int32_t mapY) {
  ModuleRefer::AlliancePortalModule().SendTakeBackAllianceBuild(mapX, mapY);
}
