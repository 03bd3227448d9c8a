// The table of data sets, and the owners that a key names.
#include "server/world/data_sets.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace server {
namespace {

// Keeps the data sets by name in one map, made on first use so that declarations in other files'
// static initializers can rely on it. Named creates entries, Declare gives them their key columns,
// and Find and Get hand out only those that have some. From its key columns a set then turns rows
// into keys and back, and works out who sees a row.
std::map<std::string, DataSet, std::less<>>& DataSets() {
  static std::map<std::string, DataSet, std::less<>> sets;
  return sets;
}

}  // namespace

DataSet& DataSet::Named(std::string_view name) {
  return DataSets()[std::string(name)];
}

const DataSet& DataSet::Declare(std::string_view name, std::vector<std::string> keyColumns,
                                bool isServerOnly) {
  DataSet& set = Named(name);
  set.keyColumns = std::move(keyColumns);
  set.isServerOnly = isServerOnly;
  return set;
}

// An entry that only Named has touched may hold rules but has no key columns, and counts as
// undeclared.
const DataSet* DataSet::Find(std::string_view name) {
  const auto found = DataSets().find(name);
  return found == DataSets().end() || found->second.keyColumns.empty() ? nullptr : &found->second;
}

const DataSet& DataSet::Get(std::string_view name) {
  const DataSet* set = Find(name);
  return set ? *set : throw std::invalid_argument("there is no data set " + std::string(name));
}

std::vector<std::string> DataSet::Public() {
  std::vector<std::string> names;
  for (const auto& [name, set] : DataSets()) {
    if (!set.isServerOnly) {
      names.push_back(name);
    }
  }
  return names;
}

Key DataSet::KeyOf(const Json& row) const {
  Key key;
  for (const std::string& column : keyColumns) {
    key.push_back(KeyPartOf(row[column]));
  }
  return key;
}

// A prefix gives a row with just the first columns. The key must not have more parts than there
// are key columns.
Json DataSet::RowOf(const Key& key) const {
  Json row;
  for (size_t i = 0; i < key.size(); ++i) {
    row.Set(keyColumns[i], std::visit([](const auto& part) { return Json(part); }, key[i]));
  }
  return row;
}

Sharing DataSet::SharingOf(const Json& row) const {
  Sharing sharing;
  if (isServerOnly) {
    return sharing;
  }
  const auto isKey = [this](std::string_view column) {
    return std::find(keyColumns.begin(), keyColumns.end(), column) != keyColumns.end();
  };
  if (isKey("uid")) {
    sharing.With(Audience::Player(row["uid"].AsLong()));
  }
  if (isKey("alliance_id")) {
    sharing.With(Audience::Alliance(row["alliance_id"].AsLong()));
  }
  if (isKey("map_x")) {
    sharing.With(Audience::Tile(row["kid"].AsLong(), row["map_x"].AsInt(), row["map_y"].AsInt()));
  }
  // Only a fallback: a row keyed by kid 1, map_x 120 and map_y 100 goes to block 43 and not to the
  // whole kingdom.
  if (isKey("kid") && sharing.audiences.empty()) {
    sharing.With(Audience::Kingdom(row["kid"].AsLong()));
  }
  for (const auto& rule : sharingRules) {
    rule(row, sharing);
  }
  // Comes after the rules, so that an id of 0 which a rule has added is dropped as well.
  std::erase_if(sharing.audiences, [](const Audience& audience) { return audience.id == 0; });
  return sharing;
}

}  // namespace server
