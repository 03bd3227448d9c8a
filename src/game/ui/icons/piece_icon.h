// PieceIcon: an item that may be a piece of a collection. One that the player can't have yet is locked.
#pragma once

#include "game/ui/icons/icon_of.h"

namespace IconOf {

/// A tap on a locked one says so, instead of showing tips.
Data Piece(int32_t itemId, int64_t count);

}  // namespace IconOf
