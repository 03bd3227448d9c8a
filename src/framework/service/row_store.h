// RowStore: the memory of one table's rows and the two indexes over them. Only the table base includes this.
#pragma once

#define XXH_INLINE_ALL
#include <xxhash.h>

#include <boost/unordered/unordered_flat_set.hpp>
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
  /// All that were ever added, in order.
  std::span<ConfigRow* const> Rows() const { return _rows; }

  /// Makes these rows the ones that are found. Returns "", or what is wrong with the first row that lacks its
  /// Id or repeats a key; no row is found then.
  std::string Index(std::span<ConfigRow* const> rows);
  void ClearIndexes();

  ConfigRow* Find(int32_t internalId) const;
  ConfigRow* Find(std::string_view id) const;

 private:
  static constexpr size_t FirstBlock = 16384;  // bytes; each further one is larger

  static size_t Hash(std::string_view id) { return XXH3_64bits(id.data(), id.size()); }
  static size_t Hash(int32_t internalId) { return XXH3_64bits(&internalId, sizeof(internalId)); }

  /// Hashes and compares rows by one key. An index then holds pointers only, a third of a map's memory.
  template <class Key, auto Member>
  struct By {
    using is_transparent = void;
    using is_avalanching = void;
    static Key Of(Key key) { return key; }
    static Key Of(const ConfigRow* row) { return row->*Member; }
    size_t operator()(const auto& a) const { return Hash(Of(a)); }
    bool operator()(const auto& a, const auto& b) const { return Of(a) == Of(b); }
  };
  template <class Key, auto Member>
  using RowsBy = boost::unordered_flat_set<ConfigRow*, By<Key, Member>, By<Key, Member>>;

  bool IndexRow(ConfigRow& row, bool isInRun);
  std::string Problem(const ConfigRow& row) const;

  const TableLayout& _layout;
  std::pmr::monotonic_buffer_resource _memory{FirstBlock};
  std::vector<ConfigRow*> _rows;
  RowsBy<std::string_view, &ConfigRow::Id> datasById;
  RowsBy<int32_t, &ConfigRow::InternalId> datasByInternalId;  // those that aren't in the run
  // Most tables number their rows one after another. As far as that goes, a number tells the row's place.
  std::vector<ConfigRow*> _run;
  int64_t _firstOfRun = 0;
};

}  // namespace Brimwork
