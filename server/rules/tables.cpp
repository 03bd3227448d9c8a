// Reads the packed tables, and tells the world which databases there are.
#include "server/rules/tables.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <sstream>
#include <stdexcept>

#include "server/rules/catalogue.h"
#include "server/rules/refusal.h"
#include "server/table/game_configs.h"

namespace server {
namespace {

/// Of all tables: a build may replace the files while the server runs.
std::map<std::string, std::string, std::less<>> texts;

Json ParseTable(std::string_view table) {
  const auto text = texts.find(table);
  return text != texts.end() ? Json::Parse(text->second)
                             : throw std::runtime_error("the content has no table " + std::string(table));
}

}  // namespace

void LoadTables(const std::string& contentFolder) {
  for (const char* folder : {"package/GameAssets/Config", "rules"}) {
    // With an error code, a folder that can't be opened gives an empty iteration instead of an
    // exception.
    std::error_code isMissing;
    const auto files =
        std::filesystem::directory_iterator(std::filesystem::path(contentFolder) / folder, isMissing);
    for (const std::filesystem::directory_entry& file : files) {
      std::ostringstream text;
      text << std::ifstream(file.path()).rdbuf();
      // The name without its extension is the table's name. `emplace` keeps the first text, so a
      // table in both folders is taken from package/GameAssets/Config.
      texts.emplace(file.path().stem(), text.str());
    }
  }
  DeclareDatabases();
}

namespace tables {

// The views in `byId` point into the texts of `rows`, so `rows` must not change once they are
// filled in.
struct Index {
  Json rows;
  std::map<int64_t, size_t> byInternalId;
  std::map<std::string_view, size_t> byId;
};

const Index& IndexOf(std::string_view table) {
  static std::mutex lock;
  static std::map<std::string, Index, std::less<>> indexes;
  // Held while the table is parsed, too, so that two threads can't build the same index. The
  // returned reference outlasts the lock because a std::map never moves its entries.
  const std::lock_guard locked(lock);
  if (const auto known = indexes.find(table); known != indexes.end()) {
    return known->second;
  }
  // The index is put in its final place before the maps are filled, since these refer to its rows.
  // Where an InternalId or Id occurs twice, the first row wins.
  Index& index = indexes.emplace(table, Index{.rows = ParseTable(table)}).first->second;
  for (size_t place = 0; place < index.rows.Size(); ++place) {
    index.byInternalId.emplace(index.rows[place]["InternalId"].AsLong(), place);
    index.byId.emplace(index.rows[place]["Id"].Text(), place);
  }
  return index;
}

const Json& RowsOf(const Index& index) {
  return index.rows;
}

// Gives a place in `rows`, or Missing, which FindRow turns into null. The same place serves for
// the vector of Rows.
size_t PlaceOf(const Index& index, int64_t internalId) {
  const auto found = index.byInternalId.find(internalId);
  return found == index.byInternalId.end() ? Missing : found->second;
}

size_t PlaceOf(const Index& index, std::string_view id) {
  const auto found = index.byId.find(id);
  return found == index.byId.end() ? Missing : found->second;
}

void RefuseUnknown(std::string_view table, const Json& id) {
  Refuse(refusal::NotFound, std::string(table) + " has no row " + id.Write());
}

}  // namespace tables

// A missing constant throws a logic_error, not a refusal, so within RunOperation it ends as
// ServerFault with a `problem` for developers.
double Constant(std::string_view name) {
  const auto* row = FindRow<table::GameConfigs>(name);
  return row ? Json(row->Value).AsDouble()
             : throw std::logic_error("game_configs has no " + std::string(name));
}

// Cuts off the fraction and doesn't round: 2.9 becomes 2.
int64_t WholeConstant(std::string_view name) {
  return static_cast<int64_t>(Constant(name));
}

}  // namespace server
