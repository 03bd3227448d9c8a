// Where the columns of a data row lie in memory, so that one piece of code fills every row class from JSON.
// The tables of this description are generated from the schemas.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Json;

namespace Brimwork {

enum class ColumnType : uint8_t {
  Int,
  Long,
  Double,
  Bool,
  String,
  Enum,  // an `enum class : int32_t`, read from the name or the number of a member
  Json,  // any value, kept as it came
  IntList,
  LongList,
  DoubleList,
  BoolList,
  StringList,
  IntIntMap,
  IntLongMap,
  IntDoubleMap,
  IntStringMap,
  StringIntMap,
  StringStringMap,
  Record,      // a small record such as a benefit
  RecordList,  // a vector of such records
};

struct Column;

/// Names of an enumeration's members; the place of a name is its value.
struct EnumLayout {
  std::string_view name;
  std::span<const std::string_view> members;
};

/// A record that columns hold: its fields, and how a vector of them is filled and walked.
struct RecordLayout {
  std::span<const Column> columns;
  void* (*append)(void* list);
  const void* (*at)(const void* list, size_t place);  // null past the end
};

struct Column {
  std::string_view name;
  ColumnType type;
  uint32_t offset;  // from the start of the row object
  const RecordLayout* record = nullptr;
  const EnumLayout* enumeration = nullptr;
};

struct RowLayout {
  std::string_view name;  // of the row class
  std::span<const Column> columns;

  static constexpr size_t None = static_cast<size_t>(-1);

  /// The place of a column. Rows name their columns mostly in order, so the search begins at `guess`.
  size_t Find(std::string_view column, size_t guess = 0) const;
};

/// Copies every column that `object` has into the row; the others keep their values. What does not fit its
/// column is logged with the row's class and the column's name, and leaves the column as it was.
void ReadRow(const RowLayout& layout, void* row, const Json& object);

/// The row's columns as a JSON object, in their order.
Json WriteRow(const RowLayout& layout, const void* row);

/// The text of one column: numbers in decimal, strings as they are, "" for anything else and for an unknown
/// name.
std::string ColumnText(const RowLayout& layout, const void* row, std::string_view column);

}  // namespace Brimwork
