// IAPHelper: what the device's store asks for each payment of the tables, and paying it.
#pragma once

#include <map>
#include <string>

#include "base/delegate.h"
#include "base/json.h"
#include "sdk/pl_iap_product.h"

namespace IAPHelper {

/// Prices are kept in millionths of the currency unit.
inline constexpr int64_t MICRO_UNITS = 1'000'000;
inline constexpr const char* PRICE_NONE = "N/A";
/// Seconds after which the screen takes touches again, should the store never report.
inline constexpr float LOCK_TIMEOUT = 60;

inline std::map<std::string, PLIAPProduct> IapProducts;        // by the store's product id
inline std::map<std::string, std::string> Payment2ProductMap;  // payment id -> key above

/// Null when the store doesn't sell it.
const PLIAPProduct* GetIapProduct(const std::string& paymentId);

// "USD 4.99". The default is the table's price, which stands in for a store that has none.
std::string GetFormattedPrice(const std::string& paymentId);
std::string GetDefaultFormattedPrice(const std::string& paymentId);
// What the contents are worth: `discount` per cent of the price.
std::string GetFormattedRawPrice(const std::string& paymentId, int32_t discount);
std::string GetDefaultFormattedRawPrice(const std::string& paymentId, int32_t discount);

/// The code is 0 when the product is paid for.
using PayHandler = Delegate<void(int32_t code, const std::string& msg, const std::string& paidProductId,
                                 const std::string& paidDeveloperPayload)>;
/// Blocks the screen until the store reports. Without a store it says so, and the handler is not called.
void DoPay(const std::string& productId, const std::string& developerPayload, PayHandler handler);
/// For a payment that arrives after a new start, when nobody awaits it any more.
void KeepNewsForBuyer(const std::string& productId);
/// Tells the player, once he is free, that what he has bought before has arrived, if it has.
void TellOfEarlierPurchases();
/// Pays for the order in the answer to a "SubmitOrder" of any service. A failure is told to the player.
void PayOrder(const Json& order, Delegate<void()> onPaid);

}  // namespace IAPHelper
