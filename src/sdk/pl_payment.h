// PLPayment: products and purchases for real money. The store sells; the publisher's payment server is told
// of each order; only what it has accepted is consumed, so that nothing paid is ever lost.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "base/json.h"
#include "engine/animation/tween.h"
#include "sdk/pl_iap_product.h"

enum class PLPaymentChannel {
  GooglePlayIAP = 0,
  AppleIAP = 1,
  Wxpay = 2,
  Alipay = 3,
  Onestore = 4,
  Amazon = 5,
  Samsung = 6,
};

namespace PLPaymentChannelExtension {
std::string lowercaseToString(PLPaymentChannel channel);
std::string uppercaseToString(PLPaymentChannel channel);
}  // namespace PLPaymentChannelExtension

class PLPayment {
 public:
  using Catalogue = std::map<std::string, PLIAPProduct>;  // by product id
  using InitHandler = Delegate<void(int32_t code, const std::string& message, const Catalogue& products)>;
  /// Product and payload (the caller's own reference) are empty unless the code is 0 or the server's.
  using PayHandler = Delegate<void(int32_t code, const std::string& message, const std::string& productId,
                                   const std::string& payload)>;

  static constexpr int32_t ConnectionFailed = 10000;
  static constexpr int32_t CatalogueUnreadable = 50001;
  static constexpr int32_t PayAnswerUnreadable = 50002;
  static constexpr int32_t ProductUnknown = 50003;  // the order waits for the next catalogue
  static constexpr int32_t OrderAnswerUnreadable = 50004;

  static PLPayment& GetInstance();

  void initPaymentModule(const std::string& paymentAppId, const std::string& paymentCallbackId,
                         const std::string& paymentServerUrl);
  /// Asks the store for the products. Other channels than the store's own have no catalogue and answer at
  /// once.
  void initAllIAPProducts(bool isAppStoreChannel, const std::vector<std::string>& productIdsList,
                          InitHandler initProductsHandler);
  const Catalogue& getIAPProducts() const { return iapProducts; }
  /// The latest handler hears of every purchase. Channels that aren't built in do nothing.
  void pay(PLPaymentChannel paymentChannel, const std::string& productId, const std::string& developerPayload,
           const std::string& paymentExtJsonString, PayHandler payHandler);
  /// Hears of what an earlier run of the game has paid for, until this one pays for something.
  void awaitEarlierPurchases(PayHandler handler);
  void consumePurchase(const std::string& purchaseJsonString);
  /// The store has been paid for it, and the payment server hasn't answered the order yet.
  bool IsAwaited(const std::string& productId) const;

  void passportUserLoggedIn(const std::string& kvid, int64_t kvidCreateTs);
  void gameServerUserLoggedIn(const std::string& gameUserId,
                              const std::optional<std::string>& gameUidCreateTs,
                              const std::string& gameServerId, const std::string& level,
                              const std::string& vipLevel, const std::string& language);

  /// Forgets everything, as a new start of the process would; for tests.
  void Reset() { *this = PLPayment(); }

  /// Tells the payment server of an order.
  void sendPaymentRequest(const std::string& productId, const std::string& iapOrderId, const Json& payResult);

 private:
  struct Buyer {
    std::string kvid;
    std::string gameUserId;

    /// Takes from the other what isn't known yet.
    void Complete(const Buyer& other);
  };

  struct Order {
    Json payResult;
    Buyer buyer;              // whoever plays when it is posted again may be somebody else
    bool isOnItsWay = false;  // posted, and not answered yet
    bool isAccepted = false;  // about to be consumed
    bool isRefused = false;   // by the payment server, which is told of it again
    bool isLate = false;      // the pay handler has heard of its failure
  };

  PLPayment() = default;

  void OnCatalogue(const std::string& text);
  void OnStorePay(const std::string& text);
  void OnChannelPay(const std::string& text);
  void OnConsumed(const std::string& text);
  void OnOrderAnswer(const std::string& productId, const std::string& iapOrderId, const Json& payResult,
                     const std::string& content);
  /// Gives whether the pay handler has yet to hear of it: he hears of the first failure, and then of the success.
  bool PostAgainLater(const std::string& iapOrderId);
  void OnOrderLost(const std::string& iapOrderId, int32_t code, const std::string& problem);
  /// Posts what was paid but not yet accepted.
  void SendWaitingOrders();
  Json OrderBody(const PLIAPProduct& product, const Json& payResult, const Buyer& buyer) const;
  void FailPay(int32_t code, const std::string& message, const std::string& report);

  std::string paymentServerUrl;
  std::string paymentAppId;
  std::string paymentCallbackId;
  std::string packageChannel;
  std::string paymentChannel;
  Buyer _buyer;  // who plays now
  std::string _gameServerId;
  Catalogue iapProducts;
  std::map<std::string, Order> payResultJObjects;  // by the store's order id, until consumed
  engine::Tween _nextPost;                         // of the orders that wait
  InitHandler _initHandler;
  PayHandler _payHandler;
};
