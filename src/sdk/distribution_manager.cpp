// Start of the publisher's kit, and its callbacks.
#include "sdk/distribution_manager.h"

#include "build_settings.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_agent.h"
#include "sdk/device/outside_kits.h"
#include "sdk/http/custom_http_api.h"
#include "sdk/pl_account.h"
#include "sdk/pl_attribution_helper.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_payment.h"
#include "sdk/pl_push.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_social_helper.h"
#include "sdk/pl_utils.h"
#include "sdk/publisher_agent.h"

namespace Brimwork {

// Connects the kit to the game in two stages. Initialize adds the receiving components, hooks up
// the log and link callbacks and gives the kit its HTTP transport; initSDKModules comes later,
// when the manifest is there, and starts the modules one after another. From then on control runs
// the other way: the callbacks store what they hear in DistributionManager, where the game picks
// it up, or pass it on to a handler or the log. Customer support reaches the manager through
// DistributionGameObject, which writes straight into its private flags.
REGISTER_COMPONENT(DistributionManager);
REGISTER_COMPONENT(DistributionGameObject);

void DistributionManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("DistributionManager Initialize");
  // GetOrAdd takes a component that is already there, so running Initialize again doesn't add a
  // second receiver.
  Object().GetOrAdd<DistributionGameObject>();
  Object().GetOrAdd<PLInternal>();
  PLSDK& sdk = PLSDK::GetInstance();
  // Set before the core module starts, so that what the kit logs during that start is heard too.
  sdk.setSDKLogHandler(To<&DistributionManager::OnSDKLog>(this));
  sdk.initCoreModule(std::make_shared<CustomHttpApi>());
  sdk.setPLDeepLinkHandler(To<&DistributionManager::OnDeepLink>(this));
  IPublisherAgent::Current = std::make_shared<PublisherAgent>();
}

void DistributionManager::Reset() {
  TimeUtils::UpdateRecord("DistributionManager Reset");
}

void DistributionManager::Release() {
  TimeUtils::UpdateRecord("DistributionManager Release");
}

// A Null manifest starts nothing and isn't reported. An exception from StartModules ends here as a
// logged error, so a bad manifest doesn't stop the caller.
void DistributionManager::initSDKModules(const Json& manifestConfig) {
  if (manifestConfig.IsNull()) {
    return;
  }
  try {
    StartModules(manifestConfig);
  } catch (const std::exception& problem) {
    NLogger::Error(
        "[DistributionManager] initSDKModules: manifestConfig merge localDefaultConfig exception = {0}",
        problem.what());
  }
}

void DistributionManager::StartModules(const Json& settings) {
  // Reads a setting as text. The lambda holds `settings` by reference, so it must not outlive this
  // call.
  const auto text = [&settings](const char* key) { return settings[key].AsText(); };
  // The two clocks are read back to back so that both values stand for the same moment; work put
  // between them would show up as a difference between the clocks.
  PLUtils::plServerResponseTs = PLUtils::getTimeStampNow();
  PLUtils::plServerTs = ServerTime::Instance().ServerTimestampInMilliseconds();
  // Checked before the first module starts, so a manifest without this flag starts none. The check
  // of rumSampleRate comes later, when the account module has already been set up.
  if (!settings["logEnable"].IsBool()) {
    throw std::runtime_error("logEnable is missing");
  }
  // Only false is passed on; with true the kit keeps the setting it has.
  if (!settings["logEnable"].AsBool()) {
    PLSDK::GetInstance().setLogEnable(false);
  }
  PLAccount::GetInstance().initAccountModule(text("accountGameId"), text("accountGameSecret"),
                                             text("accountServer"));

  const auto logAgent = std::make_shared<LogAgentExt>();
  logAgent->LogAppId = text("biAppTag");
  logAgent->LogSecret = text("biAppSecret");
  logAgent->LogServerUrl = text("logAgentServer");
  if (!settings["rumSampleRate"].IsNumber()) {
    throw std::runtime_error("rumSampleRate is missing");
  }
  PLBI::GetInstance().initBIModule(logAgent, static_cast<float>(settings["rumSampleRate"].AsDouble()));
  PLSocialHelper::GetInstance().initSocialHelper();
  PLAttributionHelper::GetInstance().initAttributionHelper();
  PLPayment::GetInstance().initPaymentModule(text("paymentAppId"), text("paymentCallbackId"),
                                             text("paymentServerUrl"));
  // Comes last, so a push can find the modules above started, among them attribution, to which
  // OnPushToken hands the token.
  PLPush::GetInstance().setPushNotificationHandler(To<&DistributionManager::OnPushMessage>(this),
                                                   To<&DistributionManager::OnPushToken>(this));
}

