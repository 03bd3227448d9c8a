// Reads goods from tables and payloads, and works out prices and fees.
#include "game/features/shop/trade_post/trade_goods.h"

#include <cmath>

#include "data/config/trading.h"
#include "framework/core/data_utils.h"
#include "game/ui/goods_name.h"

namespace {

// Brings the separate tables for items and resources into one common row, reads offers from
// payloads, and derives prices and fees from them. The template works for both tables because
// their rows share the same field names apart from the goods id, which the caller passes in.
// Prices are rounded down and fees up, to whole diamonds.
template <class Row>
TradingRow TradingRowOf(const Row& row, int32_t goodsId, bool isItem) {
  // The values are matched by position, so their order has to follow that of TradingRow.
  return {row.InternalId,
          goodsId,
          isItem,
          row.ParentCategory,
          row.Priority,
          row.GroupQuantity,
          row.PriceStandard,
          row.TransportWeight,
          row.TradingReq};
}

}  // namespace

std::vector<TradingRow> TradingRow::All() {
  std::vector<TradingRow> rows;
  for (const auto* item : ConfigRefer::TradingPostItemConfig().Rows()) {
    rows.push_back(TradingRowOf(*item, item->ItemId, true));
  }
  for (const auto* resource : ConfigRefer::TradingPostResourceConfig().Rows()) {
    rows.push_back(TradingRowOf(*resource, resource->ResourceId, false));
  }
  return rows;
}

std::optional<TradingRow> TradingRow::Find(int32_t configId) {
  // Items are searched first, so an id present in both tables would yield the item.
  if (const auto* item = ConfigRefer::TradingPostItemConfig().Find(configId)) {
    return TradingRowOf(*item, item->ItemId, true);
  }
  const auto* resource = ConfigRefer::TradingPostResourceConfig().Find(configId);
  return resource ? std::optional(TradingRowOf(*resource, resource->ResourceId, false)) : std::nullopt;
}

void TradePostGoodsSubData::ReadJson(const Json& token) {
  batch_size = token["batch_size"].AsLong();
  quantity = token["quantity"].AsLong();
  price = token["price"].AsLong();
}

void TradePostGoodsData::ReadJson(const Json& token) {
  config_id = token["config_id"].AsInt();
  item_id = token["item_id"].AsInt();
  total = token["total"].AsLong();
  list = DataUtils::ToObject<std::vector<TradePostGoodsSubData>>(token["list"]);
}

int64_t TradePostGoodsData::TotalAmount() const {
  int64_t amount = 0;
  for (const TradePostGoodsSubData& offer : list) {
    // Counts single goods, not batches: 3 batches of 10 and 2 of 5 make 40.
    amount += offer.batch_size * offer.quantity;
  }
  return amount;
}

void CheaperSavedItem::ReadJson(const Json& token) {
  price = token["price"].AsLong();
  quantity = token["quantity"].AsLong();
}

void CheaperData::ReadJson(const Json& token) {
  total = token["total"].AsLong();
  order_amount = token["order_amount"].AsLong();
  diamond = token["diamond"].AsLong();
  save = token["save"].AsLong();
  list = DataUtils::ToObject<std::vector<CheaperSavedItem>>(token["list"]);
}

PriceSteps PriceStepsOf(const TradingRow& goods, double priceBenefit) {
  // Resources match no group because of the IsItem test, and so end up with the standard price
  // alone.
  auto groups = ConfigRefer::TradingPriceGroupConfig().All(
      [&](const auto& group) { return goods.IsItem && group.BenefitRequire <= priceBenefit; });
  // Orders the prices by priority, which makes an index step a price step. Groups of equal
  // priority keep their order.
  std::ranges::stable_sort(groups, {}, &TradingPriceGroupConfigCell::Priority);
  PriceSteps steps;
  for (const TradingPriceGroupConfigCell* group : groups) {
    if (group->Priority == 0) {
      // The size before the push is the index this price will get. Priorities -1, 0 and 1 make it
      // 1; if the group of -1 is not open to the player, it is 0.
      steps.standard = steps.prices.size();
    }
    const float price = static_cast<float>(goods.PriceStandard) * static_cast<float>(group->PriceCoefficient);
    // Rounds down, so 150 at 1.25 gives 187 and not 188. The value is whole after floor, and
    // llround merely converts it.
    steps.prices.push_back(std::llround(std::floor(price)));
  }
  // Guarantees at least one price, which the amount window relies on when it indexes the list.
  if (steps.prices.empty()) {
    steps.prices.push_back(goods.PriceStandard);
  }
  return steps;
}

int64_t FeeOfListing(int64_t price, double taxRatio) {
  // Rounds up, so 1010 at 0.05 costs 51. Narrowing the product to float first drops tiny excesses:
  // 100 times 0.07 is slightly above 7 as a double, and would otherwise cost 8.
  return std::llround(std::ceil(static_cast<float>(static_cast<double>(price) * taxRatio)));
}

int64_t FeeOfEarnings(int64_t earned, double taxRatio) {
  // Narrows the factors rather than the product, so it can differ from FeeOfListing: 100 at 0.15
  // gives 16 here and 15 there. The two are not interchangeable.
  return std::llround(std::ceil(static_cast<float>(earned) * static_cast<float>(taxRatio)));
}

std::string BatchName(int32_t goodsId, int64_t batchSize) {
  return GoodsName::ColoredOf(goodsId) + " ×" + AmountFormat::Whole(batchSize);
}
