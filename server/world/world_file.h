// WorldFile: the world's rows in an SQLite file, which survives the end of the process at any moment.
#pragma once

#include <atomic>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

#include "base/json.h"
#include "server/world/row_store.h"

struct sqlite3;

namespace server {

struct Content;

/// Whose session goes on after a restart: the first one shows when somebody began to play.
constexpr std::string_view SessionRows = "session";
/// The answers that clients may ask for again. They may name table rows that have gone.
constexpr std::string_view AnswerRows = "remembered_answer";

class WorldFile {
 public:
  /// Opens or makes the file. One that is damaged, or whose rows mean something else by now, is set aside under
  /// another name. As soon as it can be used again it comes back, unless more was played in the one that took
  /// its place; also then it comes back rather than that a new world begins because the present one can't be used.
  /// Like all members this throws when SQLite fails, as it does while another server has the file.
  WorldFile(const std::filesystem::path& path, const Content& content);

  /// Whether this world is new because the one before can't be used.
  bool HasReplacedAnother() const { return _hasReplacedAnother; }
  /// Where the world lies now in which somebody has played until another came back; empty if none did.
  const std::filesystem::path& Displaced() const { return _displaced; }

  /// Gives every row, the oldest first.
  void Load(const std::function<void(std::string_view table, Json row)>& take);
  /// Writes all of these rows or none; those without a value are deleted. Waits while the disk is full. A power
  /// cut may take what was written in the last second.
  void Save(const RowSet& rows);
  /// For the end of the process: the log goes into the file, unless the disk is full, and every Save waits from
  /// then on.
  void Close();

 private:
  /// Returns why the file can't be used, or nothing.
  std::string Open(const std::filesystem::path& path, const Content& content);
  /// Whether every number that the rows name stands for the same as before, and every key has its columns.
  bool Fits(const Content& content);
  /// Numbers as "table/number" that stood for another row, or for one that has gone.
  std::vector<std::string> Moved(const Content& content);
  void KeepNames(const Content& content);
  /// How many rows were added since the first player came; -1 for an empty file.
  int64_t CountPlayed();
  /// Sets the file aside, which can't be used, and makes a new one.
  void Replace(const std::filesystem::path& path, const std::string& flaw, const Content& content);
  /// The files that were set aside for that reason and can be used now, and how much was played in them.
  std::vector<std::pair<int64_t, std::filesystem::path>> Usable(const std::filesystem::path& path,
                                                                const char* reason, const Content& content);
  /// Of the files that were set aside for that reason, the one in which most was played takes the place of the open
  /// one, unless that has as much. The others are kept. Whether one came back.
  bool BringBack(const std::filesystem::path& path, const char* reason, const Content& content);
  void Write(const RowSet& rows);
  /// Moves all that is in the log into the file itself.
  void EmptyLog();
  void Sync(const std::stop_token& stop, const std::filesystem::path& log);

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> _database;
  bool _hasReplacedAnother = false;
  std::filesystem::path _displaced;

  std::mutex _lock;  // of the database, once the game runs
  std::atomic<bool> _isUnsynced = false;
  std::jthread _syncing;
};

}  // namespace server
