// The local game server, on the loopback address only. The first line that it prints is its address.
#include <fcntl.h>
#include <poll.h>
#include <sys/file.h>
#include <sys/signalfd.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "server/db/gate_port.h"
#include "server/host/faults.h"
#include "server/host/game_api.h"
#include "server/host/http_front.h"
#include "server/rules/call.h"
#include "server/rules/world_setup.h"
#include "server/world/world.h"

namespace {

// Reads the options, builds the world and serves it over HTTP until the process is told to end.
// Serve sets the order: signals are held back before threads start, the port is bound before
// services learn the address, and routes are registered before the front runs. A separate thread
// waits for a signal or the end of the input, closes the world's file and exits at once. Problems
// during the start arrive in main as exceptions, which print their text and give exit code 1.
constexpr const char* Help = R"(local_server [options]
  --port NUMBER      8080 if not given; 0 takes the world's last one, or any free one
  --content FOLDER   the packed content; build/content if not given
  --world FILE       where the world is kept; without it the world lives in memory
  --account NAME     what a player whom the world doesn't know gets: seasoned (if not given), young or new
  --seed NUMBER      of a new world's neighbours and of all chance
  --time SECONDS     since 1970: a new world begins then; its clock is held, also when it is loaded again
  --still            neighbours do nothing by themselves
  --attached         ends when the standard input closes
  --control          answers below /control, where tests and driven runs steer the world. It asks nobody who
                     he is
)";

struct Options {
  int port = 8080;
  std::filesystem::path content = "build/content";
  server::World::Settings world;
  server::WorldOptions players;
  bool isAttached = false;
  bool hasControl = false;
};

Options Read(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    // Takes the next argument and moves the loop past it. An option at the very end gets an empty
    // text, so a final "--port" means port 0.
    const auto value = [&] { return i + 1 < count ? arguments[++i] : ""; };
    if (name == "--port") {
      options.port = std::atoi(value());
    } else if (name == "--content") {
      options.content = value();
    } else if (name == "--world") {
      options.world.file = value();
    } else if (name == "--account") {
      const auto account = server::AccountNamed(value());
      options.players.newcomer =
          account ? *account : throw std::runtime_error("an account is seasoned, young or new");
    } else if (name == "--seed") {
      options.world.seed = std::strtoull(value(), nullptr, 10);
    } else if (name == "--time") {
      options.world.time = std::strtoll(value(), nullptr, 10);
    } else if (name == "--still") {
      options.players.areNeighboursStill = true;
    } else if (name == "--attached") {
      options.isAttached = true;
    } else if (name == "--control") {
      options.hasControl = true;
    } else {
      throw std::runtime_error(Help);
    }
  }
  return options;
}

void OfferGame(server::Host& host, server::Faults& faults, server::GameApi& api) {
  host.Route("/api/", [&api](const server::HttpCall& call) { return api.Answer(call); });
  host.Route("/index.html",
             [](const server::HttpCall&) { return server::HttpAnswer{.body = "ok", .type = "text/html"}; });
  host.Route("/control/faults", [&faults](const server::HttpCall& call) {
    const std::string seed = call.Query("seed");
    faults.Use(Json::Parse(call.body), seed.empty() ? 0 : static_cast<uint32_t>(std::stoul(seed)));
    return server::HttpAnswer{};
  });
  host.Route("/control/hold", [&faults](const server::HttpCall& call) {
    const Json order = Json::Parse(call.body);
    // An order without "on" changes nothing and just reports how many answers are held.
    if (order.Has("on")) {
      faults.HoldAnswers(order["on"].AsBool(), order["match"].AsText());
    }
    return server::HttpAnswer{.body = Json::Object({{"held", faults.CountHeld()}}).Write()};
  });
  host.Route("/control/journal",
             [&api](const server::HttpCall&) { return server::HttpAnswer{.body = api.Journal().Write()}; });
}

/// A push that tells nothing but the time always arrives.
void LosePushes(server::World& world, server::Faults& faults) {
  world.push = [&faults, push = world.push](int64_t uid, const Json& message) {
    const bool tells = message.Has("data") || message.Has("cmds");
    // The order of the test matters: a push with nothing but the time doesn't reach Strike, and so
    // can't use up a fault meant for one that tells something.
    if (!tells || !faults.Strike("miss", {})) {
      push(uid, message);
    }
  };
}

