// Configuration tables: read-only rows of game data, one JSON file a table. Table and row classes are
// generated from the schemas; what they share stands here, free of templates but for thin casts.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/delegate.h"

class Json;

namespace Brimwork {

class RowStore;
struct RowLayout;

class IConfigCell {
 public:
  virtual ~IConfigCell() = default;
  /// The row's number, unique over all tables.
  virtual int32_t GetInteralId() const = 0;
  /// The row's name, unique within its table.
  virtual const std::string& GetId() const = 0;
};

/// The two columns that every row begins with.
class ConfigRow : public IConfigCell {
 public:
  int32_t InternalId = 0;
  std::string Id;

  int32_t GetInteralId() const final { return InternalId; }
  const std::string& GetId() const final { return Id; }
};

using NoIntConfigFindDelegate = Delegate<IConfigCell*(const std::string& configName, int32_t id)>;
using NoStringConfigFindDelegate =
    Delegate<IConfigCell*(const std::string& configName, const std::string& id)>;

/// A configuration table as the manager and the scripts see it.
class IConfig {
 public:
  virtual ~IConfig() = default;
  virtual const std::string& Name() const = 0;
  virtual void OnRegister() = 0;
  virtual void OnRemove() = 0;
  virtual IConfigCell* FindCell(int32_t internalId) const = 0;
  virtual IConfigCell* FindCell(const std::string& id) const = 0;
  virtual void Release() = 0;

  /// Asked by the tables' `Find` for rows that the table lacks; scripts supply them.
  NoStringConfigFindDelegate _whenNoStringConfigFind;
  NoIntConfigFindDelegate _WheNoIntConfigFindDelegate;
};

/// What the generator knows of one table.
struct TableLayout {
  std::string_view name;  // of the table class, "ShopMainConfig"
  std::string_view file;  // "/Config/shop_main.json"
  const RowLayout* row;
  size_t rowSize;
  ConfigRow* (*construct)(void* memory);
};

/// The rows of a table and their two indexes, for all tables alike.
class ConfigTable : public IConfig {
 public:
  explicit ConfigTable(const TableLayout& layout);
  ~ConfigTable() override;

  const std::string& Name() const override { return _name; }
  virtual std::string GetConfigPath() const;

  /// Loads the table's file. Throws std::runtime_error, and stays empty, when the file does not parse or a
  /// row lacks its id or repeats one. A value that doesn't fit its column is logged and left out.
  void OnRegister() override;
  void OnRemove() override { Release(); }
  /// Forgets all rows. Their memory stays until the table itself goes, for windows that still show one.
  void Release() override;

  IConfigCell* FindCell(int32_t internalId) const override;
  IConfigCell* FindCell(const std::string& id) const override;

  /// From a row's name to its number and back; 0 and "" with a warning when there is none.
  int32_t s2i(const std::string& sid) const;
  std::string i2s(int32_t iid) const;

  size_t Count() const { return dataArray.size(); }
  /// A row of the table's class with these columns, which isn't part of the table: scripts supply missing
  /// ones.
  std::unique_ptr<ConfigRow> MakeRow(const Json& columns) const;
  Json ToJson(const ConfigRow& row) const;
  const RowLayout& Layout() const { return *_layout.row; }
  /// The text of a column that is known by name only; "" when there is no such column.
  std::string TextOf(const ConfigRow& row, std::string_view column) const;

 protected:
  /// The row, or what the scripts supply in its place.
  ConfigRow* FindOrAsk(int32_t internalId) const;
  ConfigRow* FindOrAsk(const std::string& id) const;
  ConfigRow* FollowLink(int32_t internalId) const;

  std::vector<ConfigRow*> dataArray;  // in file order

 private:
  std::vector<ConfigRow*> Read(const std::string& path);
  ConfigRow* Accept(IConfigCell* supplied) const;

  const TableLayout& _layout;
  const std::string _name;
  const std::unique_ptr<RowStore> _store;
};

/// Walks rows as what they are: `for (auto* row : table.Rows())`.
template <class T>
class ConfigRows {
 public:
  class Iterator {
   public:
    using value_type = T*;
    using difference_type = std::ptrdiff_t;
    explicit Iterator(ConfigRow* const* place = nullptr) : _place(place) {}
    T* operator*() const { return static_cast<T*>(*_place); }
    Iterator& operator++() {
      ++_place;
      return *this;
    }
    Iterator operator++(int) { return Iterator(_place++); }
    bool operator==(const Iterator& other) const = default;

   private:
    ConfigRow* const* _place;
  };

  explicit ConfigRows(const std::vector<ConfigRow*>& rows) : _rows(&rows) {}
  Iterator begin() const { return Iterator(_rows->data()); }
  Iterator end() const { return Iterator(_rows->data() + _rows->size()); }
  size_t size() const { return _rows->size(); }
  bool empty() const { return _rows->empty(); }
  T* operator[](size_t place) const { return static_cast<T*>((*_rows)[place]); }

 private:
  const std::vector<ConfigRow*>* _rows;
};

/// A table of rows of class T.
template <class T>
class BaseConfig : public ConfigTable {
 public:
  using Row = T;
  using ConfigTable::ConfigTable;

  /// The row with that number or name; without one, what the scripts supply for it, or null.
  T* Find(int32_t internalId) const { return static_cast<T*>(FindOrAsk(internalId)); }
  T* Find(const std::string& id) const { return static_cast<T*>(FindOrAsk(id)); }
  /// The same for a link of another row: a missing one is warned of.
  T* FindLinked(int32_t internalId) const { return static_cast<T*>(FollowLink(internalId)); }
  /// Only among the rows of the file; the scripts aren't asked.
  T* FindLoaded(int32_t internalId) const { return static_cast<T*>(FindCell(internalId)); }
  T* FindLoaded(const std::string& id) const { return static_cast<T*>(FindCell(id)); }

  ConfigRows<T> Rows() const { return ConfigRows<T>(dataArray); }

  /// The first row, in file order, that `wanted` accepts, or null.
  template <class Predicate>
  T* First(Predicate wanted) const {
    for (T* row : Rows())
      if (wanted(*row)) return row;
    return nullptr;
  }

  /// The last one, or null.
  template <class Predicate>
  T* Last(Predicate wanted) const {
    for (size_t place = Count(); place-- > 0;)
      if (wanted(*Rows()[place])) return Rows()[place];
    return nullptr;
  }

  /// All rows that `wanted` accepts, in file order.
  template <class Predicate>
  std::vector<T*> All(Predicate wanted) const {
    std::vector<T*> found;
    for (T* row : Rows())
      if (wanted(*row)) found.push_back(row);
    return found;
  }
};

}  // namespace Brimwork
