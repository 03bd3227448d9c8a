// cpp-httplib behind the server's own small types.
#include "server/host/http_front.h"

#include <httplib.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "server/host/digests.h"

namespace server {
namespace {

constexpr size_t Threads = 64;  // each open connection holds one, and so does each answer that waits
constexpr time_t SecondsUntilTaken = 60;  // a slow line takes a large file in bits

HttpCall Read(const httplib::Request& request) {
  HttpCall call{.method = request.method,
                .path = request.path,
                .query = {},
                .headers = {},
                .body = request.body,
                .form = {}};
  call.query.insert(request.params.begin(), request.params.end());
  for (const auto& [name, value] : request.headers) {
    std::string lower = name;
    std::transform(lower.begin(), lower.end(), lower.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    call.headers.emplace(std::move(lower), value);
  }
  for (const auto& [name, part] : request.files) {
    call.form.emplace(name, part.content);
  }
  return call;
}

/// Any page that is open in a browser can send requests here. It tells its origin, or the name that it has given
/// to this machine; the game does neither. Support's pages are the server's own.
bool IsFromPage(const httplib::Request& request) {
  const std::string host = request.get_header_value("Host");
  const std::string name = host.substr(0, host.rfind(':'));
  const bool isOwn = request.get_header_value("Origin") == "http://" + host;
  return (request.has_header("Origin") && !isOwn) ||
         (!name.empty() && name != "127.0.0.1" && name != "localhost");
}

/// Promises the whole body, sends its first bytes and ends the connection.
void Break(httplib::Response& response, const std::string& body, size_t sent) {
  response.set_content_provider(
      std::max<size_t>(body.size(), 1), "application/octet-stream",
      [begin = body.substr(0, sent)](size_t offset, size_t, httplib::DataSink& sink) {
        return offset == 0 && !begin.empty() && sink.write(begin.data(), begin.size());
      });
}

}  // namespace

struct HttpFront::Socket {
  httplib::Server server;
};

HttpFront::HttpFront(Host& host, Faults& faults)
    : _host(host), _faults(faults), _socket(std::make_unique<Socket>()) {
  httplib::Server& server = _socket->server;
  server.new_task_queue = [] { return new httplib::ThreadPool(Threads); };
  server.set_tcp_nodelay(true);
  server.set_write_timeout(SecondsUntilTaken);
  server.set_socket_options([](socket_t socket) {  // the library's own would share a port with another server
    const int isOn = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &isOn, sizeof isOn);
  });
  server.set_keep_alive_max_count(1'000'000);

  const auto serve = [this](const httplib::Request& request, httplib::Response& response) {
    if (IsFromPage(request)) {  // by now its body has been read, which would be the next request otherwise
      response.status = 403;
      return;
    }
    auto route = _host.routes.find(request.path);
    if (route == _host.routes.end()) {
      route = _host.routes.find(request.path.substr(0, request.path.rfind('/') + 1) + "*");
    }
    if (route == _host.routes.end()) {
      response.status = 404;
      return;
    }
    const HttpCall call = Read(request);
    if (request.path.starts_with("/control/")) {
      response.set_content(route->second(call).body, "application/json");
      return;
    }
    if (_faults.Strike("lose", request.path)) {
      Break(response, {}, 0);
      return;
    }
    HttpAnswer answer = route->second(call);
    const std::string& name = answer.name.empty() ? request.path : answer.name;
    if (name != "/log") {  // records come at any moment, and would take up all threads
      _faults.AwaitRelease(name);
    }
    if (const auto rule = _faults.Strike("delay", name)) {
      std::this_thread::sleep_for(std::chrono::milliseconds((*rule)["ms"].AsInt()));
    }
    if (const auto rule = _faults.Strike("status", name)) {
      response.status = (*rule)["status"].AsInt(503);
      response.body = (*rule)["body"].AsText();
      return;
    }
    if (_faults.Strike("cut", name)) {
      Break(response, answer.body, 0);
      return;
    }
    if (_faults.Strike("truncate", name)) {
      Break(response, answer.body, answer.body.size() / 2);
      return;
    }
    response.status = answer.status;
    for (const auto& [header, value] : answer.headers) {
      response.set_header(header, value);
    }
    response.set_content(std::move(answer.body), answer.type);
  };
  server.Post(".*", serve);
  server.Get(".*", serve);
  server.set_mount_point("/", (host.content / "server").string());  // files come before the routes above
  server.set_file_request_handler([this](const httplib::Request& request, httplib::Response& response) {
    if (IsFromPage(request)) {
      response = {};  // without the file
      response.status = 403;
      return;
    }
    if (const auto rule = _faults.Strike("delay", request.path)) {
      std::this_thread::sleep_for(std::chrono::milliseconds((*rule)["ms"].AsInt()));
    }
    if (const auto rule = _faults.Strike("status", request.path)) {
      response = {};
      response.status = (*rule)["status"].AsInt(503);
      response.body = (*rule)["body"].AsText();
      return;
    }
    if (response.body.empty()) {  // newer versions of the library read the file only while they send it
      const std::string file = (_host.content / "server").string() + request.path;
      response.body.resize(std::filesystem::file_size(file));
      std::ifstream(file, std::ios::binary).read(response.body.data(), std::ssize(response.body));
    }
    if (_faults.Strike("garble", request.path)) {
      std::reverse(response.body.begin(), response.body.end());
    }
    // A client that has got a part of this version asks for the rest.
    response.set_header("ETag", '"' + Md5(response.body) + '"');
    if (_faults.Strike("truncate", request.path)) {
      const std::string body = std::exchange(response.body, {});
      Break(response, body, body.size() / 2);
    }
  });
}

HttpFront::~HttpFront() = default;

int HttpFront::Bind(int port) {
  if (port == 0) {
    return std::max(0, _socket->server.bind_to_any_port("127.0.0.1"));
  }
  return _socket->server.bind_to_port("127.0.0.1", port) ? port : 0;
}

void HttpFront::Run() {
  _socket->server.listen_after_bind();
}

}  // namespace server
