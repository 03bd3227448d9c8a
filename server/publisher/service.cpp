// The publisher beside the game: passport, store, payment, analytics, pushes and the services of other
// companies, all below /publisher/. The client finds them through the manifest's "sdk" object.
//
//   GET  /control/publisher                         {"sdk", "orders", "events"}: what has arrived
//   POST /control/push  {"title": .., "dave": ..}   a push message to every registered device
//   POST /control/store {"errorCode": 1}            the next purchase is cancelled; other codes make it fail
#include <mutex>

#include "server/host/digests.h"
#include "server/host/host.h"
#include "server/publisher/passport.h"
#include "server/publisher/store.h"
#include "server/publisher/stored_service.h"
#include "server/rules/world_setup.h"

namespace server {
namespace {

constexpr const char* AppTag = "kingdom.local";
constexpr const char* AppSecret = "a secret of the local server";

class Publisher : public Service {
 public:
  explicit Publisher(Host& host) {
    DescribeSdk(host);
    host.Route("/publisher/passport/api/", [&world = host.world](const HttpCall& http) {
      Json answer;
      Transact(world, 0, [&](Call& call) {
        answer = AnswerPassport(call, http.Query("action"), Json::Parse(http.body));
      });
      return HttpAnswer{.name = http.path + http.Query("action"), .body = answer.Write()};
    });
    ServeStore(host);
    ServeSocialNetworks(host);
    ServePushes(host);
    // Only marks the text: enough to see what was asked for.
    host.Route("/api/v2/translate", [](const HttpCall& call) {
      const std::string text = "[" + call.Query("target") + "] " + call.Query("q");
      const Json translation = Json::Object({{"targetText", text}, {"source", "en"}});
      return HttpAnswer{.body = Json::Object({{"errorCode", 0}, {"translation", translation}}).Write()};
    });
    host.Route("/control/publisher",
               [this, &world = host.world, sdk = host.manifest["sdk"]](const HttpCall&) {
                 Json orders;
                 Transact(world, 0, [&](Call& call) { orders = store::Orders(call); });
                 std::lock_guard lock(_lock);
                 const Json all = Json::Object({{"sdk", sdk}, {"orders", orders}, {"events", _events}});
                 return HttpAnswer{.body = all.Write()};
               });
  }

 private:
  static void DescribeSdk(Host& host) {
    const std::string base = host.address + "/publisher";
    host.manifest.Set("sdk",
                      Json::Object({{"logEnable", false},
                                    {"accountGameId", "100001"},
                                    {"accountGameSecret", ""},
                                    {"accountServer", base + "/passport"},
                                    {"biAppTag", AppTag},
                                    {"biAppTagList", Json::Array({"core", "rum", "custom", "exception"})},
                                    {"biAppSecret", AppSecret},
                                    {"logAgentServer", host.address + "/log"},
                                    {"rumSampleRate", 1},
                                    {"paymentAppId", "1"},
                                    {"paymentCallbackId", "2"},
                                    {"paymentServerUrl", base}}));
    host.manifest.Set("region", "local");
    host.manifest.Set("behavior_tag", std::string(AppTag) + ".behavior");
    host.manifest.Set("behavior_secret", AppSecret);
    host.manifest.Set("nlp_post_address", host.address + "/api/v2/translate");
  }

  void ServeStore(Host& host) {
    Serve(host, "store/products", &store::Products);
    ServeStored(host, "/publisher/store/buy", &store::Buy);
    Serve(host, "store/buy_by_channel", &store::BuyByChannel);
    ServeStored(host, "/publisher/store/unconsumed", &store::Unconsumed);
    ServeStored(host, "/publisher/store/consume", &store::Consume);
    ServeStored(host, "/publisher/payment/callback", &store::TakeOrder);
    ServeStored(host, "/control/store", &store::FailNextPurchase);
  }

  /// Each network knows a person by the device.
  static std::string IdentityOn(const std::string& network, const Json& request) {
    return network + ":" + request["device"].AsText().substr(0, 8);
  }

  void ServeSocialNetworks(Host& host) {
    ServeStored(host, "/publisher/social/login", [](Call& call, const Json& request) {
      const std::string id = IdentityOn(request["network"].AsText(), request);
      return Json::Object({{"errorCode", 0},
                           {"socialId", id},
                           {"socialToken", TokenOfIdentity(call, id, request["device"].AsText())},
                           {"socialName", "Player"}});
    });
    ServeStored(host, "/publisher/social/token", [](Call& call, const Json& request) {
      const std::string id = IdentityOn("fb", request);
      return Json::Object(
          {{"user_id", id}, {"access_token", TokenOfIdentity(call, id, request["device"].AsText())}});
    });
    Serve(host, "social/profile", [](const Json&) {
      return Json::Object({{"name", "Player"}, {"email", "player@example.com"}});
    });
    for (const char* sink : {"social/event", "attribution/event"}) {
      Serve(host, sink, [this](const Json& event) {
        _events.Add(event);
        return Json::Object();
      });
    }
  }

  void ServePushes(Host& host) {
    Serve(host, "push/register", [this](const Json& request) {
      const std::string token = "push-" + Md5(request["device"].AsText());
      _pushes.try_emplace(token, Json::Array());
      return Json::Object({{"token", token}});
    });
    Serve(host, "push/messages", [this](const Json& request) {
      const auto waiting = _pushes.find(request["token"].AsText());
      Json messages =
          waiting == _pushes.end() ? Json::Array() : std::exchange(waiting->second, Json::Array());
      return Json::Object({{"messages", std::move(messages)}});
    });
    host.Route("/control/push", [this](const HttpCall& call) {
      std::lock_guard lock(_lock);
      for (auto& [token, messages] : _pushes) {
        messages.Add(call.body);
      }
      return HttpAnswer{.body = "{}"};
    });
  }

  template <class Answer>
  void Serve(Host& host, const std::string& path, Answer answer) {
    host.Route("/publisher/" + path, [this, answer](const HttpCall& call) {
      std::lock_guard lock(_lock);
      return HttpAnswer{.body = answer(Json::Parse(call.body)).Write()};
    });
  }

  std::mutex _lock;
  Json _events = Json::Array();
  std::map<std::string, Json> _pushes;  // waiting messages by device token
};

const ServiceRegistration publisherService([](Host& host) -> std::unique_ptr<Service> {
  return std::make_unique<Publisher>(host);
});

}  // namespace
}  // namespace server
