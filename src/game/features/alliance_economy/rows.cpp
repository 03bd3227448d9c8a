// Members of this feature's table and database rows that need the game's modules.
#include "data/config/trading.h"
#include "data/db/alliance_gift.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_icon.h"

std::shared_ptr<BrimObject> TradingMainConfigCell::IconData() const {
  std::shared_ptr<BaseIcon::BaseIconData> data;
  if (IsItem()) {
    data = std::make_shared<BaseIcon::ItemIconData>();
  } else {
    data = std::make_shared<BaseIcon::ResourceIconData>();
  }
  data->ItemId = TradeId();
  return data;
}

void AllianceIapGiftReceivedDatabaseCell::FillMissingParams() {
  uid = ModuleRefer::PlayerModule().Uid();
}
