// Lets what is due happen on time while no request comes.
#include <chrono>
#include <thread>

#include "server/host/host.h"
#include "server/world/world.h"

namespace server {
namespace {

class Ticker : public Service {
 public:
  explicit Ticker(World& world)
      : _thread([&world](const std::stop_token& stop) {
          while (!stop.stop_requested()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            world.Work([] {});
          }
        }) {}

 private:
  std::jthread _thread;
};

const ServiceRegistration tickerService([](Host& host) -> std::unique_ptr<Service> {
  return std::make_unique<Ticker>(host.world);
});

}  // namespace
}  // namespace server
