// Drawings: who has activated one can make what it shows.
#pragma once

#include <vector>

#include "server/rules/call.h"

namespace server {

/// Pays for a drawing, with diamonds for what is lacking, and notes it among those that the player has
/// activated.
void ActivateDrawing(Call& call, int64_t drawingId, int64_t diamonds, std::vector<int64_t>& activated);

}  // namespace server
