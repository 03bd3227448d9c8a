// The client works prices out in single precision, so these do too.
#include "server/features/economy/prices.h"

#include <cmath>

#include "server/features/economy/goods.h"
#include "server/features/economy/reservists.h"
#include "server/rules/operation.h"
#include "server/table/resource_main.h"
#include "server/table/shop_group.h"
#include "server/table/shop_link.h"

namespace server {
namespace {

// In the order of Wait.
constexpr const char* SecondsPerDiamond[] = {
    "reservist_seconds_per_diamond",        "construction_seconds_per_diamond",
    "researching_seconds_per_diamond",      "training_seconds_per_diamond",
    "healing_seconds_per_diamond",          "switching_seconds_per_diamond",
    "recycling_seconds_per_diamond",        "forging_seconds_per_diamond",
    "resource_combine_seconds_per_diamond", "beast_healing_seconds_per_diamond",
    "alliance_donate_cd_second_per_diamond"};

// Rounds up, so a started diamond counts whole: 2.1 costs 3. The bound is checked before the cast,
// because a double beyond the range of int64_t has no defined conversion.
int64_t WholeDiamonds(double price) {
  Require(price <= MaxCount, refusal::LackOfDiamonds);
  return price > 0 ? static_cast<int64_t>(std::ceil(price)) : 0;
}

std::optional<int64_t> PriceOfResource(Call& call, const table::ResourceMain& resource, int64_t amount) {
  if (resource.Type == "reservist") {
    // At 100 an hour, 250 reservists take 2.5 hours and cost as much as a wait of 9,000 seconds.
    const auto hours = static_cast<float>(static_cast<double>(amount) / ReservistsPerHour(call));
    return PriceOfTime(Wait::Reservist, hours * 3600);
  }
  // Leaves before the division: a rate of 0 or less has no price, which isn't the same as a price
  // of 0.
  if (resource.QuickBuyPerDiamond <= 0) {
    return std::nullopt;
  }
  return WholeDiamonds(static_cast<float>(amount) / static_cast<float>(resource.QuickBuyPerDiamond));
}

}  // namespace

int64_t PriceOfTime(Wait wait, double seconds) {
  // The value of the wait is the index, so a new one needs its constant at the same position. With
  // 60 seconds per diamond, 601 seconds are 10.02 and cost 11.
  return WholeDiamonds(static_cast<float>(seconds) / Constant(SecondsPerDiamond[static_cast<size_t>(wait)]));
}

std::optional<int64_t> PriceOfGoods(Call& call, int64_t id, int64_t amount) {
  if (const auto* resource = FindRow<table::ResourceMain>(id)) {
    return PriceOfResource(call, *resource, amount);
  }
  // Reached only by ids that aren't resources. An offer counts if it is on normal sale in a group
  // that takes diamonds.
  const auto* offer = FindRow<table::ShopLink>([=](const table::ShopLink& link) {
    return link.Itemid == id && link.SaleType == "normal" &&
           Row<table::ShopGroup>(link.Group).Currency == DiamondId();
  });
  return offer ? std::optional(Times(offer->Price, amount)) : std::nullopt;
}

}  // namespace server
