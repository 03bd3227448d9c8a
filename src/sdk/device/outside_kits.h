// The kits of other companies that the game talks to: a social network, an attribution service, customer
// support. Each has one form in use at a time; on a computer the local server plays their part.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "base/json.h"

class SocialNetworkKit {
 public:
  struct LoginResult {
    std::string error = {};  // empty when there was none
    bool isCancelled = false;
    std::string raw = {};  // JSON with "user_id" and "access_token"
  };

  virtual ~SocialNetworkKit() = default;
  virtual void Initialize(const std::string& appId, const std::string& locale) = 0;
  virtual void LogOut() = 0;
  virtual void LogIn(const std::vector<std::string>& permissions,
                     Delegate<void(const LoginResult&)> onDone) = 0;
  /// Reads from the network in the name of the logged-in user; an empty text when that fails.
  virtual void Get(const std::string& query, Delegate<void(const std::string& raw)> onDone) = 0;
  virtual void LogEvent(const std::string& name) = 0;
  virtual void LogPurchase(float amount, const std::string& currency, const Json& parameters) = 0;

  static std::shared_ptr<SocialNetworkKit>& Current();
};

class AttributionKit {
 public:
  virtual ~AttributionKit() = default;
  virtual void Launch(const std::string& appToken, bool isSandbox) = 0;
  /// Travels with every event from now on.
  virtual void AddSessionParameter(const std::string& key, const std::string& value) = 0;
  virtual void Track(const std::string& eventToken, const Json& parameters) = 0;
  virtual void SetPushToken(const std::string& token) = 0;

  static std::shared_ptr<AttributionKit>& Current();
};

class CustomerSupportKit {
 public:
  /// What support sees of the player who writes to it.
  struct UserInfo {
    std::string name;
    std::string serverId;
    std::string accountId;
    std::string userId;
    std::string level;
    std::string vipLevel;
    bool isPaying = false;
    std::string language;
  };

  virtual ~CustomerSupportKit() = default;
  virtual void Initialize(const std::string& appKey) = 0;
  virtual void SetProductName(const std::string& name) = 0;
  /// Told once that the kit is ready, and of each message that support sends.
  virtual void SetReceivers(Delegate<void(const std::string&)> onInitialized,
                            Delegate<void(const std::string&)> onMessage) = 0;
  virtual void SetUserId(const std::string& accountId) = 0;
  virtual void SetServerId(const std::string& serverId) = 0;
  virtual void SetSDKLanguage(const std::string& language) = 0;
  virtual void SetUserInfo(const UserInfo& user) = 0;
  /// Whose unread messages the kit looks for.
  virtual void SetUnreadMessageFetchUid(const std::string& accountId) = 0;
  virtual void ShowFAQs() = 0;
  /// The screen on which the player writes with support.
  virtual void ShowConversation(const std::string& userName, const std::string& userId,
                                const std::string& serverId, const std::string& flag) = 0;

  static std::shared_ptr<CustomerSupportKit>& Current();
};
