// One table holds all rows as JSON; the write-ahead log makes each save atomic.
#include "server/world/world_file.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <initializer_list>
#include <set>
#include <stdexcept>

#include "server/world/world.h"

namespace server {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view KeepsNames = "names";   // in place of the fingerprint that worlds had before
constexpr std::chrono::milliseconds NextTry{500};  // after the disk was full
constexpr std::chrono::seconds SyncInterval{1};
// 8 << 20 is 8,388,608.
constexpr off_t LongLog = 8 << 20;  // bytes; it is emptied in the first quiet second
// Beyond this the log is emptied even while saves keep coming.
constexpr off_t LongestLog = 256 << 20;

constexpr const char* Unusable = ".old";  // until it can be used again
constexpr const char* Outplayed = ".left";
constexpr const char* LostLog = ".log";

// Text and code are read from the connection's last error, so this must be made before any other
// call on it. The code outlives a later rollback.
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

// One prepared statement, finalized with its object. It has to go before its connection does,
// since sqlite3_close refuses to close while statements are left.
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

  /// Begins anew, and gives the first row as Next does.
  bool Run(std::initializer_list<std::string_view> parameters) {
    // SQLite refuses new parameters for a statement that has been stepped and not reset.
    sqlite3_reset(_statement);
    int place = 0;
    for (const std::string_view text : parameters) {
      // SQLite counts parameters from 1. SQLITE_STATIC means that it makes no copy: the texts must
      // live until the last row has been read.
      sqlite3_bind_text(_statement, ++place, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
    }
    return Next();
  }

  /// False after the last row of the result.
  bool Next() {
    const int result = sqlite3_step(_statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) {
      throw SqliteError(_database);
    }
    return result == SQLITE_ROW;
  }

  // The view points into SQLite's own memory and is good only until the next Run or Next, so
  // callers parse or copy it first.
  std::string_view Column(int index) const {
    return reinterpret_cast<const char*>(sqlite3_column_text(_statement, index));
  }
  int64_t Number(int index) const { return sqlite3_column_int64(_statement, index); }

 private:
  sqlite3* _database;
  sqlite3_stmt* _statement = nullptr;
};

// A log belongs to its database by name, so both move together. A missing log is no error. The
// database must be closed before this.
void Rename(const fs::path& from, const fs::path& to) {
  fs::rename(from, to);
  std::error_code hasNoLog;
  fs::rename(from.string() + "-wal", to.string() + "-wal", hasNoLog);
}

/// A name that no file has yet, nor a log, which would be read into this one.
fs::path NameAside(const fs::path& path, const char* reason) {
  fs::path aside;
  int number = 0;
  do {
    aside = path.string() + reason + std::to_string(++number);
  } while (fs::exists(aside) || fs::exists(aside.string() + "-wal"));
  return aside;
}

/// Somebody has moved a world away after a crash, and its last orders are still here. SQLite would delete them.
void KeepLostLog(const fs::path& path) {
  const fs::path log = path.string() + "-wal";
  if (fs::exists(path) || !fs::exists(log)) {
    return;
  }
  const fs::path kept = NameAside(path, LostLog);
  fs::rename(log, kept);
  std::fprintf(
      stderr,
      "%s has the last orders of a world that was moved away. Put it beside that file, as FILE-wal.\n",
      kept.c_str());
}

/// Only under names with a number: whoever calls a world .old himself wants a new one.
std::vector<fs::path> SetAside(const fs::path& path, const char* reason) {
  const std::string start = path.filename().string() + reason;
  std::vector<fs::path> files;
  for (const fs::directory_entry& entry : fs::directory_iterator(fs::absolute(path).parent_path())) {
    const std::string name = entry.path().filename();
    // For a world called w, w.old3 counts, but w.old has no number and w.old3-wal has more than
    // digits after the start.
    if (name.starts_with(start) && name.size() > start.size() &&
        name.find_first_not_of("0123456789", start.size()) == std::string::npos) {
      files.push_back(path.parent_path() / name);
    }
  }
  std::ranges::sort(files);
  return files;
}

/// Whether a text has one of these numbers, also within another text or as a key.
bool NamesAny(std::string_view text, const std::set<std::string_view>& numbers) {
  constexpr const char* Digits = "0123456789";
  for (size_t end = 0, start = 0; (start = text.find_first_of(Digits, end)) != std::string_view::npos;) {
    // A run that reaches the end of the text gives npos, which min turns into the text's size.
    end = std::min(text.find_first_not_of(Digits, start), text.size());
    if (numbers.contains(text.substr(start, end - start))) {
      return true;
    }
  }
  return false;
}

}  // namespace

