// Listens for the three answers.
#include "game/startup/startup_loader_module.h"

#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "net/requests/activity.h"
#include "net/requests/player.h"

REGISTER_MODULE(StartupLoaderModule);

void StartupLoaderModule::OnRegister() {
  ServiceManager& services = ServiceManager::Instance();
  services.AddResponseCallback(ActivityGetListParameter::SERVICE_EVENT_NAME,
                               To<&StartupLoaderModule::OnActivityList>(this));
  services.AddResponseCallback(PlayerGetSignInParameter::SERVICE_EVENT_NAME,
                               To<&StartupLoaderModule::OnSignIn>(this));
  services.AddResponseCallback(PlayerGetIapPackagesParameter::SERVICE_EVENT_NAME,
                               To<&StartupLoaderModule::OnIapPackages>(this));
}

void StartupLoaderModule::OnRemove() {
  ServiceManager& services = ServiceManager::Instance();
  services.RemoveResponseCallback(ActivityGetListParameter::SERVICE_EVENT_NAME,
                                  To<&StartupLoaderModule::OnActivityList>(this));
  services.RemoveResponseCallback(PlayerGetSignInParameter::SERVICE_EVENT_NAME,
                                  To<&StartupLoaderModule::OnSignIn>(this));
  services.RemoveResponseCallback(PlayerGetIapPackagesParameter::SERVICE_EVENT_NAME,
                                  To<&StartupLoaderModule::OnIapPackages>(this));
}

void StartupLoaderModule::OnActivityList(bool, const BaseServiceResponse&) {
  _state |= Activity;
}

void StartupLoaderModule::OnSignIn(bool result, const BaseServiceResponse& response) {
  if (result && response.payload.IsObject()) {
    _state |= DailySignIn;
  }
}

void StartupLoaderModule::OnIapPackages(bool result, const BaseServiceResponse& response) {
  if (result && response.payload.IsObject()) {
    _state |= IapRecommend;
  }
}
