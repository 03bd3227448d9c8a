// Takes the records of the client's log and keeps the last ones for whoever asks under /control/log.
#include <deque>
#include <mutex>

#include "server/host/host.h"

namespace server {
namespace {

constexpr size_t Kept = 1000;

class LogSink : public Service {
 public:
  explicit LogSink(Host& host) {
    host.Route("/log", [this](const HttpCall& call) { return Take(call); });
    host.Route("/control/log", [this](const HttpCall&) { return Show(); });
  }

 private:
  HttpAnswer Take(const HttpCall& call) {
    if (call.Query("tag").empty() || call.Query("signature").size() != 32) {
      return {.status = 403, .body = "unsigned"};
    }
    std::lock_guard guard(_lock);
    _batches.push_back(Json::Object({{"tag", call.Query("tag")}, {"num", call.Query("num")}, {"records", call.body}}));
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

  std::mutex _lock;
  std::deque<Json> _batches;
};

const ServiceRegistration logSinkService([](Host& host) -> std::unique_ptr<Service> {
  return std::make_unique<LogSink>(host);
});

}  // namespace
}  // namespace server
