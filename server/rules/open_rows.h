// OpenRows: the rows that one transaction works with, as structs.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "server/rules/codec.h"
#include "server/world/row_key.h"

namespace server {

class Transaction;

/// Lets OpenRows handle a db:: struct without knowing its type.
struct RowType {
  const Layout& (*layout)();
  std::shared_ptr<void> (*make)();
};

template <class T>
inline constexpr RowType RowTypeOf{&T::StructLayout,
                                   []() -> std::shared_ptr<void> { return std::make_unique<T>(); }};

/// A row is read once and keeps its address until the transaction ends, also when it is removed.
class OpenRows {
 public:
  explicit OpenRows(Transaction& transaction) : _transaction(transaction) {}

  Transaction& Store() const { return _transaction; }
  static Key KeyOf(const RowType& type, const void* row);

  void* Find(const RowType& type, const Key& key);
  /// Refuses when there is no such row.
  void* Get(const RowType& type, const Key& key);
  std::vector<void*> Between(const RowType& type, const Key& first, const Key& last);
  void* Edit(const RowType& type, const Key& key);
  /// As Edit, but adds a row that is missing.
  void* Make(const RowType& type, const Key& key);
  /// Sets "ctime", if the row has that column and nothing in it.
  void Stamp(const RowType& type, void* row) const;
  void Remove(const RowType& type, const Key& key);

  /// Writes the rows that were edited or removed, in the order in which that was last done.
  void Flush();

 private:
  struct Entry {
    const RowType* type = nullptr;
    void* row = nullptr;  // null: there is none
    int64_t changed = 0;  // the place in the order of changes; 0 when it was only read
  };

  Entry& Open(const RowType& type, const Key& key);
  void* NewStruct(const RowType& type, const Json& columns);

  Transaction& _transaction;
  std::map<RowId, Entry> _entries;
  std::vector<std::shared_ptr<void>> _structs;
  int64_t _changes = 0;
};

}  // namespace server
