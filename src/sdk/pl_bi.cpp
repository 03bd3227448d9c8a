// Analytics events and their lines.
#include "sdk/pl_bi.h"

#include <charconv>
#include <random>

#include "base/format.h"
#include "engine/log.h"
#include "engine/system/preferences.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_object_to_dictionary_helper.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_utils.h"

namespace {

using PLObjectToDictionaryHelper::MergeDictionary;
using PLObjectToDictionaryHelper::ToDictionary;

constexpr const char* RateKey = "pl_rum_sample_rate";
constexpr const char* LeftOutKey = "pl_rum_is_sampled";  // 1: this device doesn't take part

void Note(const std::string& text) {
  engine::Log(engine::LogKind::Message, text);
}
void Warn(const std::string& text) {
  engine::Log(engine::LogKind::Warning, text);
}

std::optional<PLAppData>& AppData() {
  return PLSDK::GetInstance().plAppData;
}

std::string NewId(const char* kind) {
  return std::string(kind) + PLUtils::getGuid() + std::to_string(PLUtils::getServerTimeStampNow());
}

/// Counts 1 to 31, then 0, 1 and so on.
int32_t NextLoopId(int32_t& loopId) {
  loopId = loopId > 30 ? 0 : loopId + 1;
  return loopId;
}

}  // namespace

const char* PLBIKPIEventExt::getEventName(PLBIKPIEvent event) {
  static constexpr const char* Names[] = {"launch_start", "launch_end", "session_start",
                                          "session_end",  "focus_in",   "focus_out",
                                          "new_user",     "payment",    "service_monitoring"};
  const auto index = static_cast<size_t>(event);
  return index < std::size(Names) ? Names[index] : "unknown";
}

PLBI& PLBI::GetInstance() {
  static PLBI instance;
  return instance;
}

PLBI::PLBI() : logAgent(std::make_shared<PLLogAgent>()) {}

void PLBI::initBIModule(std::shared_ptr<PLBaseLogAgent> agent, float sampleRate) {
  if (agent) {
    logAgent = std::move(agent);
    biAppTag = logAgent->LogAppId.empty() ? std::nullopt : std::optional(logAgent->LogAppId);
  }
  if (AppData()) {
    AppData()->app_id = biAppTag;
  }
  isInit = biAppTag.has_value();
  rumSampleRate = sampleRate;
  isRumSampled = !IsLeftOut(sampleRate);
  traceEvent("launch_start");
}

bool PLBI::IsLeftOut(float rate) {
  namespace Preferences = engine::Preferences;
  if (Preferences::HasKey(RateKey) && Preferences::GetFloat(RateKey) == rate) {
    return Preferences::GetInt(LeftOutKey) != 0;
  }
  bool isLeftOut = rate <= 0;
  if (rate > 0 && rate < 1) {
    // As many equal chances as the rate's digits can tell apart: 0.25 makes 100.
    char text[64];
    const auto end = std::to_chars(text, text + sizeof text, rate, std::chars_format::fixed).ptr;
    const auto decimals = end - text - 2;
    const auto chances = static_cast<int32_t>(std::pow(10, std::min<std::ptrdiff_t>(decimals, 9)));
    std::random_device chance;
    const int32_t drawn = std::uniform_int_distribution<int32_t>(1, chances)(chance);
    isLeftOut = static_cast<float>(drawn) > static_cast<float>(chances) * rate;
  }
  Preferences::SetFloat(RateKey, rate);
  Preferences::SetInt(LeftOutKey, isLeftOut ? 1 : 0);
  return isLeftOut;
}

/// Whatever the game is doing goes on without the event.
void PLBI::traceEvent(const std::string& eventName, const Json& customJsonProperties,
                      const Json& otherJsonMessage) {
  if (!isInit) {
    Note("[PLBI] PLBI not been init.");
    return;
  }
  try {
    Send(eventName, customJsonProperties, otherJsonMessage);
  } catch (const std::exception& problem) {
    engine::Log(engine::LogKind::Error, std::string("[PLBI] traceEvent exception = ") + problem.what());
  }
}

