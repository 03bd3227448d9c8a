// FlyIn: shows what the player has gained, in one line.
#pragma once

#include <vector>

#include "data/config/records.h"

/// Items and resources appear together and fly to where they are kept. Nothing opens for none.
void FlyIn(const std::vector<Reward>& rewards);
