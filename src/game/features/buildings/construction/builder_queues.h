// Which builder can take a construction or a transformation: the one that is always there, or the hired one.
#pragma once

#include <cstdint>

namespace BuilderQueues {

enum class Answer {
  Free,          // one can begin now
  HireTooShort,  // the hired one would leave before the end
  AllBusy,
  NotHired,  // the first one is busy, and there is no second
};

/// For work of that many seconds.
Answer Ask(int64_t seconds);

/// Lets the player hire the second builder. False where that isn't open yet, which it tells.
bool OfferHire(int64_t seconds);

}  // namespace BuilderQueues