/// Unless a port is chosen, on that of the last run, where friends look for the server. It may be taken.
int Bind(std::optional<server::HttpFront>& front, server::Host& host, server::Faults& faults,
         int chosenPort) {
  constexpr int64_t PortOfFront = 1;
  const auto bind = [&](int wanted) {
    front.emplace(host, faults);
    return front->Bind(wanted);
  };
  int port = chosenPort;
  server::Transact(host.world, 0, [&](server::Call& call) {
    auto& last = call.Make<server::db::GatePort>(PortOfFront);
    // With 0 chosen, the world's last port is tried first, and a new world's 0 already means any
    // free one. If the last port was 5123 and is taken, the next step asks for any. A chosen port
    // gets no second try: 0 goes back to Serve, which throws.
    port = bind(port != 0 ? port : static_cast<int>(last.port));
    if (port == 0 && chosenPort == 0) {
      port = bind(0);
    }
    // A failure keeps the remembered port for the next run.
    last.port = port != 0 ? port : last.port;
  });
  return port;
}

/// The signals that end the server, held back from here on. One that is ignored stays so: ./play hears Ctrl+C
/// itself, and lets its game end first.
int HoldSignals() {
  sigset_t held;
  sigemptyset(&held);
  for (const int signal : {SIGINT, SIGTERM, SIGHUP}) {
    struct sigaction now {};
    sigaction(signal, nullptr, &now);
    if (now.sa_handler != SIG_IGN) {
      sigaddset(&held, signal);
    }
  }
  // Threads inherit this mask, so it must be set before the first one starts. A thread without it
  // could receive the signal with its default action, and the process would end without closing
  // the world's file.
  pthread_sigmask(SIG_BLOCK, &held, nullptr);
  return signalfd(-1, &held, SFD_CLOEXEC);
}

/// Once a signal or the end of the input asks for it, the process ends, whatever goes on in it: open connections,
/// a world that catches up and a full disk would hold up any other end.
void AwaitEnd(const std::stop_token& stop, server::World& world, int signals, int input) {
  constexpr int MillisecondsBetweenLooks = 100;  // at the token
  char bytes[256];
  while (!stop.stop_requested()) {
    // An input of -1 is skipped by poll and reports no events, so without --attached the signals
    // alone count.
    pollfd sources[] = {{signals, POLLIN, 0}, {input, POLLIN, 0}};
    poll(sources, std::size(sources), MillisecondsBetweenLooks);
    // Bytes that arrive on the input are read and dropped; its end or an error ends the server.
    if (sources[0].revents != 0 || (sources[1].revents != 0 && read(input, bytes, sizeof bytes) <= 0)) {
      // _Exit runs no destructors, so the file has to be closed here.
      world.CloseFile();
      std::_Exit(0);
    }
  }
}

/// While this process lives, the content packer removes none of the files that it offers to newcomers.
void HoldFiles(const std::filesystem::path& folder) {
  // The descriptor is never closed, which keeps the lock until the process ends. It is a shared
  // lock, so several servers can hold it together.
  flock(open(folder.c_str(), O_RDONLY | O_CLOEXEC), LOCK_SH);
}

void Serve(Options options) {
  HoldFiles(options.content / "server");
  server::LoadTables(options.content);
  if (!options.world.file.empty()) {
    options.world.content = server::ContentOf(options.content);
  }
  const int signals = HoldSignals();
  server::World world(options.world);
  // Starts before the world is prepared, so that a signal counts during that work too. Declared
  // after the world, it is also destroyed first: when a later step throws, its destructor requests
  // the stop and joins while the world still exists.
  const std::jthread ending([&world, signals, input = options.isAttached ? STDIN_FILENO : -1](
                                const std::stop_token& stop) { AwaitEnd(stop, world, signals, input); });
  server::PrepareWorld(world, options.players);

  server::Host host{.world = world, .content = options.content};
  server::Faults faults;
  server::GameApi api(host, faults);
  std::optional<server::HttpFront> front;
  const int port = Bind(front, host, faults, options.port);
  if (port == 0) {
    throw std::runtime_error("port " + std::to_string(options.port) + " is taken");
  }
  host.address = "http://127.0.0.1:" + std::to_string(port);
  OfferGame(host, faults, api);
  std::vector<std::unique_ptr<server::Service>> services;
  for (const auto make : server::ServiceRegistration::All()) {
    services.push_back(make(host));
  }
  // Has to come after the services are made, since they register such routes too, as the log sink
  // does with /control/log.
  if (!options.hasControl) {
    std::erase_if(host.routes, [](const auto& route) { return route.first.starts_with("/control/"); });
  }
  world.Work([&] { LosePushes(world, faults); });
  std::printf("%s\n", host.address.c_str());
  // Output to a pipe is buffered, and Run doesn't return while serving: without the flush, whoever
  // waits for the address would not get it.
  std::fflush(stdout);
  front->Run();
}

}  // namespace

int main(int count, char** arguments) {
  // Otherwise a write to a connection that the client has closed could end the whole process; now
  // that write fails with an error instead.
  std::signal(SIGPIPE, SIG_IGN);
  try {
    Serve(Read(count, arguments));
    return 0;
  } catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 1;
  }
}
