// The game operations over HTTP: reads the envelope, runs the operation once, writes the answer.
#pragma once

#include <string>
#include <vector>

#include "server/call.h"
#include "server/faults.h"
#include "server/host.h"

namespace server {

class GameApi {
 public:
  GameApi(Host& host, Faults& faults) : _host(host), _faults(faults) {}

  HttpAnswer Answer(const HttpCall& call);

  /// Every state-changing operation that was carried out, in order; tests compare it with what they sent.
  Json Journal();

 private:
  struct Envelope;

  Json Run(const Envelope& envelope);
  Json RunOnce(const Envelope& envelope, Player* player);

  Host& _host;
  Faults& _faults;
  Json _journal = Json::Array();  // under the kingdom's lock
};

}  // namespace server
