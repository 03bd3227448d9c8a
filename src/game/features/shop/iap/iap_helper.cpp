// Price texts, and the way of an order through the device's store.
#include "game/features/shop/iap/iap_helper.h"

#include "data/config/purchase.h"
#include "framework/core/app_info_manager.h"
#include "game/base/application_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/daily/packages/daily_package_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "sdk/payment_manager.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_payment.h"
#include "util/format/player_prefs_ex.h"

namespace IAPHelper {
namespace {

constexpr int32_t FullPrice = 100;  // per cent
constexpr int32_t StoreAccountRefused = 51002;
constexpr int32_t NothingToPay = -1;

std::string PriceText(const std::string& currency, double amount, int32_t percent) {
  const double share = percent == FullPrice ? amount : amount * percent / FullPrice;
  return (currency == "JPY" ? "¥" : currency) + " " +
         NumUtils::Format(share, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
}

/// The store has the money, and the payment server is told of the order until it accepts it. When it refuses,
/// it names the order.
bool IsPaidButLate(int32_t code, const std::string& paidOrder) {
  return !paidOrder.empty() || code == PLPayment::ConnectionFailed ||
         code == PLPayment::OrderAnswerUnreadable || code == PLPayment::ProductUnknown;
}

void ReportFailure(int32_t code, const std::string& message, const char* toast) {
  NLogger::Warn("[Payment]Pay failed, code {0}, {1}", code, message);
  Toast(toast);
  RaiseEvent(EventConstant::PAYMENT_FAIL);
}

// Kept on the device: when a payment is late, the game may have ended, and somebody else may play by then.
constexpr const char* BuyerKey = "iap_buyer_";              // and the product: the latest who ordered it here
constexpr const char* ArrivedKey = "iap_earlier_arrived_";  // and the buyer who has yet to hear of it

int64_t BuyerOf(const std::string& productId) {
  return PlayerPrefsEx::GetLong(BuyerKey + productId, PlayerPrefsEx::Uid());
}

/// They may still hold what has been bought.
void ReloadOffers() {
  ModuleRefer::IAPModule().ReloadIAPList();
  ModuleRefer::DailyPackageModule().LoadDailyPackages(true, true);
}

}  // namespace

const PLIAPProduct* GetIapProduct(const std::string& paymentId) {
  const auto id = Payment2ProductMap.find(paymentId);
  const auto product = id == Payment2ProductMap.end() ? IapProducts.end() : IapProducts.find(id->second);
  return product == IapProducts.end() ? nullptr : &product->second;
}

std::string GetFormattedPrice(const std::string& paymentId) {
  return GetFormattedRawPrice(paymentId, FullPrice);
}

std::string GetDefaultFormattedPrice(const std::string& paymentId) {
  return GetDefaultFormattedRawPrice(paymentId, FullPrice);
}

std::string GetFormattedRawPrice(const std::string& paymentId, int32_t discount) {
  const PLIAPProduct* product = GetIapProduct(paymentId);
  return product ? PriceText(product->currency, static_cast<double>(product->price) / MICRO_UNITS, discount)
                 : GetDefaultFormattedRawPrice(paymentId, discount);
}

std::string GetDefaultFormattedRawPrice(const std::string& paymentId, int32_t discount) {
  const IapPlatformConfigCell* payment = ConfigRefer::IapPlatformConfig().Find(paymentId);
  return payment ? PriceText("USD", payment->DefaultPrice, discount) : PRICE_NONE;
}

void DoPay(const std::string& productId, const std::string& developerPayload, PayHandler handler) {
  if (AppInfoManager::Instance().Channel() == ApplicationConstant::TAV_GOOGLEPLAY &&
      !PaymentManager::Instance().PaymentReady) {
    ShowMessage("id_uppercase_payment_fail", "iap_payment_fail_google_login");
    return;
  }
  Utils::ShowBlocker(LOCK_TIMEOUT);
  PaymentManager::Instance().pay(
      PLPaymentChannel::AppleIAP, productId, developerPayload, "",
      [handler](int32_t code, const std::string& msg, const std::string& paid, const std::string& payload) {
        Utils::CloseBlocker();
        if (handler && code == StoreAccountRefused) {
          PLInternal::showMessageBox(Utils::I18N("id_uppercase_payment_fail"),
                                     Utils::I18N("account_apple_payment_failed_description"),
                                     Utils::I18N("id_uppercase_confirm"), "");
        }
        handler(code, msg, paid, payload);
      });
}

void KeepNewsForBuyer(const std::string& productId) {
  PlayerPrefsEx::SetInt(ArrivedKey + std::to_string(BuyerOf(productId)), 1);
}

void TellOfEarlierPurchases() {
  if (!PlayerPrefsEx::HasUidKey(ArrivedKey)) {
    return;
  }
  PlayerPrefsEx::DeleteKeyByUid(ArrivedKey);
  ReloadOffers();
  static std::weak_ptr<UIMediator::UIParameter> latest;
  if (!latest.expired()) {
    return;  // the same news of another purchase still waits, or is being read
  }
  const auto news = AsParameter(MessageBoxOneParameter{.Title = Utils::I18N("id_uppercase_notice"),
                                                       .Content = Utils::I18N("toast_payment_arrived")});
  latest = news;
  ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::MessageBoxOneMediator, news);
}

void PayOrder(const Json& order, Delegate<void()> onPaid) {
  const std::string orderId = order["order_id"].AsText();
  const std::string productId = order["product_id"].AsText();
  if (orderId.empty() || productId.empty()) {
    ReportFailure(NothingToPay, "the answer names no order or no product", "toast_payment_failed");
    return;
  }
  if (PLPayment::GetInstance().IsAwaited(productId)) {
    ReportFailure(PLPayment::ConnectionFailed, "an earlier order for " + productId + " has yet to arrive",
                  "toast_payment_awaited");
    return;
  }
  // A restart in place takes the modules away, and with them whoever awaits the payment.
  const std::weak_ptr<BaseModule> game = ModuleManager::Instance().RetrieveModule(typeid(IAPModule));
  PlayerPrefsEx::SetLong(BuyerKey + productId, PlayerPrefsEx::Uid());
  PlayerPrefsEx::Save();  // the system may end the game while the store is in front of it
  DoPay(productId, orderId,
        [=](int32_t code, const std::string& msg, const std::string& paid, const std::string& paidOrder) {
          if (code != 0 || paidOrder.empty()) {
            ReportFailure(code, msg,
                          IsPaidButLate(code, paidOrder) ? "toast_payment_late" : "toast_payment_failed");
            return;
          }
          if (game.expired() || BuyerOf(paid) != PlayerPrefsEx::Uid()) {
            KeepNewsForBuyer(paid);
            return;
          }
          if (paidOrder != orderId) {
            // An earlier order was late. The store may tell of it again instead of selling the same twice.
            Toast("toast_payment_arrived");
            ReloadOffers();
            return;
          }
          NLogger::Log("[Payment]Pay success, productId {0}, orderId {1}", productId, orderId);
          onPaid();
        });
}

}  // namespace IAPHelper
