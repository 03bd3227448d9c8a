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

class WorldFile {
 public:
  /// Opens or makes the file. One with another fingerprint, or a damaged one, is renamed and a new one is
  /// made. Like all members it throws when SQLite fails, as it does while another server has the file.
  WorldFile(const std::filesystem::path& path, const std::string& fingerprint);

  /// Gives every row, the oldest first.
  void Load(const std::function<void(std::string_view table, Json row)>& take);
  /// Writes all of these rows or none; those without a value are deleted.
  void Save(const RowSet& rows);

 private:
  /// Returns why the file can't be used, or nothing.
  std::string Open(const std::filesystem::path& path, const std::string& fingerprint);

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> _database;
};

}  // namespace server
