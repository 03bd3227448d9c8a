// Today's offer as the server tells it, and the way of an order.
#include "game/features/daily/packages/daily_package_module.h"

#include "data/config/month_card.h"
#include "framework/core/data_utils.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/daily/submit_order.h"
#include "game/features/shop/fly_in.h"
#include "game/features/shop/iap/iap_helper.h"
#include "net/requests/daily_iap.h"

// Keeps the day's offer as the server last told it: purchases per package, the end time and
// whether it is closed. LoadDailyPackages asks for it, OnGetTodayPayment stores the answer and
// raises the event on which the views redraw. An order takes its own way: the server's answer to
// it starts the payment, and a finished payment is counted locally by RecordPurchase, without
// waiting for a new load. A refusal of either request ends in TakeRefusal.
REGISTER_MODULE(DailyPackageModule, Wake::BeforeFirstData);

void DailyPackageModule::OnRegister() {
  Listen().Answer<DailyIapGetTodayPaymentParameter>(&DailyPackageModule::OnGetTodayPayment);
  Listen().Answer<DailyIapSubmitOrderParameter>(&DailyPackageModule::OnSubmitOrder);
}

void DailyPackageModule::LoadDailyPackages(bool force, bool send) {
  // Each call sets the flag, sent or not, and an answer of either result clears it. Until then
  // further calls return here unless forced.
  if (std::exchange(_isLoadingPackages, true) && !force) {
    return;
  }
  if (send) {
    SendQuietly(DailyIapGetTodayPaymentParameter());
  }
}

int32_t DailyPackageModule::LeftPackages() const {
  int32_t left = 0;
  for (const auto& [id, bought] : _purchasedInfo) {
    const auto* package = ConfigRefer::IapDailyRechargeConfig().Find(id);
    // Floored at 0 per package: 5 bought of 3 adds nothing, where -2 would eat into what other
    // packages have left. Ids without a config row count as 0.
    left += package ? std::max(0, package->BuyNum - bought) : 0;
  }
  return left;
}

void DailyPackageModule::RequestDailyIapSubmitOrder(const IapDailyRechargeConfigCell& package) {
  SubmitOrder<DailyIapSubmitOrderParameter>(package.Id, DailyIapSender{package.InternalId});
}

void DailyPackageModule::OnGetTodayPayment(bool result, const BaseServiceResponse& response) {
  _isLoadingPackages = false;
  // This answer was asked for before a purchase and could set its count back, so it is dropped
  // unread and a new one requested.
  if (std::exchange(_isOutdated, false)) {
    LoadDailyPackages(true, true);
    return;
  }
  const Json& payload = response.payload;
  if (!result) {
    TakeRefusal(payload);
    return;
  }
  if (!payload.IsObject()) {
    return;
  }
  if (payload.Has("iap_info")) {
    _purchasedInfo = DataUtils::ToObject<OrderedMap<int32_t, int32_t>>(payload["iap_info"]);
  }
  if (payload.Has("endtime")) {
    _refreshTime = payload["endtime"].AsLong();
  }
  _isClose = 0;
  RaiseEvent(EventConstant::DAILY_PACKAGE_UPDATE);
}

void DailyPackageModule::TakeRefusal(const Json& payload) {
  if (payload.IsObject() && payload.Has("is_close")) {
    _isClose = payload["is_close"].AsInt();
    RaiseEvent(EventConstant::DAILY_IAP_NOT_OPEN);
  }
}

void DailyPackageModule::OnSubmitOrder(bool result, const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<DailyIapSender>();
  if (!result) {
    TakeRefusal(response.payload);
  } else if (sender != nullptr) {
    // The id is copied into the callback because the sender belongs to the response, while the
    // payment finishes later.
    IAPHelper::PayOrder(response.payload,
                        Weakly(this, [this, id = sender->i_daily_iap] { RecordPurchase(id); }));
  }
}

void DailyPackageModule::RecordPurchase(int32_t i_daily_iap) {
  // Paid for across midnight, it is no longer among today's.
  if (int32_t* bought = _purchasedInfo.Find(i_daily_iap)) {
    ++*bought;
    _isOutdated = _isLoadingPackages;
    RaiseEvent(EventConstant::DAILY_PACKAGE_UPDATE);
  }
  RaiseEvent(EventConstant::PAYMENT_SUCCESS);
  if (const auto* package = ConfigRefer::IapDailyRechargeConfig().Find(i_daily_iap)) {
    Amounts rewards;
    for (const Reward& reward : package->Rewards) {
      rewards[reward.i_id] = reward.num;
    }
    FlyIn({rewards});
  }
}
