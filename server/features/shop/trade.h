// What the trade post's market and its stalls share.
#pragma once

#include "server/db/trade_sell_slot.h"
#include "server/rules/call.h"

namespace server {

namespace stall_status {
constexpr int64_t OnSale = 1, Unshelved = 2, Expired = 3, SoldOut = 4, Arriving = 5, Leaving = 6;
}

/// A row of either table of goods.
struct Ware {
  int64_t configId;
  int64_t goodsId;
  int64_t batchSize;
  int64_t standardPrice;
  int64_t weight;  // of a batch
  int64_t level;   // of the trading post
  bool isItem;
};

/// All that is traded.
const std::vector<Ware>& Wares();
/// Refuses goods that are not traded, or not at the level of the player's trading post.
const Ware& OpenWare(Call& call, int64_t goodsId);

int64_t StallCount(Call& call);
/// Refuses an empty one.
db::TradeSellSlot& OwnStall(Call& call, int64_t slot);
/// Puts a stall's goods on sale for the usual time. Neighbours buy them bit by bit from a real player who asks
/// no more than the standard price.
void Shelve(Call& call, db::TradeSellSlot& stall);
/// So many batches of a stall have found a buyer.
void Sell(Call& call, db::TradeSellSlot& stall, int64_t batches);
/// Tells a stall's owner that it has changed while he did nothing.
void TellSeller(Call& call, const db::TradeSellSlot& stall);

}  // namespace server
