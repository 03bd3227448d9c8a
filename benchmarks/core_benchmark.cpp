// What the framework's core costs over plain calls: tickers against a loop, events against calls.
#include <benchmark/benchmark.h>

#include "engine/frame.h"
#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"

namespace {

struct Worker : Managed, virtual ITicker {
  // The count goes through DoNotOptimize, so the compiler can't drop the tick as work without
  // effect. Both ticker benchmarks use this worker, which leaves the way of calling as their
  // difference.
  int64_t work = 0;
  void Tick(float) override { benchmark::DoNotOptimize(++work); }
};

std::vector<std::shared_ptr<Worker>> Workers(size_t count) {
  std::vector<std::shared_ptr<Worker>> workers(count);
  for (auto& worker : workers) {
    worker = std::make_shared<Worker>();
  }
  return workers;
}

void PlainCalls10000(benchmark::State& state) {
  const auto workers = Workers(10'000);
  for (auto _ : state) {
    for (const auto& worker : workers) {
      // The call goes through the interface, so that the plain loop also pays for a virtual call
      // and the comparison shows the facade's own share.
      static_cast<ITicker&>(*worker).Tick(0);
    }
  }
}
BENCHMARK(PlainCalls10000);

void FacadeTick10000(benchmark::State& state) {
  GameFacade facade;
  // Made after the facade and so destroyed before it; no tick may follow once the workers are
  // gone, as the facade was given bare pointers.
  const auto workers = Workers(10'000);
  for (const auto& worker : workers) {
    facade.AddTicker(worker.get());
  }
  for (auto _ : state) {
    facade.Tick(0.016f);
  }
}
BENCHMARK(FacadeTick10000);

struct Ping : IEvent {
  std::string GetEventType() const override { return "ping"; }
};
struct Hearer : Managed {
  int64_t heard = 0;
  virtual void OnPing(const IEvent&) { benchmark::DoNotOptimize(++heard); }
};

void PlainCalls10(benchmark::State& state) {
  std::vector<std::shared_ptr<Hearer>> hearers(10);
  for (auto& hearer : hearers) {
    hearer = std::make_shared<Hearer>();
  }
  const Ping ping;
  for (auto _ : state) {
    for (const auto& hearer : hearers) {
      hearer->OnPing(ping);
    }
  }
}
BENCHMARK(PlainCalls10);

void EventWith10Listeners(benchmark::State& state) {
  EventManager bus;
  std::vector<std::shared_ptr<Hearer>> hearers(10);
  for (auto& hearer : hearers) {
    hearer = std::make_shared<Hearer>();
    // The name has to match what Ping::GetEventType returns. One trigger then stands against the
    // ten calls in one turn of PlainCalls10.
    bus.AddListener("ping", To<&Hearer::OnPing>(hearer.get()));
  }
  const Ping ping;
  for (auto _ : state) {
    bus.TriggerEvent(ping);
  }
}
BENCHMARK(EventWith10Listeners);

}  // namespace

BENCHMARK_MAIN();
