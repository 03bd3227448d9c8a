// ServeStored: a service of the publisher whose answers the world must remember.
#pragma once

#include <string>

#include "server/host/host.h"
#include "server/rules/world_setup.h"

namespace server {

/// Each request is one transaction; both it and its answer are JSON.
inline void ServeStored(Host& host, const std::string& path, Json (*serve)(Call&, const Json& request)) {
  host.Route(path, [&world = host.world, serve](const HttpCall& http) {
    Json answer;
    Transact(world, 0, [&](Call& call) { answer = serve(call, Json::Parse(http.body)); });
    return HttpAnswer{.body = answer.Write()};
  });
}

}  // namespace server
