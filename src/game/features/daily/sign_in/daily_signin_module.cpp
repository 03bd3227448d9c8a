// Reads the server's account of the sign-in, and keeps it up to date.
#include "game/features/daily/sign_in/daily_signin_module.h"

#include "data/config/daily_reward.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_manager.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/shop/fly_in.h"
#include "game/shell/scene_states.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/player.h"
#include "util/format/player_prefs_ex.h"

REGISTER_MODULE(DailySigninModule, Wake::AtFirstScene);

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
  Listen().Success<PlayerGetSignInParameter>(&DailySigninModule::OnGetSignIn);
  Listen().Success<PlayerSignInParameter>(&DailySigninModule::OnSignIn);
  Listen().Event<DayChangedEvent>(&DailySigninModule::OnNewDay);
  Listen().EverySecond(&DailySigninModule::GreetOnNewDay);
}

/// It may be told again, when a lost connection is back.
void DailySigninModule::OnNewDay() {
  if (IsAnotherDay()) {
    _isGreetingDue = true;
    SendQuietly(PlayerGetSignInParameter());
  }
}

/// Whoever plays on past midnight isn't greeted by a login. He may have signed in before he is free.
void DailySigninModule::GreetOnNewDay() {
  if (UIManager::Instance().IsOpened(UINameConstant::DailySigninUIMediator)) {
    _isGreetingDue = false;  // he has opened it himself, or a connection that is back greets him
  }
  if (!_isGreetingDue || !GameFacade::Instance().GameStateMachine().IsIn<CityState>() ||
      !GamePopupModule::IsPlayerFree() || IsAnotherDay()) {
    return;
  }
  _isGreetingDue = false;
  if (_signinData && !_signinData->todayClaimed) {
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::DailySigninUIMediator);
  }
}

void DailySigninModule::LoadDailySigninList() {
  SendRequest(PlayerGetSignInParameter());
}

SentRequest DailySigninModule::RequestDailySignin(Lockable lockable) {
  return SendRequest(PlayerSignInParameter(), lockable);
}

void DailySigninModule::RecordUpdateDay() {
  PlayerPrefsEx::SetLongByUid(SigninDayKey, ServerTime::Instance().ServerTimestampInDays());
}

bool DailySigninModule::IsAnotherDay() const {
  return PlayerPrefsEx::GetLongByUid(SigninDayKey, -1) != ServerTime::Instance().ServerTimestampInDays();
}

void DailySigninModule::OnGetSignIn(const BaseServiceResponse& response) {
  _signinData = ParseSignin(response.payload);
  RaiseEvent(EventConstant::DAILY_SIGN_IN_UPDATE);
  RecordUpdateDay();
}

/// The data may be of another day, or lost: then the server is asked what is true now.
void DailySigninModule::OnSignIn() {
  const bool isKnown = _signinData && _signinData->signedInDays < ::DailySigninData::DAYS;
  const size_t today = isKnown ? static_cast<size_t>(_signinData->signedInDays) : 0;
  const auto* reward =
      isKnown ? ConfigRefer::DailySignInMainConfig().Find(_signinData->rewardIds[today]) : nullptr;
  if (reward == nullptr) {
    LoadDailySigninList();
    return;
  }
  Amounts gained;
  for (const auto& [item, count] : reward->ItemReward) {
    gained[item] = count;
  }
  FlyIn({gained});
  _signinData->todayClaimed = true;
  ++_signinData->signedInDays;
  RaiseEvent(EventConstant::DAILY_SIGN_IN_UPDATE);  // the window may have been opened again before the answer
}
