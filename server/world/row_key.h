// How a row of the world is addressed.
#pragma once

#include <algorithm>
#include <compare>
#include <cstdint>
#include <string>
#include <variant>
#include <vector>

#include "base/json.h"

namespace server {

/// The values of a row's key columns, in their order: `Key{uid, slot}`. Its first few are a prefix.
using Key = std::vector<std::variant<int64_t, std::string>>;

inline Key::value_type KeyPartOf(const Json& value) {
  return value.IsText() ? Key::value_type(value.AsText()) : Key::value_type(value.AsLong());
}

/// Whether a key comes before `last`, or begins like it.
inline bool IsUpTo(const Key& last, const Key& key) {
  const auto end = key.begin() + std::min(std::ssize(key), std::ssize(last));
  return !std::lexicographical_compare(last.begin(), last.end(), key.begin(), end);
}

struct RowId {
  std::string table;
  Key key;

  auto operator<=>(const RowId&) const = default;
};

}  // namespace server
