// The local game server: one kingdom in memory, on the loopback address only.
//
//   local_server [--port 8080] [--content build/content]
//
// Port 0 takes any free one. The first line that it prints is its address. It ends when its standard input
// closes (with --attached), or on SIGINT and SIGTERM.
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iterator>
#include <string>
#include <thread>
#include <vector>

#include <unistd.h>

#include "server/faults.h"
#include "server/game_api.h"
#include "server/host.h"
#include "server/http_front.h"
#include "server/kingdom.h"

namespace {

struct Options {
  int port = 8080;
  std::filesystem::path content = "build/content";
  bool isAttached = false;
};

Options Read(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto value = [&] { return i + 1 < count ? arguments[++i] : ""; };
    if (name == "--port") {
      options.port = std::atoi(value());
    } else if (name == "--content") {
      options.content = value();
    } else if (name == "--attached") {
      options.isAttached = true;
    } else {
      std::fprintf(stderr, "unknown option %s\n", name.c_str());
      std::exit(2);
    }
  }
  return options;
}

void AddControls(server::Host& host, server::Faults& faults, server::GameApi& api) {
  host.Route("/control/faults", [&faults](const server::HttpCall& call) {
    const auto seed = call.query.find("seed");
    faults.Use(Json::Parse(call.body),
               seed == call.query.end() ? 0 : static_cast<uint32_t>(std::stoul(seed->second)));
    return server::HttpAnswer{};
  });
  host.Route("/control/journal",
             [&api](const server::HttpCall&) { return server::HttpAnswer{.body = api.Journal().Write()}; });
}

}  // namespace

std::vector<server::ServiceRegistration::Maker>& server::ServiceRegistration::All() {
  static std::vector<Maker> makers;
  return makers;
}

int main(int count, char** arguments) {
  const Options options = Read(count, arguments);
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before any thread starts: only the one below takes them
  std::signal(SIGPIPE, SIG_IGN);

  server::Host host{.content = options.content,
                    .kingdom = std::make_shared<server::Kingdom>(options.content)};
  server::Faults faults;
  server::GameApi api(host, faults);
  server::HttpFront front(host, faults);
  const int port = front.Bind(options.port);
  if (port == 0) {
    std::fprintf(stderr, "port %d is taken\n", options.port);
    return 1;
  }
  host.address = "http://127.0.0.1:" + std::to_string(port);
  host.Route("/api/", [&api](const server::HttpCall& call) { return api.Answer(call); });
  host.Route("/index.html",
             [](const server::HttpCall&) { return server::HttpAnswer{.body = "ok", .type = "text/html"}; });
  AddControls(host, faults, api);

  std::vector<std::unique_ptr<server::Service>> services;
  for (const auto make : server::ServiceRegistration::All()) {
    if (auto service = make(host)) {
      services.push_back(std::move(service));
    }
  }
  std::printf("%s\n", host.address.c_str());
  std::fflush(stdout);

  std::thread([ends] {
    int signal = 0;
    sigwait(&ends, &signal);
    std::_Exit(0);  // nothing here outlives the process, and open connections would hold up an orderly end
  }).detach();
  if (options.isAttached) {
    std::thread([] {
      char byte = 0;
      while (read(STDIN_FILENO, &byte, 1) > 0) {
      }
      kill(getpid(), SIGTERM);  // the program that started this one has ended
    }).detach();
  }
  front.Run();
  return 0;
}