void PLBI::Send(const std::string& eventName, const Json& customJsonProperties,
                const Json& otherJsonMessage) {
  Event event{Json::Object({{"event", eventName},
                            {"data_version", "3.0"},
                            {"log_source", "Pelloran_SDK"},
                            {"event_ts", PLUtils::getServerTimeStampNow()}}),
              customJsonProperties.IsObject() ? customJsonProperties : Json::Object()};
  const std::pair<const char*, std::string> known[] = {{"launch_id", launchId},
                                                       {"session_id", sessionId},
                                                       {"user_id", biUserData ? biUserData->user_id : ""},
                                                       {"app_id", biAppTag.value_or("")}};
  for (const auto& [name, value] : known) {
    if (!value.empty()) {
      event.attributes.Set(name, value);
    }
  }

  if (eventName == "launch_start") {
    if (OpenLaunch(event)) {
      SendKeyEvent(std::move(event), false);
    }
  } else if (eventName == "launch_end") {
    SendKeyEvent(std::move(event), false);
    launchId.clear();
  } else if (eventName == "session_start") {
    if (OpenSession(event)) {
      SendKeyEvent(std::move(event), false);
    }
  } else if (eventName == "session_end") {
    if (CloseSession(event)) {
      SendKeyEvent(std::move(event), false);
      sessionId.clear();
    }
  } else if (eventName == "new_user" || eventName == "payment") {
    SendKeyEvent(std::move(event), false);
  } else if (eventName == "focus_in" || eventName == "focus_out") {
    SendKeyEvent(std::move(event), true);
  } else if (eventName == "service_monitoring") {
    SendMonitoringEvent(std::move(event));
  } else {
    SendCustomEvent(std::move(event), otherJsonMessage);
  }
}

bool PLBI::OpenLaunch(Event& event) {
  if (!launchId.empty()) {
    Note("[PLBI] trace launch_start: launch not end");
    return false;
  }
  launchId = NewId("launch_");
  if (AppData()) {
    AppData()->launch_id = launchId;
  }
  event.attributes.Set("launch_id", launchId);
  return true;
}

bool PLBI::OpenSession(Event& event) {
  if (!isLoggedIn) {
    Note("[PLBI] trace session_start: user not logged-in !!!");
    return false;
  }
  if (!sessionId.empty()) {
    Note("[PLBI] trace session_start: session not end");
    return false;
  }
  sessionId = NewId("session_");
  sessionStartTs = PLUtils::getServerTimeStampNow();
  event.attributes.Set("session_id", sessionId);
  return true;
}

bool PLBI::CloseSession(Event& event) {
  if (sessionId.empty()) {
    Note("[PLBI] trace session_end: event get sessionId = null");
    return false;
  }
  sessionEndTs = PLUtils::getServerTimeStampNow();
  event.properties.Set("session_length", std::to_string(sessionEndTs - sessionStartTs));
  return true;
}

void PLBI::AddCommonProperties(Json& properties) const {
  if (biUserData) {
    properties = MergeDictionary(std::move(properties), ToDictionary(*biUserData));
    properties.Remove("user_id");  // it stands beside the properties
  }
  if (AppData()) {
    properties = MergeDictionary(std::move(properties), ToDictionary(*AppData()));
  }
  properties = MergeDictionary(std::move(properties), _extension);
}

void PLBI::SendKeyEvent(Event event, bool isShort) {
  if (isShort) {
    Json few = Json::Object();
    if (AppData()) {
      few.Set("device_id", AppData()->device_id);
    }
    if (biUserData && biUserData->game_uid) {
      few.Set("game_uid", *biUserData->game_uid);
    }
    if (AppData()) {
      few.Set("pkg_channel", AppData()->pkg_channel);
    }
    event.properties = MergeDictionary(MergeDictionary(std::move(event.properties), few), _extension);
  } else {
    AddCommonProperties(event.properties);
  }
  event.attributes.Set("loop_id", std::to_string(NextLoopId(kpiLoopId)));
  event.attributes.Set("properties", std::move(event.properties));
  logAgent->logTrace("core", 1, event.attributes.Write());
}

void PLBI::SendMonitoringEvent(Event event) {
  if (!isRumSampled) {
    return;
  }
  event.attributes.Set("ts", PLUtils::getServerTimeStampNow());
  event.attributes.Set("rum_id", PLInternal::getDeviceID());
  event.attributes.Set("data_version", "1.0");
  if (AppData()) {
    event.properties = MergeDictionary(std::move(event.properties), ToDictionary(*AppData()));
  }
  event.properties = MergeDictionary(std::move(event.properties), _extension);
  if (!event.properties.IsEmpty()) {
    event.attributes.Set("properties", std::move(event.properties));
  }
  logAgent->logTrace("rum", 1, event.attributes.Write());
}

