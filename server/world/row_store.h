// RowStore: all rows of the world in memory, found by key, by audience and by the time when they fall due.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "server/world/data_sets.h"

namespace server {

struct StoredRow {
  RowId id;
  const DataSet& dataSet;
  int64_t serial;   // older rows have smaller ones
  Json value = {};  // null once it is removed

  // As of the last commit.
  Sharing sharing = {};
  std::vector<int64_t> dueTimes = {};  // one for each rule of the data set
};

using StoredRowPtr = std::shared_ptr<StoredRow>;
/// Rows by their serial numbers.
using RowSet = std::map<int64_t, StoredRowPtr>;

class RowStore {
 public:
  struct Due {
    int64_t time;
    StoredRowPtr row;
    const DueRule& rule;
  };

  RowStore() = default;
  /// Shares no row with the original.
  RowStore(const RowStore& original);
  RowStore& operator=(const RowStore&) = delete;

  bool IsEmpty() const { return _lastSerial == 0; }
  /// Null when there is no such row.
  StoredRowPtr Find(std::string_view table, const Key& key) const;
  /// From the first key that begins like the one to the last that begins like the other.
  std::vector<const Json*> Between(std::string_view table, const Key& first, const Key& last) const;
  std::vector<const Json*> All(std::string_view table, const Key& prefix) const {
    return Between(table, prefix, prefix);
  }
  const RowSet& SeenBy(Audience audience) const;

  /// The place for a row with this key, empty when it is new. Whoever writes its value calls Index
  /// afterwards.
  StoredRowPtr Place(std::string_view table, Key key);
  /// Files a row under its audiences and due times, or drops it when it has no value.
  void Index(const StoredRowPtr& row);

  /// Takes the earliest entry off the agenda if it is due by `time`. A change of its row puts it back.
  std::optional<Due> TakeDue(int64_t time);
  /// Puts back an entry that was taken, for a later time than its row names.
  void Postpone(const Due& due, int64_t time);

 private:
  struct Appointment {
    int64_t time;
    int64_t serial;
    size_t rule;

    auto operator<=>(const Appointment&) const = default;
  };

  void File(const StoredRowPtr& row);
  void Unfile(StoredRow& row);

  std::map<std::string, std::map<Key, StoredRowPtr>, std::less<>> _tables;
  std::map<Audience, RowSet> _byAudience;
  std::map<Appointment, StoredRowPtr> _agenda;
  int64_t _lastSerial = 0;
};

}  // namespace server
