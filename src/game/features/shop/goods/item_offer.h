// Buying an item that is lacking somewhere else in the game.
#pragma once

#include <cstdint>

/// Offers it at the shop's price, or leads to the packages if the shop doesn't have it.
void OfferItem(int32_t item);
