// Takes the records of the client's log and of its analytics, and keeps the last ones for whoever asks under
// /control/log. The manifest's "sdk" object tells the client the address and the key.
#include <strings.h>

#include <deque>
#include <mutex>

#include "server/host/digests.h"
#include "server/host/host.h"

namespace server {
namespace {

constexpr size_t Kept = 1000;

class LogSink : public Service {
 public:
  explicit LogSink(Host& host) : _host(host) {
    host.Route("/log", [this](const HttpCall& call) { return Take(call); });
    host.Route("/control/log", [this](const HttpCall&) { return Show(); });
  }

 private:
  HttpAnswer Take(const HttpCall& call) {
    const std::string key = _host.manifest["sdk"]["biAppSecret"].AsText();
    const std::string signature = Md5(call.Query("tag") + ":" + call.Query("timestamp") + ":" + key);
    // The publisher's kit writes it in small letters, the game's log in capitals.
    if (strcasecmp(call.Query("signature").c_str(), signature.c_str()) != 0) {
      return {.status = 403, .body = "wrong signature"};
    }
    std::lock_guard guard(_lock);
    _batches.push_back(
        Json::Object({{"tag", call.Query("tag")}, {"num", call.Query("num")}, {"records", call.body}}));
    if (_batches.size() > Kept) {
      _batches.pop_front();
    }
    return {.body = "OK", .type = "text/plain"};
  }

  HttpAnswer Show() {
    std::lock_guard guard(_lock);
    Json batches = Json::Array();
    for (const Json& batch : _batches) {
      batches.Add(batch);
    }
    return {.body = batches.Write()};
  }

  const Host& _host;
  std::mutex _lock;
  std::deque<Json> _batches;
};

const ServiceRegistration logSinkService([](Host& host) -> std::unique_ptr<Service> {
  return std::make_unique<LogSink>(host);
});

}  // namespace
}  // namespace server
