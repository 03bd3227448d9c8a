// Catalogue and purchases, as the game asks for them.
#include "sdk/payment_manager.h"

#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_social_helper.h"

namespace Brimwork {

// Puts itself between the game and PLPayment, so that it sees each result on the way back. The
// game's handler is stored, a lambda goes to PLPayment in its place, and the answer then updates
// PaymentReady or, for a purchase, is reported to analytics and the social network. There is one
// stored handler for the catalogue and one for purchases, so a second call made before the first
// is answered takes over the first one's answer.
void PaymentManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("PaymentManager Initialize");
  PaymentReady = false;
}

void PaymentManager::Reset() {
  TimeUtils::UpdateRecord("PaymentManager Reset");
  PaymentReady = false;
}

void PaymentManager::Release() {
  TimeUtils::UpdateRecord("PaymentManager Release");
  PaymentReady = false;
}

void PaymentManager::initAllIAPProducts(bool isAppStoreChannel,
                                        const std::vector<std::string>& productIdsList,
                                        PLPayment::InitHandler initProductsHandler) {
  // Without a handler nothing is asked of the store, and PaymentReady stays as it is.
  if (!initProductsHandler) {
    NLogger::Warn("[PaymentManager] initAllIAPProducts: initProductsHandler is null !!!");
    return;
  }
  _initProductsHandler = std::move(initProductsHandler);
  PLPayment::GetInstance().initAllIAPProducts(
      isAppStoreChannel, productIdsList,
      [this](int32_t code, const std::string& message, const PLPayment::Catalogue& products) {
        // Once true it stays true: a later reload that fails doesn't take back a catalogue that
        // was loaded before.
        PaymentReady = PaymentReady || code == 0;
        _initProductsHandler(code, message, products);
      });
}

void PaymentManager::pay(PLPaymentChannel paymentChannel, const std::string& productId,
                         const std::string& developerPayload, const std::string& paymentExtJsonString,
                         PLPayment::PayHandler payHandler) {
  if (!payHandler) {
    NLogger::Warn("[PaymentManager] pay: payHandler is null !!!");
    return;
  }
  _payHandler = std::move(payHandler);
  PLPayment::GetInstance().pay(
      paymentChannel, productId, developerPayload, paymentExtJsonString,
      [this, productId](int32_t code, const std::string& message, const std::string& paidProductId,
                        const std::string& paidPayload) {
        OnPaid(productId, code, message, paidProductId, paidPayload);
      });
}

void PaymentManager::OnPaid(const std::string& productId, int32_t code, const std::string& message,
                            const std::string& paidProductId, const std::string& paidPayload) {
  // The game hears of the result first, whatever it is; the reports below are only for successes.
  // The catalogue is searched afterwards, so a handler that changes it doesn't leave the iterator
  // stale.
  _payHandler(code, message, paidProductId, paidPayload);
  const auto& products = PLPayment::GetInstance().getIAPProducts();
  const auto found = products.find(productId);
  if (code != 0 || found == products.end()) {
    return;
  }
  const PLIAPProduct& product = found->second;
  // The price is held in millionths: 4990000 becomes 4.99. The cast before the division keeps the
  // fraction, which integer division would cut to 4.
  const double price = static_cast<double>(product.price) / 1'000'000;
  PLBI::GetInstance().paymentSuccess(product.title, productId, price, paidPayload, product.currency,
                                     "googleiap");
  PLSocialHelper::GetInstance().socialTracePaymentEvent(product.title, productId, price, product.currency);
}

}  // namespace Brimwork
