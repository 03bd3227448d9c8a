// Asks about the mini wonders and keeps their histories.
#include "game/features/activity/mini_wonder/mini_wonder_module.h"

#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/center/activity_module.h"
#include "net/requests/map.h"

REGISTER_MODULE(MiniWonderModule);

void MiniWonderHistory::ReadJson(const Json& token) {
  time = token["time"].AsInt();
  user_name = token["user_name"].AsText();
  symbol_code = token["symbol_code"].AsInt();
  index = token["index"].AsInt();
}

void MiniWonderFeatureData::ReadJson(const Json& token) {
  if (token["history"].IsArray()) {
    history = DataUtils::ToObject<std::vector<MiniWonderHistory>>(token["history"]);
  }
}

void MiniWonderModule::OnRegister() {
  Listen().Success<MapGetMiniWonderOwnerListParameter>(&MiniWonderModule::OnLoadMiniWonderOwnerListCallback);
}

void MiniWonderModule::SetActivity(std::shared_ptr<::ActivityData> activity) {
  _event = DataUtils::ToObject<std::shared_ptr<MiniWonderEventData>>(activity->data);
  _activity = std::move(activity);
}

int64_t MiniWonderModule::TargetTime(const ::ActivityData& activity) {
  return ServerTime::Now() < activity.start_time ? activity.start_time : activity.end_time;
}

void MiniWonderModule::LoadMiniWonderInfo(int64_t kid, int32_t i_mini_wonder) {
  SendRequest(MapGetMiniWonderInfoParameter(kid, i_mini_wonder));
}

void MiniWonderModule::LoadMiniWonderOwnerList(int64_t kid, int32_t i_mini_wonder) {
  SendRequest(MapGetMiniWonderOwnerListParameter(kid, i_mini_wonder), {},
              MiniWonderOwnerListSender{i_mini_wonder});
}

const MiniWonderFeatureData* MiniWonderModule::GetFeatureData(int32_t i_mini_wonder) const {
  return _featureCache.Find(i_mini_wonder);
}

void MiniWonderModule::OnLoadMiniWonderOwnerListCallback(const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<MiniWonderOwnerListSender>();
  MiniWonderFeatureData owners;
  if (sender && DataUtils::TryParse(response.payload, owners)) {
    _featureCache[sender->i_mini_wonder] = std::move(owners);
    RaiseEvent(EventConstant::MINI_WONDER_OWNER_LIST_UPDATE);
  }
}
