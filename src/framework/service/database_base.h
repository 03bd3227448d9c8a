// Client databases: the client's replicas of the server's data sets, filled by the "data" blocks of answers
// and pushes. Database and row classes are generated from the schemas; what they share stands here, free of
// templates but for thin casts and the typed events.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/delegate.h"
#include "base/json.h"
#include "framework/core/brim_object.h"
#include "framework/service/row_layout.h"

namespace Brimwork {

/// The primary key of a row: one to three numbers, of which the last may be a text instead. Compared by
/// value.
class IDatabaseKey {
 public:
  IDatabaseKey() = default;
  explicit IDatabaseKey(int64_t first) : _count(1), _numbers{first} {}
  IDatabaseKey(int64_t first, int64_t second) : _count(2), _numbers{first, second} {}
  IDatabaseKey(int64_t first, int64_t second, int64_t third) : _count(3), _numbers{first, second, third} {}
  IDatabaseKey(int64_t first, std::string last) : _count(2), _numbers{first}, _text(std::move(last)) {}
  IDatabaseKey(int64_t first, int64_t second, std::string last)
      : _count(3), _numbers{first, second}, _text(std::move(last)) {}

  bool operator==(const IDatabaseKey& other) const = default;

  /// 32 bits: a number gives its low half; several parts are mixed by 33, from 5381 on.
  uint32_t GetHashCode() const;

 private:
  uint8_t _count = 0;
  std::array<int64_t, 3> _numbers{};
  std::string _text;
};

struct DatabaseKeyHash {
  size_t operator()(const IDatabaseKey& key) const { return key.GetHashCode(); }
};

class INewDatabaseCell {
 public:
  virtual ~INewDatabaseCell() = default;
  virtual const IDatabaseKey& PrimaryKey() = 0;
  virtual bool Modify(const Json& data, int64_t updateTime) = 0;
  virtual void OnPropertyChanged() = 0;
  virtual bool FilterPassed() = 0;
};

/// A row. Its columns are public fields named like the server's; rows are held by shared_ptr, since windows
/// keep them beyond their deletion.
class BaseDatabaseCellV2 : public BrimObject, public INewDatabaseCell {
 public:
  /// The row's key, made from its key columns on the first call and kept.
  const IDatabaseKey& PrimaryKey() final;
  /// Reads the key columns again.
  void UpdatePrimaryKey();

  /// Takes the columns of `data` that are not older than what the row has. False when `data` is no object.
  bool Modify(const Json& data, int64_t updateTime) override;
  /// Called after the row was added or modified, before the listeners.
  void OnPropertyChanged() override {}
  bool FilterPassed() override { return false; }

  /// Copies the columns that `data` has; the others keep their values.
  virtual void AutoFill(const Json& data);
  virtual void ManualFill(const Json&) {}
  virtual void FillMissingParams() {}
  void Fill(const Json& data);
  void HanldeMissingParams();

  /// When the column's value was sent; 0 before any data.
  virtual int64_t GetPropertyUpdateTimeStamp(std::string_view name) const;
  virtual void SetPropertyUpdateTimeStamp(std::string_view name, int64_t stamp);
  /// Marks the columns that `data` has as sent at `time`. False when some of them already have later data.
  virtual bool StampColumns(const Json& data, int64_t time);

  /// The row's columns as the server would send them.
  Json ToJson() const;

  virtual const RowLayout& Layout() const = 0;  // generated

 protected:
  virtual IDatabaseKey MakeKey() const = 0;  // generated: from the key columns as they are now

 private:
  std::optional<IDatabaseKey> _primaryKey;
  std::vector<int64_t> _allPropertyUpdateTimestamp;  // by the column's place
};

/// A database as the manager drives it.
class IDatabase : public BrimObject {
 public:
  virtual const std::string& Name() const = 0;
  virtual void OnRegister() = 0;
  virtual void OnRemove() = 0;
  virtual void ReceiveData(const Json& data, int64_t timestamp) = 0;
  virtual void RemoveData(const Json& data, int64_t timestamp) = 0;
  virtual void MarkRemoveAll() = 0;
  virtual void HandleDeleteAll() = 0;
  virtual void HandleDataChanges() = 0;
  virtual void ReceiveCustomData(const Json& data, int64_t timestamp) = 0;
};

using DatabaseRow = std::shared_ptr<BaseDatabaseCellV2>;

/// Rows by key, walked in their order of adding; a row added after removals takes the place removed last.
class DatabaseRowMap {
 public:
  DatabaseRow Find(const IDatabaseKey& key) const;
  bool Contains(const IDatabaseKey& key) const { return _places.contains(key); }
  /// Adds the row; false, and nothing changes, when the key is taken.
  bool Add(const IDatabaseKey& key, DatabaseRow row);
  DatabaseRow Remove(const IDatabaseKey& key);
  void Clear();
  size_t Count() const { return _places.size(); }

  /// Places that removed rows left are null.
  const std::vector<DatabaseRow>& Places() const { return _rows; }

 private:
  std::vector<DatabaseRow> _rows;
  std::vector<size_t> _free;  // the last one is filled first
  std::unordered_map<IDatabaseKey, size_t, DatabaseKeyHash> _places;
};

enum class RowChange { Add, Delete, Modify };

/// All that a database does without knowing its row class.
class DatabaseTable : public IDatabase {
 public:
  void Release() override;
  void OnRegister() override;
  void OnRemove() override { Release(); }
  void ReceiveData(const Json& data, int64_t timestamp) final;
  void RemoveData(const Json& data, int64_t timestamp) final;
  void MarkRemoveAll() override;
  void HandleDeleteAll() final;
  /// Calls the listeners for what changed since the last call: the only place where they run.
  void HandleDataChanges() final;
  void ReceiveCustomData(const Json& data, int64_t timestamp) override;

