// The request for the packages of the day.
#include "game/features/daily/packages/daily_package_module.h"

#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "net/requests/daily_iap.h"

REGISTER_MODULE(DailyPackageModule);

void DailyPackageModule::OnRegister() {
  ServiceManager::Instance().AddResponseCallback(DailyIapGetTodayPaymentParameter::SERVICE_EVENT_NAME,
                                                 To<&DailyPackageModule::OnGetTodayPayment>(this));
}

void DailyPackageModule::OnRemove() {
  ServiceManager::Instance().RemoveResponseCallback(DailyIapGetTodayPaymentParameter::SERVICE_EVENT_NAME,
                                                    To<&DailyPackageModule::OnGetTodayPayment>(this));
}

void DailyPackageModule::LoadDailyPackages(bool force, bool send) {
  if (std::exchange(_isLoadingPackages, true) && !force) {
    return;
  }
  if (send) {
    ServiceManager::Instance().Send(std::make_shared<DailyIapGetTodayPaymentParameter>());
  }
}
