// Reads the world's rows into structs, and writes back those that were edited.
#include "server/rules/open_rows.h"

#include <algorithm>
#include <stdexcept>

#include "server/rules/refusal.h"
#include "server/world/data_sets.h"
#include "server/world/transaction.h"

namespace server {
namespace {

// Names the parts of a key: the part at place 0 gets the name of the layout's first field, and so
// on. This relies on the key columns standing first in the layout.
Json KeyColumns(const Layout& layout, const Key& key) {
  if (key.size() != layout.keySize) {
    throw std::logic_error("the key of " + std::string(layout.name) + " has " +
                           std::to_string(layout.keySize) + " columns");
  }
  Json columns;
  for (size_t place = 0; place < key.size(); ++place) {
    std::visit([&](const auto& value) { columns.Set(layout.fields[place].name, value); }, key[place]);
  }
  return columns;
}

}  // namespace

// Narrows the layout to the key columns, so that only these are written out, and lets the data set
// build the key, as Between does for stored rows.
Key OpenRows::KeyOf(const RowType& type, const void* row) {
  const Layout& layout = type.layout();
  const Layout keyOnly{layout.name, layout.fields.first(layout.keySize), layout.keySize};
  return DataSet::Named(layout.name).KeyOf(keyOnly.Write(row));
}

void* OpenRows::NewStruct(const RowType& type, const Json& columns) {
  // `_structs` owns the struct from here on. The vector may grow and move its pointers, but the
  // structs themselves keep their addresses.
  void* row = _structs.emplace_back(type.make()).get();
  if (const std::string_view misfit = type.layout().Read(columns, row); !misfit.empty()) {
    throw std::logic_error(std::string(type.layout().name) + "." + std::string(misfit) +
                           " doesn't fit its schema");
  }
  return row;
}

OpenRows::Entry& OpenRows::Open(const RowType& type, const Key& key) {
  const Layout& layout = type.layout();
  // A key is looked up in the transaction only at its first use. A missing row is remembered as
  // well, as an entry with a null `row`, and later edits or removals are never overwritten by a
  // second read.
  const auto [entry, isNew] = _entries.try_emplace({std::string(layout.name), key}, Entry{&type});
  if (isNew) {
    if (const Json* stored = _transaction.Find(layout.name, key)) {
      entry->second.row = NewStruct(type, *stored);
    } else {
      KeyColumns(layout, key);  // a key of the wrong length is a fault, not a missing row
    }
  }
  return entry->second;
}

void* OpenRows::Find(const RowType& type, const Key& key) {
  return Open(type, key).row;
}

void* OpenRows::Get(const RowType& type, const Key& key) {
  void* row = Find(type, key);
  if (row == nullptr) {
    Refuse(refusal::NotFound,
           std::string(type.layout().name) + " has no row " + KeyColumns(type.layout(), key).Write());
  }
  return row;
}

std::vector<void*> OpenRows::Between(const RowType& type, const Key& first, const Key& last) {
  const std::string table(type.layout().name);
  const DataSet& dataSet = DataSet::Named(table);
  // Opens what is stored in the range. Rows already open keep their state here, edits included.
  for (const Json* stored : _transaction.Between(table, first, last)) {
    Open(type, dataSet.KeyOf(*stored));
  }
  std::vector<void*> rows;
  // Collects from the entries rather than from the stored rows, so rows added by Make are found
  // before they are flushed. Removed or missing ones have a null `row` and are left out.
  for (auto entry = _entries.lower_bound({table, first});
       entry != _entries.end() && entry->first.table == table && IsUpTo(last, entry->first.key); ++entry) {
    if (entry->second.row != nullptr) {
      rows.push_back(entry->second.row);
    }
  }
  return rows;
}

void* OpenRows::Edit(const RowType& type, const Key& key) {
  // Only for its refusal: Make would add the missing row instead.
  Get(type, key);
  return Make(type, key);
}

void* OpenRows::Make(const RowType& type, const Key& key) {
  Entry& entry = Open(type, key);
  if (entry.row == nullptr) {
    // A new row starts with its key columns alone, so that Flush finds the same key in the struct
    // as in the entry.
    entry.row = NewStruct(type, KeyColumns(type.layout(), key));
    Stamp(type, entry.row);
  }
  // A repeated edit moves the row to the end of the order. Editing A, B and A again gives A the
  // places 1 and then 3, and B 2, so Flush writes B before A.
  entry.changed = ++_changes;
  return entry.row;
}

// Works on the raw struct through the field's offset and codec, since the type isn't known here. A
// time other than 0 is kept.
void OpenRows::Stamp(const RowType& type, void* row) const {
  const auto fields = type.layout().fields;
  if (const auto field = std::ranges::find(fields, "ctime", &Field::name); field != fields.end()) {
    void* created = static_cast<char*>(row) + field->offset;
    if (field->codec->write(created).AsLong() == 0) {
      field->codec->read(_transaction.Now(), created);
    }
  }
}

void OpenRows::Remove(const RowType& type, const Key& key) {
  // Opening first makes sure that there is an entry to mark. The old struct stays in `_structs`,
  // so pointers to it remain valid, but changes made through them are no longer written. A later
  // Make starts a new struct.
  Open(type, key) = {&type, nullptr, ++_changes};
}

void OpenRows::Flush() {
  // Entries stay marked: whoever holds a row from Edit may go on changing it.
  std::map<int64_t, const std::pair<const RowId, Entry>*> ordered;
  // Each change has its own number, so no two entries meet at one place. The pointers hold because
  // the map isn't altered while they are in use.
  for (const auto& entry : _entries) {
    if (entry.second.changed != 0) {
      ordered.emplace(entry.second.changed, &entry);
    }
  }
  for (const auto& [place, change] : ordered) {
    const auto& [id, entry] = *change;
    if (entry.row == nullptr) {
      _transaction.Remove(id.table, id.key);
    } else if (KeyOf(*entry.type, entry.row) == id.key) {
      _transaction.Set(id.table, entry.type->layout().Write(entry.row));
    } else {
      throw std::logic_error("the key of a row of " + id.table + " was changed: remove it and add another");
    }
  }
}

}  // namespace server
