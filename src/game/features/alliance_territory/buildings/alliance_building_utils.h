// AllianceBuildingUtils: which building stands on a tile, who may place one, and the colours of their states.
#pragma once

#include <memory>
#include <string>

#include "data/alliance_building_data.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_portal.h"

class AllianceBuildingsConfigCell;
class KingdomMapDatabaseCell;

namespace AllianceBuildingConstant {
inline constexpr const char* ALLIANCE_PORTAL = "alliance_portal";
}

namespace AllianceBuildingUtils {

/// Null for a building that the client doesn't know yet, and for anything else on the map.
std::shared_ptr<IAllianceBuildingData> GetBuildingDatabaseCell(const KingdomMapDatabaseCell& mapCell);

std::string GetColorByBuildingState(AllianceBuildingState state);
std::string GetColorByBuildingState(AllianceFortressDatabaseCell::EnumState state);
std::string GetColorByBuildingState(AlliancePortalDatabaseCell::EnumState state);
/// What the building does now, in its colour.
std::string ColoredState(const IAllianceBuildingData& building);

/// Whether the player's rank lets him place that kind of building, and why not.
bool MeCanBuild(const AllianceBuildingsConfigCell& cell);
std::string GetCannotbuildingReason(const AllianceBuildingsConfigCell& cell);

}  // namespace AllianceBuildingUtils
