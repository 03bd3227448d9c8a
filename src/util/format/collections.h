// Small operations on lists and maps.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/ordered_map.h"

namespace Utils {

/// True for a list or map without elements.
template <class C>
bool IsNullOrEmpty(const C& collection) {
  return collection.empty();
}
template <class C>
bool IsNullOrEmpty(const std::shared_ptr<C>& collection) {
  return !collection || collection->empty();
}
template <class C>
bool IsNullOrEmpty(const C* collection) {
  return collection == nullptr || collection->empty();
}

/// Fills `result` with the items that match, in their order.
template <class T, class Match>
void Filter(const std::vector<T>& source, std::vector<T>& result, Match match) {
  result.clear();
  for (const T& item : source) {
    if (match(item)) {
      result.push_back(item);
    }
  }
}

/// Adds counts to counts.
template <class K>
void Merge(const OrderedMap<K, int64_t>& src, OrderedMap<K, int64_t>& dst) {
  for (const auto& [key, count] : src) {
    dst[key] += count;
  }
}

}  // namespace Utils
