/*
 * Helpers for alliance buildings: they read which marches stand in one and count their troops,
 * give the texts for its name and state, and open the march panel towards it. A garrison holds
 * only march ids, so troop numbers are looked up in the march database at the moment of counting.
 */
#include "data/alliance_building_data.h"

#include "data/config/alliance_building.h"
#include "data/config/map_block.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "framework/core/data_utils.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_ui_params.h"
#include "game/features/march/march_utils.h"
#include "util/localization/i18n.h"

MarchesByUid ReadGarrison(const Json& troops) {
  return troops.IsObject() ? DataUtils::ToObject<MarchesByUid>(troops) : MarchesByUid();
}

int64_t CountGarrisonTroops(const MarchesByUid& garrison) {
  int64_t sum = 0;
  // A march that the database doesn't have adds nothing, so the sum may fall short of the full
  // garrison.
  for (const auto& [uid, marchId] : garrison)
    if (const auto march = DBRefer::MarchDatabase().GetMarch(marchId)) sum += march->GetTroopCount();
  return sum;
}

std::string AllianceBuildingName(const AllianceBuildingsConfigCell* building) {
  const BlockTileConfigCell* tile = building ? building->KingdomBuildingInfo2Cell() : nullptr;
  return tile ? tile->LocName() : "";
}

std::string AllianceBuildingStateText(int32_t state) {
  // Indexed by the value of AllianceBuildingState, so both must keep the same order: 5, defending,
  // gives "building_status_garrisoned". Values outside the table give an empty text.
  constexpr const char* kTexts[] = {
      "building_status_under_construction", "id_completed",
      "building_status_unfinished",         "building_status_damaged",
      "building_status_not_garrisoned",     "building_status_garrisoned",
      "building_status_under_repair",       "building_status_being_sabotaged",
  };
  return state >= 0 && state < static_cast<int32_t>(std::size(kTexts)) ? Utils::I18N(kTexts[state]) : "";
}

void SendTroopsToAllianceBuilding(const Coordinate& location, const KingdomMapDatabaseCell& mapCell,
                                  int32_t marchType) {
  ModuleRefer::MarchModule().OpenMarchPanel(
      MarchUtils::GenerateStartMarchParameter(location, marchType, mapCell.resource_type, mapCell.resource_id));
}
