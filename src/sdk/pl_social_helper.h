// PLSocialHelper: the social network. Players log in with it, and it hears of some events.
#pragma once

#include <string>

#include "base/delegate.h"

class PLSocialHelper {
 public:
  static constexpr const char* CompletedTutorial = "Completed Tutorial";
  static constexpr const char* JoinAlliance = "Join Alliance";

  // Codes of a login's answer.
  static constexpr int LoginFailed = 41001;
  static constexpr int LoginCancelled = 41002;
  static constexpr int ProfileUnreadable = 41003;

  static PLSocialHelper& GetInstance();

  /// Once; without the network's part of the channel configuration a later call tries again.
  void initSocialHelper();
  /// The handler gets JSON: "errorCode" 0 with "socialId", "socialToken", "socialName" and perhaps
  /// "socialEmail", or another "errorCode" with "errorMessage".
  void socialAuth(Delegate<void(const std::string&)> handler);
  void socialTraceCustomEvent(const std::string& eventName);
  void socialTracePaymentEvent(const std::string& productName, const std::string& productId, double price,
                               const std::string& currency);

 private:
  PLSocialHelper() = default;

  bool _isInitialized = false;
  std::string _appId;
};
