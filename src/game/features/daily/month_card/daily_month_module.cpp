// The card's row arrives once the store has told the server.
#include "game/features/daily/month_card/daily_month_module.h"

#include "data/config/month_card.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/daily/submit_order.h"
#include "game/features/shop/fly_in.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/ui/messages.h"
#include "game/ui/whereabouts.h"
#include "net/requests/month_card.h"

// Buys a month card and collects its daily reward. A purchase goes from SendMonthCardSubmit
// through the success handler OnSubmitOrder to the payment, whose callback raises the events. A
// daily reward is answered by the lambda in OnRegister.
REGISTER_MODULE(DailyMonthModule);

void DailyMonthModule::OnRegister() {
  Listen().Success<MonthCardSubmitOrderParameter>(&DailyMonthModule::OnSubmitOrder);
  Listen().Success<MonthCardGainDailyRewardParameter>([](const BaseServiceResponse& response) {
    // The id comes back as the user data that SendGainDailyReward passed along as int32_t; without
    // it or its row, nothing flies in.
    const auto* id = response.UserDataAs<int32_t>();
    if (const auto* card = id ? ConfigRefer::IapMonthCardMainConfig().Find(*id) : nullptr) {
      FlyIn(card->BaseRewardId);
    }
  });
}

SentRequest DailyMonthModule::SendMonthCardSubmit(const std::string& id) {
  return SubmitOrder<MonthCardSubmitOrderParameter>(id, id);
}

SentRequest DailyMonthModule::SendGainDailyReward(int32_t i_iap_month_card, Lockable lockable) {
  return SendRequest(MonthCardGainDailyRewardParameter(i_iap_month_card), lockable, i_iap_month_card);
}

void DailyMonthModule::OnSubmitOrder(const BaseServiceResponse& response) {
  // The player's place is captured before paying, for comparison afterwards. The events are raised
  // even if the player has moved on.
  IAPHelper::PayOrder(response.payload, [here = Whereabouts()] {
    if (!here.IsSame()) {
      Toast("toast_payment_arrived");  // the payment was late, and the player doesn't see the card
    }
    RaiseEvent(EventConstant::DAILY_MONTH_CARD_UPDATE);
    RaiseEvent(EventConstant::PAYMENT_SUCCESS);
  });
}
