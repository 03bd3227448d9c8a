// Making, indexing and finding the rows of a table.
#include "framework/service/row_store.h"

#define XXH_INLINE_ALL
#include <xxhash.h>

#include <algorithm>

#include "base/format.h"

namespace Brimwork {

RowStore::~RowStore() {
  // The memory resource frees its blocks without running destructors, so strings and other members
  // of the rows have to be ended here.
  for (ConfigRow* row : _rows) std::destroy_at(row);
}

ConfigRow* RowStore::Add() {
  return _rows.emplace_back(_layout.construct(_memory.allocate(_layout.rowSize, alignof(ConfigRow))));
}

std::string RowStore::Index(std::span<ConfigRow* const> rows) {
  const auto isGap = [](const ConfigRow* a, const ConfigRow* b) {
    // Widened first, as adding 1 to the largest int32_t would overflow.
    return b->InternalId != int64_t{a->InternalId} + 1;
  };
  const auto last = std::ranges::adjacent_find(rows, isGap);
  // adjacent_find gives the row before the gap, hence the + 1. InternalIds 5, 6, 7, 9, 10 put 5 to
  // 7 into the run and leave 9 and 10 to the map.
  _run.assign(rows.begin(), last == rows.end() ? last : last + 1);
  _firstOfRun = rows.empty() ? 0 : rows.front()->InternalId;
  datasById.Reserve(rows.size());
  datasByInternalId.reserve(rows.size() - _run.size());
  for (size_t place = 0; place < rows.size(); ++place) {
    // A later Id is on its way from memory meanwhile.
    if (place + 8 < rows.size()) __builtin_prefetch(rows[place + 8]->Id.data());
    if (IndexRow(*rows[place], place < _run.size())) continue;
    // Must come before the indexes are cleared, as Problem looks the row up in them.
    std::string problem = Format("row {0} {1}", place + 1, Problem(*rows[place]));
    ClearIndexes();
    return problem;
  }
  return "";
}

bool RowStore::IndexRow(ConfigRow& row, bool isInRun) {
  if (row.Id.empty() || !datasById.Insert(row)) return false;
  // Numbers in the run rise by one and can't repeat. Others must be missing from both the run and
  // the map.
  return isInRun || (!Find(row.InternalId) && datasByInternalId.emplace(row.InternalId, &row).second);
}

std::string RowStore::Problem(const ConfigRow& row) const {
  if (row.Id.empty()) return "has no Id";
  if (Find(row.Id) != &row) return "repeats the Id " + row.Id;
  return Format("repeats the InternalId {0}", row.InternalId);
}

void RowStore::ClearIndexes() {
  _run.clear();
  datasById.Clear();
  datasByInternalId.clear();
}

ConfigRow* RowStore::Find(int32_t internalId) const {
  // A number below the run turns into a huge unsigned one, so a single comparison checks both
  // ends.
  if (const auto place = static_cast<uint64_t>(internalId - _firstOfRun); place < _run.size())
    return _run[place];
  const auto found = datasByInternalId.find(internalId);
  return found == datasByInternalId.end() ? nullptr : found->second;
}

ConfigRow* RowStore::Find(std::string_view id) const {
  return datasById.Find(id);
}

// Walks on from the hash's slot until it meets the Id or a free slot. The mask needs a power of
// two as size, and the loop ends only because Reserve leaves slots free: 10 rows get 16.
size_t RowStore::IdIndex::Place(std::string_view id, uint64_t hash) const {
  size_t place = hash;
  for (;; ++place) {
    const Slot& slot = _slots[place &= _slots.size() - 1];
    if (!slot.row || (slot.hash == hash && slot.row->Id == id)) return place;
  }
}

bool RowStore::IdIndex::Insert(ConfigRow& row) {
  const uint64_t hash = XXH3_64bits(row.Id.data(), row.Id.size());
  Slot& slot = _slots[Place(row.Id, hash)];
  if (slot.row) return false;
  slot = {hash, &row};
  return true;
}

ConfigRow* RowStore::IdIndex::Find(std::string_view id) const {
  return _slots.empty() ? nullptr : _slots[Place(id, XXH3_64bits(id.data(), id.size()))].row;
}

}  // namespace Brimwork
