// The game's tables, the same that the client reads, and those that only the server has. They never change.
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "server/rules/codec.h"

namespace server {

/// Reads the packed content, once for the process and before any world is made. A table is parsed at its first
/// use.
void LoadTables(const std::string& contentFolder);

namespace tables {

struct Index;
constexpr size_t Missing = SIZE_MAX;

const Index& IndexOf(std::string_view table);
const Json& RowsOf(const Index& index);
size_t PlaceOf(const Index& index, int64_t internalId);
size_t PlaceOf(const Index& index, std::string_view id);
[[noreturn]] void RefuseUnknown(std::string_view table, const Json& id);

template <class T>
const Index& IndexOf() {
  static const Index& index = IndexOf(T::StructLayout().name);
  return index;
}

}  // namespace tables

template <class T>
const std::vector<T>& Rows() {
  static const auto rows = FromJson<std::vector<T>>(tables::RowsOf(tables::IndexOf<T>()));
  return rows;
}

/// The row with this InternalId or Id, or the first one for which a function is true. Null when there is
/// none.
template <class T, class Which>
const T* FindRow(const Which& which) {
  if constexpr (std::predicate<Which, const T&>) {
    for (const T& row : Rows<T>()) {
      if (which(row)) {
        return &row;
      }
    }
    return nullptr;
  } else {
    const size_t place = tables::PlaceOf(tables::IndexOf<T>(), which);
    return place == tables::Missing ? nullptr : &Rows<T>()[place];
  }
}

/// The row with this InternalId or Id. Refuses an unknown one.
template <class T, class Id>
const T& Row(const Id& id) {
  const T* row = FindRow<T>(id);
  if (row == nullptr) {
    tables::RefuseUnknown(T::StructLayout().name, id);
  }
  return *row;
}

template <class T>
int64_t IdOf(std::string_view id) {
  return Row<T>(id).InternalId;
}

/// A constant of the table game_configs. That it is missing is a fault of the content.
double Constant(std::string_view name);
int64_t WholeConstant(std::string_view name);

}  // namespace server
