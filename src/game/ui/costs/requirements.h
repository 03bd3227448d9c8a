// Costs in resources and items: what the player has of them, and going on when they can be paid.
#pragma once

#include <cstdint>
#include <string>

#include "base/delegate.h"
#include "engine/ui/button.h"
#include "game/base/amounts.h"

class ResourceNotEnoughParameter;

/// What the player owns of a resource or an item.
int64_t OwnedAmount(int32_t id);

enum class Affordability {
  Owned,
  Buyable,  // diamonds can make up for what is lacking
  Lacking
};
Affordability AffordabilityOf(const Amounts& cost);
/// The same, but diamonds must make up for all that is lacking.
Affordability AffordabilityOfWhole(const Amounts& cost);

/// Gets the diamonds that the player pays for what is lacking.
using PaidAction = Delegate<void(int64_t diamond)>;

/// Opens the shortfall window, and acts if the player agrees. Its button says `deed`, if that text is given.
void OfferShortfall(const Amounts& cost, PaidAction action, const std::string& deed = "");
/// The same for missing resources that are bought with the deed itself: the shop needn't sell them.
void OfferWithDeed(const Ref<engine::Button>& button, const Amounts& missing, PaidAction action,
                   const std::string& deed = "");
/// Orders that were tapped before the button may still bring what is missing, such as collecting: they are
/// awaited first, and then nothing may be left to buy.
void OfferWhenFree(const Ref<engine::Button>& button, ResourceNotEnoughParameter shortfall);
