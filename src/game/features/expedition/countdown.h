// The time that a special level has left: green, and red in its last half hour.
#pragma once

#include <string>

#include "engine/render/color.h"

namespace ExpeditionCountdown {

engine::Color ColorOf(int64_t seconds);
std::string Text(int64_t seconds);

}  // namespace ExpeditionCountdown
