// From a column's type to the C++ type of its field, for the code that reads and writes table rows.
#pragma once

#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

#include "base/ordered_map.h"
#include "framework/service/row_layout.h"

namespace Brimwork {

constexpr bool IsScalar(ColumnType type) {
  return type <= ColumnType::String;
}
constexpr bool IsList(ColumnType type) {
  return type >= ColumnType::IntList && type <= ColumnType::StringList;
}
constexpr bool IsMap(ColumnType type) {
  return type >= ColumnType::IntIntMap && type <= ColumnType::StringStringMap;
}

template <class T, class Bytes>
auto& FieldAs(Bytes* field) {
  return *reinterpret_cast<std::conditional_t<std::is_const_v<Bytes>, const T, T>*>(field);
}

/// Calls `visit` with the field as the scalar, list or map that it is. Any other column gives `visit`'s
/// result type with its default.
template <class Bytes, class Visitor>
auto VisitField(ColumnType type, Bytes* field, Visitor visit) {
  using enum ColumnType;
  switch (type) {
      // clang-format off
    case Int:             return visit(FieldAs<int32_t>(field));
    case Long:            return visit(FieldAs<int64_t>(field));
    case Double:          return visit(FieldAs<double>(field));
    case Bool:            return visit(FieldAs<bool>(field));
    case String:          return visit(FieldAs<std::string>(field));
    case IntList:         return visit(FieldAs<std::vector<int32_t>>(field));
    case LongList:        return visit(FieldAs<std::vector<int64_t>>(field));
    case DoubleList:      return visit(FieldAs<std::vector<double>>(field));
    case BoolList:        return visit(FieldAs<std::vector<bool>>(field));
    case StringList:      return visit(FieldAs<std::vector<std::string>>(field));
    case IntIntMap:       return visit(FieldAs<OrderedMap<int32_t, int32_t>>(field));
    case IntLongMap:      return visit(FieldAs<OrderedMap<int32_t, int64_t>>(field));
    case IntDoubleMap:    return visit(FieldAs<OrderedMap<int32_t, double>>(field));
    case IntStringMap:    return visit(FieldAs<OrderedMap<int32_t, std::string>>(field));
    case StringIntMap:    return visit(FieldAs<OrderedMap<std::string, int32_t>>(field));
    case StringStringMap: return visit(FieldAs<OrderedMap<std::string, std::string>>(field));
    default:              return decltype(visit(FieldAs<bool>(field)))();
      // clang-format on
  }
}

}  // namespace Brimwork
