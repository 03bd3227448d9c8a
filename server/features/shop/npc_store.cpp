// The market stall. Its goods are drawn anew each day, for a price, and one by one as they are bought.
#include "server/db/npc_store.h"

#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/shop/lots.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/npc_store.h"
#include "server/table/npc_store_group.h"
#include "server/table/npc_store_refresh_price.h"

namespace server {
namespace {

constexpr int64_t StallSlots = 4;
constexpr int64_t PaidInDiamonds = 2;  // a GroupType

/// Goods that the stall doesn't show already.
int64_t DrawStallGoods(Call& call, const db::NpcStore& stall, int64_t table::NpcStoreGroup::*chanceOfGroup) {
  const int64_t level = StrongholdLevel(call);
  const auto weightOf = [&](const table::NpcStore& goods) {
    const bool suits =
        goods.ReqStrongholdMinLevel <= level && level <= goods.ReqStrongholdMaxLevel &&
        std::ranges::none_of(stall.goods, [&](const auto& slot) { return slot.second == goods.InternalId; });
    return suits ? goods.Chance * (Row<table::NpcStoreGroup>(goods.GroupId).*chanceOfGroup) : 0;
  };
  return DrawLot<table::NpcStore>(call, weightOf).InternalId;
}

void Restock(Call& call, db::NpcStore& stall) {
  // The old goods must go first, or they would be barred from the new draw. Each drawn slot then
  // bars its goods from the later ones, so the four differ.
  stall.goods.clear();
  for (int64_t slot = 1; slot <= StallSlots; ++slot) {
    stall.goods[slot] = DrawStallGoods(call, stall, &table::NpcStoreGroup::SystemRefreshChance);
  }
  stall.last_sync_time = call.Now();
}

// Every operation of the stall starts here, so that yesterday's goods can't be bought and the
// count of paid refreshes starts again at 0, even if the day change hasn't reached this player's
// stall.
db::NpcStore& TodaysStall(Call& call) {
  db::NpcStore& stall = call.Own<db::NpcStore>();
  if (stall.last_sync_time < call.Today()) {
    stall.refresh_times = 0;
    stall.last_reset_refresh_time = call.Now();
    Restock(call, stall);
  }
  return stall;
}

/// A client that has fetched the goods doesn't ask again unless its window is open at midnight.
const OnDayChange restockDaily([](Call& call) {
  // Own would be asked for a stall otherwise; players without one are passed over.
  if (call.Find<db::NpcStore>(call.uid) != nullptr) {
    TodaysStall(call);
  }
});

}  // namespace

OPERATION(Player, NpcStoreGoodsList) {
  TodaysStall(call);
}

OPERATION(Player, NpcStoreRefreshGoods) {
  db::NpcStore& stall = TodaysStall(call);
  const auto& prices = Rows<table::NpcStoreRefreshPrice>();
  // The count is read before it rises, so the day's first refresh costs the first row's price.
  // Past the end the last price stays: with 5 rows, the eighth refresh still uses the fifth.
  PayDiamonds(call, prices[std::min<size_t>(stall.refresh_times++, prices.size() - 1)].Price);
  Restock(call, stall);
}

OPERATION(Player, NpcStoreBuyGoods) {
  db::NpcStore& stall = TodaysStall(call);
  const auto& goods = Row<table::NpcStore>(stall.goods.Get(in.slot_id));
  // The player may have tapped on goods that were replaced since, perhaps by TodaysStall just
  // above. An i_npc_store of 0 skips the comparison.
  Require(in.i_npc_store == 0 || in.i_npc_store == goods.InternalId, "The stall has other goods by now.");
  const bool takesDiamonds = Row<table::NpcStoreGroup>(goods.GroupId).GroupType == PaidInDiamonds;
  Pay(call, {{takesDiamonds ? DiamondId() : goods.CostResource, goods.CurrentCostValue}});
  const int64_t reward = goods.ItemReward > 0 ? goods.ItemReward : goods.ResourceReward;
  Grant(call, reward, goods.RewardValue);
  Report(call, deed::Bought, reward);
  // The bought goods are still in their slot during the draw, so the same goods can't follow
  // themselves directly.
  stall.goods[in.slot_id] = DrawStallGoods(call, stall, &table::NpcStoreGroup::BuyRefreshChance);
}

}  // namespace server
