// The goods of the trade post: what the tables say of them, what is on the market, and the sums of a sale.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"

/// A row of either table of goods. Their ids don't overlap.
struct TradingRow {
  static constexpr int32_t NeverTraded = -1;

  int32_t InternalId = 0;
  int32_t GoodsId = 0;  // the item or the resource
  bool IsItem = false;
  int32_t ParentCategory = 0;
  int32_t Priority = 0;
  int32_t GroupQuantity = 0;  // units in a batch
  int32_t PriceStandard = 0;
  int32_t TransportWeight = 0;  // of a batch
  int32_t TradingReq = 0;       // the trading post's level

  /// The items first.
  static std::vector<TradingRow> All();
  static std::optional<TradingRow> Find(int32_t configId);
};

/// One offer: `quantity` batches at `price` diamonds each.
struct TradePostGoodsSubData {
  int64_t batch_size = 0;
  int64_t quantity = 0;
  int64_t price = 0;

  void ReadJson(const Json& token);
};

struct TradePostGoodsData {
  int32_t config_id = 0;
  int32_t item_id = 0;
  int64_t total = 0;
  std::vector<TradePostGoodsSubData> list;
  bool IsLocked = true;  // until the buy page has seen a trading post that is high enough

  void ReadJson(const Json& token);
  /// Units.
  int64_t TotalAmount() const;
};

/// Goods that the player might sell.
struct SalableGoodsData {
  int32_t id = 0;  // a TradingRow
  int32_t slotId = 0;
  int64_t amountOwn = 0;
  int64_t groupQuality = 0;
  int64_t batchOwn = 0;
  int64_t amountOnSale = 0;  // units on the market
  bool isLocked = false;
};

struct WarehouseData {
  int32_t item_id = 0;
  int64_t quantity = 0;
  double tax_ratio = 0;  // the fee's share of diamonds
};

/// The part of a purchase that was filled at one price.
struct CheaperSavedItem {
  int64_t price = 0;
  int64_t quantity = 0;

  void ReadJson(const Json& token);
};

/// How a purchase went.
struct CheaperData {
  int64_t total = 0;
  int64_t order_amount = 0;
  int64_t diamond = 0;
  int64_t save = 0;
  std::vector<CheaperSavedItem> list;

  void ReadJson(const Json& token);
};

/// The prices that a seller may ask for a batch, lowest priority first.
struct PriceSteps {
  std::vector<int64_t> prices;  // never empty
  size_t standard = 0;          // the step that is offered first
};
/// A resource has one price. The steps of an item that are open depend on the seller's `priceBenefit`.
PriceSteps PriceStepsOf(const TradingRow& goods, double priceBenefit);

// Both round up in single precision, as the server does.
int64_t FeeOfListing(int64_t price, double taxRatio);
int64_t FeeOfEarnings(int64_t earned, double taxRatio);

/// "Gold ×1000"
std::string BatchName(int32_t goodsId, int64_t batchSize);
