// The name of a super mine.
#include "data/config/map_block.h"

#include "util/localization/i18n.h"

std::string SuperMineRefreshConfigCell::LocName() const {
  const BlockTileConfigCell* tile = BuildingInfo2Cell();
  return Utils::I18N(ID_LV_NUM_TYPE, "0", Level, "1", tile ? tile->LocName() : "");
}
