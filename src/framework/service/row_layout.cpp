/*
 * Reads and writes the columns of a row through a table of names, types and byte offsets, without
 * knowing the row's class. ReadRow finds the column for each JSON member, checks the value with
 * Fits and stores it through At; WriteRow and ColumnText go the other way, from memory to JSON or
 * text. A column's type picks the C++ type that At casts to, so a layout must only be used with
 * objects of the class it describes. No state is kept between calls.
 */
#include "framework/service/row_layout.h"

#include "base/json.h"
#include "base/parse_number.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

// The offset counts bytes, hence the step over `char*`. Nothing checks `T`: the caller must have
// chosen it from the column's type.
template <class T>
T& At(void* row, const Column& column) {
  return *reinterpret_cast<T*>(static_cast<char*>(row) + column.offset);
}

template <class T>
const T& At(const void* row, const Column& column) {
  return *reinterpret_cast<const T*>(static_cast<const char*>(row) + column.offset);
}

/// The member that a text names. A number stands for itself, also one that no member has; anything else gives
/// 0.
int32_t ToEnum(const EnumLayout& layout, const Json& value) {
  // With the members "None" and "Gold", "Gold" gives 1, "7" gives 7, and "Silver" gives 0 with a
  // warning. An empty text gives 0 silently.
  const std::string text = value.AsText();
  if (text.empty()) return 0;
  for (size_t member = 0; member < layout.members.size(); ++member)
    if (layout.members[member] == text) return static_cast<int32_t>(member);
  if (const auto number = ToInt(text)) return *number;
  NLogger::Warn("Enum[{0}] not contains:{1}", layout.name, text);
  return 0;
}

/// Whether a scalar column can take the value; null leaves a column as it is.
bool Fits(ColumnType type, const Json& value) {
  switch (type) {
    case ColumnType::Int:
      // Two different fallbacks tell a real 0 or 1 from a failure: 1 gives 1 == 1, while a value
      // that doesn't fit gives 0 == 1.
      return value.AsInt(0) == value.AsInt(1);  // a value that doesn't fit gives each fallback
    case ColumnType::Long:
      return value.AsLong(0) == value.AsLong(1);
    case ColumnType::Double:
      return value.AsDouble(0) == value.AsDouble(1);
    case ColumnType::Bool:
      return value.AsBool(false) == value.AsBool(true);
    case ColumnType::String:
    case ColumnType::Enum:
      return !value.IsArray() && !value.IsObject();
    default:
      return true;
  }
}

}  // namespace

size_t RowLayout::Find(std::string_view column, size_t guess) const {
  // Searches from the guess to the end, then from the start up to the guess. With five columns and
  // a guess of 3 the order is 3, 4, 0, 1, 2.
  for (size_t place = guess; place < columns.size(); ++place)
    if (columns[place].name == column) return place;
  for (size_t place = 0; place < guess && place < columns.size(); ++place)
    if (columns[place].name == column) return place;
  return None;
}

void ReadRow(const RowLayout& layout, void* row, const Json& object) {
  size_t next = 0;
  for (const Json::Member& member : object.Members()) {
    const size_t place = layout.Find(member.Key(), next);
    if (place == RowLayout::None) continue;
    // When members come in column order, the next one is found at the first comparison. Behind the
    // last column the guess equals the size, and Find starts over at 0.
    next = place + 1;
    const Column& column = layout.columns[place];
    const Json& value = member.value;
    // Handled before the null check, because a JSON column keeps a null as its value.
    if (column.type == ColumnType::Json) {
      At<Json>(row, column) = value;
      continue;
    }
    if (value.IsNull()) {
      // Null empties texts and sets enumerations to 0; numbers and booleans keep what they had.
      if (column.type == ColumnType::String) At<std::string>(row, column).clear();
      if (column.type == ColumnType::Enum) At<int32_t>(row, column) = 0;
      continue;
    }
    if (!Fits(column.type, value)) {
      NLogger::Error("{0}.{1} can't take the value {2}", layout.name, column.name,
                     value.Write().substr(0, 100));
      continue;
    }
    switch (column.type) {
      case ColumnType::Int:
        At<int32_t>(row, column) = value.AsInt();
        break;
      case ColumnType::Long:
        At<int64_t>(row, column) = value.AsLong();
        break;
      case ColumnType::Double:
        At<double>(row, column) = value.AsDouble();
        break;
      case ColumnType::Bool:
        At<bool>(row, column) = value.AsBool();
        break;
      case ColumnType::String:
        At<std::string>(row, column) = value.AsText();
        break;
      case ColumnType::Enum:
        At<int32_t>(row, column) = ToEnum(*column.enumeration, value);
        break;
      default:
        break;  // lists and maps occur in tables only, which are read from parser events
    }
  }
}

Json WriteRow(const RowLayout& layout, const void* row) {
  Json object = Json::Object();
  for (const Column& column : layout.columns) {
    switch (column.type) {
      case ColumnType::Int:
        object.Set(column.name, At<int32_t>(row, column));
        break;
      case ColumnType::Long:
        object.Set(column.name, At<int64_t>(row, column));
        break;
      case ColumnType::Double:
        object.Set(column.name, At<double>(row, column));
        break;
      case ColumnType::Bool:
        object.Set(column.name, At<bool>(row, column));
        break;
      case ColumnType::String:
        object.Set(column.name, At<std::string>(row, column));
        break;
      case ColumnType::Json:
        object.Set(column.name, At<Json>(row, column));
        break;
      case ColumnType::Enum: {
        const auto value = static_cast<size_t>(At<int32_t>(row, column));
        const auto& members = column.enumeration->members;
        // A value past the last name is written as a number, which ToEnum reads back: with two
        // members, 1 becomes the second name and 7 stays 7.
        object.Set(column.name, value < members.size() ? Json(members[value]) : Json(value));
        break;
      }
      // Lists, maps and records are left out of the object.
      default:
        break;
    }
  }
  return object;
}

std::string ColumnText(const RowLayout& layout, const void* row, std::string_view name) {
  const size_t place = layout.Find(name);
  if (place == RowLayout::None) return "";
  const Column& column = layout.columns[place];
  switch (column.type) {
    case ColumnType::Int:
      return Json(At<int32_t>(row, column)).Write();
    case ColumnType::Long:
      return Json(At<int64_t>(row, column)).Write();
    case ColumnType::Double:
      return Json(At<double>(row, column)).Write();
    case ColumnType::Bool:
      // Capitalised, unlike the true and false of JSON.
      return At<bool>(row, column) ? "True" : "False";
    case ColumnType::String:
      return At<std::string>(row, column);
    default:
      return "";
  }
}

}  // namespace Brimwork
