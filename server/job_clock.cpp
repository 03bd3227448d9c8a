// Ends the players' jobs on time, and tells their clients by a push.
#include <chrono>
#include <thread>
#include <utility>

#include "server/estate.h"
#include "server/host.h"

namespace server {
namespace {

class JobClock : public Service {
 public:
  explicit JobClock(Host& host) : _host(host), _thread([this](std::stop_token stop) { Run(stop); }) {}

 private:
  void Run(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(250));
      std::lock_guard lock(_host.kingdom->Lock());
      for (Player* player : _host.kingdom->Players()) {
        if (Estate(*_host.kingdom, *player).FinishDueJobs()) {
          Tell(*player);
        }
      }
    }
  }

  /// The rows stay marked as changed: a client that misses the push gets them with its next answer.
  void Tell(Player& player) const {
    Json message = Json::Object({{"time", Now()}, {"data", player.records.Changes()}});
    if (!player.notices.IsNull()) {
      message.Set("cmds", std::exchange(player.notices, {}));
    }
    _host.push(player.uid, message);
  }

  Host& _host;
  std::jthread _thread;
};

const ServiceRegistration kJobClock([](Host& host) -> std::unique_ptr<Service> {
  return std::make_unique<JobClock>(host);
});

}  // namespace
}  // namespace server
