// Requests about the alliance.
#include "game/features/alliance/alliance_module.h"

#include "data/db/alliance_economy.h"
#include "data/db/alliance_job.h"
#include "engine/scene/transform.h"
#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "net/requests/alliance.h"
#include "net/requests/alliance_building.h"
#include "net/requests/alliance_store.h"

REGISTER_MODULE(AllianceModule);

void AllianceModule::OnRegister() {
  ServiceManager::Instance().AddResponseCallback(AllianceAskHelpParameter::SERVICE_EVENT_NAME,
                                                 To<&AllianceModule::OnResponse>(this));
}

void AllianceModule::OnRemove() {
  ServiceManager::Instance().RemoveResponseCallback(AllianceAskHelpParameter::SERVICE_EVENT_NAME,
                                                    To<&AllianceModule::OnResponse>(this));
}

void AllianceModule::OnResponse(bool success, const BaseServiceResponse& response) {
  if (const auto* callback = response.UserDataAs<OnAnswer>()) {
    (*callback)(success, response);
  }
}

int32_t AllianceModule::GetValidHelpCount() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto calls = DBRefer::AllianceHelpDatabase().All([uid](const AllianceHelpDatabaseCell& call) {
    return call.uid != uid && !call.IsUserHelped(uid) && call.help_available > 0;
  });
  return static_cast<int32_t>(calls.size());
}

bool AllianceModule::IsAllianceHelpRequested(int64_t allianceId, int64_t uid, int64_t jobId) const {
  return DBRefer::AllianceHelpDatabase().FindCell(allianceId, uid, jobId) != nullptr;
}

void AllianceModule::SendAllianceAskHelp(int64_t jobId, Ref<engine::RectTransform> lockable,
                                         OnAnswer callback) {
  ServiceManager::Instance().Send(std::make_shared<AllianceAskHelpParameter>(jobId), lockable,
                                  std::move(callback));
}

void AllianceModule::SendAllianceHelpMembers(Ref<engine::RectTransform> lockable) {
  DBRefer::AllianceHelpDatabase().Release();
  ServiceManager::Instance().Send(std::make_shared<AllianceHelpMembersParameter>(), lockable);
}

void AllianceModule::GetGoodList(Ref<engine::RectTransform> lockable) {
  DBRefer::AllianceStoreDatabase().Release();
  ServiceManager::Instance().Send(std::make_shared<AllianceStoreGetGoodsListParameter>(), lockable);
}

void AllianceModule::TakeBackAllianceBuilding(int64_t x, int64_t y) {
  ServiceManager::Instance().Send(std::make_shared<AllianceBuildingTakeBackFortressParameter>(x, y));
}
