// KingdomMapUtils: the windows around the kingdom map, its reload after a lost connection, and rows of its
// own.
#pragma once

#include <cstdint>

#include "util/coordinate.h"

namespace KingdomMapUtils {

/// Opens the windows that frame the map; ShutdownHuds closes them.
void SetupHuds();
void ShutdownHuds();

/// While the king chooses a city for a skill, its list stands in for most of those windows.
void OpenKingdomSkillHud(int32_t skillId);
void CloseKingdomSkillHud();
void ResumeKingdomHud();

/// Takes the map and all marches anew from the server.
void ReloadKingdom();

// A row that only this client has: the target of a march, for instance.
void SetKingdomMapCell(const Coordinate& place, int32_t sizeX, int32_t sizeY, int32_t resource_type,
                       int32_t resource_id, int64_t resource_amt);
void ClearKingdomMapCell(const Coordinate& place);

}  // namespace KingdomMapUtils
