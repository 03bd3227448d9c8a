// What the gallery and the tests open the windows about a march with.
#pragma once

#include "game/features/march/parameters.h"

/// A march of the player, a third of its way out, with some of each of his troops and his first beast.
MarchRow SampleMarch();
