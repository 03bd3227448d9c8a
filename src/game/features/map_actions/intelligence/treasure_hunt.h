// The way to a treasure: the map goes there, marks the spot and offers to dig.
#pragma once

#include <cstdint>

namespace TreasureHunt {

/// Of an opened treasure map. When somebody has taken its place, the server chooses another one first.
void InternalGoto(int64_t map_id);

}  // namespace TreasureHunt
