// Requests about the alliance hospital.
#include "game/features/alliance_hospital/alliance_hospital_module.h"

#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "net/requests/alliance_building.h"

REGISTER_MODULE(AllianceHospitalModule);

// Sends the request under the full-screen lock and does nothing else: no rank is checked here and
// the player isn't asked to confirm.
void AllianceHospitalModule::Demolish(int32_t mapX, int32_t mapY) {
  ServiceManager::Instance().SendWithFullScreenLock(
      std::make_shared<AllianceBuildingTakeBackHospitalParameter>(mapX, mapY));
}
