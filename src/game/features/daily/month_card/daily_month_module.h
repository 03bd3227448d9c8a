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
  /// The reward flies in, wherever the player is by then.
  SentRequest SendGainDailyReward(int32_t i_iap_month_card, Lockable lockable);

  void OnRegister() override;

 private:
  void OnSubmitOrder(const BaseServiceResponse& response);
};
