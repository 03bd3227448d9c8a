// The game operations over HTTP: reads the envelope, runs the operation once, writes the answer.
#pragma once

#include <string>

#include "server/host/faults.h"
#include "server/host/host.h"

namespace server {

struct Outcome;

class GameApi {
 public:
  GameApi(Host& host, Faults& faults);

  HttpAnswer Answer(const HttpCall& call);

  /// Every command that has arrived, in order and without its repetitions; tests compare it with what they sent.
  Json Journal();

 private:
  struct Envelope;

  Json Run(const Envelope& envelope);
  Json RunInSession(const Envelope& envelope);
  Json RunCommandOnce(const Envelope& envelope, int64_t uid);
  Outcome Manifest() const;
  Json LogIn(const Envelope& envelope);
  /// With the rows and commands that wait for the player, unless `uid` is 0.
  Json AnswerOf(const Envelope& envelope, Outcome outcome, int64_t uid);

  Host& _host;
  World& _world;
  Faults& _faults;
  Json _journal = Json::Array();  // under the world's lock
};

}  // namespace server
