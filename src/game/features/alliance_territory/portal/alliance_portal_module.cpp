// Requests about the alliance portal.
#include "game/features/alliance_territory/portal/alliance_portal_module.h"

#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "net/requests/alliance_building.h"

REGISTER_MODULE(AlliancePortalModule);

void AlliancePortalModule::SendTakeBackAllianceBuild(int64_t map_x, int64_t map_y) {
  ServiceManager::Instance().Send(std::make_shared<AllianceBuildingTakeBackPortalParameter>(map_x, map_y));
}
