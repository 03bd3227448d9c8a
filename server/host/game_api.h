// The game operations over HTTP: reads the envelope, runs the operation once, writes the answer.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "server/host/faults.h"
#include "server/host/host.h"

namespace server {

struct Outcome;

class GameApi {
 public:
  GameApi(Host& host, Faults& faults);

  HttpAnswer Answer(const HttpCall& call);

  /// Every command that has arrived, in order and without its repetitions; tests compare it with what they
  /// sent.
  Json Journal();

 private:
  struct Envelope;
  struct AnsweredQuery {
    std::string question;
    int64_t time;
    Json answer;
  };

  Json Run(const Envelope& envelope);
  /// A client repeats a request whose answer it missed: it must not be carried out again. None for a new
  /// request.
  std::optional<Json> AnswerGivenTo(const Envelope& envelope);
  /// The same without rows that have gone since, and without removals of those that have come back. A login's
  /// has all rows as they are now.
  Json BroughtUpToDate(Json answer, int64_t uid);
  /// Requests about the map's view may arrive in another order than they were sent: on each block the latest
  /// one counts.
  Json ValidArguments(const Envelope& envelope, int64_t uid);
  Json RunInSession(const Envelope& envelope);
  void Remember(const Envelope& envelope, int64_t uid, const Json& answer);
  Outcome Manifest() const;
  Json LogIn(const Envelope& envelope);
  /// With the rows and commands that wait for the player, unless `uid` is 0.
  Json AnswerOf(const Envelope& envelope, Outcome outcome, int64_t uid);

  Host& _host;
  World& _world;
  Faults& _faults;
  Json _versions;  // of the content with which the server has begun
  // Under the world's lock.
  Json _journal = Json::Array();
  std::map<int64_t, std::vector<AnsweredQuery>> _answeredQueries;        // of each player, the oldest first
  std::map<int64_t, std::map<std::string, int64_t>> _latestWordOnBlock;  // the index of that request
};

}  // namespace server
