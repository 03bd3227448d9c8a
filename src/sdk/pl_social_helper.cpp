// Login with the social network, and events for it.
#include "sdk/pl_social_helper.h"

#include "engine/log.h"
#include "sdk/device/outside_kits.h"
#include "sdk/pl_sdk.h"

namespace {

// Logs players in with the social network and passes events to it, all through the current
// SocialNetworkKit. A login is a chain of callbacks: log in, fetch the profile, then answer the
// handler with one JSON text, for which Failure builds the error form. initSocialHelper takes the
// app id from the configuration that PLSDK holds, so PLSDK::initCoreModule has to come first.
std::string Failure(int code, const std::string& message) {
  return Json::Object({{"errorCode", code}, {"errorMessage", message}}).Write();
}

}  // namespace

PLSocialHelper& PLSocialHelper::GetInstance() {
  static PLSocialHelper instance;
  return instance;
}

void PLSocialHelper::initSocialHelper() {
  if (_isInitialized) {
    return;
  }
  _appId = PLSDK::GetInstance().getLocalChannelConfigJObj()["facebook"]["facebookAppId"].AsText();
  if (_appId.empty()) {
    engine::Log(
        engine::LogKind::Warning,
        "[PLSocialHelper] initSocialHelper: no app id, the channel configuration file may be missing");
    // _isInitialized stays false on this path, so a call made after the configuration has been
    // loaded can still succeed.
    return;
  }
  SocialNetworkKit::Current()->Initialize(_appId, "en_US");
  _isInitialized = true;
}

void PLSocialHelper::socialAuth(Delegate<void(const std::string&)> handler) {
  const auto kit = SocialNetworkKit::Current();
  kit->LogOut();
  kit->LogIn({"public_profile", "email", "user_friends"},
             [kit, handler](const SocialNetworkKit::LoginResult& login) {
               if (!login.error.empty()) {
                 handler(Failure(LoginFailed, login.error));
                 return;
               }
               if (login.isCancelled) {
                 handler(Failure(LoginCancelled, "Facebook: user cancelled."));
                 return;
               }
               const Json raw = Json::Parse(login.raw);
               if (!raw.IsObject()) {
                 return;
               }
               // The login's answer travels into this callback too: the id and the token come from
               // it, while the name and the email come from the profile.
               kit->Get("/me?fields=id,name,email", [handler, raw](const std::string& text) {
                 const Json profile = Json::Parse(text);
                 if (!profile.IsObject()) {
                   handler(Failure(ProfileUnreadable, "Facebook: get user data error."));
                   return;
                 }
                 Json result = Json::Object({{"errorCode", 0},
                                             {"socialId", raw["user_id"]},
                                             {"socialToken", raw["access_token"]},
                                             {"socialName", profile["name"]}});
                 // A profile may come without an email. The key is then left out of the answer and
                 // not written as null.
                 if (!profile["email"].IsNull()) {
                   result.Set("socialEmail", profile["email"]);
                 }
                 handler(result.Write());
               });
             });
}

void PLSocialHelper::socialTraceCustomEvent(const std::string& eventName) {
  SocialNetworkKit::Current()->LogEvent(eventName);
}

void PLSocialHelper::socialTracePaymentEvent(const std::string& productName, const std::string& productId,
                                             double price, const std::string& currency) {
  Json parameters = Json::Object({{"fb_content_id", productId}});
  if (!productName.empty()) {
    parameters.Set("Product Name", productName);
  }
  // The kit takes a float, so the price loses digits here: 0.99 goes out as about 0.99000001.
  SocialNetworkKit::Current()->LogPurchase(static_cast<float>(price), currency, parameters);
}
