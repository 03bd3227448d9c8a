// DailyMonthModule: buying the month card, and taking its reward of the day.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class DailyMonthModule : public BaseModule {
 public:
  /// `id` names a row of IapMonthCardPurchaseConfig. "paymentSuccess" or "paymentFail" follows.
  SentRequest SendMonthCardSubmit(const std::string& id);
  SentRequest SendGainDailyReward(int64_t i_iap_month_card);

  void OnRegister() override;

 private:
  void OnSubmitOrder(const BaseServiceResponse& response);
};
