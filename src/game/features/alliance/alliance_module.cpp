// Requests about the alliance.
#include "game/features/alliance/alliance_module.h"

#include "data/db/alliance_economy.h"
#include "engine/scene/transform.h"
#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "net/requests/alliance_building.h"
#include "net/requests/alliance_store.h"

REGISTER_MODULE(AllianceModule);

void AllianceModule::GetGoodList(Ref<engine::RectTransform> lockable) {
  DBRefer::AllianceStoreDatabase().Release();
  ServiceManager::Instance().Send(std::make_shared<AllianceStoreGetGoodsListParameter>(), lockable);
}

void AllianceModule::TakeBackAllianceBuilding(int64_t x, int64_t y) {
  ServiceManager::Instance().Send(std::make_shared<AllianceBuildingTakeBackFortressParameter>(x, y));
}