void PLBI::SendCustomEvent(Event event, const Json& detail) {
  AddCommonProperties(event.properties);
  event.attributes.Set("loop_id", std::to_string(NextLoopId(customLoopId)));
  if (!event.properties.IsEmpty()) {
    event.attributes.Set("properties", std::move(event.properties));
  }
  if (!detail.IsNull()) {
    event.attributes.Set("detail", detail);
  }
  logAgent->logTrace("custom", 1, event.attributes.Write());
}

void PLBI::applicationFocus(bool isFocus) {
  traceEvent(isFocus ? "session_start" : "focus_out");
  traceEvent(isFocus ? "focus_in" : "session_end");
}

void PLBI::passportUserLoggedIn(const std::string& kvid, int64_t kvidCreateTs) {
  if (biUserData) {
    Warn("[PLBI] user has logged in !!!");
    return;
  }
  biUserData = PLBIUserData{.user_id = kvid, .kvid_create_ts = kvidCreateTs};
}

void PLBI::gameServerUserLoggedIn(const std::string& gameUserId,
                                  const std::optional<std::string>& gameUidCreateTs,
                                  const std::string& gameServerId, const std::string& level,
                                  const std::string& vipLevel, const std::string& language) {
  if (!biUserData) {
    Warn("[PLBI] passport user has not logged in !!!");
    return;
  }
  isLoggedIn = true;
  biUserData->game_uid = gameUserId;
  biUserData->game_uid_create_ts = gameUidCreateTs;
  biUserData->gameserver_id = gameServerId;
  biUserData->level = level;
  biUserData->vip_level = vipLevel;
  biUserData->lang = language;
  traceEvent("session_start");
  if (!launchId.empty()) {
    traceEvent("launch_end");
  }
}

void PLBI::userLoggedOut() {
  traceEvent("session_end");
  isLoggedIn = false;
  biUserData.reset();
}

void PLBI::paymentSuccess(const std::string& iapProductName, const std::string& iapProductId, double price,
                          const std::string& transactionId, const std::string& currency,
                          const std::string& paymentProcessor) {
  traceEvent("payment", buildPaymentJsonProperties(iapProductName, iapProductId, price, transactionId,
                                                   currency, paymentProcessor));
}

Json PLBI::buildPaymentJsonProperties(const std::string& iapProductName, const std::string& iapProductId,
                                      double price, const std::string& transactionId,
                                      const std::string& currency, const std::string& paymentProcessor) {
  return Json::Object({{"iap_product_name", iapProductName},
                       {"iap_product_id", iapProductId},
                       {"price", ToText(price)},
                       {"transaction_id", transactionId},
                       {"currency", currency},
                       {"payment_processor", paymentProcessor}});
}

Json PLBI::buildRUMJsonProperties(const std::string& serviceName, const std::string& httpUrl,
                                  int64_t httpStatus, int32_t httpLatency, int32_t requestSize,
                                  int32_t responseSize, const std::string& requestId, int64_t requestTs,
                                  int64_t receivedTs) const {
  const auto network = PLUtils::GetNetworkReachabilityType();
  Json properties = Json::Object(
      {{"service_name", serviceName},
       {"http_url", httpUrl},
       {"http_status", std::to_string(httpStatus)},
       {"http_latency", httpLatency},
       {"request_size", requestSize},
       {"response_size", responseSize},
       {"current_state", network == PLUtils::NetworkReachability::Carrier     ? "Mobile"
                         : network == PLUtils::NetworkReachability::LocalArea ? "Wifi"
                                                                              : "NotReachable"}});
  if (biUserData) {
    properties.Set("target_user_id", biUserData->user_id);
    properties.Set("gameserver_id", biUserData->gameserver_id.value_or(""));
  }
  properties.Set("req_id", requestId);
  properties.Set("request_ts", requestTs);
  properties.Set("received_ts", receivedTs);
  return properties;
}

void PLBI::setBIExtendJobj(const std::string& extKey, const Json& extValue) {
  const bool isEmpty = extValue.IsNull() || (extValue.IsText() && extValue.Text().empty());
  if (!extKey.empty() && !isEmpty) {
    _extension.Set(extKey, extValue);
  }
}
