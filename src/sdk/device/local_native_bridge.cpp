// The native side of the publisher's kit, played by the local server and the operating system.
#include "sdk/device/local_native_bridge.h"

#include <sys/utsname.h>

#include <cstdlib>
#include <ctime>

#include "build_settings.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "engine/time.h"
#include "engine/web/web_client.h"
#include "sdk/pl_utils.h"

namespace {

constexpr int Timeout = 15;          // seconds
constexpr double PushInterval = 2;   // seconds between questions for pushes
constexpr int NoStore = 1;           // no address is set
constexpr int StoreUnreachable = 2;  // nobody answers there, or nonsense

std::weak_ptr<LocalNativeBridge> current;

const engine::FrameTask ticking(engine::Phase::Input, [] {
  if (const auto bridge = current.lock()) {
    bridge->Tick();
  }
});

Json Failure(int code, const std::string& message) {
  return Json::Object({{"errorCode", code}, {"errorMessage", message}});
}

/// "en_US.UTF-8" gives "en" and "US".
std::pair<std::string, std::string> Locale() {
  const char* variable = std::getenv("LANG");
  const std::string locale = variable ? variable : "";
  if (locale.size() < 5 || locale[2] != '_') {
    return {"en", "US"};
  }
  return {locale.substr(0, 2), locale.substr(3, 2)};
}

/// The offset to UTC: "+0200".
std::string TimeZone() {
  const std::time_t now = std::time(nullptr);
  std::tm local = {};
  localtime_r(&now, &local);
  char text[8];
  return std::string(text, std::strftime(text, sizeof text, "%z", &local));
}

utsname System() {
  utsname system = {};
  uname(&system);
  return system;
}

}  // namespace

std::shared_ptr<LocalNativeBridge> LocalNativeBridge::Create(std::string address) {
  auto bridge = std::make_shared<LocalNativeBridge>(std::move(address));
  current = bridge;
  return bridge;
}

std::string LocalNativeBridge::DeviceId() {
  constexpr const char* Key = "local_device_id";
  constexpr size_t Length = 36;
  constexpr bool IsPrivate = true;  // whoever knows it is this person
  const std::string path = engine::Application::PersistentDataPath() + "/device_id";
  const std::string kept = engine::ReadWholeFile(path).value_or("");
  if (kept.size() == Length) {
    return kept;
  }
  std::string id = engine::Preferences::GetString(Key);
  if (id.empty()) {
    id = PLUtils::getGuid();
    engine::Preferences::SetString(Key, id);
    engine::Preferences::Save();
  }
  engine::ReplaceFile(path, id, IsPrivate);
  return id;
}

std::string LocalNativeBridge::DefaultAddress() {
  const char* chosen = std::getenv("GAME_SERVER");
  std::string server = chosen && *chosen ? chosen : BuildSettings::DefaultServer;
  if (!server.empty() && server.back() != '/') {
    server += '/';
  }
  return server.empty() ? "" : server + "publisher/";
}

std::string LocalNativeBridge::CallStatic(std::string_view method,
                                          std::initializer_list<NativeArg> arguments) {
  const auto text = [&arguments](size_t index) { return std::get<std::string>(arguments.begin()[index]); };
  using Call = std::function<std::string()>;
  const auto act = [](auto action) {
    return [action]() -> std::string {
      action();
      return {};
    };
  };
  const std::pair<std::string_view, Call> calls[] = {
      {"socialAuth", act([&] {
         Ask("social/login", Json::Object({{"network", text(0)}, {"device", DeviceId()}}),
             [this](const Json& answer) { Answer("socialAuthCallback", answer); });
       })},
      {"paymentInit", act([&] { StartPayment(text(0)); })},
      {"pay", act([&] {
         Buy("store/buy", Json::Object({{"productId", text(0)}, {"payload", text(1)}}));
       })},
      {"payExt", act([&] {
         Buy("store/buy_by_channel",
             Json::Object({{"channel", text(0)}, {"productId", text(1)}, {"payload", text(2)}}));
       })},
      {"consumePurchase", act([&] {
         Json purchase = Json::Parse(text(0));
         purchase.Set("device", DeviceId());
         Ask("store/consume", purchase, [this](const Json& answer) {
           if (answer["errorCode"].AsInt() == 0) {
             Answer("consumePuchaseFinishCallback", answer);
           }
         });
       })},
      {"setPushNotificationHandler", act([&] { RegisterForPushes(); })},
      {"setDeepLinkHandler", act([&] {
         // The link that a phone would have opened the game with.
         if (const char* link = std::getenv("GAME_LINK")) {
           deliver("receiveDeepLinkMessage", link);
         }
       })},
      {"displayLocalNotification", act([&] {
         const int32_t delay = std::get<int32_t>(arguments.begin()[5]);
         _notifications.push_back({engine::Time::RealSinceStartup() + delay, text(1), text(2)});
       })},
      {"cancelLocalNotifications", act([&] { _notifications.clear(); })},
      {"showMessageBox", act([&] {
         engine::Log(engine::LogKind::Message, "[" + text(0) + "] " + text(1) + " (" + text(2) + ")");
       })},
      {"getDeviceId", [] { return DeviceId(); }},
      {"getAndroidId", [] { return DeviceId(); }},
      {"getOsName", [] { return std::string(System().sysname); }},
      {"getOsVersion", [] { return std::string(System().release); }},
      {"getDeviceName", [] { return std::string(System().machine); }},
      {"getAndroidDevice", [] { return std::string(System().machine); }},
      {"getDeviceLanguage", [] { return Locale().first; }},
      {"getCountryCode", [] { return Locale().second; }},
      {"getCurrentTimeZone", [] { return TimeZone(); }},
      {"isNotificationEnable", [] { return std::string("true"); }},
      {"getAssetsJsonConfig",
       [&] {
         return engine::ReadWholeFile(engine::Application::StreamingAssetsPath() + "/" + text(0))
             .value_or("");
       }},
  };
  for (const auto& [name, call] : calls) {
    if (name == method) {
      return call();
    }
  }
  return {};  // logs, settings and advertising ids, which a computer doesn't have
}

