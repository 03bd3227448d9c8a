// The device knows what its player has seen, and the server what there was to see.
#include "game/startup/missed_results.h"

#include "framework/core/server_time.h"
#include "util/format/player_prefs_ex.h"

namespace {

constexpr int64_t ClockError = 2;  // seconds by which the device may be ahead of the server

Json lastResults;  // by kind

std::string AwaitedKey(const std::string& kind) {
  return "awaited_" + kind;
}

}  // namespace

void MissedResults::Take(const Json& results) {
  lastResults = results;
}

void MissedResults::Await(const std::string& kind) {
  PlayerPrefsEx::SetLongByUid(AwaitedKey(kind), ServerTime::Now());
}

void MissedResults::NoteSeen(const std::string& kind) {
  PlayerPrefsEx::DeleteKeyByUid(AwaitedKey(kind));
}

Json MissedResults::Missed(const std::string& kind) {
  return Missed(kind, PlayerPrefsEx::GetLongByUid(AwaitedKey(kind)));
}

Json MissedResults::Missed(const std::string& kind, int64_t since) {
  const Json& last = lastResults[kind];
  return since > 0 && last["time"].AsLong() >= since - ClockError ? last["answer"] : Json();
}
