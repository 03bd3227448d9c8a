// Events for the attribution service.
#include "sdk/pl_attribution_helper.h"

#include "engine/log.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "sdk/device/outside_kits.h"
#include "sdk/pl_sdk.h"

namespace {

constexpr const char* ConfigurationKey = "attribution";
constexpr const char* FirstLaunchKey = "pl_app_first_launch_flag";

}  // namespace

PLAttributionHelper& PLAttributionHelper::GetInstance() {
  static PLAttributionHelper instance;
  return instance;
}

void PLAttributionHelper::initAttributionHelper() {
  const Json& tokens = PLSDK::GetInstance().getLocalChannelConfigJObj()[ConfigurationKey];
  if (tokens["appToken"].IsText()) {
    _appToken = tokens["appToken"].AsText();
    _loginToken = tokens["loginEventToken"].AsText();
    _firstLaunchToken = tokens["appFirstLaunchEventToken"].AsText();
    _tutorialToken = tokens["tutorialCompleteEventToken"].AsText();
    _paymentStartToken = tokens["paymentStartEventToken"].AsText();
  } else {
    engine::Log(engine::LogKind::Warning,
                "[PLAttributionHelper] initAttributionHelper: no tokens, the channel configuration file may "
                "be missing");
  }
  AttributionKit::Current()->Launch(_appToken, engine::Application::IsDevelopmentBuild());
  if (engine::Preferences::GetString(FirstLaunchKey).empty()) {
    engine::Log(engine::LogKind::Message, "[PLAttributionHelper] first launch");
    attributionTraceEvent(PLAttributionEventType::AppFirstLaunch);
    engine::Preferences::SetString(FirstLaunchKey, "App_Have_Launched");
  }
}

void PLAttributionHelper::Track(const std::string& token, const Json& parameters) {
  if (!token.empty()) {
    AttributionKit::Current()->Track(token, parameters);
  }
}

void PLAttributionHelper::attributionTraceEvent(PLAttributionEventType eventType) {
  switch (eventType) {
    case PLAttributionEventType::AppFirstLaunch:
      return Track(_firstLaunchToken);
    case PLAttributionEventType::TutorialComplete:
      return Track(_tutorialToken);
    case PLAttributionEventType::PaymentStart:
      return Track(_paymentStartToken);
    default:
      engine::Log(
          engine::LogKind::Error,
          "[PLAttributionHelper] only AppFirstLaunch, TutorialComplete and PaymentStart are reported");
  }
}

void PLAttributionHelper::setPushDeviceToken(const std::string& deviceToken) {
  AttributionKit::Current()->SetPushToken(deviceToken);
}

void PLAttributionHelper::passportUserLoggedIn(const std::string& kvid, int64_t) {
  _kvid = kvid;
  AttributionKit::Current()->AddSessionParameter("kvid", kvid);
  Track(_loginToken, Json::Object({{"kvid", kvid}}));
}

void PLAttributionHelper::gameServerUserLoggedIn(const std::string& gameUserId, const std::string&,
                                                 const std::string&, const std::string&, const std::string&) {
  _gameUserId = gameUserId;
}
