// Trade posts and the player's offers.
#include "data/db/trade.h"

#include "data/db/row_time.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

int32_t TradeDatabase::TotalTradePostAmount() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  if (!player) return 0;
  return static_cast<int32_t>(
      All([&](const TradeDatabaseCell& post) { return post.kid == player->kid; }).size());
}

int32_t TradeDatabase::LockedTradePostAmount() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  if (!player) return 0;
  const auto isLocked = [&](const TradeDatabaseCell& post) {
    return post.kid == player->kid && post.unlock == 0;
  };
  return static_cast<int32_t>(All(isLocked).size());
}

std::vector<std::shared_ptr<TradeSellSlotDatabaseCell>> TradeSellSlotDatabase::GetMyInSellList() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All([player](const TradeSellSlotDatabaseCell& slot) { return slot.uid == player; });
}

int64_t TradeSellSlotDatabaseCell::ExpiredCountdown() const {
  return expires - RowTime::Now();
}
