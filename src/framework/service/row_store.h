// RowStore: the memory of one table's rows and the two indexes over them. Only the table base includes this.
#pragma once

#include <bit>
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

  /// A hash table of the rows by their Ids. All tables are filled at the start of the game, and this takes
  /// half as long as filling a general set: at least a third stays empty, and the hashes lie beside the rows.
  class IdIndex {
   public:
    void Reserve(size_t rows) { _slots.assign(std::bit_ceil(rows + rows / 2 + 1), {}); }
    void Clear() { _slots.clear(); }
    /// False when there is such a row already.
    bool Insert(ConfigRow& row);
    ConfigRow* Find(std::string_view id) const;

   private:
    struct Slot {
      uint64_t hash = 0;
      ConfigRow* row = nullptr;
    };
    /// The one that holds the Id, or the free one that would.
    size_t Place(std::string_view id, uint64_t hash) const;

    std::vector<Slot> _slots;
  };

  bool IndexRow(ConfigRow& row, bool isInRun);
  std::string Problem(const ConfigRow& row) const;

  const TableLayout& _layout;
  std::pmr::monotonic_buffer_resource _memory{FirstBlock};
  std::vector<ConfigRow*> _rows;
  IdIndex datasById;
  boost::unordered_flat_map<int32_t, ConfigRow*> datasByInternalId;  // those that aren't in the run
  // Most tables number their rows one after another. As far as that goes, a number tells the row's place.
  std::vector<ConfigRow*> _run;
  int64_t _firstOfRun = 0;
};

}  // namespace Brimwork
