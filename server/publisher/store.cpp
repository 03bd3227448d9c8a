// Products, purchases and orders of the local store.
#include "server/publisher/store.h"

#include "server/db/store_order.h"
#include "server/db/store_purchase.h"

namespace server::store {

Json Products(const Json& request) {
  Json products = Json::Array();
  int64_t cents = 99;
  for (const Json& id : request["productIds"].Items()) {
    const std::string units = std::to_string(cents / 100) + "." + std::to_string(cents % 100);
    products.Add(Json::Object({{"productId", id},
                               {"title", id},
                               {"description", "A product of the local store"},
                               {"price_currency_code", "USD"},
                               {"price_amount_micros", cents * 10000},
                               {"price", "$" + units}}));
    cents += 100;
  }
  return Json::Object({{"errorCode", 0}, {"errorMessage", ""}, {"products", products}});
}

Json Buy(Call& call, const Json& request) {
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
  if (purchase) {
    call.Remove(*purchase);
  }
  return Json::Object({{"errorCode", purchase ? 0 : 3}, {"order_id", order}});
}

Json TakeOrder(Call& call, const Json& order) {
  if (order["order_id"].AsText().empty() || order["kvid"].AsText().empty()) {
    return Json::Object({{"code", 1}, {"msg", "order without a number or an account"}});
  }
  if (call.Find<db::StoreOrder>(order["order_id"].AsText())) {
    return Json::Object({{"code", 0}, {"msg", "delivered already"}});
  }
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
