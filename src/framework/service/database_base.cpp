// What client databases do without knowing their row class: keys, time stamps, the operations of a data block
// and the order of its events.
#include "framework/service/database_base.h"

#include <algorithm>
#include <utility>

#include "framework/core/n_logger.h"

namespace Brimwork {

// Keeps rows by key, merges timestamped JSON into them and holds the change events back until they
// are asked for. Receive parses each element into a fresh row, and Store either adds that row or
// merges the element into the one already under its key; RemoveData and HandleDeleteAll take rows
// out. These steps only fill addList, modifyList and deleteList, which HandleDataChanges empties
// and announces. Two sets of stamps tell what is too old: one per column inside a row, and one per
// key in the table, which outlives the row.
uint32_t IDatabaseKey::GetHashCode() const {
  const auto partHash = [this](size_t part) {
    const bool isText = part + 1 == _count && !_text.empty();
    return static_cast<uint32_t>(isText ? std::hash<std::string>()(_text)
                                        : static_cast<size_t>(_numbers[part]));
  };
  if (_count == 1) {
    return partHash(0);
  }
  // The key (1, 2) gives 5381 * 33 + 1 = 177574, then 177574 * 33 + 2 = 5859944; larger results
  // wrap at 32 bits.
  uint32_t hash = 5381;
  for (size_t part = 0; part < _count; ++part) {
    hash = hash * 33 + partHash(part);
  }
  return hash;
}

// Modify does not remake the key, so a row stays findable under the key it was added with.
const IDatabaseKey& BaseDatabaseCellV2::PrimaryKey() {
  if (!_primaryKey) {
    UpdatePrimaryKey();
  }
  return *_primaryKey;
}

void BaseDatabaseCellV2::UpdatePrimaryKey() {
  _primaryKey = MakeKey();
}

void BaseDatabaseCellV2::AutoFill(const Json& data) {
  // The cast yields the start of the whole row object, whichever base `this` points to.
  ReadRow(Layout(), dynamic_cast<void*>(this), data);
}

void BaseDatabaseCellV2::Fill(const Json& data) {
  AutoFill(data);
  ManualFill(data);
}

// The key is remade last, because a filled-in parameter may be one of its columns.
void BaseDatabaseCellV2::HanldeMissingParams() {
  FillMissingParams();
  UpdatePrimaryKey();
}

Json BaseDatabaseCellV2::ToJson() const {
  return WriteRow(Layout(), dynamic_cast<const void*>(this));
}

int64_t BaseDatabaseCellV2::GetPropertyUpdateTimeStamp(std::string_view name) const {
  const size_t column = Layout().Find(name);
  // The bound check also covers a row that has no stamps yet, whose vector is still empty.
  return column < _allPropertyUpdateTimestamp.size() ? _allPropertyUpdateTimestamp[column] : 0;
}

void BaseDatabaseCellV2::SetPropertyUpdateTimeStamp(std::string_view name, int64_t stamp) {
  const size_t column = Layout().Find(name);
  if (column != RowLayout::None) {
    _allPropertyUpdateTimestamp.resize(Layout().columns.size());
    _allPropertyUpdateTimestamp[column] = stamp;
  }
}

// Equal stamps count as fresh, so of two blocks with the same time the later call wins. When some
// columns are stale, the result is still true and the row is reported as modified.
bool BaseDatabaseCellV2::Modify(const Json& data, int64_t updateTime) {
  if (!data.IsObject()) {
    return false;
  }
  if (StampColumns(data, updateTime)) {
    Fill(data);
    return true;
  }
  // StampColumns has already raised the stamps, but only to updateTime, so a stamp above it still
  // means later data. With A at 5, B at 9 and data of time 7, A becomes 7 and is taken, while B
  // stays 9 and is dropped. Names outside the layout read as 0 and pass through to ManualFill.
  Json fresh = Json::Object();
  for (const Json::Member& member : data.Members()) {
    if (GetPropertyUpdateTimeStamp(member.Key()) <= updateTime) {
      fresh.Set(member.Key(), member.value);
    }
  }
  Fill(fresh);
  return true;
}

bool BaseDatabaseCellV2::StampColumns(const Json& data, int64_t time) {
  const RowLayout& layout = Layout();
  _allPropertyUpdateTimestamp.resize(layout.columns.size());
  bool areAllFresh = true;
  size_t next = 0;
  for (const Json::Member& member : data.Members()) {
    // `next` is the place after the last hit, where the following member is found if the data
    // keeps the layout's order.
    const size_t column = layout.Find(member.Key(), next);
    if (column == RowLayout::None) {
      continue;
    }
    int64_t& stamp = _allPropertyUpdateTimestamp[column];
    // The loop goes on after a stale column, since the remaining ones need their stamps too.
    areAllFresh &= stamp <= time;
    stamp = std::max(stamp, time);
    next = column + 1;
  }
  return areAllFresh;
}

DatabaseRow DatabaseRowMap::Find(const IDatabaseKey& key) const {
  const auto place = _places.find(key);
  return place == _places.end() ? nullptr : _rows[place->second];
}

bool DatabaseRowMap::Add(const IDatabaseKey& key, DatabaseRow row) {
  const size_t place = _free.empty() ? _rows.size() : _free.back();
  // The free list is touched only after this succeeds, so a taken key changes nothing. After
  // removing places 0 and then 2 of three rows, the next adds go to 2, 0 and 3.
  if (!_places.emplace(key, place).second) {
    return false;
  }
  if (_free.empty()) {
    _rows.push_back(std::move(row));
  } else {
    _free.pop_back();
    _rows[place] = std::move(row);
  }
  return true;
}

DatabaseRow DatabaseRowMap::Remove(const IDatabaseKey& key) {
  const auto entry = _places.find(key);
  if (entry == _places.end()) {
    return nullptr;
  }
  const size_t place = entry->second;
  _places.erase(entry);
  _free.push_back(place);
  // The place is emptied rather than erased; erasing would shift the later rows and spoil the
  // indices in _places.
  return std::exchange(_rows[place], nullptr);
}

void DatabaseRowMap::Clear() {
  _places.clear();
  _free.clear();
  _rows.clear();
}

void DatabaseTable::Release() {
  cellDict.Clear();
  addList.clear();
  modifyList.clear();
  deleteList.clear();
}

void DatabaseTable::OnRegister() {
  // The qualified call bypasses overrides of Release in derived classes.
  DatabaseTable::Release();
}

DatabaseRow DatabaseTable::Parse(const Json& token) {
  if (!token.IsObject()) {
    return nullptr;
  }
  DatabaseRow row = MakeRow();
  row->Fill(token);
  return row;
}

void DatabaseTable::ReceiveData(const Json& data, int64_t timestamp) {
  Receive(data, timestamp, false);
}

void DatabaseTable::ReceiveCustomData(const Json& data, int64_t timestamp) {
  Receive(data, timestamp, true);
}

void DatabaseTable::Receive(const Json& data, int64_t timestamp, bool isCustom) {
  if (!data.IsArray() || data.IsEmpty()) {
    NLogger::Warn(Name() + "  receive data is null or empty");
    return;
  }
  for (const Json& element : data.Items()) {
    DatabaseRow row = Parse(element);
    if (!row) {
      continue;
    }
    if (isCustom) {
      // Must come before Store, which files the row by its key. FilterPassed is false in the base
      // class, so custom rows are dropped unless their class overrides it.
      row->HanldeMissingParams();
      if (!row->FilterPassed()) {
        continue;
      }
    }
    Store(std::move(row), element, timestamp);
  }
}

void DatabaseTable::Store(DatabaseRow row, const Json& element, int64_t timestamp) {
  const IDatabaseKey& key = row->PrimaryKey();
  // The block contains a row that was marked for deletion: HandleDeleteAll will now spare it.
  if (const auto mark = _markDeleteDict.find(key); mark != _markDeleteDict.end()) {
    mark->second = false;
    SetUpdateTimeStamp(key, 0);
  }
  if (const DatabaseRow known = cellDict.Find(key)) {
    // The existing object is updated in place, so those who hold it see the new values; the parsed
    // row served only for its key. A row added earlier in the same block ends up in both lists.
    if (known->Modify(element, timestamp)) {
      modifyList.push_back(known);
      SetUpdateTimeStamp(key, timestamp);
    }
  } else if (GetUpdateTimestamp(key) > timestamp) {
    // A later stamp without a row is what RemoveData leaves behind: after a removal at 20, data of
    // 15 is skipped and data of 20 is accepted.
    NLogger::Log("skip, already out of date");
  } else {
    // Fill sets no stamps; without this call older data could later overwrite the new row.
    row->StampColumns(element, timestamp);
    SetUpdateTimeStamp(key, timestamp);
    cellDict.Add(key, row);
    addList.push_back(std::move(row));
  }
}

void DatabaseTable::RemoveData(const Json& data, int64_t timestamp) {
  if (!data.IsArray() || data.IsEmpty()) {
    NLogger::Error(Name() + "  remove data is null or empty");
    return;
  }
  for (const Json& element : data.Items()) {
    const DatabaseRow named = Parse(element);
    if (!named) {
      continue;
    }
    const IDatabaseKey& key = named->PrimaryKey();
    // A key without a row causes no delete event, but its stamp is still set below.
    if (DatabaseRow removed = cellDict.Remove(key)) {
      deleteList.push_back(std::move(removed));
    }
    // Older data that is still on its way must not bring the row back.
    SetUpdateTimeStamp(key, std::max(timestamp, GetUpdateTimestamp(key)));
  }
}

// Rows stay in place while marked, so one that the block sends again is modified instead of
// deleted and added anew.
void DatabaseTable::MarkRemoveAll() {
  _markDeleteDict.clear();
  for (const DatabaseRow& row : cellDict.Places()) {
    if (row) {
      _markDeleteDict.emplace(row->PrimaryKey(), true);
    }
  }
}

void DatabaseTable::HandleDeleteAll() {
  const auto marks = std::exchange(_markDeleteDict, {});
  // A copy, because Remove empties places in the original during the walk. With rows 1, 2 and 3
  // marked and a block that sends 2 and 4, rows 1 and 3 go; 4 has no mark and stays. Walking the
  // places keeps deleteList in row order.
  const std::vector<DatabaseRow> rows = cellDict.Places();
  for (const DatabaseRow& row : rows) {
    const auto mark = row ? marks.find(row->PrimaryKey()) : marks.end();
    if (mark != marks.end() && mark->second) {
      deleteList.push_back(cellDict.Remove(mark->first));
    }
  }
}

void DatabaseTable::HandleDataChanges() {
  // Listeners may release this database or apply a row to another one.
  const auto added = std::exchange(addList, {});
  const auto modified = std::exchange(modifyList, {});
  const auto deleted = std::exchange(deleteList, {});
  // Changes that listeners cause now collect in the emptied member lists and wait for the next
  // call.
  Announce(RowChange::Add, added);
  Announce(RowChange::Modify, modified);
  Announce(RowChange::Delete, deleted);
}

void DatabaseTable::Announce(RowChange change, const std::vector<DatabaseRow>& rows) {
  if (rows.empty()) {
    return;
  }
  for (const DatabaseRow& row : rows) {
    if (change != RowChange::Delete) {
      // Runs just before this row's own listeners, so they may meet later rows of the list that
      // have not had their call yet.
      row->OnPropertyChanged();
    }
    Raise(change, row);
  }
  RaiseBatch(change, rows);
  NotifyPropertiesChanged();
}

int64_t DatabaseTable::GetUpdateTimestamp(const IDatabaseKey& key) const {
  const auto stamp = _allRecordUpdateTimeStamp.find(key);
  return stamp == _allRecordUpdateTimeStamp.end() ? 0 : stamp->second;
}

// Overwrites without comparing: RemoveData takes the larger stamp itself, while Store may set one
// back to 0.
void DatabaseTable::SetUpdateTimeStamp(const IDatabaseKey& key, int64_t stamp) {
  _allRecordUpdateTimeStamp[key] = stamp;
}

}  // namespace Brimwork
