// PaymentManager: the game's way to the store. Successful purchases are also told to analytics and the social
// network.
#pragma once

#include <string>
#include <vector>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "sdk/pl_payment.h"

namespace Brimwork {

class PaymentManager : public Singleton<PaymentManager>, public IManager {
 public:
  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;

  void initAllIAPProducts(bool isAppStoreChannel, const std::vector<std::string>& productIdsList,
                          PLPayment::InitHandler initProductsHandler);
  /// `developerPayload`: the game's order id.
  void pay(PLPaymentChannel paymentChannel, const std::string& productId, const std::string& developerPayload,
           const std::string& paymentExtJsonString, PLPayment::PayHandler payHandler);

  /// The store's catalogue has been loaded since the last start.
  bool PaymentReady = false;

 private:
  void OnPaid(const std::string& productId, int32_t code, const std::string& message,
              const std::string& paidProductId, const std::string& paidPayload);

  PLPayment::InitHandler _initProductsHandler;
  PLPayment::PayHandler _payHandler;
};

}  // namespace Brimwork
