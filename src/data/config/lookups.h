// Small steps that the lookups of many tables share: ordering rows, extremes, and chains of levels.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

/// Ascending by a column; rows that are equal in it keep their order.
template <class Row, class Column>
std::vector<Row*> SortedBy(std::vector<Row*> rows, Column column) {
  std::ranges::stable_sort(rows, {}, column);
  return rows;
}

template <class Rows>
std::vector<int32_t> InternalIds(const Rows& rows) {
  std::vector<int32_t> ids;
  for (const auto* row : rows) ids.push_back(row->InternalId);
  return ids;
}

/// The first row with the smallest value of a column; null without rows.
template <class Rows, class Row, class Value>
Row* LowestBy(const Rows& rows, Value Row::*column) {
  return rows.empty() ? nullptr : *std::ranges::min_element(rows, {}, column);
}

/// The first row with the largest value of a column; null without rows.
template <class Rows, class Row, class Value>
Row* HighestBy(const Rows& rows, Value Row::*column) {
  return rows.empty() ? nullptr : *std::ranges::max_element(rows, {}, column);
}

/// A column of a row that may be missing.
template <class Row>
int32_t ColumnOr(const Row* row, int32_t Row::*column, int32_t otherwise = 0) {
  return row ? row->*column : otherwise;
}

/// The largest value of a column.
template <class Rows, class Row>
int32_t Largest(const Rows& rows, int32_t Row::*column, int32_t withoutRows = 0) {
  return ColumnOr(HighestBy(rows, column), column, withoutRows);
}

/// Follows `next` from `row` until it gives null. A chain that runs in a circle ends after as many steps as
/// its table has rows.
template <class Table, class Next>
typename Table::Row* EndOfChain(const Table& table, typename Table::Row* row, Next next) {
  for (size_t steps = table.Count(); row && steps > 0; --steps) {
    typename Table::Row* following = next(*row);
    if (!following) break;
    row = following;
  }
  return row;
}

/// The top level of something whose levels are items, each naming the next. Null when an item on the way has
/// no row.
template <class Table, class RowOfItem>
typename Table::Row* TopLevelOfItem(const Table& table, int32_t item, RowOfItem rowOfItem) {
  bool isBroken = false;
  auto* top = EndOfChain(table, (table.*rowOfItem)(item), [&](const auto& level) {
    const auto* nextItem = level.Next2Cell();
    auto* next = nextItem ? (table.*rowOfItem)(nextItem->InternalId) : nullptr;
    isBroken = nextItem && !next;
    return next;
  });
  return isBroken ? nullptr : top;
}
