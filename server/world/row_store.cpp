// The rows and their two indexes.
#include "server/world/row_store.h"

namespace server {

// Keeps rows by table and key, with one index by audience and an agenda by due time. A writer gets
// a row from Place, sets its value and calls Index, which files it anew; Find and Between pass
// over rows without a value. A copied store clones the rows and builds both indexes from the
// audiences and times they carry.
RowStore::RowStore(const RowStore& original) : _tables(original._tables), _lastSerial(original._lastSerial) {
  for (auto& [table, rows] : _tables) {
    for (auto& [key, row] : rows) {
      row = std::make_shared<StoredRow>(*row);
      File(row);
    }
  }
}

StoredRowPtr RowStore::Find(std::string_view table, const Key& key) const {
  const auto rows = _tables.find(table);
  if (rows == _tables.end()) {
    return nullptr;
  }
  const auto found = rows->second.find(key);
  return found == rows->second.end() || found->second->value.IsNull() ? nullptr : found->second;
}

// A prefix sorts before the longer keys that begin with it. With {7} as both ends, {7, 1} and {7,
// 9} are found, and the walk stops at {8}.
std::vector<const Json*> RowStore::Between(std::string_view table, const Key& first, const Key& last) const {
  std::vector<const Json*> values;
  const auto rows = _tables.find(table);
  if (rows == _tables.end()) {
    return values;
  }
  for (auto row = rows->second.lower_bound(first); row != rows->second.end() && IsUpTo(last, row->first);
       ++row) {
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

// Get throws for an undeclared table before anything is created. Only a new row uses up a serial
// number.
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
  // Must come before the sharing and times are worked out anew: the old ones tell where the row is
  // filed.
  Unfile(*row);
  if (row->value.IsNull()) {
    _tables[row->id.table].erase(row->id.key);
    return;
  }
  row->sharing = row->dataSet.SharingOf(row->value);
  for (const DueRule& rule : row->dataSet.dueRules) {
    row->dueTimes.push_back(rule.time(row->value));
  }
  File(row);
}

void RowStore::File(const StoredRowPtr& row) {
  for (const Audience& audience : row->sharing.audiences) {
    _byAudience[audience].emplace(row->serial, row);
  }
  for (size_t rule = 0; rule < row->dueTimes.size(); ++rule) {
    if (row->dueTimes[rule] != Never) {
      _agenda.emplace(Appointment{row->dueTimes[rule], row->serial, rule}, row);
    }
  }
}

void RowStore::Unfile(StoredRow& row) {
  for (const Audience& audience : row.sharing.audiences) {
    _byAudience[audience].erase(row.serial);
  }
  for (size_t rule = 0; rule < row.dueTimes.size(); ++rule) {
    _agenda.erase({row.dueTimes[rule], row.serial, rule});
  }
  row.sharing = {};
  row.dueTimes.clear();
}

// Entries due at the same time come in order of serial, then of rule. The row's dueTimes keep the
// time taken, and erasing it later finds nothing.
std::optional<RowStore::Due> RowStore::TakeDue(int64_t time) {
  if (_agenda.empty() || _agenda.begin()->first.time > time) {
    return std::nullopt;
  }
  const auto first = _agenda.extract(_agenda.begin());
  return Due{first.key().time, first.mapped(), first.mapped()->dataSet.dueRules[first.key().rule]};
}

void RowStore::Postpone(const Due& due, int64_t time) {
  // The index comes from the rule's address, so the rule must be the data set's own element, as
  // TakeDue hands it out, and not a copy.
  const auto rule = static_cast<size_t>(&due.rule - due.row->dataSet.dueRules.data());
  due.row->dueTimes[rule] = time;
  _agenda.emplace(Appointment{time, due.row->serial, rule}, due.row);
}

}  // namespace server
