// FeedInPlace: gives a table its items again without disturbing the player.
//
//   FeedInPlace(*_table, _choices, &Choice::itemId);
//
// As long as the table shows the same things in the same order, its rows stay where they are: a field keeps the
// keyboard and what has been typed so far, and a slider its finger. Otherwise it is SetItems.
#pragma once

#include <algorithm>
#include <functional>

#include "framework/ui/table_view.h"

namespace Brimwork {

/// The items are shared pointers; the key tells what a row is about.
template <class Items, class Key>
void FeedInPlace(TableView& table, const Items& items, Key key) {
  using Item = typename Items::value_type::element_type;
  int row = 0;
  const auto isShown = [&](const auto& item) {
    const auto* shown = table.GetChild<Item>(row++);
    return shown != nullptr && std::invoke(key, *shown) == std::invoke(key, *item);
  };
  if (items.empty() || std::ssize(items) != table.numChild() || !std::ranges::all_of(items, isShown)) {
    return table.SetItems(items);
  }
  for (row = 0; row < table.numChild(); ++row) {
    table.updateChild(row, DataObject::Of(items[static_cast<size_t>(row)]));
  }
}

}  // namespace Brimwork
