// What the rows that show a needed resource have in common.
#pragma once

#include <cstdint>
#include <string>

#include "util/format/num_utils.h"

class ResourceMainConfigCell;

namespace ResourceNeed {

/// "needed/owned", the needed amount in red when there is too little. `rounding` is that of the needed one.
std::string Text(int64_t owned, int64_t needed, RoundOffType rounding);
/// Opens the window in which the player gets more.
void OpenGetMore(const ResourceMainConfigCell& resource);

}  // namespace ResourceNeed