  size_t Count() const { return cellDict.Count(); }
  /// The rows as they are kept, for whoever doesn't know their class.
  const DatabaseRowMap& Cells() const { return cellDict; }
  int64_t GetUpdateTimestamp(const IDatabaseKey& key) const;
  void SetUpdateTimeStamp(const IDatabaseKey& key, int64_t stamp);

 protected:
  /// Called once after each kind of change of a block, to rebuild what is derived from the rows.
  virtual void NotifyPropertiesChanged() {}
  /// A new row filled from `token`, null when that is no object.
  virtual DatabaseRow Parse(const Json& token);

  virtual DatabaseRow MakeRow() const = 0;  // generated
  virtual void Raise(RowChange change, const DatabaseRow& row) = 0;
  virtual void RaiseBatch(RowChange change, const std::vector<DatabaseRow>& rows) = 0;

  DatabaseRowMap cellDict;
  std::vector<DatabaseRow> addList;
  std::vector<DatabaseRow> modifyList;
  std::vector<DatabaseRow> deleteList;

 private:
  void Receive(const Json& data, int64_t timestamp, bool isCustom);
  /// Adds `row`, which was parsed from `element`, or updates the row that has its key.
  void Store(DatabaseRow row, const Json& element, int64_t timestamp);
  void Announce(RowChange change, const std::vector<DatabaseRow>& rows);

  std::unordered_map<IDatabaseKey, bool, DatabaseKeyHash> _markDeleteDict;
  std::unordered_map<IDatabaseKey, int64_t, DatabaseKeyHash> _allRecordUpdateTimeStamp;
};

/// Walks rows as what they are: `for (auto* row : database.Rows())`. Rows may be added or removed meanwhile.
template <class T>
class DatabaseRows {
 public:
  class Iterator {
   public:
    Iterator(const std::vector<DatabaseRow>* rows, size_t place) : _rows(rows), _place(place) { SkipEmpty(); }
    T* operator*() const { return static_cast<T*>((*_rows)[_place].get()); }
    Iterator& operator++() {
      ++_place;
      SkipEmpty();
      return *this;
    }
    bool operator==(std::nullptr_t) const { return _place >= _rows->size(); }

   private:
    void SkipEmpty() {
      while (_place < _rows->size() && !(*_rows)[_place]) ++_place;
    }
    const std::vector<DatabaseRow>* _rows;
    size_t _place;
  };

  explicit DatabaseRows(const std::vector<DatabaseRow>& rows) : _rows(&rows) {}
  Iterator begin() const { return Iterator(_rows, 0); }
  std::nullptr_t end() const { return nullptr; }

 private:
  const std::vector<DatabaseRow>* _rows;
};

/// A database of rows of class T.
template <class T>
class BaseDatabaseV2 : public DatabaseTable {
 public:
  using Row = T;
  using RowPointer = std::shared_ptr<T>;
  using RowList = std::vector<std::shared_ptr<T>>;

  Signal<const RowPointer&> OnAdd;
  Signal<const RowPointer&> OnDelete;
  Signal<const RowPointer&> OnModify;
  Signal<const RowPointer&> OnChanged;  // after each of the three above
  Signal<const RowList&> OnBatchAdd;    // once a block
  Signal<const RowList&> OnBatchDelete;
  Signal<const RowList&> OnBatchModify;
  Signal<const RowList&> OnBatchChanged;

  RowPointer Find(const IDatabaseKey& key) const { return std::static_pointer_cast<T>(cellDict.Find(key)); }
  RowPointer Delete(const IDatabaseKey& key) { return std::static_pointer_cast<T>(cellDict.Remove(key)); }

  DatabaseRows<T> Rows() const { return DatabaseRows<T>(cellDict.Places()); }

  /// The first row that `wanted` accepts, or null.
  template <class Predicate>
  RowPointer First(Predicate wanted) const {
    for (const DatabaseRow& row : cellDict.Places())
      if (row && wanted(static_cast<T&>(*row))) return std::static_pointer_cast<T>(row);
    return nullptr;
  }

  template <class Predicate>
  bool Any(Predicate wanted) const {
    return First(wanted) != nullptr;
  }

  /// All rows that `wanted` accepts, in order.
  template <class Predicate>
  RowList All(Predicate wanted) const {
    RowList found;
    for (const DatabaseRow& row : cellDict.Places())
      if (row && wanted(static_cast<T&>(*row))) found.push_back(std::static_pointer_cast<T>(row));
    return found;
  }
  RowList All() const {
    return All([](const T&) { return true; });
  }

 protected:
  DatabaseRow MakeRow() const override { return std::make_shared<T>(); }

  void Raise(RowChange change, const DatabaseRow& row) override {
    const RowPointer typed = std::static_pointer_cast<T>(row);
    (change == RowChange::Add ? OnAdd : change == RowChange::Delete ? OnDelete : OnModify)(typed);
    OnChanged(typed);
  }

  void RaiseBatch(RowChange change, const std::vector<DatabaseRow>& rows) override {
    RowList typed;
    typed.reserve(rows.size());
    for (const DatabaseRow& row : rows) typed.push_back(std::static_pointer_cast<T>(row));
    (change == RowChange::Add      ? OnBatchAdd
     : change == RowChange::Delete ? OnBatchDelete
                                   : OnBatchModify)(typed);
    OnBatchChanged(typed);
  }
};

}  // namespace Brimwork
