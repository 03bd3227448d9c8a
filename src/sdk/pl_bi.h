// PLBI: analytics. Knows the running launch and session, and turns each traced event into one line for the
// log agent.
//
//   PLBI::GetInstance().traceEvent("loading", {}, Json::Object({{"state", name}}));
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "base/json.h"
#include "sdk/pl_bi_user_data.h"
#include "sdk/pl_log_agent.h"

enum class PLBIKPIEvent {
  LaunchStart = 0,
  LaunchEnd = 1,
  SessionStart = 2,
  SessionEnd = 3,
  FocusIn = 4,
  FocusOut = 5,
  NewUser = 6,
  Payment = 7,
  ServiceMonitoring = 8,
};

namespace PLBIKPIEventExt {
/// The name that travels: "launch_start".
const char* getEventName(PLBIKPIEvent event);
}  // namespace PLBIKPIEventExt

class PLBI {
 public:
  static PLBI& GetInstance();

  /// Starts analytics, and with it a launch. `rumSampleRate`: the share of devices, 0 to 1, that report
  /// requests.
  void initBIModule(std::shared_ptr<PLBaseLogAgent> logAgent, float rumSampleRate);
  /// Both tables may be Null. An event that isn't one of the kit's own is the game's, with `otherJsonMessage`
  /// as its detail.
  void traceEvent(const std::string& eventName, const Json& customJsonProperties = {},
                  const Json& otherJsonMessage = {});
  void applicationFocus(bool isFocus);

  void passportUserLoggedIn(const std::string& kvid, int64_t kvidCreateTs);
  void gameServerUserLoggedIn(const std::string& gameUserId,
                              const std::optional<std::string>& gameUidCreateTs,
                              const std::string& gameServerId, const std::string& level,
                              const std::string& vipLevel, const std::string& language);
  void userLoggedOut();

  void paymentSuccess(const std::string& iapProductName, const std::string& iapProductId, double price,
                      const std::string& transactionId, const std::string& currency,
                      const std::string& paymentProcessor);
  static Json buildPaymentJsonProperties(const std::string& iapProductName, const std::string& iapProductId,
                                         double price, const std::string& transactionId,
                                         const std::string& currency, const std::string& paymentProcessor);
  /// What "service_monitoring" tells about one request; times in Unix milliseconds.
  Json buildRUMJsonProperties(const std::string& serviceName, const std::string& httpUrl, int64_t httpStatus,
                              int32_t httpLatency, int32_t requestSize, int32_t responseSize,
                              const std::string& requestId, int64_t requestTs, int64_t receivedTs) const;
  /// From now on every event has this property.
  void setBIExtendJobj(const std::string& extKey, const Json& extValue);

  /// Empty while none is open.
  const std::string& getBILaunchId() const { return launchId; }
  const std::string& getBISessionId() const { return sessionId; }

  /// Forgets everything, as a new start of the process would; for tests.
  void Reset() { *this = PLBI(); }

 private:
  struct Event {
    Json attributes;
    Json properties;
  };

  PLBI();

  void Send(const std::string& eventName, const Json& customJsonProperties, const Json& otherJsonMessage);
  static bool IsLeftOut(float rate);
  bool OpenLaunch(Event& event);
  bool OpenSession(Event& event);
  bool CloseSession(Event& event);
  void SendKeyEvent(Event event, bool isShort);
  void SendMonitoringEvent(Event event);
  void SendCustomEvent(Event event, const Json& detail);
  /// Adds what is known of the user, the device and the game, in this order; what is there already stays.
  void AddCommonProperties(Json& properties) const;

  bool isInit = false;
  bool isLoggedIn = false;
  std::optional<std::string> biAppTag;
  std::string launchId;
  std::string sessionId;
  int64_t sessionStartTs = 0;
  int64_t sessionEndTs = 0;
  int32_t kpiLoopId = 0;
  int32_t customLoopId = 0;
  std::optional<PLBIUserData> biUserData;
  Json _extension;
  std::shared_ptr<PLBaseLogAgent> logAgent;
  float rumSampleRate = 1;
  bool isRumSampled = true;
};
