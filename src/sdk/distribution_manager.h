// DistributionManager: starts the publisher's kit inside the game and hears what it has to say: links and
// notifications that opened the game, messages from customer support, errors.
#pragma once

#include <set>
#include <string>

#include "base/delegate.h"
#include "base/json.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/manager.h"
#include "sdk/pl_log_agent.h"

namespace Brimwork {

class DistributionManager : public BehaviourSingleton<DistributionManager>, public IManager {
 public:
  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;

  /// Starts accounts, analytics, social network, attribution, payment and pushes with the manifest's "sdk"
  /// object. The first failure is reported and ends it; what has started stays.
  void initSDKModules(const Json& manifestConfig);
  void customerSupportSDKInit();
  /// Told true when support has written; at once, if it has already.
  void setCustomerSupportResponseHandler(Delegate<void(bool)> handler);
  /// The player has read what support has written: the next handler isn't told of it.
  void forgetCustomerSupportMessage() { isCustomerSupportMessageArrived = false; }

  /// The last link that opened the game; empty when there was none.
  const std::string& DeepLinkUrl() const { return _deepLinkUrl; }
  /// The parameters of that link that have done their work.
  std::set<std::string> UsedLinkParameters;
  Signal<> OnDeeplinkUpdate;
  /// What came with the notification that opened the game. Whoever reads it sets it back to Null.
  Json NotificationData;

 private:
  friend class DistributionGameObject;

  void StartModules(const Json& settings);
  void OnSDKLog(const std::string& message);
  void OnDeepLink(const std::string& link);
  void OnPushMessage(const std::string& message);
  void OnPushToken(const std::string& token);

  std::string _deepLinkUrl;
  bool isCustomerSupportInit = false;
  bool isCustomerSupportMessageArrived = false;
  Delegate<void(bool)> customerSupportResponseHandler;
};

/// Hears the customer-support kit.
class DistributionGameObject : public engine::Component {
 public:
  void OnAwake() override;
  void OnCustomerSupportInitialized(const std::string& message);
  void OnCustomerSupportMessageArrived(const std::string& message);
};

/// Hands analytics lines to the game's own log, which uploads them with everything else.
class LogAgentExt : public PLBaseLogAgent {
 public:
  void logTrace(const std::string& logTag, int32_t logNumber, const std::string& logMessage) override;
};

}  // namespace Brimwork