// Each message goes to the local trace, but it is uploaded only when it isn't empty and the app id
// is known, because the id is the first part of the log's name: "game" gives "game.behavior".
// Messages from before the app data exists stay local.
void DistributionManager::OnSDKLog(const std::string& message) {
  NLogger::Trace("[DistributionManager]setSDKLogHandler message = {0}", message);
  const auto& data = PLSDK::GetInstance().plAppData;
  if (!message.empty() && data && !data->app_id.value_or("").empty()) {
    LogAgent::LogBehavior(*data->app_id + ".behavior", "Pelloran_SDK_Log", true, "Pelloran_SDK_ERROR",
                          PLUtils::getTimeStampNow(), message);
  }
}

void DistributionManager::OnDeepLink(const std::string& link) {
  NLogger::Trace("[DistributionManager] receive deepLink callback deepLinkMessage = {0}", link);
  _deepLinkUrl = link;
  // Cleared before the signal, so that listeners find the new link's parameters unused, even when
  // the same link is opened twice.
  UsedLinkParameters.clear();
  OnDeeplinkUpdate();
}

void DistributionManager::OnPushMessage(const std::string& text) {
  NLogger::Trace("[DistributionManager] receive notification callback message = {0}", text);
  const Json message = Json::Parse(text);
  // Both forms end as the same object: {"dave": {"a": 1}} and {"dave": "{\"a\": 1}"} each leave
  // {"a": 1} in NotificationData. A message without this key leaves the earlier data alone.
  if (const Json* data = message.Find("dave")) {
    // The server's pushes carry it as a text, the game's own reminders as an object.
    const Json content = data->IsText() ? Json::Parse(data->Text()) : *data;
    if (!content.IsObject()) {
      NLogger::Trace("[DistributionManager] push message callback error");
    }
    // Content that isn't an object replaces the earlier data with Null, so a reader doesn't take
    // an old notification for this one.
    NotificationData = content.IsObject() ? content : Json();
  }
  constexpr int FromCustomerSupport = 1;
  if (message["origin"].AsInt() == FromCustomerSupport) {
    customerSupportResponseHandler(true);
  }
}

// The token itself is kept out of the log; only its arrival is noted.
void DistributionManager::OnPushToken(const std::string& token) {
  NLogger::Trace("[DistributionManager] receive push deviceToken callback message = ***");
  PLAttributionHelper::GetInstance().setPushDeviceToken(token);
}

void DistributionManager::customerSupportSDKInit() {
  const auto kit = CustomerSupportKit::Current();
  kit->Initialize(BuildSettings::CustomerSupportKey);
  const std::string name = BuildSettings::ProductName;
  if (!name.empty()) {
    NLogger::Log("[DistributionManager] customerSupportSDKInit: product name = {0}", name);
    kit->SetProductName(name);
  }
}

void DistributionManager::setCustomerSupportResponseHandler(Delegate<void(bool)> handler) {
  NLogger::Trace("[DistributionManager] setCustomerSupportResponseHandler");
  customerSupportResponseHandler = handler;
  // Support may write before the game has a handler, and the flag keeps that message for it. The
  // flag isn't cleared here, so each handler set later is told again until
  // forgetCustomerSupportMessage is called.
  if (isCustomerSupportMessageArrived) {
    handler(true);
  }
}

// Hooks up the receivers as the component wakes. Initialize adds the component, so
// customerSupportSDKInit should run after it if the kit's first answer is to be heard.
void DistributionGameObject::OnAwake() {
  CustomerSupportKit::Current()->SetReceivers(
      To<&DistributionGameObject::OnCustomerSupportInitialized>(this),
      To<&DistributionGameObject::OnCustomerSupportMessageArrived>(this));
}

void DistributionGameObject::OnCustomerSupportInitialized(const std::string& message) {
  NLogger::Log("[DistributionGameObject] OnCustomerSupportInitialized: {0}", message);
  DistributionManager::Instance().isCustomerSupportInit = true;
}

void DistributionGameObject::OnCustomerSupportMessageArrived(const std::string& message) {
  NLogger::Log("[DistributionGameObject] OnCustomerSupportMessageArrived: {0}", message);
  DistributionManager& manager = DistributionManager::Instance();
  // Set before the handler runs, so a handler that calls forgetCustomerSupportMessage has the last
  // word.
  manager.isCustomerSupportMessageArrived = true;
  manager.customerSupportResponseHandler(true);
}

// The number is dropped. The tag is put behind the app id, so "app" and "login" are logged as
// "app.login".
void LogAgentExt::logTrace(const std::string& logTag, int32_t, const std::string& logMessage) {
  LogAgent::Log(LogAppId + "." + logTag, logMessage, false);
}

}  // namespace Brimwork
