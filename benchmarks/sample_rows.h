// Plausible rows for any table, to fill files of a real game's size.
#pragma once

#include <string>

#include "framework/service/row_layout.h"

namespace SampleRows {

using Brimwork::Column;
using Brimwork::ColumnType;

/// A plausible value for a column.
inline std::string Value(const Column& column, int64_t row) {
  // Seven digits for any usual row: row 1 gives 1200001.
  const std::string number = std::to_string(1200000 + row);
  switch (column.type) {
    case ColumnType::Int:
      return number;
    case ColumnType::Long:
      // Row 1 gives 180001200001, which needs more than 32 bits.
      return "18000" + number;
    case ColumnType::Double:
      return "0.25";
    case ColumnType::Bool:
      return row % 2 ? "true" : "false";
    case ColumnType::String:
    case ColumnType::Enum:
      return "\"id_text_of_row_" + number + '"';
    case ColumnType::Json:
    case ColumnType::IntIntMap:
    case ColumnType::IntLongMap:
    case ColumnType::IntDoubleMap:
      return "{\"1200001\":" + number + ",\"1200002\":40}";
    case ColumnType::StringIntMap:
      return "{\"food\":" + number + ",\"wood\":40}";
    case ColumnType::IntStringMap:
    case ColumnType::StringStringMap:
      return "{\"1\":\"id_text\",\"2\":\"id_other\"}";
    case ColumnType::IntList:
    case ColumnType::LongList:
    case ColumnType::DoubleList:
      return "[" + number + ",7,40]";
    case ColumnType::BoolList:
      return "[true,false]";
    case ColumnType::StringList:
      return "[\"id_text\",\"id_other\"]";
    // Records and lists of them are left. They are built below from their own columns, so
    // `column.record` must be set for them.
    default:
      break;
  }
  std::string record;
  // Each field gets its value by the same function, so records may lie within records, as long as
  // none contains itself. The first field opens the brace, the others bring a comma.
  for (const Column& field : column.record->columns)
    record += (record.empty() ? "{\"" : ",\"") + std::string(field.name) + "\":" + Value(field, row);
  // A list gets a single record.
  return column.type == ColumnType::RecordList ? "[" + record + "}]" : record + "}";
}

/// A table's file of at least that many bytes.
inline std::string File(const Brimwork::RowLayout& layout, size_t bytes) {
  std::string rows;
  // The size is checked before each row, so the file ends with a whole row and may be somewhat
  // longer than asked. `bytes` must be at least 1, because the first row brings the opening
  // bracket.
  for (int64_t row = 1; rows.size() < bytes; ++row) {
    rows += rows.empty() ? "[{" : "},\n{";
    std::string_view comma;
    for (const Column& column : layout.columns) {
      const std::string value =
          column.name == "Id" ? "\"row_" + std::to_string(row) + '"' : Value(column, row);
      rows.append(comma).append("\"").append(column.name).append("\":").append(value);
      comma = ",";
    }
  }
  return rows + "}]";
}

}  // namespace SampleRows
