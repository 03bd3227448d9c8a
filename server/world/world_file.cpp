// One table holds all rows as JSON; the write-ahead log makes each save atomic.
#include "server/world/world_file.h"

#include <sqlite3.h>

#include <chrono>
#include <cstdio>
#include <initializer_list>
#include <stdexcept>
#include <thread>
#include <vector>

#include "server/world/world.h"

namespace server {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view KeepsNames = "names";   // in place of the fingerprint that worlds had before
constexpr std::chrono::milliseconds NextTry{500};  // after the disk was full

struct SqliteError : std::runtime_error {
  explicit SqliteError(sqlite3* database)
      : std::runtime_error(sqlite3_errcode(database) == SQLITE_BUSY
                               ? "another server has this world open"
                               : std::string("the world's file: ") + sqlite3_errmsg(database)),
        code(sqlite3_errcode(database)) {}

  int code;
};

void Execute(sqlite3* database, const char* statements) {
  if (sqlite3_exec(database, statements, nullptr, nullptr, nullptr) != SQLITE_OK) {
    throw SqliteError(database);
  }
}

class Statement {
 public:
  Statement(sqlite3* database, const char* text) : _database(database) {
    if (sqlite3_prepare_v2(database, text, -1, &_statement, nullptr) != SQLITE_OK) {
      throw SqliteError(database);
    }
  }
  ~Statement() { sqlite3_finalize(_statement); }
  Statement(const Statement&) = delete;
  Statement& operator=(const Statement&) = delete;

  void Run(std::initializer_list<std::string_view> parameters) {
    sqlite3_reset(_statement);
    int place = 0;
    for (const std::string_view text : parameters) {
      sqlite3_bind_text(_statement, ++place, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
    }
    Next();
  }

  /// False after the last row of the result.
  bool Next() {
    const int result = sqlite3_step(_statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) {
      throw SqliteError(_database);
    }
    return result == SQLITE_ROW;
  }

  std::string_view Column(int index) const {
    return reinterpret_cast<const char*>(sqlite3_column_text(_statement, index));
  }

 private:
  sqlite3* _database;
  sqlite3_stmt* _statement = nullptr;
};

/// Returns the file's new name.
fs::path SetAside(const fs::path& path) {
  fs::path aside;
  int number = 0;
  do {
    aside = path.string() + ".old" + std::to_string(++number);
  } while (fs::exists(aside));
  fs::rename(path, aside);
  std::error_code hasNoLog;
  fs::rename(path.string() + "-wal", aside.string() + "-wal", hasNoLog);
  return aside;
}

}  // namespace

WorldFile::WorldFile(const fs::path& path, const Content& content) : _database(nullptr, &sqlite3_close) {
  fs::create_directories(fs::absolute(path).parent_path());
  if (const std::string flaw = Open(path, content); !flaw.empty()) {
    _database.reset();
    std::fprintf(stderr, "The stored world %s. It is set aside as %s, and a new one begins.\n", flaw.c_str(),
                 SetAside(path).c_str());
    Open(path, content);
    _hasReplacedAnother = true;
  }
}

std::string WorldFile::Open(const fs::path& path, const Content& content) {
  sqlite3* database = nullptr;
  const int result = sqlite3_open(path.c_str(), &database);
  _database.reset(database);
  if (result != SQLITE_OK) {
    throw SqliteError(database);
  }
  fs::permissions(path, fs::perms::owner_read | fs::perms::owner_write);  // it holds the session tokens
  try {
    Execute(database, R"(
        PRAGMA locking_mode = EXCLUSIVE;
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = NORMAL;
        CREATE TABLE IF NOT EXISTS origin (fingerprint TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS names (number TEXT PRIMARY KEY, name TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS rows (
            data_set TEXT NOT NULL, key TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY (data_set, key)))");
    if (Statement check(database, "PRAGMA quick_check"); !check.Next() || check.Column(0) != "ok") {
      return "is damaged";
    }
    if (!Fits(content)) {
      return "was made from other content";
    }
    KeepNames(content);
    return {};
  } catch (const SqliteError& error) {
    if (error.code != SQLITE_NOTADB && error.code != SQLITE_CORRUPT) {
      throw;
    }
    return "is damaged";
  }
}

bool WorldFile::Fits(const Content& content) {
  if (Statement origin(_database.get(), "SELECT fingerprint FROM origin");
      origin.Next() && origin.Column(0) != KeepsNames &&
      (content.formerFingerprint.empty() || !origin.Column(0).starts_with(content.formerFingerprint + " "))) {
    return false;
  }
  Statement names(_database.get(), "SELECT number, name FROM names");
  while (names.Next()) {
    const auto now = content.names.find(std::string(names.Column(0)));
    if (now == content.names.end() || now->second != names.Column(1)) {
      return false;
    }
  }
  Statement keys(_database.get(), "SELECT data_set, MAX(key) FROM rows GROUP BY data_set");
  while (keys.Next()) {
    std::vector<std::string> columns;
    const Json key = Json::Parse(keys.Column(1));
    for (const Json::Member& part : key.Members()) {
      columns.emplace_back(part.Key());
    }
    const DataSet* set = DataSet::Find(keys.Column(0));
    if (set != nullptr && set->keyColumns != columns) {
      return false;
    }
  }
  return true;
}

void WorldFile::KeepNames(const Content& content) {
  Execute(_database.get(), "BEGIN; DELETE FROM origin");
  Statement(_database.get(), "INSERT INTO origin VALUES (?)").Run({KeepsNames});
  Statement keep(_database.get(), "INSERT OR IGNORE INTO names VALUES (?, ?)");
  for (const auto& [number, name] : content.names) {
    keep.Run({number, name});
  }
  Execute(_database.get(), "COMMIT");
}

void WorldFile::Load(const std::function<void(std::string_view, Json)>& take) {
  Statement rows(_database.get(), "SELECT data_set, value FROM rows ORDER BY rowid");
  while (rows.Next()) {
    take(rows.Column(0), Json::Parse(rows.Column(1)));
  }
}

void WorldFile::Save(const RowSet& rows) {
  for (bool isFirstTry = true;; isFirstTry = false) {
    try {
      Write(rows);
      return;
    } catch (const SqliteError& error) {
      sqlite3_exec(_database.get(), "ROLLBACK", nullptr, nullptr, nullptr);  // SQLite may have done so itself
      if (error.code != SQLITE_FULL && error.code != SQLITE_IOERR) {
        throw;
      }
      if (isFirstTry) {
        std::fprintf(stderr, "%s. The server waits until it can write there.\n", error.what());
      }
      std::this_thread::sleep_for(NextTry);
    }
  }
}

void WorldFile::Write(const RowSet& rows) {
  Statement write(_database.get(),
                  "INSERT INTO rows VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET value = ?3");
  Statement remove(_database.get(), "DELETE FROM rows WHERE data_set = ? AND key = ?");
  Execute(_database.get(), "BEGIN");
  for (const auto& [serial, row] : rows) {
    const std::string key = row->dataSet.RowOf(row->id.key).Write();
    if (row->value.IsNull()) {
      remove.Run({row->id.table, key});
    } else {
      write.Run({row->id.table, key, row->value.Write()});
    }
  }
  Execute(_database.get(), "COMMIT");
}

}  // namespace server
