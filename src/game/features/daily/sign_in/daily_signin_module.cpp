// Reads the server's account of the sign-in.
#include "game/features/daily/sign_in/daily_signin_module.h"

#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "net/requests/player.h"
#include "util/format/player_prefs_ex.h"

REGISTER_MODULE(DailySigninModule);

namespace {

constexpr const char* SigninDayKey = "daily_signin";

std::optional<DailySigninData> ParseSignin(const Json& payload) {
  if (!payload.IsObject() || payload.IsEmpty()) {
    return std::nullopt;
  }
  bool isWhole = true;
  const auto read = [&](const std::string& key) {
    isWhole &= payload.Has(key);
    return payload[key].AsInt();
  };
  DailySigninData data;
  for (int day = 1; day <= DailySigninData::DAYS; ++day) {
    data.rewardIds.push_back(read(Format("day_{0}", day)));
  }
  data.signedInDays = read("sign_in_day_num");
  data.todayClaimed = read("status") == 1;
  if (!isWhole) {
    NLogger::Error("[DailySignIn] Data error!");
    return std::nullopt;
  }
  return data;
}

}  // namespace

void DailySigninModule::OnRegister() {
  ServiceManager::Instance().AddResponseCallback(PlayerGetSignInParameter::SERVICE_EVENT_NAME,
                                                 To<&DailySigninModule::OnGetSignIn>(this));
}

void DailySigninModule::OnRemove() {
  ServiceManager::Instance().RemoveResponseCallback(PlayerGetSignInParameter::SERVICE_EVENT_NAME,
                                                    To<&DailySigninModule::OnGetSignIn>(this));
}

void DailySigninModule::LoadDailySigninList() {
  ServiceManager::Instance().Send(std::make_shared<PlayerGetSignInParameter>());
}

void DailySigninModule::RecordUpdateDay() {
  PlayerPrefsEx::SetLongByUid(SigninDayKey, ServerTime::Instance().ServerTimestampInDays());
}

bool DailySigninModule::IsAnotherDay() const {
  return PlayerPrefsEx::GetLongByUid(SigninDayKey, -1) != ServerTime::Instance().ServerTimestampInDays();
}

void DailySigninModule::OnGetSignIn(bool result, const BaseServiceResponse& response) {
  if (!result) {
    return;
  }
  _signinData = ParseSignin(response.payload);
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::DAILY_SIGN_IN_UPDATE));
  RecordUpdateDay();
}
