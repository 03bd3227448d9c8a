// The local server in the part of other companies' services.
#include "sdk/device/outside_kits.h"

#include "engine/log.h"
#include "engine/system/application.h"
#include "engine/web/web_client.h"
#include "framework/assets/asset_path_utils.h"
#include "sdk/device/local_native_bridge.h"
#include "sdk/pl_utils.h"

namespace {

/// Posts to the publisher side of the local server; an empty answer when there is none.
void Post(const std::string& path, const Json& content,
          std::function<void(const std::string&)> onAnswer = {}) {
  const std::string address = LocalNativeBridge::DefaultAddress();
  if (address.empty()) {
    if (onAnswer) {
      onAnswer("");
    }
    return;
  }
  engine::WebClient::Instance().Send(
      {.url = address + path, .isPost = true, .body = content.Write(), .headers = {}, .timeoutSeconds = 15},
      [onAnswer](const engine::WebResponse& response) {
        if (onAnswer) {
          onAnswer(response.status == 200 ? response.body : "");
        }
      });
}

class LocalSocialNetwork : public SocialNetworkKit {
 public:
  void Initialize(const std::string& appId, const std::string&) override { _appId = appId; }
  void LogOut() override { _token.clear(); }
  void LogIn(const std::vector<std::string>&, Delegate<void(const LoginResult&)> onDone) override {
    if (_appId.empty()) {
      onDone({.error = "not initialised"});
      return;
    }
    const Json question = Json::Object({{"app", _appId}, {"device", LocalNativeBridge::DeviceId()}});
    Post("social/token", question, [this, onDone](const std::string& answer) {
      _token = Json::Parse(answer)["access_token"].AsText();
      onDone(answer.empty() ? LoginResult{.error = "the social network does not answer"}
                            : LoginResult{.raw = answer});
    });
  }
  void Get(const std::string& query, Delegate<void(const std::string&)> onDone) override {
    Post("social/profile", Json::Object({{"query", query}, {"access_token", _token}}),
         [onDone](const std::string& answer) { onDone(answer); });
  }
  void LogEvent(const std::string& name) override { Post("social/event", Json::Object({{"name", name}})); }
  void LogPurchase(float amount, const std::string& currency, const Json& parameters) override {
    Post("social/event", Json::Object({{"name", "purchase"},
                                       {"amount", static_cast<double>(amount)},
                                       {"currency", currency},
                                       {"parameters", parameters}}));
  }

 private:
  std::string _appId;
  std::string _token;
};

class LocalAttribution : public AttributionKit {
 public:
  void Launch(const std::string& appToken, bool isSandbox) override {
    _appToken = appToken;
    _isSandbox = isSandbox;
  }
  void AddSessionParameter(const std::string& key, const std::string& value) override {
    _session.Set(key, value);
  }
  void Track(const std::string& eventToken, const Json& parameters) override {
    Post("attribution/event", Json::Object({{"app", _appToken},
                                            {"event", eventToken},
                                            {"sandbox", _isSandbox},
                                            {"session", _session},
                                            {"parameters", parameters}}));
  }
  void SetPushToken(const std::string& token) override { _session.Set("push_token", token); }

 private:
  std::string _appToken;
  bool _isSandbox = false;
  Json _session = Json::Object();
};

class LocalCustomerSupport : public CustomerSupportKit {
 public:
  void Initialize(const std::string&) override { _onInitialized("ready"); }
  void SetProductName(const std::string& name) override { _product = name; }
  void SetReceivers(Delegate<void(const std::string&)> onInitialized,
                    Delegate<void(const std::string&)> onMessage) override {
    _onInitialized = std::move(onInitialized);
    _onMessage = std::move(onMessage);
  }
  void SetUserId(const std::string& accountId) override { _visitor["user"] = accountId; }
  void SetServerId(const std::string& serverId) override { _visitor["server"] = serverId; }
  void SetSDKLanguage(const std::string& language) override { _visitor["language"] = language; }
  void SetUserInfo(const UserInfo& user) override { _visitor["player"] = user.userId; }
  void SetUnreadMessageFetchUid(const std::string& accountId) override {
    _visitor["inbox"] = accountId;
    Post("support/unread", Json::Object({{"device", PLUtils::getDeviceUuid()}}),
         [this](const std::string& answer) {
           if (const std::string message = Json::Parse(answer)["message"].AsText();
               !message.empty() && _onMessage) {
             _onMessage(message);
           }
         });
  }
  void ShowFAQs() override { OpenPage("support/faqs", _visitor); }
  void ShowConversation(const std::string& userName, const std::string& userId, const std::string& serverId,
                        const std::string& flag) override {
    const Json visitor = Json::Object({{"device", PLUtils::getDeviceUuid()},
                                       {"name", userName},
                                       {"user", userId},
                                       {"server", serverId},
                                       {"flag", flag}});
    // Whoever knows an account's id could read its letters, so the page has a key.
    Post("support/visit", visitor, [this](const std::string& answer) {
      const Json visit = Json::Parse(answer);
      if (visit.Has("key")) {
        OpenPage("support/conversation", {{"user", visit["user"].AsText()},
                                          {"key", visit["key"].AsText()},
                                          {"language", _visitor["language"]}});
      } else {
        engine::Log(engine::LogKind::Warning, "customer support doesn't answer");
      }
    });
  }

 private:
  void OpenPage(std::string page, const std::map<std::string, std::string>& query) const {
    for (const auto& [name, value] : query) {
      page += (page.find('?') == std::string::npos ? "?" : "&") + name + "=" + Brimwork::EscapeUrl(value);
    }
    const std::string address = LocalNativeBridge::DefaultAddress();
    if (address.empty() || !engine::Application::OpenUrl(address + page)) {
      engine::Log(engine::LogKind::Warning, "no customer support for " + _product);
    }
  }

  std::string _product;
  std::map<std::string, std::string> _visitor;  // what the page is told
  Delegate<void(const std::string&)> _onInitialized;
  Delegate<void(const std::string&)> _onMessage;
};

}  // namespace

std::shared_ptr<SocialNetworkKit>& SocialNetworkKit::Current() {
  static std::shared_ptr<SocialNetworkKit> current = std::make_shared<LocalSocialNetwork>();
  return current;
}

std::shared_ptr<AttributionKit>& AttributionKit::Current() {
  static std::shared_ptr<AttributionKit> current = std::make_shared<LocalAttribution>();
  return current;
}

std::shared_ptr<CustomerSupportKit>& CustomerSupportKit::Current() {
  static std::shared_ptr<CustomerSupportKit> current = std::make_shared<LocalCustomerSupport>();
  return current;
}
