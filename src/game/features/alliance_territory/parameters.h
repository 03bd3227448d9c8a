// What the windows about an alliance's territory are opened with. The vault's own stand in
// vault/parameters.h.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "framework/ui/kit/window_parameter.h"
#include "util/coordinate.h"

class KingdomMapDatabaseCell;

struct AllianceBuildingParameter {
  WorldCoordinate mapTileParam;  // where a new building is first shown
};
/// Without a parameter a new building first appears in the middle of the screen.
DECLARE_WINDOW(AllianceBuildingUIMediator, std::optional<AllianceBuildingParameter>);

struct AllianceBuildingDetailsParameter {
  std::shared_ptr<KingdomMapDatabaseCell> mapTileParam;  // the row of the building's tile
};
DECLARE_WINDOW(AllianceBuildingDetailsUIMediator, AllianceBuildingDetailsParameter);

struct AllianceFortressBenefitParameter {
  int64_t allianceId = 0;
};
DECLARE_WINDOW(AllianceFortressBenefitUIMediator, AllianceFortressBenefitParameter);

// ---- The super mine; `tile` is the row of its tile ----

struct SuperMineParameter {
  std::shared_ptr<KingdomMapDatabaseCell> tile;
};
DECLARE_WINDOW(SuperMineDetailUIMediator, SuperMineParameter);
DECLARE_WINDOW(SuperMineMonsterUIMediator, SuperMineParameter);

// ---- The portal and its boss ----

DECLARE_WINDOW(AlliancePortalDonateUIMediator, void);
DECLARE_WINDOW(AllianceBossListUIMediator, void);
DECLARE_WINDOW(AllianceBossRankUIMediator, void);

/// A row of the table alliance_boss_main.
struct AllianceBossParameter {
  int64_t i_boss_id = 0;
};
DECLARE_WINDOW(AllianceBossRallyMediator, AllianceBossParameter);
DECLARE_WINDOW(AllianceBossRankRewardUIMediator, AllianceBossParameter);

struct AllianceBossBuildInfoParameter {
  int64_t alliance_id = 0;  // whose portal it is
  int64_t map_x = 0;
  int64_t map_y = 0;
  std::string name;  // of the building, in the player's language
};
DECLARE_WINDOW(AllianceBossBuildInfoUIMediator, AllianceBossBuildInfoParameter);

// ---- The hospital ----

DECLARE_WINDOW(AllianceHospitalUIMediator, void);

struct AllianceHospitalInfoParameter {
  std::shared_ptr<KingdomMapDatabaseCell> mapTile;
};
DECLARE_WINDOW(AllianceHospitalInfoUIMediator, AllianceHospitalInfoParameter);

// ---- The ceremony ----

DECLARE_WINDOW(AllianceCeremonyUIMediator, void);
