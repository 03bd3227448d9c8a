// WorldFile: the world's rows in an SQLite file, which survives the end of the process at any moment.
#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "base/json.h"
#include "server/world/row_store.h"

struct sqlite3;

namespace server {

struct Content;

class WorldFile {
 public:
  /// Opens or makes the file. One that is damaged, or whose rows mean something else by now, is renamed and a
  /// new one is made. Like all members it throws when SQLite fails, as it does while another server has the
  /// file.
  WorldFile(const std::filesystem::path& path, const Content& content);

  bool HasReplacedAnother() const { return _hasReplacedAnother; }

  /// Gives every row, the oldest first.
  void Load(const std::function<void(std::string_view table, Json row)>& take);
  /// Writes all of these rows or none; those without a value are deleted. Waits while the disk is full.
  void Save(const RowSet& rows);

 private:
  /// Returns why the file can't be used, or nothing.
  std::string Open(const std::filesystem::path& path, const Content& content);
  /// Whether every number that the rows may name stands for the same as before, and every key has its columns.
  bool Fits(const Content& content);
  void KeepNames(const Content& content);
  void Write(const RowSet& rows);

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> _database;
  bool _hasReplacedAnother = false;
};

}  // namespace server