WorldFile::WorldFile(const fs::path& path, const Content& content) : _database(nullptr, &sqlite3_close) {
  if (const fs::path folder = fs::absolute(path).parent_path(); fs::create_directories(folder)) {
    fs::permissions(folder, fs::perms::owner_all);  // the game's files come there, too
  }
  KeepLostLog(path);
  if (const std::string flaw = Open(path, content); !flaw.empty()) {
    Replace(path, flaw, content);
  }
  // Worlds that were unusable are tried first. Those that were outplayed get a chance only if this
  // start has just replaced a world, and only if none of the first kind came back.
  if (BringBack(path, Unusable, content) || (_hasReplacedAnother && BringBack(path, Outplayed, content))) {
    _hasReplacedAnother = false;
  } else {
    _displaced.clear();
  }
  // The thread starts last because it opens the log by its name, and the steps above may still
  // exchange the files.
  _syncing =
      std::jthread([this, log = path.string() + "-wal"](const std::stop_token& stop) { Sync(stop, log); });
}

void WorldFile::Replace(const fs::path& path, const std::string& flaw, const Content& content) {
  const fs::path aside = NameAside(path, Unusable);
  try {
    // Counting needs the open database, so it comes before the reset.
    _displaced = CountPlayed() > 0 ? aside : fs::path();
  } catch (const SqliteError&) {  // a damaged one may not tell
    _displaced = aside;
  }
  _database.reset();
  Rename(path, aside);
  std::fprintf(stderr, "The stored world %s. It is set aside as %s.\n", flaw.c_str(), aside.c_str());
  Open(path, content);
  _hasReplacedAnother = true;
}

std::vector<std::pair<int64_t, fs::path>> WorldFile::Usable(const fs::path& path, const char* reason,
                                                            const Content& content) {
  std::vector<std::pair<int64_t, fs::path>> usable;
  // Open and CountPlayed work on _database, so the present connection is parked here and put back
  // at the end, which also closes the last file tried.
  auto present = std::exchange(_database, decltype(_database)(nullptr, &sqlite3_close));
  for (const fs::path& file : SetAside(path, reason)) {
    try {
      // Trying a file also changes it: one that fits gets the names of today's content and an
      // emptied log.
      if (Open(file, content).empty()) {
        usable.emplace_back(CountPlayed(), file);
      }
    } catch (const SqliteError& error) {
      // A damaged file only yields a flaw. What lands here is another failure, such as a file that
      // is in use, and the search goes on.
      std::fprintf(stderr, "%s: %s\n", file.c_str(), error.what());
    }
  }
  _database = std::move(present);
  return usable;
}

bool WorldFile::BringBack(const fs::path& path, const char* reason, const Content& content) {
  auto others = Usable(path, reason, content);
  // Pairs sort by their count first, so the world played longest is at the back.
  std::ranges::sort(others);
  const int64_t played = CountPlayed();
  // A tie leaves the present world in place. One without rows counts -1, so even a stored world
  // with a count of 0 comes back over it.
  const bool comesBack = !others.empty() && others.back().first > played;
  if (comesBack) {
    _database.reset();
    if (played < 0) {
      fs::remove(path);  // it was made a moment ago
    } else {
      const fs::path aside = NameAside(path, Outplayed);
      Rename(path, aside);
      _displaced = played > 0 ? aside : fs::path();
    }
    // This refers into `others`, so the entry is removed only after its last use.
    const fs::path& former = others.back().second;
    Rename(former, path);
    std::fprintf(stderr, "The world that was set aside as %s can be used again, and goes on.\n",
                 former.c_str());
    Open(path, content);
    others.pop_back();
  }
  // Addresses are compared here, not texts: callers must pass the constant itself.
  if (reason == Unusable) {
    for (const auto& [count, file] : others) {
      // Usable worlds that lost change from .old to .left, so later starts look at them only after
      // replacing a world.
      Rename(file, NameAside(path, Outplayed));
    }
  }
  return comesBack;
}

