// The rows and their two indexes.
#include "server/world/row_store.h"

#include <algorithm>

namespace server {
namespace {

bool BeginsWith(const Key& key, const Key& prefix) {
  return prefix.size() <= key.size() && std::equal(prefix.begin(), prefix.end(), key.begin());
}

}  // namespace

StoredRowPtr RowStore::Find(std::string_view table, const Key& key) const {
  const auto rows = _tables.find(table);
  if (rows == _tables.end()) {
    return nullptr;
  }
  const auto found = rows->second.find(key);
  return found == rows->second.end() || found->second->value.IsNull() ? nullptr : found->second;
}

std::vector<const Json*> RowStore::All(std::string_view table, const Key& prefix) const {
  std::vector<const Json*> values;
  const auto rows = _tables.find(table);
  if (rows == _tables.end()) {
    return values;
  }
  for (auto row = rows->second.lower_bound(prefix); row != rows->second.end(); ++row) {
    if (!BeginsWith(row->first, prefix)) {
      break;
    }
    if (!row->second->value.IsNull()) {
      values.push_back(&row->second->value);
    }
  }
  return values;
}

const RowSet& RowStore::SeenBy(Audience audience) const {
  static const RowSet none;
  const auto found = _byAudience.find(audience);
  return found == _byAudience.end() ? none : found->second;
}

StoredRowPtr RowStore::Place(std::string_view table, Key key) {
  const DataSet& dataSet = DataSet::Get(table);
  StoredRowPtr& row = _tables[std::string(table)][key];
  if (!row) {
    row =
        std::make_shared<StoredRow>(StoredRow{{std::string(table), std::move(key)}, dataSet, ++_lastSerial});
  }
  return row;
}

void RowStore::Index(const StoredRowPtr& row) {
  Unindex(*row);
  if (row->value.IsNull()) {
    _tables[row->id.table].erase(row->id.key);
    return;
  }
  row->sharing = row->dataSet.SharingOf(row->value);
  for (const Audience& audience : row->sharing.audiences) {
    _byAudience[audience].emplace(row->serial, row);
  }
  for (const DueRule& rule : row->dataSet.dueRules) {
    const int64_t time = rule.time(row->value);
    if (time != Never) {
      _agenda.emplace(Appointment{time, row->serial, row->dueTimes.size()}, row);
    }
    row->dueTimes.push_back(time);
  }
}

void RowStore::Unindex(StoredRow& row) {
  for (const Audience& audience : row.sharing.audiences) {
    _byAudience[audience].erase(row.serial);
  }
  for (size_t rule = 0; rule < row.dueTimes.size(); ++rule) {
    _agenda.erase({row.dueTimes[rule], row.serial, rule});
  }
  row.sharing = {};
  row.dueTimes.clear();
}

std::optional<RowStore::Due> RowStore::TakeDue(int64_t time) {
  if (_agenda.empty() || _agenda.begin()->first.time > time) {
    return std::nullopt;
  }
  const auto first = _agenda.extract(_agenda.begin());
  return Due{first.key().time, first.mapped(), first.mapped()->dataSet.dueRules[first.key().rule]};
}

}  // namespace server
