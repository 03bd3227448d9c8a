// PLAttributionHelper: tells the attribution service what players who came through an advertisement do.
#pragma once

#include <cstdint>
#include <string>

#include "base/json.h"

enum class PLAttributionEventType {
  AppFirstLaunch = 0,
  TutorialComplete = 1,
  PaymentStart = 2,
  SecondDayLogin = 3
};

class PLAttributionHelper {
 public:
  static PLAttributionHelper& GetInstance();

  /// Starts the service's kit, and reports the first launch of an installation once.
  void initAttributionHelper();
  /// The second day's login isn't reported from here.
  void attributionTraceEvent(PLAttributionEventType eventType);
  void setPushDeviceToken(const std::string& deviceToken);
  void passportUserLoggedIn(const std::string& kvid, int64_t kvidCreateTs);
  void gameServerUserLoggedIn(const std::string& gameUserId, const std::string& gameServerId,
                              const std::string& level, const std::string& vipLevel,
                              const std::string& language);

 private:
  PLAttributionHelper() = default;

  static void Track(const std::string& token, const Json& parameters = {});

  std::string _appToken;
  std::string _loginToken;
  std::string _firstLaunchToken;
  std::string _tutorialToken;
  std::string _paymentStartToken;
  std::string _kvid;
  std::string _gameUserId;
};
