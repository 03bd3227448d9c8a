// AccountManager: the game's way to the player's account. Each operation keeps the latest handler, which also
// gets the answer to an earlier call that is still under way.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "sdk/pl_account.h"

namespace Brimwork {

/// A platform that account screens offer for binding.
struct AccountBindInfo {
  PLAccountType PlatformType;
  std::optional<PLUserSocialData> PlatformInfo;  // none while the account isn't bound to it
};

class AccountManager : public Singleton<AccountManager>, public IManager {
 public:
  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;

  void login(PLAccountHandler loginResponseHandler);
  void createNewAccount(PLAccountHandler createNewAccountResponseHandler);
  void switchAccount(PLAccountType accountType, PLAccountHandler switchAccountResponseHandler);
  void socialBind(PLAccountType accountType, PLAccountHandler socialBindResponseHandler);
  void socialUnbind(PLAccountType accountType, PLAccountHandler socialUnbindResponseHandler);
  void logout() { PLAccount::GetInstance().logout(); }
  void showUserCenter() {}
  void dismissUserCenter() {}

  bool AnyAccountBinded() const;
  /// The platforms of this distribution channel.
  std::vector<AccountBindInfo> GetAvaliableBindInfos() const;

 private:
  /// Stores the handler and gives the kit a relay to it; an empty relay when there is no handler.
  PLAccountHandler Relay(PLAccountHandler& place, PLAccountHandler handler, const char* operation,
                         const char* name);

  PLAccountHandler _loginResponseHandler;
  PLAccountHandler _createNewAccountResponseHandler;
  PLAccountHandler _switchAccountResponseHandler;
  PLAccountHandler _socialBindResponseHandler;
  PLAccountHandler _socialUnbindResponseHandler;
};

}  // namespace Brimwork
