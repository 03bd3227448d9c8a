// Costs in resources and items: what the player has of them, and going on when they can be paid.
#pragma once

#include <cstdint>
#include <string>

#include "base/delegate.h"
#include "game/base/amounts.h"

/// What the player owns of a resource or an item.
int64_t OwnedAmount(int32_t id);

enum class Affordability {
  Owned,
  Buyable,  // diamonds can make up for what is lacking
  Lacking
};
Affordability AffordabilityOf(const Amounts& cost);

/// Gets the diamonds that the player pays for what is lacking.
using PaidAction = Delegate<void(int64_t diamond)>;

/// Acts at once when the cost is owned, and after the shortfall window when it can be bought. Otherwise a
/// toast says that something is lacking.
void WhenAffordable(const Amounts& cost, PaidAction action, const std::string& deed = "");
/// Opens the shortfall window, and acts if the player agrees. Its button says `deed`, if that text is given.
void OfferShortfall(const Amounts& cost, PaidAction action, const std::string& deed = "");
