// ResourceItemDict: a tally of goods that keeps resources and items apart, each in the order of their
// arrival.
#pragma once

#include <cstdint>

#include "game/base/amounts.h"

class ResourceItemDict {
 public:
  /// False for an id that names neither a resource nor an item.
  bool Add(int32_t internalId, int64_t count);
  const Amounts& GetResource() const { return resourcesDict; }
  const Amounts& GetItem() const { return itemsDict; }
  /// The number of entries.
  int32_t CountAll() const { return static_cast<int32_t>(resourcesDict.size() + itemsDict.size()); }
  void Clear() { *this = {}; }

 private:
  Amounts resourcesDict;
  Amounts itemsDict;
};
