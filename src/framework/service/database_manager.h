// DatabaseManager: owns the client databases and applies the "data" blocks of answers and pushes to them.
//
//   "set":        {"bookmark": [{"uid": 1, "mark_id": 2, "name": "home"}]}   adds or updates rows
//   "set_custom": {...}                                                      the same; key columns may lack
//   "del":        {"hero": [{"uid": 1, "hero_id": 7}]}                       deletes the rows of these keys
//   "del_all":    ["mail"]                                                   deletes what is not set again
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

#include "base/json.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/service/database_base.h"

namespace Brimwork {

/// A database class: what tells it from others, and how one is made.
struct DatabaseType {
  std::type_index id;
  std::shared_ptr<IDatabase> (*make)();

  template <class T>
  static DatabaseType Of() {
    return {typeid(T), [] { return std::shared_ptr<IDatabase>(std::make_shared<T>()); }};
  }
};

class DatabaseManager : public Singleton<DatabaseManager>, public IManager {
 public:
  static constexpr const char* DATA_SET = "set";
  static constexpr const char* DATA_DEL = "del";
  static constexpr const char* DATA_DEL_ALL = "del_all";
  static constexpr const char* DATA_SET_CUSTOM = "set_custom";

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  /// Drops all databases; they are made anew on their next use.
  void Release() override;

  /// Says which class holds the server's data set `name`. The first mapping of a name and of a class stays.
  void RegisterDatabaseMap(const std::string& name, const DatabaseType& type);
  void UnRegisterAllDatabaseMap();
  /// The class that holds a data set; null for an unknown name.
  const DatabaseType* TypeOf(const std::string& name) const;

  /// Adds a database under its name; throws when there is one already.
  std::shared_ptr<IDatabase> RegisterDatabase(std::shared_ptr<IDatabase> database);
  std::shared_ptr<IDatabase> RemoveDatabase(const std::string& name);
  /// The database of that name, made now when its class is mapped; null for an unknown name.
  std::shared_ptr<IDatabase> RetrieveDatabase(const std::string& name);

  /// All that are in use, by name.
  const std::map<std::string, std::shared_ptr<IDatabase>>& Databases() const { return _databaseDict; }

  /// The database of class T, made on first use. Throws when T is not mapped.
  template <class T>
  std::shared_ptr<T> RetrieveDatabase() {
    return std::static_pointer_cast<T>(Retrieve(DatabaseType::Of<T>(), false));
  }
  /// As above, but throws when there is one already.
  template <class T>
  std::shared_ptr<T> RegisterDatabase() {
    return std::static_pointer_cast<T>(Retrieve(DatabaseType::Of<T>(), true));
  }

  /// Applies one data block; `timestamp` is the answer's "time". All rows are written before any listener
  /// runs. A block that a listener applies waits until this one is done.
  void ReceiveData(const Json& data, int64_t timestamp);

 private:
  std::shared_ptr<IDatabase> Retrieve(const DatabaseType& type, bool mustBeNew);
  void Apply(const Json& data, int64_t timestamp);
  /// Marks all rows of the databases that `names` lists, and gives those databases.
  std::vector<std::shared_ptr<IDatabase>> MarkRemoveAll(const Json& names);
  template <class Operation>
  void ForEachTable(const Json& tables, Operation operation);

  std::map<std::string, std::shared_ptr<IDatabase>> _databaseDict;
  std::map<std::string, DatabaseType> _databaseTypeDict;
  std::map<std::type_index, std::string> _databaseNameDict;
  // Of the block being applied, in the order in which it touched them.
  std::vector<std::shared_ptr<IDatabase>> changedDbs;
  std::deque<std::pair<Json, int64_t>> _waitingBlocks;
  bool _isApplying = false;
};

}  // namespace Brimwork
