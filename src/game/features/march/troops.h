// Troops: how many of each kind a march takes.
#pragma once

#include "game/base/amounts_json.h"

using Troops = Amounts;  // by the rows of unit_stats
