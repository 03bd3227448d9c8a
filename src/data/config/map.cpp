// Names of mini wonders; phones with a notch.
#include "data/config/map.h"

#include "data/config/map_block.h"
#include "util/localization/i18n.h"

// Names a mini wonder by its level and tile, and tells whether a phone is listed. A missing tile
// leaves only the level.
std::string MiniWonderConfigConfigCell::LocName() const {
  const BlockTileConfigCell* tile = ImageConfig2Cell();
  return Utils::I18N("id_lv_num_type", "0", Level, "1", tile ? tile->LocName() : "");
}

bool PhoneTypeConfig::IsListed(const std::string& deviceType, std::string_view os) const {
  // An unknown device is never listed; otherwise model and system must both match.
  return !deviceType.empty() && First([&](const PhoneTypeConfigCell& phone) {
    return phone.DeviceType == deviceType && phone.Os == os;
  });
}
