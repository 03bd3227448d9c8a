// Scalars, lists, maps and records as JSON values.
#include "framework/service/table_writer.h"

#include "framework/service/column_field.h"

namespace Brimwork {

namespace {

template <class T>
Json Write(const T& scalar) {
  return Json(scalar);
}

template <class T>
Json Write(const std::vector<T>& list) {
  Json array = Json::Array();
  for (const auto& item : list) array.Add(Json(item));
  return array;
}

template <class K, class V>
Json Write(const OrderedMap<K, V>& map) {
  Json object = Json::Object();
  // JSON keys are text, so an int32_t key 7 becomes "7", which ConvertKey in the table reader
  // parses back.
  for (const auto& [key, value] : map) object.Set(Json(key).AsText(), Json(value));
  return object;
}

Json WriteRecords(const RecordLayout& layout, const void* list) {
  // The array's size is the index of the next record, so each pass must add exactly one element; a
  // null from at() ends the loop.
  Json array = Json::Array();
  while (const void* record = layout.at(list, array.Size())) array.Add(WriteColumns(layout.columns, record));
  return array;
}

// Records recurse into WriteColumns with the layout that their column carries.
Json WriteField(const Column& column, const char* field) {
  if (column.type == ColumnType::Record) return WriteColumns(column.record->columns, field);
  if (column.type == ColumnType::RecordList) return WriteRecords(*column.record, field);
  return VisitField(column.type, field, [](const auto& value) { return Write(value); });
}

}  // namespace

// Adds each offset to the raw address unchecked, so row must be the object that these columns
// describe.
Json WriteColumns(std::span<const Column> columns, const void* row) {
  Json object = Json::Object();
  for (const Column& column : columns)
    object.Set(column.name, WriteField(column, static_cast<const char*>(row) + column.offset));
  return object;
}

}  // namespace Brimwork
