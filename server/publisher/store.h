// A store that sells for no money, and the payment server that is told of its orders.
#pragma once

#include <map>
#include <string>

#include "base/json.h"

namespace server {

class Store {
 public:
  Json Products(const Json& request) const;
  /// Sells one product. It belongs to the device until it is consumed.
  Json Buy(const Json& request);
  Json BuyByChannel(const Json& request) const;
  /// What a device has paid for and not consumed.
  Json Unconsumed(const Json& request) const;
  Json Consume(const Json& request);

  /// The payment server's side: an order may be told again and is delivered once.
  Json TakeOrder(const Json& order);
  const Json& Orders() const { return _orders; }

 private:
  struct Purchase {
    std::string device;
    Json result;
  };

  std::map<std::string, Purchase> _purchases;  // by order
  Json _orders = Json::Array();
  int64_t _lastOrder = 0;
};

}  // namespace server
