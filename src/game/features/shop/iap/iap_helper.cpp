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

void TellOfEarlierPurchase() {
  const MessageBoxOneParameter news{.Title = Utils::I18N("id_uppercase_notice"),
                                    .Content = Utils::I18N("toast_payment_arrived")};
  ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::MessageBoxOneMediator, AsParameter(news));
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
  DoPay(productId, orderId,
        [=](int32_t code, const std::string& msg, const std::string&, const std::string& paidOrder) {
          if (code != 0 || paidOrder.empty()) {
            ReportFailure(code, msg,
                          IsPaidButLate(code, paidOrder) ? "toast_payment_late" : "toast_payment_failed");
            return;
          }
          if (game.expired()) {
            TellOfEarlierPurchase();
            return;
          }
          if (paidOrder != orderId) {
            // An earlier order was late. The store may tell of it again instead of selling the same twice.
            Toast("toast_payment_arrived");
            ModuleRefer::IAPModule().ReloadIAPList();
            ModuleRefer::DailyPackageModule().LoadDailyPackages(true, true);
            return;
          }
          NLogger::Log("[Payment]Pay success, productId {0}, orderId {1}", productId, orderId);
          onPaid();
        });
}

}  // namespace IAPHelper
