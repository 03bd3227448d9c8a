// The crystals that heroes dig up. They come by themselves, so whoever reads or changes them counts them
// first.
#pragma once

#include "server/rules/call.h"

namespace server {

/// With what lies in the mines.
int64_t Crystals(Call& call);
/// Writes the present number into city_ext.
void CollectCrystals(Call& call);

}  // namespace server
