// Wakes the three modules, and listens for their data.
#include "game/startup/startup_loader_module.h"

#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "net/requests/activity.h"
#include "net/requests/loader.h"

// Collects three arrivals as bits in _state, and the failure of the loader query in _hasFailed.
// OnRegister sets up the listeners; LoadData clears both fields and starts the loads.
REGISTER_MODULE(StartupLoaderModule);

void StartupLoaderModule::OnRegister() {
  Listen().Answer<LoaderMainParameter>([this](bool success) { _hasFailed = !success; });
  Listen().Answer<ActivityGetListParameter>([this] { _state |= Activity; });  // a failed answer, too
  Listen().Event(EventConstant::DAILY_SIGN_IN_UPDATE, [this] { _state |= DailySignIn; });
  // The order doesn't matter: 1 | 4 is 5, and the sign-in's 2 makes it 7, which is Ready.
  Listen().Event(EventConstant::IAP_LIST_UPDATE, [this] { _state |= IapRecommend; });
}

void StartupLoaderModule::LoadData() {
  // Cleared first, or a bit set during the calls below would be lost.
  _state = NotReady;
  _hasFailed = false;
  ModuleRefer::ActivityModule().LoadActivityList(false);
  ModuleRefer::IAPModule().LoadIAPList(false);
  ModuleRefer::DailySigninModule();
}
