// Questions and requests about the alliance hospital.
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"

#include "data/db/alliance_hospital.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "net/requests/alliance_building.h"
#include "net/requests/alliance_hospital.h"

REGISTER_MODULE(AllianceHospitalModule);

namespace {

std::shared_ptr<AllianceHospitalDatabaseCell> OwnHospital() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  return player.IsInAllince() ? DBRefer::AllianceHospitalDatabase().FindCell(player.AllianceID()) : nullptr;
}

AllianceHospitalTroopData OwnTroopsInHospital() {
  const auto hospital = OwnHospital();
  return hospital ? hospital->GetMemberTroopData(ModuleRefer::PlayerModule().Uid())
                  : AllianceHospitalTroopData();
}

}  // namespace

bool AllianceHospitalModule::HasAllianceHospitalBuilding() const {
  return OwnHospital() != nullptr;
}

AllianceBuildingState AllianceHospitalModule::BuildingState() const {
  const auto hospital = OwnHospital();
  const bool isKnown = hospital && hospital->State() >= AllianceBuildingState::building &&
                       hospital->State() <= AllianceBuildingState::demolishing;
  return isKnown ? hospital->State() : AllianceBuildingState::un_complete;
}

bool AllianceHospitalModule::HasHealingTroops() const {
  return OwnTroopsInHospital().IsHealing();
}
bool AllianceHospitalModule::HasInjuredTroops() const {
  return OwnTroopsInHospital().TotalWounded() > 0;
}
void AllianceHospitalModule::GotoHospital() const {
  UIManager::Instance().Open(UINameConstant::AllianceHospitalUIMediator);
}

void AllianceHospitalModule::SendDismissTroopsRequest(int32_t troopId, int64_t amount, Lockable lockable) {
  SendRequest(AllianceHospitalDismissTroopParameter(Json::Object({{std::to_string(troopId), amount}})), lockable);
}

void AllianceHospitalModule::Demolish(int32_t mapX, int32_t mapY) {
  ServiceManager::Instance().SendWithFullScreenLock(
      std::make_shared<AllianceBuildingTakeBackHospitalParameter>(mapX, mapY));
}

int64_t AllianceHospitalModule::AllianceHospitalCapacity() const {
  return std::max<int64_t>(
      1, static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue("calc_alliance_hospital", 0)));
}

int64_t AllianceHospitalModule::TotalWounded() const {
  return OwnTroopsInHospital().TotalWounded();
}
