// Default prices first, then those of the store or of the channel.
#include "game/startup/load_states/prepare_payment_state.h"

#include "data/config/platform.h"
#include "data/config/purchase.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/base/application_constant.h"
#include "game/features/shop/iap/iap_helper.h"
#include "sdk/payment_manager.h"

namespace {

// Fills two maps of IAPHelper: products by product id, and the product id for each payment row.
// Enter runs everything through InitPayment, which writes the defaults and then tries to replace
// them from the store or from the tables, as the row of the current channel says. Both maps are
// built aside and replaced together, because the ids in one must be keys of the other. The state
// finishes without waiting for the store, whose answer may arrive later.
constexpr const char* WechatChannel = ApplicationConstant::TAV_IOSWECHAT;

using Products = std::map<std::string, PLIAPProduct>;
using Payments = std::map<std::string, std::string>;

// The result is a whole number; the cast cuts off whatever fraction the product still has.
int64_t ToMicroUnits(double price) {
  return static_cast<int64_t>(price * IAPHelper::MICRO_UNITS);
}

}  // namespace

void PreparePaymentState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("PreparePaymentState Enter");
  InitPayment();
}

void PreparePaymentState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("PreparePaymentState Exit");
}

void PreparePaymentState::InitPayment() {
  TimeUtils::UpdateRecord("PreparePaymentState InitPayment");
  // Comes first so that there is a catalogue whenever a later step gives up or the store has not
  // answered.
  InitDefault();
  const std::string& environment = AppInfoManager::Instance().Channel();
  NLogger::Log("[Payment]Init payment, environment is {0}", environment);
  const auto* row = ConfigRefer::ApplicationEnvironmentIdConfig().Find(environment);
  // A channel without a row gets index 0 and takes the path through the tables.
  const int environmentIndex = row ? row->InternalId : 0;
  if (row && row->ProductGetFromRemote()) {
    InitFromStore(environmentIndex);
  } else {
    InitFromConfigs(environmentIndex);
  }
  Finish();
}

void PreparePaymentState::InitDefault() {
  NLogger::Log("[Payment]Init default begins.");
  Products products;
  Payments payments;
  for (const IapPlatformConfigCell* row : ConfigRefer::IapPlatformConfig().Rows()) {
    products[row->Id] = {.productId = row->Id,
                         .currency = "USD",
                         .price = ToMicroUnits(row->DefaultPrice),
                         .formattedPrice = Format("${0:N}", row->DefaultPrice)};
    // Here the row's own id doubles as product id, so the map leads each row to itself. The other
    // two sources put a channel's id in its place.
    payments[row->Id] = row->Id;
  }
  IAPHelper::IapProducts = std::move(products);
  IAPHelper::Payment2ProductMap = std::move(payments);
}

void PreparePaymentState::InitFromStore(int environmentIndex) {
  NLogger::Log("[Payment]init from sdk, environment is {0}", AppInfoManager::Instance().Channel());
  std::vector<std::string> ids;
  Payments payments;
  for (const IapPlatformConfigCell* row : ConfigRefer::IapPlatformConfig().Rows()) {
    const std::string* id = row->ProductId.Find(environmentIndex);
    // One row without an id for this environment ends the attempt before either shared map is
    // touched, so the defaults stay whole.
    if (id == nullptr) {
      NLogger::Error("[Payment]Get ProductId error.");
      return;
    }
    ids.push_back(*id);
    payments[row->Id] = *id;
  }
  // Set up before the product request. Only purchases that report code 0 are passed on.
  PLPayment::GetInstance().awaitEarlierPurchases(
      [](int32_t code, const std::string&, const std::string& productId, const std::string&) {
        if (code == 0) {
          IAPHelper::KeepNewsForBuyer(productId);
        }
      });
  // The lambda holds its own copy of payments, since it may run after this method has returned and
  // the local map is gone.
  PaymentManager::Instance().initAllIAPProducts(
      true, ids, [payments](int code, const std::string& message, const Products& products) {
        // On an error neither map is replaced, and the default prices remain.
        if (code != 0) {
          NLogger::Warn("[Payment]Init payment from sdk fails {0} {1}. ", code, message);
          return;
        }
        IAPHelper::IapProducts = products;
        IAPHelper::Payment2ProductMap = payments;
        NLogger::Log("[Payment]Init payment from sdk success.");
      });
}

void PreparePaymentState::InitFromConfigs(int environmentIndex) {
  const std::string& environment = AppInfoManager::Instance().Channel();
  NLogger::Log("[Payment]init from configs, environment is {0}", environment);
  const bool isWechat = environment == WechatChannel;
  Products products;
  Payments payments;
  for (const IapPlatformConfigCell* row : ConfigRefer::IapPlatformConfig().Rows()) {
    const std::string* id = row->ProductId.Find(environmentIndex);
    if (id == nullptr) {
      NLogger::Error("[Payment]Get ProductId error.");
      return;
    }
    // Id and price are both looked up by the environment's index. If either is missing the method
    // returns with the defaults in place, never with half a catalogue.
    const double* price = row->SpecialPrice.Find(environmentIndex);
    if (price == nullptr) {
      NLogger::Error("[Payment]Get SpecialPrice error.");
      return;
    }
    // Only the WeChat channel gets a currency and a formatted text; for the others both stay empty
    // and the price alone is filled in.
    products[*id] = {.productId = *id,
                     .currency = isWechat ? "CNY" : "",
                     .price = ToMicroUnits(*price),
                     .formattedPrice = isWechat ? Format("CNY {0:N}", *price) : std::string()};
    payments[row->Id] = *id;
  }
  IAPHelper::IapProducts = std::move(products);
  IAPHelper::Payment2ProductMap = std::move(payments);
  NLogger::Log("[Payment]Init payment from configs success.");
}
