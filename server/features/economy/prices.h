// Prices in diamonds, rounded as the client rounds them.
#pragma once

#include <cstdint>
#include <optional>

#include "server/rules/call.h"

namespace server {

/// Waits that diamonds can pay off.
enum class Wait {
  Reservist,
  Construction,
  Research,
  Train,
  Heal,
  Transform,
  Recycle,
  Forge,
  ResourceCombine,
  BeastHealing,
  AllianceDonation
};

/// Seconds by which the client's clock may differ from ours when it works out how much of a time is left.
constexpr int64_t ClockSlack = 2;

/// 0 for no time or less.
int64_t PriceOfTime(Wait wait, double seconds);

/// Of a resource by its rate, of an item by the item shop. None for what diamonds don't buy.
std::optional<int64_t> PriceOfGoods(Call& call, int64_t id, int64_t amount);

}  // namespace server
