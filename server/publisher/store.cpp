// Products, purchases and orders of the local store.
#include "server/publisher/store.h"

namespace server {

Json Store::Products(const Json& request) const {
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

Json Store::Buy(const Json& request) {
  const std::string order = "LOCAL." + std::to_string(++_lastOrder);
  Json result = Json::Object({{"errorCode", 0},
                              {"errorMessage", ""},
                              {"productId", request["productId"]},
                              {"order_id", order},
                              {"payload", request["payload"]}});
  _purchases[order] = {request["device"].AsText(), result};
  return result;
}

Json Store::BuyByChannel(const Json& request) const {
  return Json::Object(
      {{"code", 0}, {"msg", ""}, {"productId", request["productId"]}, {"payload", request["payload"]}});
}

Json Store::Unconsumed(const Json& request) const {
  const std::string device = request["device"].AsText();
  Json purchases = Json::Array();
  for (const auto& [order, purchase] : _purchases) {
    if (purchase.device == device) {
      purchases.Add(purchase.result);
    }
  }
  return Json::Object({{"purchases", purchases}});
}

Json Store::Consume(const Json& request) {
  const std::string order = request["order_id"].AsText();
  const bool isConsumed = _purchases.erase(order) > 0;
  return Json::Object({{"errorCode", isConsumed ? 0 : 3}, {"order_id", order}});
}

Json Store::TakeOrder(const Json& order) {
  if (order["order_id"].AsText().empty() || order["kvid"].AsText().empty()) {
    return Json::Object({{"code", 1}, {"msg", "order without a number or an account"}});
  }
  for (const Json& known : _orders.Items()) {
    if (known["order_id"] == order["order_id"]) {
      return Json::Object({{"code", 0}, {"msg", "delivered already"}});
    }
  }
  _orders.Add(order);
  return Json::Object({{"code", 0}, {"msg", ""}});
}

}  // namespace server
