// The player's warehouse at the trade post.
#include "game/features/shop/trade_post/trade_post_module.h"

#include "data/db/vault.h"
#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "net/requests/trade.h"

REGISTER_MODULE(TradePostModule);

void TradePostModule::LoadTradeStatus() {
  ServiceManager::Instance().Send(std::make_shared<TradeGetBubbleStatusParameter>());
}

std::vector<WarehouseData> TradePostModule::GetUserWarehouseDataList() const {
  std::vector<WarehouseData> goods;
  for (const auto* row : DBRefer::UserTradeWarehouseDatabase().Rows()) {
    if (row->uid == ModuleRefer::PlayerModule().Uid() && row->batch_id == 0) {
      goods.push_back({static_cast<int32_t>(row->item_id), row->quantity});
    }
  }
  return goods;
}
