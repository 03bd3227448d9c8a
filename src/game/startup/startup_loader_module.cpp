// Wakes the three modules, and listens for their data.
#include "game/startup/startup_loader_module.h"

#include "game/base/event_constant.h"
#include "game/base/listener_switch.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "net/requests/activity.h"
#include "net/requests/loader.h"

REGISTER_MODULE(StartupLoaderModule);

void StartupLoaderModule::OnRegister() {
  Listen(ListenerSwitch::On);
}

void StartupLoaderModule::OnRemove() {
  Listen(ListenerSwitch::Off);
}

void StartupLoaderModule::Listen(const ListenerSwitch& turn) {
  turn.Answer(LoaderMainParameter::SERVICE_EVENT_NAME, To<&StartupLoaderModule::OnMainQuery>(this));
  turn.Answer(ActivityGetListParameter::SERVICE_EVENT_NAME, To<&StartupLoaderModule::OnActivityList>(this));
  turn.Event(EventConstant::DAILY_SIGN_IN_UPDATE, To<&StartupLoaderModule::OnDailySignInUpdate>(this));
  turn.Event(EventConstant::IAP_LIST_UPDATE, To<&StartupLoaderModule::OnIapListUpdate>(this));
}

void StartupLoaderModule::LoadData() {
  _state = NotReady;
  _hasFailed = false;
  ModuleRefer::ActivityModule().LoadActivityList(false);
  ModuleRefer::IAPModule().LoadIAPList(false);
  ModuleRefer::DailySigninModule();
}
