// KingdomMapUtils: the windows around the kingdom map, and its reload after a lost connection.
#pragma once

#include <cstdint>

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

}  // namespace KingdomMapUtils
