// Fetches the stall's goods.
#include "game/features/shop/npc_store/npc_store_module.h"

#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "net/requests/player.h"

REGISTER_MODULE(NpcStoreModule);

void NpcStoreModule::OnRegister() {
  ServiceManager::Instance().AddResponseCallback(PlayerNpcStoreGoodsListParameter::SERVICE_EVENT_NAME,
                                                 To<&NpcStoreModule::OnGoodsList>(this));
}

void NpcStoreModule::OnRemove() {
  ServiceManager::Instance().RemoveResponseCallback(PlayerNpcStoreGoodsListParameter::SERVICE_EVENT_NAME,
                                                    To<&NpcStoreModule::OnGoodsList>(this));
}

void NpcStoreModule::FetchData(OnFetched callback) {
  if (isReady) {
    callback(true);
  } else {
    ServiceManager::Instance().SendWithFullScreenLock(std::make_shared<PlayerNpcStoreGoodsListParameter>(),
                                                      std::move(callback));
  }
}

void NpcStoreModule::OnGoodsList(bool success, const BaseServiceResponse& response) {
  isReady = isReady || success;
  if (const auto* callback = response.UserDataAs<OnFetched>()) {
    (*callback)(isReady);
  }
}
