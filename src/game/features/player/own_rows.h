// OnOwnRows: calls when the player's own rows of a database have changed, once a block. The server also sends
// the rows of allies, neighbours and whoever is looked at.
#pragma once

#include <algorithm>

#include "framework/core/listeners.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

inline bool IsOwnRow(const auto& row) {
  return row->uid == ModuleRefer::PlayerModule().Uid();
}

template <class Database, class Handler>
void OnOwnRows(Listeners& listeners, Database& database, Handler handler) {
  listeners.On(database.OnBatchChanged, [handler](const typename Database::RowList& rows) {
    if (std::ranges::any_of(rows, [](const auto& row) { return IsOwnRow(row); })) {
      handler();
    }
  });
}
