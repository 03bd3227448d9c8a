// A thousand queries over loopback: through the client's whole road, and the same posts with bare libcurl.
#include <benchmark/benchmark.h>
#include <curl/curl.h>

#include "engine/frame.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/task_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/io_manager.h"
#include "framework/service/service_manager.h"
#include "net/strategies/request_strategies.h"
#include "tests/support/local_server.h"

namespace {

constexpr int Queries = 1000;

const LocalServer& Server() {
  // Started by the first benchmark that asks for it and kept until the program ends, so both talk
  // to the same server.
  static const LocalServer server;
  return server;
}

struct Query : ServiceParameter {
  Query() : ServiceParameter("Call", "CheckUser", Server().Address() + "/api/") {}
  std::string GetServiceEventName() const override { return "Call:CheckUser"; }
  ServiceType GetServiceType() const override { return ServiceType::LOADER; }
};

void WholeRoad(benchmark::State& state) {
  ServiceManager& services = ServiceManager::Instance();
  NLogger::SetSeverity(static_cast<int>(LogSeverity::Error));
  TaskManager::Instance().Initialize();
  DatabaseManager::Instance().Initialize(nullptr);
  const auto config = std::make_shared<ServiceManagerConfig>();
  // The manager is a singleton that nobody may delete, hence the deleter that does nothing.
  config->NetworkAgent = std::shared_ptr<INetworkAgent>(&IOManager::Instance(), [](INetworkAgent*) {});
  config->LoaderStrategy = std::make_shared<LoaderStrategy>();
  config->RequestStrategy = std::make_shared<RequestStrategy>();
  services.Initialize(config);
  int answered = 0;
  // Failed answers count as well, since the flag is ignored; one failure must not leave the loop
  // below waiting for ever.
  services.AddResponseCallback("Call:CheckUser",
                               [&answered](bool, const BaseServiceResponse&) { ++answered; });
  for (auto _ : state) {
    answered = 0;
    // All queries are handed over before the first answer is awaited, whereas BareCurl sends each
    // only after the last was answered.
    for (int i = 0; i < Queries; ++i) {
      services.Send(std::make_shared<Query>());
    }
    while (answered < Queries) {
      // The loop has to drive the engine and the facade itself, as no game runs around it. Zero
      // lets no game time pass.
      engine::Step(0);
      GameFacade::Instance().Tick(0);
    }
  }
  state.SetItemsProcessed(state.iterations() * Queries);
  services.Release();
}

size_t Drop(char*, size_t size, size_t count, void*) {
  // libcurl takes any other number for a failed write and breaks off the transfer. Without this
  // function it would print the answers.
  return size * count;
}

void BareCurl(benchmark::State& state) {
  // The same body as the client's query. It has to live as long as the transfers, because libcurl
  // keeps only the pointer to it, while it copies the URL.
  const std::string body = Query().Encode(0);
  CURL* curl = curl_easy_init();
  curl_slist* headers = curl_slist_append(nullptr, "Content-Type: application/json");
  curl_easy_setopt(curl, CURLOPT_URL, (Server().Address() + "/api/").c_str());
  curl_easy_setopt(curl, CURLOPT_PROXY, "");  // none, whatever the environment says
  curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body.c_str());
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Drop);
  for (auto _ : state) {
    for (int i = 0; i < Queries; ++i) {
      // One handle serves all posts, so libcurl can keep the connection open between them.
      curl_easy_perform(curl);
    }
  }
  state.SetItemsProcessed(state.iterations() * Queries);
  curl_slist_free_all(headers);
  curl_easy_cleanup(curl);
}

BENCHMARK(BareCurl)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(WholeRoad)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

BENCHMARK_MAIN();
