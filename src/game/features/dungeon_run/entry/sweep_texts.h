// What the next difficulty asks of a run before it can be swept.
#pragma once

#include <cstdint>
#include <string>

/// Empty when there is no further difficulty. `sweepable` is the highest that can be swept already.
std::string NextSweepText(int32_t sweepable);
