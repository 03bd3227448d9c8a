// DailyPackageModule: today's packages for real money, how often each was bought, and buying them.
#pragma once

#include <cstdint>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class IapDailyRechargeConfigCell;

class DailyPackageModule : public BaseModule {
 public:
  /// Without `send` it only notes that an answer is on its way; `force` asks although one is.
  void LoadDailyPackages(bool force, bool send);

  /// Times bought, by the package's InternalId.
  const OrderedMap<int32_t, int32_t>& PurchasedInfo() const { return _purchasedInfo; }
  /// When today's offer ends, in server seconds; 0 before it is known.
  int64_t RefreshTime() const { return _refreshTime; }
  bool IsClose() const { return _isClose == 1; }
  /// How many purchases are left today.
  int32_t LeftPackages() const;

  /// "paymentSuccess" or "paymentFail" follows.
  void RequestDailyIapSubmitOrder(const IapDailyRechargeConfigCell& package);

  void OnRegister() override;

 private:
  struct DailyIapSender {
    int32_t i_daily_iap = 0;
  };

  void OnGetTodayPayment(bool result, const BaseServiceResponse& response);
  void OnSubmitOrder(bool result, const BaseServiceResponse& response);
  void TakeRefusal(const Json& payload);
  void RecordPurchase(int32_t i_daily_iap);

  OrderedMap<int32_t, int32_t> _purchasedInfo;
  int64_t _refreshTime = 0;
  int32_t _isClose = 0;
  bool _isLoadingPackages = false;
  bool _isOutdated = false;  // what is loading was asked for before the last purchase
};
