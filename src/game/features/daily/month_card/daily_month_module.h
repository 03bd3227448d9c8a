// DailyMonthModule: buying the month card, and taking its reward of the day.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class DailyMonthModule : public BaseModule {
 public:
  /// `id` names a row of IapMonthCardPurchaseConfig. "paymentSuccess" or "paymentFail" follows.
  void SendMonthCardSubmit(const std::string& id);
  void SendGainDailyReward(int64_t i_iap_month_card);

  void OnRegister() override;

 private:
  void OnSubmitOrder(const BaseServiceResponse& response);
};
