// Making, indexing and finding the rows of a table.
#include "framework/service/row_store.h"

#include "base/format.h"

namespace Brimwork {

RowStore::~RowStore() {
  for (ConfigRow* row : _rows) std::destroy_at(row);
}

ConfigRow* RowStore::Add() {
  return _rows.emplace_back(_layout.construct(_memory.allocate(_layout.rowSize, alignof(ConfigRow))));
}

std::string RowStore::Index(std::span<ConfigRow* const> rows) {
  datasById.reserve(rows.size());
  datasByInternalId.reserve(rows.size());
  for (size_t place = 0; place < rows.size(); ++place) {
    if (const std::string problem = IndexRow(*rows[place]); !problem.empty()) {
      ClearIndexes();
      return Format("row {0} {1}", place + 1, problem);
    }
  }
  return "";
}

std::string RowStore::IndexRow(ConfigRow& row) {
  if (row.Id.empty()) return "has no Id";
  if (!datasById.try_emplace(row.Id, &row).second) return "repeats the Id " + row.Id;
  if (!datasByInternalId.try_emplace(row.InternalId, &row).second)
    return Format("repeats the InternalId {0}", row.InternalId);
  return "";
}

void RowStore::ClearIndexes() {
  datasById.clear();
  datasByInternalId.clear();
}

ConfigRow* RowStore::Find(int32_t internalId) const {
  const auto found = datasByInternalId.find(internalId);
  return found == datasByInternalId.end() ? nullptr : found->second;
}

ConfigRow* RowStore::Find(std::string_view id) const {
  const auto found = datasById.find(id);
  return found == datasById.end() ? nullptr : found->second;
}

}  // namespace Brimwork
