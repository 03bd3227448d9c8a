// A store that sells for no money, and the payment server that is told of its orders.
#pragma once

#include "server/rules/call.h"

namespace server::store {

/// The "errorCode" of a purchase that the player has broken off.
constexpr int64_t Cancelled = 1;

Json Products(const Json& request);
/// The next purchase ends with that "errorCode".
Json FailNextPurchase(Call& call, const Json& request);
/// Sells one product. It belongs to the device until it is consumed. What is paid for and not delivered isn't
/// sold again: the device, which may have missed the answer, hears of that purchase once more.
Json Buy(Call& call, const Json& request);
Json BuyByChannel(const Json& request);
/// What a device has paid for and not consumed.
Json Unconsumed(Call& call, const Json& request);
Json Consume(Call& call, const Json& request);

/// The payment server's side: an order may be told again and is delivered once, if the store has been paid.
Json TakeOrder(Call& call, const Json& order);
Json Orders(Call& call);

}  // namespace server::store
