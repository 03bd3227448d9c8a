// No frame runs while the server is asked.
#include "game/driver/server_control.h"

#include <cstdlib>
#include <thread>

#include "engine/web/web_client.h"

// Posts the question as JSON to one control of the server and blocks the calling thread until the
// exchange is done. A missing GAME_SERVER and any status but 200 both come back as nullopt.
std::optional<Json> ServerControl::Ask(std::string_view control, const Json& question) {
  constexpr int StatusOk = 200;
  const char* server = std::getenv("GAME_SERVER");
  if (server == nullptr) {
    return std::nullopt;
  }
  engine::WebRequest request;
  request.url = server;
  // The base may end in a slash or not; both give the same address.
  request.url.append(request.url.ends_with('/') ? "control/" : "/control/").append(control);
  request.isPost = true;
  request.body = question.Write();
  request.timeoutSeconds = 120;
  const auto exchange = engine::WebClient::Instance().Send(std::move(request));
  while (!exchange->IsDone()) {
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  if (exchange->Response().status != StatusOk) {
    return std::nullopt;
  }
  return Json::Parse(exchange->Response().body);
}
