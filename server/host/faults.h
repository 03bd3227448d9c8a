// Faults that can be switched on from outside, so that a client can be tried against a bad network or a
// server in trouble. POST a list of rules to /control/faults; it replaces the one before. A rule:
//
//   {"kind": "delay", "ms": 2000,      # what happens, see below
//    "match": "City:",                 # only operations or paths that begin like this; all when missing, but
//                                      # "/log": records come at any moment, and would mix up what strikes
//    "share": 0.1,                     # how often, 1 when missing
//    "times": 3}                       # how many times in all; without end when missing
//
//   delay     the answer waits for "ms"
//   lose      the connection ends before the request is read
//   cut       the request is carried out, then the connection ends without an answer
//   truncate  the request is carried out, half of the answer arrives
//   repeat    the request arrives twice
//   garble    a file arrives whole, but with another content
//   status    an HTTP "status" in place of the answer or file, with "body" as its content
//   answer    "ok", "code" and "msg" of the rule in place of the operation
//   amend     the operation is carried out; the members of the rule's "payload" replace those of its own
//   expire    the session token is no longer good
//   miss      a push with rows or commands never arrives; "match" has no say
//
// POST {"on": true} to /control/hold, and what the server does is answered only after {"on": false}; with a
// "match", too, that goes only for operations or paths that begin like it. The answer, also to {}, tells how
// many are "held" so far.
#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace server {

class Faults {
 public:
  /// Takes the rules and, from "seed" if given, the order of chance.
  void Use(const Json& rules, uint32_t seed);

  /// The rule of this kind that strikes now; chance is asked once for each call.
  std::optional<Json> Strike(std::string_view kind, std::string_view name);

  void HoldAnswers(bool isOn, std::string match);
  /// Since they are held; a request that was given up and sent again counts twice.
  int CountHeld();
  /// Returns once such answers aren't held.
  void AwaitRelease(std::string_view name);

 private:
  std::mutex _lock;
  std::condition_variable _released;
  std::optional<std::string> _held;  // how the names begin whose answers are held
  int _heldCount = 0;
  std::vector<Json> _rules;
  std::mt19937 _random;
};

}  // namespace server
