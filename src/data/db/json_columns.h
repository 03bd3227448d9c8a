// How rows turn their JSON columns into maps, lists and records. What doesn't convert logs a warning on the
// channel "DataUtils" and counts as absent.
#pragma once

#include <memory>
#include <string_view>

#include "base/ordered_map.h"
#include "base/parse_number.h"
#include "framework/core/data_utils.h"
#include "framework/core/time_utils.h"

namespace JsonColumn {

/// Null without a value.
template <class T>
std::shared_ptr<T> Decode(const Json& column) {
  return Brimwork::DataUtils::ToObject<std::shared_ptr<T>>(column);
}

/// Empty without a value.
template <class T>
T OrEmpty(const Json& column) {
  return column.IsNull() ? T() : Brimwork::DataUtils::ToObject<T>(column);
}

/// Empty, without a warning, for all that is no object: the server may send an empty map as [].
template <class T>
T FromObject(const Json& column) {
  return column.IsObject() ? Brimwork::DataUtils::ToObject<T>(column) : T();
}

/// The members whose names are numbers; the others are left out, and a value that doesn't convert is 0.
template <class K, class V>
OrderedMap<K, V> Numbered(const Json& column) {
  OrderedMap<K, V> map;
  for (const Json::Member& member : column.Members()) {
    const auto number = ToLong(member.Key());
    if (number && std::in_range<K>(*number)) {
      map[static_cast<K>(*number)] = Brimwork::DataUtils::ToObject<V>(member.value);
    }
  }
  return map;
}

template <class K>
int64_t SumOfCounts(const OrderedMap<K, int64_t>& counts) {
  int64_t sum = 0;
  for (const auto& [key, count] : counts) {
    sum += count;
  }
  return sum;
}

// For the records of the schemas. A field that is missing or null keeps its value; one of the wrong kind
// throws, which fails the conversion of the whole record.

[[noreturn]] void RefuseField(std::string_view name, const Json& value);

template <class T>
void ReadField(const Json& record, std::string_view name, T& field) {
  const Json& value = record[name];
  if (!value.IsNull() && !Brimwork::DataUtils::TryParse(value, field)) {
    RefuseField(name, value);
  }
}

/// "2021-03-04T05:06:07" or "2021-03-04", in UTC; a number counts seconds since 1970.
void ReadField(const Json& record, std::string_view name, Brimwork::DateTime& field);

}  // namespace JsonColumn
