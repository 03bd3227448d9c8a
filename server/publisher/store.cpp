// Products, purchases and orders of the local store.
#include "server/publisher/store.h"

#include <cmath>

#include "server/db/store_mishap.h"
#include "server/db/store_order.h"
#include "server/db/store_purchase.h"
#include "server/features/shop/orders.h"
#include "server/rules/tables.h"
#include "server/table/iap_platform.h"

namespace server::store {
namespace {

/// What the game's tables ask for a product; one that they don't know costs the least.
int64_t CentsOf(const std::string& product) {
  const auto* payment = FindRow<table::IapPlatform>([&](const table::IapPlatform& row) {
    return std::ranges::any_of(row.ProductId, [&](const auto& entry) { return entry.second == product; });
  });
  return payment ? std::llround(payment->DefaultPrice * 100) : 99;
}

/// The payment server doesn't take the device's word for it.
bool IsPaid(Call& call, const db::GameOrder& order) {
  return std::ranges::any_of(call.All<db::StorePurchase>(), [&](const db::StorePurchase* purchase) {
    return purchase->result["payload"].AsText() == order.order_id &&
           purchase->result["productId"].AsText() == order.product_id;
  });
}

}  // namespace

Json Products(const Json& request) {
  Json products = Json::Array();
  for (const Json& id : request["productIds"].Items()) {
    const int64_t cents = CentsOf(id.AsText());
    const std::string units = std::to_string(cents / 100) + "." + std::to_string(100 + cents % 100).substr(1);
    products.Add(Json::Object({{"productId", id},
                               {"title", id},
                               {"description", "A product of the local store"},
                               {"price_currency_code", "USD"},
                               {"price_amount_micros", cents * 10000},
                               {"price", "$" + units}}));
  }
  return Json::Object({{"errorCode", 0}, {"errorMessage", ""}, {"products", products}});
}

Json FailNextPurchase(Call& call, const Json& request) {
  call.Add(db::StoreMishap{1, request["errorCode"].AsLong()});
  return Json::Object();
}

Json Buy(Call& call, const Json& request) {
  if (const auto* mishap = call.Find<db::StoreMishap>(1)) {
    const int64_t code = mishap->code;
    call.Remove(*mishap);
    return Json::Object({{"errorCode", code}, {"errorMessage", code == Cancelled ? "cancelled" : "failed"}});
  }
  for (const db::StorePurchase* paid : call.All<db::StorePurchase>()) {
    if (paid->device == request["device"].AsText() && paid->result["productId"] == request["productId"] &&
        !call.Find<db::StoreOrder>(paid->result["payload"].AsText())) {
      return paid->result;
    }
  }
  const std::string order = "LOCAL." + std::to_string(call.NextId("store_purchase"));
  Json result = Json::Object({{"errorCode", 0},
                              {"errorMessage", ""},
                              {"productId", request["productId"]},
                              {"order_id", order},
                              {"payload", request["payload"]}});
  call.Add(db::StorePurchase{order, request["device"].AsText(), result});
  return result;
}

Json BuyByChannel(const Json& request) {
  return Json::Object(
      {{"code", 0}, {"msg", ""}, {"productId", request["productId"]}, {"payload", request["payload"]}});
}

Json Unconsumed(Call& call, const Json& request) {
  const std::string device = request["device"].AsText();
  Json purchases = Json::Array();
  for (const db::StorePurchase* purchase : call.All<db::StorePurchase>()) {
    if (purchase->device == device) {
      purchases.Add(purchase->result);
    }
  }
  return Json::Object({{"purchases", purchases}});
}

Json Consume(Call& call, const Json& request) {
  const std::string order = request["order_id"].AsText();
  const auto* purchase = call.Find<db::StorePurchase>(order);
  const bool isOwn = purchase && purchase->device == request["device"].AsText();
  if (isOwn) {
    call.Remove(*purchase);
  }
  return Json::Object({{"errorCode", isOwn ? 0 : 3}, {"order_id", order}});
}

Json TakeOrder(Call& call, const Json& order) {
  if (order["order_id"].AsText().empty() || order["kvid"].AsText().empty()) {
    return Json::Object({{"code", 1}, {"msg", "order without a number or an account"}});
  }
  // Whoever can guess a number may tell of it before the game has placed that order.
  const auto* placed = call.Find<db::GameOrder>(order["order_id"].AsText());
  if (!placed || (!placed->is_delivered && !IsPaid(call, *placed))) {
    return Json::Object({{"code", 2}, {"msg", "the store knows of no such payment"}});
  }
  DeliverOrder(call, *placed);
  call.Add(db::StoreOrder{order["order_id"].AsText(), order});
  return Json::Object({{"code", 0}, {"msg", ""}});
}

Json Orders(Call& call) {
  Json orders = Json::Array();
  for (const db::StoreOrder* order : call.All<db::StoreOrder>()) {
    orders.Add(order->content);
  }
  return orders;
}

}  // namespace server::store
