// What an order has brought, if the game has started again before the player saw it. Nothing but the order's
// answer tells of it, so the server brings the last one of each kind with the login.
#pragma once

#include <string>

#include "base/json.h"

namespace MissedResults {

inline const std::string Battle = "battle";  // of the expedition
inline const std::string Sweep = "sweep";    // of one of its levels
inline const std::string Summon = "summon";  // of heroes
inline const std::string Letter = "letter";  // its text

/// What the login has brought.
void Take(const Json& results);
/// The device remembers that the player waits for an answer of that kind.
void Await(const std::string& kind);
/// He sees what it tells.
void NoteSeen(const std::string& kind);
/// The answer that he has missed; Null without one.
Json Missed(const std::string& kind);
/// The same for one of several orders, which was given at that time.
Json Missed(const std::string& kind, int64_t since);

}  // namespace MissedResults