void LocalNativeBridge::Ask(const std::string& path, Json question, OnAnswer onAnswer) {
  if (_address.empty()) {
    onAnswer(Failure(NoStore, "no store address is set"));
    return;
  }
  engine::WebClient::Instance().Send(
      {.url = _address + path,
       .isPost = true,
       .body = question.Write(),
       .headers = {},
       .timeoutSeconds = Timeout},
      [self = weak_from_this(), onAnswer](const engine::WebResponse& response) {
        if (self.expired()) {
          return;
        }
        const Json answer = Json::Parse(response.body);
        const bool isGood = response.status == 200 && answer.IsObject();
        onAnswer(isGood ? answer : Failure(StoreUnreachable, "the store does not answer"));
      });
}

void LocalNativeBridge::StartPayment(const std::string& productIds) {
  Ask("store/products", Json::Object({{"productIds", Json::Parse(productIds)}}),
      [this](const Json& catalogue) {
        Answer("paymentInitFinishCallback", catalogue);
        if (catalogue["errorCode"].AsInt() != 0) {
          return;
        }
        // As real stores do: what was paid and never consumed is reported again at each start.
        Ask("store/unconsumed", Json::Object({{"device", DeviceId()}}), [this](const Json& answer) {
          for (const Json& purchase : answer["purchases"].Items()) {
            Answer("payFinishCallback", purchase);
          }
        });
      });
}

void LocalNativeBridge::Buy(const std::string& path, Json order) {
  order.Set("device", DeviceId());
  Ask(path, order, [this, payload = order["payload"]](const Json& answer) {
    if (answer["errorCode"].AsInt() != StoreUnreachable) {
      Answer("payFinishCallback", answer);
      return;
    }
    // The store may have taken the money before the connection broke.
    Ask("store/unconsumed", Json::Object({{"device", DeviceId()}}), [=, this](const Json& unconsumed) {
      for (const Json& purchase : unconsumed["purchases"].Items()) {
        if (purchase["payload"] == payload) {
          Answer("payFinishCallback", purchase);
          return;
        }
      }
      Answer("payFinishCallback", answer);
    });
  });
}

void LocalNativeBridge::RegisterForPushes() {
  Ask("push/register", Json::Object({{"device", DeviceId()}}), [this](const Json& answer) {
    _pushToken = answer["token"].AsText();
    if (!_pushToken.empty()) {
      deliver("receivePushDeviceToken", _pushToken);
    }
  });
}

void LocalNativeBridge::AskForPushes() {
  _isAskingForPushes = true;
  Ask("push/messages", Json::Object({{"token", _pushToken}}), [this](const Json& answer) {
    _isAskingForPushes = false;
    _nextPushes = engine::Time::RealSinceStartup() + PushInterval;
    for (const Json& message : answer["messages"].Items()) {
      deliver("receivePushNotificationMessage", message.AsText());
    }
  });
}

void LocalNativeBridge::Tick() {
  const double now = engine::Time::RealSinceStartup();
  if (!_pushToken.empty() && !_isAskingForPushes && now >= _nextPushes) {
    AskForPushes();
  }
  std::erase_if(_notifications, [now](const Notification& notification) {
    if (notification.time > now) {
      return false;
    }
    engine::Log(engine::LogKind::Message,
                "[Notification] " + notification.title + ": " + notification.message);
    return true;
  });
}
