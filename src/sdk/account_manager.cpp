// The player's account, as the game asks for it.
#include "sdk/account_manager.h"

#include "framework/core/app_info_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

void AccountManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("AccountManager Initialize");
}

// Only the account library's requests are dropped. The handlers stored by Relay stay in their
// members until the next call of the same operation replaces them.
void AccountManager::Reset() {
  TimeUtils::UpdateRecord("AccountManager Reset");
  PLAccount::GetInstance().ForgetRequests();
}

void AccountManager::Release() {
  TimeUtils::UpdateRecord("AccountManager Release");
}

// Stores the handler in the member given as place and returns a small function that calls whatever
// is stored there when the answer comes. A second call of the same operation thus replaces the
// handler for both answers. The returned function holds a reference to the member, so this manager
// has to outlive the requests. A null handler leaves the stored one untouched and returns an empty
// function.
PLAccountHandler AccountManager::Relay(PLAccountHandler& place, PLAccountHandler handler,
                                       const char* operation, const char* name) {
  if (!handler) {
    NLogger::Warn("[AccountManager] {0}: {1} is null !!!", operation, name);
    return nullptr;
  }
  place = std::move(handler);
  return
      [&place](int32_t code, const std::string& message, const PLUser* user) { place(code, message, user); };
}

// The pattern of all five operations: the request is sent only if Relay returned a function. With
// a null handler there is a warning in the log and no request at all.
void AccountManager::login(PLAccountHandler handler) {
  if (const auto relay = Relay(_loginResponseHandler, std::move(handler), "login", "loginResponseHandler")) {
    PLAccount::GetInstance().login(relay);
  }
}

void AccountManager::createNewAccount(PLAccountHandler handler) {
  if (const auto relay = Relay(_createNewAccountResponseHandler, std::move(handler), "createNewAccount",
                               "createNewAccountResponseHandler")) {
    PLAccount::GetInstance().createNewAccount(relay);
  }
}

// The account type goes to the library only. There is one stored handler for all types, so
// switching to another type while an answer is due replaces it as well.
void AccountManager::switchAccount(PLAccountType accountType, PLAccountHandler handler) {
  if (const auto relay = Relay(_switchAccountResponseHandler, std::move(handler), "switchAccount",
                               "switchAccountResponseHandler")) {
    PLAccount::GetInstance().switchAccount(accountType, relay);
  }
}

void AccountManager::socialBind(PLAccountType accountType, PLAccountHandler handler) {
  if (const auto relay =
          Relay(_socialBindResponseHandler, std::move(handler), "socialBind", "socialBindResponseHandler")) {
    PLAccount::GetInstance().socialBind(accountType, relay);
  }
}

// Binding and unbinding keep their handlers in separate members, so a request of one kind doesn't
// disturb the answer to the other.
void AccountManager::socialUnbind(PLAccountType accountType, PLAccountHandler handler) {
  if (const auto relay = Relay(_socialUnbindResponseHandler, std::move(handler), "socialUnbind",
                               "socialUnbindResponseHandler")) {
    PLAccount::GetInstance().socialUnbind(accountType, relay);
  }
}

// False when nobody is logged in. A new kind of social account has to be added to this list, or a
// player bound only to it counts as unbound.
bool AccountManager::AnyAccountBinded() const {
  const PLUser* user = PLAccount::GetInstance().getCurrentUser();
  return user && (user->FacebookSocialData || user->GoogleSocialData || user->VKSocialData ||
                  user->GamecenterSocialData || user->WechatSocialData);
}

// The channel decides which platforms are offered, and in which order. A channel not named here
// gets an empty list. Gamecenter is offered by none of them, although AnyAccountBinded counts it.
std::vector<AccountBindInfo> AccountManager::GetAvaliableBindInfos() const {
  const std::string& channel = AppInfoManager::Instance().Channel();
  std::vector<PLAccountType> platforms;
  if (channel == AppInfoManager::TAV_GOOGLEPLAY || channel == AppInfoManager::TAV_GOOGLEPLAY_T2T3) {
    platforms = {PLAccountType::Facebook, PLAccountType::GooglePlus, PLAccountType::VK};
  } else if (channel == AppInfoManager::TAV_IOSGLOBAL) {
    platforms = {PLAccountType::Facebook, PLAccountType::VK};
  } else if (channel == AppInfoManager::TAV_IOSCN) {
    platforms = {PLAccountType::Wechat};
  }
  const PLUser* user = PLAccount::GetInstance().getCurrentUser();
  std::vector<AccountBindInfo> infos;
  for (const PLAccountType platform : platforms) {
    // Without a current user the platforms are still listed, each as unbound. The same holds for a
    // platform whose data the user lacks.
    infos.push_back({platform, user ? *user->SocialData(platform) : std::nullopt});
  }
  return infos;
}

}  // namespace Brimwork
