// Passes the support kit's reports on as an event.
#include "game/features/player/support/customer_support_module.h"

#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "sdk/distribution_manager.h"

REGISTER_MODULE(CustomerSupportModule);

void CustomerSupportModule::SetHaveMsg(bool haveMsg) {
  _haveMsg = haveMsg;
  RaiseEvent(EventConstant::CUSTOMER_SUPPORT_RESPONSE_CALLBACK);
}

void CustomerSupportModule::SetRead() {
  DistributionManager::Instance().forgetCustomerSupportMessage();
  SetHaveMsg(false);
}

/// The city asks for this whenever it is entered. A second registration would bring back a message that has
/// been read.
void CustomerSupportModule::SetSupportResponse() {
  if (!std::exchange(_isRegistered, true)) {
    DistributionManager::Instance().setCustomerSupportResponseHandler(
        To<&CustomerSupportModule::OnSupportResponse>(this));
  }
}

void CustomerSupportModule::OnSupportResponse(bool haveMsg) {
  NLogger::Trace("[CustomerSupportModule] unread messages: {0}", haveMsg);
  SetHaveMsg(haveMsg);
}
