// What the parts of the local server share: its address, the HTTP routes and the world.
//
// A part that runs beside the game operations is a Service. It registers itself from its own .cpp:
//
//   static const ServiceRegistration passportService([](Host& host) -> std::unique_ptr<Service> {
//     host.Route("/passport/api/", [](const HttpCall& call) { return HttpAnswer{.body = "{}"}; });
//     host.manifest.Set("sdk", ...);  // the client finds everything through the manifest
//     return nullptr;                 // or an object that ends its threads when it is destroyed
//   });
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/json.h"

namespace server {

class World;

struct HttpCall {
  std::string method;  // "GET" or "POST"
  std::string path;
  std::map<std::string, std::string> query;
  std::map<std::string, std::string> headers;  // names in lower case
  std::string body;
  std::map<std::string, std::string> form;  // fields of a multipart body

  /// Empty for a name that the query lacks.
  std::string Query(const std::string& name) const {
    const auto found = query.find(name);
    return found == query.end() ? "" : found->second;
  }
};

struct HttpAnswer {
  std::string name = {};  // the operation, by which faults are chosen; the path when empty
  int status = 200;
  std::string body = {};
  std::string type = "application/json";
  std::map<std::string, std::string> headers = {};
};

using HttpHandler = std::function<HttpAnswer(const HttpCall&)>;

struct Host {
  World& world;
  std::string address = {};            // "http://127.0.0.1:8080", without a slash at the end
  std::filesystem::path content = {};  // folder that is served as it is
  Json manifest = {};                  // the answer to "Call:Manifest"; each service adds what it offers
  std::map<std::string, HttpHandler> routes = {};

  /// Answers calls to a path. The handler runs on any of the server's threads.
  void Route(const std::string& path, HttpHandler handler) { routes[path] = std::move(handler); }
};

/// A part of the server that lives as long as it.
class Service {
 public:
  virtual ~Service() = default;
};

struct ServiceRegistration {
  using Maker = std::unique_ptr<Service> (*)(Host&);

  explicit ServiceRegistration(Maker maker) { All().push_back(maker); }
  static std::vector<Maker>& All() {
    static std::vector<Maker> makers;
    return makers;
  }
};

}  // namespace server
