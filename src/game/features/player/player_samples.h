// Whom the samples of windows about another player show.
#pragma once

#include <cstdint>

namespace PlayerSamples {

/// The first of the local server's neighbours, whose rows come with the player's contacts.
inline constexpr int64_t Neighbour = 101;

}  // namespace PlayerSamples
