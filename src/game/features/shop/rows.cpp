// Members of this feature's table and database rows that need the game's modules.
#include "data/config/lottery.h"
#include "data/config/purchase.h"
#include "data/db/trade.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/iap/iap_module.h"

namespace {

// Works out values for table and database rows that depend on the running game: the lottery rebate
// of a purchase, and the player's own trade posts and sale slots. Both package types share
// RebateOf, which goes from the current lottery to its group's config. The trade methods filter
// their whole table on each call and keep no result.
std::optional<Reward> RebateOf(const IapPlatformConfigCell* product) {
  const auto lottery = product ? ModuleRefer::IAPModule().DiyLotteryInfo : nullptr;
  const DiyLotteryGroupConfigCell* group =
      lottery ? ConfigRefer::DiyLotteryGroupConfig().Find(lottery->i_group) : nullptr;
  // A group is found only if there is a product, so this check also covers the use of `product`
  // below.
  if (!group) return std::nullopt;
  // The cast drops the fraction and the minimum is 1: a rate of 0.25 with a base of 10 gives 2,
  // and a rate of 0.05 gives 0, raised to 1.
  const auto count = static_cast<int32_t>(product->ChargeRebateCurrencyRate * group->ActivityItemNumBase);
  return Reward{group->ActivityItem, std::max(1, count)};
}

}  // namespace

std::optional<Reward> IapPackageConfigCell::GetCurrencyReward() const {
  return RebateOf(PayId2Cell());
}

std::optional<Reward> IapGoldPackageConfigCell::GetCurrencyReward() const {
  return RebateOf(PayId2Cell());
}

int32_t TradeDatabase::TotalTradePostAmount() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  // Without the user's row there is no kid to compare with, so the count is 0.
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
