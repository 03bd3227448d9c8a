// RowStore: the memory of one table's rows and the two indexes over them. Only the table base includes this.
#pragma once

#include <boost/unordered/unordered_flat_map.hpp>
#include <memory_resource>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/service/config_base.h"

namespace Brimwork {

/// Rows lie side by side and never move; all of them end together with the store.
class RowStore {
 public:
  explicit RowStore(const TableLayout& layout) : _layout(layout) {}
  ~RowStore();

  /// A new row with the columns' defaults.
  ConfigRow* Add();

  /// Makes these rows the ones that are found. Returns "", or what is wrong with the first row that lacks its
  /// Id or repeats a key; no row is found then.
  std::string Index(std::span<ConfigRow* const> rows);
  void ClearIndexes();

  ConfigRow* Find(int32_t internalId) const;
  ConfigRow* Find(std::string_view id) const;

 private:
  std::string IndexRow(ConfigRow& row);

  const TableLayout& _layout;
  std::pmr::monotonic_buffer_resource _memory;
  std::vector<ConfigRow*> _rows;
  boost::unordered_flat_map<std::string_view, ConfigRow*> datasById;
  boost::unordered_flat_map<int32_t, ConfigRow*> datasByInternalId;
};

}  // namespace Brimwork