// Gives an empty text for a usable world, or else the words that complete the message in Replace.
// Failures that say nothing about the content are thrown.
std::string WorldFile::Open(const fs::path& path, const Content& content) {
  sqlite3* database = nullptr;
  const int result = sqlite3_open(path.c_str(), &database);
  // SQLite usually gives a handle even when opening fails, and it must be closed too. Handing it
  // over before the check sees to that, and the error can still read its message.
  _database.reset(database);
  if (result != SQLITE_OK) {
    throw SqliteError(database);
  }
  fs::permissions(path, fs::perms::owner_read | fs::perms::owner_write);  // it holds the session tokens
  try {
    Execute(database, R"(
        PRAGMA locking_mode = EXCLUSIVE;
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = NORMAL;  -- only EmptyLog waits for the disk
        PRAGMA wal_autocheckpoint = 0;
        CREATE TABLE IF NOT EXISTS origin (fingerprint TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS names (number TEXT PRIMARY KEY, name TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS rows (
            data_set TEXT NOT NULL, key TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY (data_set, key)))");
    // A sound database gives the single row "ok"; otherwise the rows tell of problems.
    if (Statement check(database, "PRAGMA quick_check"); !check.Next() || check.Column(0) != "ok") {
      return "is damaged";
    }
    // Fits compares with the stored names and origin, which the next two calls overwrite, so it
    // must come first.
    if (!Fits(content)) {
      return "was made from other content";
    }
    KeepNames(content);
    EmptyLog();
    return {};
  } catch (const SqliteError& error) {
    // Only real damage lets the world be set aside. A busy file, for one, is thrown on, or a world
    // in use elsewhere would be renamed.
    if (error.code != SQLITE_NOTADB && error.code != SQLITE_CORRUPT) {
      throw;
    }
    return "is damaged";
  }
}

bool WorldFile::Fits(const Content& content) {
  // A new world has no origin yet and passes. An older one must begin with the former fingerprint
  // and a space.
  if (Statement origin(_database.get(), "SELECT fingerprint FROM origin");
      origin.Next() && origin.Column(0) != KeepsNames &&
      (content.formerFingerprint.empty() || !origin.Column(0).starts_with(content.formerFingerprint + " "))) {
    return false;
  }
  const std::vector<std::string> moved = Moved(content);
  std::set<std::string_view> numbers;
  for (const std::string& number : moved) {
    // "city/12" gives "12". Without a slash, npos + 1 wraps to 0 and the whole text is taken. The
    // views point into `moved`, which must outlive them.
    numbers.insert(std::string_view(number).substr(number.find('/') + 1));
  }
  Statement rows(_database.get(), "SELECT value FROM rows WHERE data_set <> ?");
  // Nothing is read if no number has moved. The table of a number plays no part: a moved "city/12"
  // rules out a world with 12 anywhere in these rows.
  for (bool isRow = !numbers.empty() && rows.Run({AnswerRows}); isRow; isRow = rows.Next()) {
    if (NamesAny(rows.Column(0), numbers)) {
      return false;
    }
  }
  // One key for each table is enough, since Write spells every key with its columns' names. Tables
  // that are no longer declared are passed over.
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

// Recorded numbers that are gone from the content or have another name there. Numbers that are new
// in the content don't count.
std::vector<std::string> WorldFile::Moved(const Content& content) {
  std::vector<std::string> moved;
  Statement names(_database.get(), "SELECT number, name FROM names");
  while (names.Next()) {
    const auto now = content.names.find(std::string(names.Column(0)));
    if (now == content.names.end() || now->second != names.Column(1)) {
      moved.emplace_back(names.Column(0));
    }
  }
  return moved;
}

void WorldFile::KeepNames(const Content& content) {
  const std::vector<std::string> moved = Moved(content);
  Execute(_database.get(), "BEGIN");
  Statement forget(_database.get(), "DELETE FROM names WHERE number = ?");
  // The insert below ignores numbers that are already there, so a changed one must be deleted
  // first or it would keep its old name.
  for (const std::string& number : moved) {
    forget.Run({number});
  }
  Statement keep(_database.get(), "INSERT OR IGNORE INTO names VALUES (?, ?)");
  for (const auto& [number, name] : content.names) {
    keep.Run({number, name});
  }
  Execute(_database.get(), "COMMIT");
}

// Gives -1 without rows, 0 without a session, and otherwise the distance from the first session's
// rowid to the highest one. With a first session at 100 and a last row at 140 that is 40.
int64_t WorldFile::CountPlayed() {
  Statement count(_database.get(), R"(
      SELECT CASE COUNT(*) WHEN 0 THEN -1
      ELSE IFNULL(MAX(rowid) - (SELECT MIN(rowid) FROM rows WHERE data_set = ?), 0) END FROM rows)");
  count.Run({SessionRows});
  return count.Number(0);
}

void WorldFile::Load(const std::function<void(std::string_view, Json)>& take) {
  // Updates keep a row's rowid, so rows come in the order in which they were first added.
  Statement rows(_database.get(), "SELECT data_set, value FROM rows ORDER BY rowid");
  while (rows.Next()) {
    take(rows.Column(0), Json::Parse(rows.Column(1)));
  }
}

// Returns only once the rows are stored. A full disk or a failed write is tried again without end;
// other errors go to the caller.
void WorldFile::Save(const RowSet& rows) {
  for (bool isFirstTry = true;; isFirstTry = false) {
    std::unique_lock guard(_lock);
    try {
      Write(rows);
      // Set after the commit, so that Sync never takes the flag for rows that aren't in the log
      // yet.
      _isUnsynced = true;
      return;
    } catch (const SqliteError& error) {
      sqlite3_exec(_database.get(), "ROLLBACK", nullptr, nullptr, nullptr);  // SQLite may have done so itself
      if (error.code != SQLITE_FULL && error.code != SQLITE_IOERR) {
        throw;
      }
      if (isFirstTry) {
        std::fprintf(stderr, "%s. The server waits until it can write there.\n", error.what());
      }
      // Close and Sync can have the lock while this waits.
      guard.unlock();
      std::this_thread::sleep_for(NextTry);
    }
  }
}

// _database is null from here on, and the lock that is never released keeps Save and EmptyLog away
// from it.
void WorldFile::Close() {
  _lock.lock();  // for good: what can't be stored any more may not be answered either
  _database.reset();
}

void WorldFile::Write(const RowSet& rows) {
  // Replacing the whole row instead would give it a new rowid and upset both the order of Load and
  // CountPlayed.
  Statement write(_database.get(),
                  "INSERT INTO rows VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET value = ?3");
  Statement remove(_database.get(), "DELETE FROM rows WHERE data_set = ? AND key = ?");
  Execute(_database.get(), "BEGIN");
  for (const auto& [serial, row] : rows) {
    const std::string key = row->dataSet.RowOf(row->id.key).Write();
    // Null marks a removed row. Deleting one that was never stored does nothing.
    if (row->value.IsNull()) {
      remove.Run({row->id.table, key});
    } else {
      write.Run({row->id.table, key, row->value.Write()});
    }
  }
  Execute(_database.get(), "COMMIT");
}

// Copies the log into the database and cuts it to nothing, then leaves one origin row with the
// marker for worlds that keep names. Once Sync runs, the caller must hold _lock.
void WorldFile::EmptyLog() {
  // The first write to an emptied log waits for the disk, so it is made here.
  Execute(_database.get(), "PRAGMA wal_checkpoint(TRUNCATE); BEGIN; DELETE FROM origin");
  Statement(_database.get(), "INSERT INTO origin VALUES (?)").Run({KeepsNames});
  Execute(_database.get(), "COMMIT");
}

void WorldFile::Sync(const std::stop_token& stop, const fs::path& log) {
  // Emptying cuts the same file short instead of making a new one, so this descriptor serves until
  // the end.
  const int file = open(log.c_str(), O_RDONLY | O_CLOEXEC);
  std::mutex lock;
  std::unique_lock resting(lock);
  std::condition_variable_any end;
  // Nobody notifies `end`: a round begins when the second is over, and a request to stop ends the
  // wait at once.
  while (!end.wait_for(resting, stop, SyncInterval, [&stop] { return stop.stop_requested(); })) {
    // The flag is cleared before the sync. A save that comes in between sets it again and is
    // synced in the next round.
    const bool isQuiet = !_isUnsynced.exchange(false);
    if (!isQuiet) {
      // This happens without _lock, so a slow disk doesn't hold up Save. A power failure can cost
      // the saves since the last sync.
      fdatasync(file);
    }
    // A log of 20 MiB stays while each round finds new saves, and is emptied in the first that
    // finds none.
    if (lseek(file, 0, SEEK_END) > (isQuiet ? LongLog : LongestLog)) {
      const std::lock_guard guard(_lock);
      try {
        EmptyLog();
      } catch (const SqliteError&) {  // a full disk, for example: it is tried again
        // A transaction left open would make the next BEGIN fail.
        sqlite3_exec(_database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
      }
    }
  }
  close(file);
}

}  // namespace server
