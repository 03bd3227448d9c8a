// The order in which a data block is applied: marks, sets, custom sets, deletions, and only then the events.
#include "framework/service/database_manager.h"

#include <algorithm>
#include <stdexcept>

#include "base/type_name.h"
#include "framework/core/data_utils.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

// Makes databases on demand and applies data blocks to them, one block at a time.
// RegisterDatabaseMap ties a name to a type, and the retrieve methods use that to make a database
// when it is first needed. ReceiveData passes a block to Apply, which changes all affected
// databases, collects them in changedDbs and only then lets them announce their changes. A block
// that arrives while another is being applied, for instance from a listener, waits in
// _waitingBlocks.
void DatabaseManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("DatabaseManager Initialize");
  _databaseDict.clear();
  // The type maps go too, so RegisterDatabaseMap has to be called after Initialize; Release leaves
  // them alone.
  _databaseTypeDict.clear();
  _databaseNameDict.clear();
}

void DatabaseManager::Reset() {
  TimeUtils::UpdateRecord("DatabaseManager Reset");
  Release();
}

void DatabaseManager::Release() {
  TimeUtils::UpdateRecord("DatabaseManager Release");
  // The map is emptied before the loop, so a database's Release can use the manager without
  // disturbing the walk.
  for (const auto& [name, database] : std::exchange(_databaseDict, {})) {
    database->Release();
  }
  changedDbs.clear();
  _waitingBlocks.clear();
}

// The first entry wins in both maps. A type mapped under two names can be retrieved by either, but
// its id leads to the first.
void DatabaseManager::RegisterDatabaseMap(const std::string& name, const DatabaseType& type) {
  _databaseTypeDict.emplace(name, type);
  _databaseNameDict.emplace(type.id, name);
}

const DatabaseType* DatabaseManager::TypeOf(const std::string& name) const {
  const auto found = _databaseTypeDict.find(name);
  return found == _databaseTypeDict.end() ? nullptr : &found->second;
}

void DatabaseManager::UnRegisterAllDatabaseMap() {
  _databaseTypeDict.clear();
  _databaseNameDict.clear();
}

std::shared_ptr<IDatabase> DatabaseManager::RegisterDatabase(std::shared_ptr<IDatabase> database) {
  if (!_databaseDict.emplace(database->Name(), database).second) {
    throw std::logic_error(database->Name() + " has been registered");
  }
  database->OnRegister();
  return database;
}

std::shared_ptr<IDatabase> DatabaseManager::RemoveDatabase(const std::string& name) {
  // Extracting first means that OnRemove no longer finds the database in the manager, while the
  // node keeps it alive.
  const auto entry = _databaseDict.extract(name);
  if (!entry) {
    return nullptr;
  }
  entry.mapped()->OnRemove();
  return entry.mapped();
}

std::shared_ptr<IDatabase> DatabaseManager::RetrieveDatabase(const std::string& name) {
  if (const auto live = _databaseDict.find(name); live != _databaseDict.end()) {
    return live->second;
  }
  const auto type = _databaseTypeDict.find(name);
  // The new database is filed under its own Name(), which must equal the mapped name, or the next
  // look-up would miss it and try to register it again.
  return type == _databaseTypeDict.end() ? nullptr : RegisterDatabase(type->second.make());
}

std::shared_ptr<IDatabase> DatabaseManager::Retrieve(const DatabaseType& type, bool mustBeNew) {
  const auto name = _databaseNameDict.find(type.id);
  if (name == _databaseNameDict.end()) {
    throw std::logic_error(TypeName(type.id) + " don't has name dict");
  }
  if (const auto live = _databaseDict.find(name->second); live != _databaseDict.end()) {
    if (mustBeNew) {
      throw std::logic_error(name->second + " has been registered");
    }
    return live->second;
  }
  std::shared_ptr<IDatabase> database = type.make();
  _databaseDict.emplace(name->second, database);
  database->OnRegister();
  return database;
}

void DatabaseManager::ReceiveData(const Json& data, int64_t timestamp) {
  if (!data.IsObject()) {
    return;
  }
  if (_isApplying) {
    // Stored in the queue because the call returns before the block is applied.
    _waitingBlocks.emplace_back(data, timestamp);
    return;
  }
  // Clears the flag even when Apply throws; otherwise every later block would only be queued.
  struct Applying {
    bool& flag;
    explicit Applying(bool& flag) : flag(flag) { flag = true; }
    ~Applying() { flag = false; }
  } applying(_isApplying);
  Apply(data, timestamp);
  while (!_waitingBlocks.empty()) {
    // Taken out before it is applied, since a listener may call Release, which clears the queue.
    // Blocks run in order of arrival: if A's listeners send B and C, and B's send D, the order is
    // A, B, C, D.
    const auto [waiting, time] = std::move(_waitingBlocks.front());
    _waitingBlocks.pop_front();
    Apply(waiting, time);
  }
}

std::vector<std::shared_ptr<IDatabase>> DatabaseManager::MarkRemoveAll(const Json& names) {
  std::vector<std::shared_ptr<IDatabase>> marked;
  if (names.IsNull()) {
    return marked;
  }
  for (const std::string& name : DataUtils::ToObject<std::vector<std::string>>(names)) {
    const auto database = RetrieveDatabase(name);
    // A name given twice is marked and listed once.
    if (database && std::ranges::find(marked, database) == marked.end()) {
      database->MarkRemoveAll();
      marked.push_back(database);
    }
  }
  return marked;
}

void DatabaseManager::Apply(const Json& data, int64_t timestamp) {
  const auto deleteAllDbs = MarkRemoveAll(data[DATA_DEL_ALL]);
  // Marked databases count as changed even if the block sets nothing in them, because
  // HandleDeleteAll may remove their rows.
  changedDbs = deleteAllDbs;
  ForEachTable(data[DATA_SET],
               [&](IDatabase& database, const Json& rows) { database.ReceiveData(rows, timestamp); });
  ForEachTable(data[DATA_SET_CUSTOM],
               [&](IDatabase& database, const Json& rows) { database.ReceiveCustomData(rows, timestamp); });
  // Has to follow both kinds of sets, which lift the marks of the rows they contain; earlier, it
  // would delete every marked row.
  for (const auto& database : deleteAllDbs) {
    database->HandleDeleteAll();
  }
  // Deletions come last, so a row that the block both sets and deletes ends up deleted.
  ForEachTable(data[DATA_DEL],
               [&](IDatabase& database, const Json& rows) { database.RemoveData(rows, timestamp); });
  // By now the whole block is in place, so a listener of one database can read the others in their
  // new state.
  for (const auto& database : std::exchange(changedDbs, {})) {
    database->HandleDataChanges();
  }
}

template <class Operation>
void DatabaseManager::ForEachTable(const Json& tables, Operation operation) {
  for (const Json::Member& table : tables.Members()) {
    const auto database = RetrieveDatabase(std::string(table.Key()));
    if (!database) {
      continue;
    }
    operation(*database, table.value);
    // Keeps each database once, in the order of first use, so that it announces its changes once
    // per block.
    if (std::ranges::find(changedDbs, database) == changedDbs.end()) {
      changedDbs.push_back(database);
    }
  }
}

}  // namespace Brimwork
