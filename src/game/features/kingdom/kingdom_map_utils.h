// KingdomMapUtils: the windows around the kingdom map, and its reload after a lost connection.
#pragma once

namespace KingdomMapUtils {

/// Opens the windows that frame the map; ShutdownHuds closes them.
void SetupHuds();
void ShutdownHuds();

/// Takes the map and all marches anew from the server.
void ReloadKingdom();

}  // namespace KingdomMapUtils
