// Whether the client's databases hold what the server of a test has.
#pragma once

#include "game/driver/replicas.h"
#include "support/local_server.h"

inline std::string DifferencesToServer(const LocalServer&, int64_t uid) {
  return DifferencesToServer(uid);
}
