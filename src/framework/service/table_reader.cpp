#include "framework/service/table_reader.h"

#include <charconv>
#include <limits>

#include "base/ordered_map.h"

namespace Brimwork {

namespace {

bool IsScalar(ColumnType type) { return type <= ColumnType::String; }
bool IsList(ColumnType type) { return type >= ColumnType::IntList && type <= ColumnType::StringList; }
bool IsMap(ColumnType type) { return type >= ColumnType::IntIntMap && type <= ColumnType::StringStringMap; }

template <class T>
void* Append(void* list) {
  auto& values = *static_cast<std::vector<T>*>(list);
  if (values.capacity() == 0) values.reserve(4);  // most lists are short: one allocation instead of three
  return &values.emplace_back();
}

template <class V>
void* IntEntry(void* map, const std::string& key) {
  int32_t number = 0;
  const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), number);
  if (error != std::errc() || end != key.data() + key.size()) return nullptr;
  return &(*static_cast<OrderedMap<int32_t, V>*>(map))[number];
}

template <class V>
void* TextEntry(void* map, const std::string& key) {
  return &(*static_cast<OrderedMap<std::string, V>*>(map))[key];
}

bool StoreInteger(ColumnType type, void* slot, int64_t value) {
  switch (type) {
    case ColumnType::Int:
      if (value < std::numeric_limits<int32_t>::min() || value > std::numeric_limits<int32_t>::max()) return false;
      *static_cast<int32_t*>(slot) = static_cast<int32_t>(value);
      return true;
    case ColumnType::Long:
      *static_cast<int64_t*>(slot) = value;
      return true;
    case ColumnType::Double:
      *static_cast<double*>(slot) = static_cast<double>(value);
      return true;
    case ColumnType::Bool:
      *static_cast<bool*>(slot) = value != 0;
      return true;
    case ColumnType::String:
      *static_cast<std::string*>(slot) = std::to_string(value);
      return true;
    default:
      return false;
  }
}

/// Other scalars take the lenient road of Json: 3.0 serves an int column, "7" a number, 2.5 a text.
bool StoreOther(ColumnType type, void* slot, const Json& value) {
  if (type == ColumnType::Double) {
    const double number = value.AsDouble(std::numeric_limits<double>::quiet_NaN());
    if (number != number) return false;
    *static_cast<double*>(slot) = number;
    return true;
  }
  if (type == ColumnType::String) {
    *static_cast<std::string*>(slot) = value.AsText();
    return true;
  }
  if (type == ColumnType::Bool) {
    if (value.AsBool(false) != value.AsBool(true)) return false;
    *static_cast<bool*>(slot) = value.AsBool();
    return true;
  }
  if (value.AsLong(0) != value.AsLong(1)) return false;
  if (value.IsDouble() && value.AsDouble() != static_cast<double>(value.AsLong())) return false;
  return StoreInteger(type, slot, value.AsLong());
}

}  // namespace

bool TableReader::Skip() {
  ++_skipped;
  return true;
}

void TableReader::Misfit(std::string_view value) {
  const auto* row = reinterpret_cast<const ConfigRow*>(_row);
  std::string where = _row ? "row " + (row->Id.empty() ? std::to_string(_rows.size()) : row->Id) : "between rows";
  if (_column) where.append(", ").append(_column->name);
  if (_field && _place == Place::Record) where.append(".").append(_field->name);
  _report(where + ": can't take " + std::string(value.substr(0, 100)));
}

bool TableReader::OnObjectBegin() {
  if (_skipped > 0) return Skip();
  switch (_place) {
    case Place::Start:
      return false;
    case Place::Table:
      _rows.push_back(_layout.make());
      _row = reinterpret_cast<char*>(_rows.back().get());
      _column = nullptr;
      _next = 0;
      _place = Place::Row;
      return true;
    case Place::Row:
      if (_column && IsMap(_column->type)) {
        _place = Place::Map;
        return true;
      }
      if (_column && _column->type == ColumnType::Record) {
        _record = _row + _column->offset;
        _place = Place::Record;
        return true;
      }
      break;
    case Place::Records:
      _record = static_cast<char*>(_column->record->append(_row + _column->offset));
      _place = Place::Record;
      return true;
    default:
      break;
  }
  if (_column) Misfit("an object");
  return Skip();
}

bool TableReader::OnObjectEnd() {
  if (_skipped > 0) {
    --_skipped;
    return true;
  }
  if (_place == Place::Row) {
    _place = Place::Table;
    _row = nullptr;
    _column = nullptr;
  } else if (_place == Place::Map) {
    _place = Place::Row;
  } else {
    _field = nullptr;
    _place = AfterRecord();
  }
  return true;
}

bool TableReader::OnArrayBegin() {
  if (_skipped > 0) return Skip();
  if (_place == Place::Start) {
    _place = Place::Table;
    return true;
  }
  if (_place == Place::Row && _column && IsList(_column->type)) {
    _place = Place::List;
    return true;
  }
  if (_place == Place::Row && _column && _column->type == ColumnType::RecordList) {
    _place = Place::Records;
    return true;
  }
  if (_column || _place == Place::Table) Misfit("an array");
  return Skip();
}

bool TableReader::OnArrayEnd() {
  if (_skipped > 0) {
    --_skipped;
  } else if (_place == Place::List || _place == Place::Records) {
    _place = Place::Row;
  }
  return true;
}

bool TableReader::OnKey(std::string_view key) {
  if (_skipped > 0) return true;
  if (_place == Place::Row) {
    const size_t place = _layout.row->Find(key, _next);
    _column = place == RowLayout::kNone ? nullptr : &_layout.row->columns[place];
    if (_column) _next = place + 1;
  } else if (_place == Place::Map) {
    _key.assign(key);
  } else if (_place == Place::Record) {
    _field = nullptr;
    for (const Column& column : _column->record->columns)
      if (column.name == key) _field = &column;
  }
  return true;
}

void* TableReader::MapSlot(void* map) {
  switch (_column->type) {
    case ColumnType::IntIntMap:
      return IntEntry<int32_t>(map, _key);
    case ColumnType::IntLongMap:
      return IntEntry<int64_t>(map, _key);
    case ColumnType::IntDoubleMap:
      return IntEntry<double>(map, _key);
    case ColumnType::IntStringMap:
      return IntEntry<std::string>(map, _key);
    case ColumnType::StringIntMap:
      return TextEntry<int32_t>(map, _key);
    default:
      return TextEntry<std::string>(map, _key);
  }
}

void* TableReader::Slot(ColumnType& type) {
  if (_place == Place::Record) {
    if (!_field) return nullptr;
    type = _field->type;
    return _record + _field->offset;
  }
  if (!_column || !_row) return nullptr;
  char* field = _row + _column->offset;
  if (_place == Place::Row) {
    type = _column->type;
    return IsScalar(type) ? field : nullptr;
  }
  switch (_column->type) {
    case ColumnType::IntList:
      type = ColumnType::Int;
      return Append<int32_t>(field);
    case ColumnType::LongList:
      type = ColumnType::Long;
      return Append<int64_t>(field);
    case ColumnType::DoubleList:
      type = ColumnType::Double;
      return Append<double>(field);
    case ColumnType::StringList:
      type = ColumnType::String;
      return Append<std::string>(field);
    case ColumnType::IntIntMap:
    case ColumnType::StringIntMap:
      type = ColumnType::Int;
      return MapSlot(field);
    case ColumnType::IntLongMap:
      type = ColumnType::Long;
      return MapSlot(field);
    case ColumnType::IntDoubleMap:
      type = ColumnType::Double;
      return MapSlot(field);
    case ColumnType::IntStringMap:
    case ColumnType::StringStringMap:
      type = ColumnType::String;
      return MapSlot(field);
    default:
      return nullptr;
  }
}

bool TableReader::OnInteger(int64_t value) {
  if (_place == Place::Start) return false;
  if (_skipped > 0) return true;
  if (_place == Place::List && _column->type == ColumnType::BoolList) return OnBool(value != 0);
  ColumnType type{};
  void* slot = Slot(type);
  if (slot ? !StoreInteger(type, slot, value) : (_column || _place == Place::Table)) Misfit(std::to_string(value));
  return true;
}

bool TableReader::OnText(std::string_view text) {
  if (_place == Place::Start) return false;
  if (_skipped > 0) return true;
  ColumnType type{};
  void* slot = Slot(type);
  if (slot && type == ColumnType::String) {
    static_cast<std::string*>(slot)->assign(text);
  } else if (slot ? !StoreOther(type, slot, Json(text)) : (_column || _place == Place::Table)) {
    Misfit(text);
  }
  return true;
}

bool TableReader::OnDouble(double value) {
  if (_place == Place::Start) return false;
  if (_skipped > 0) return true;
  ColumnType type{};
  void* slot = Slot(type);
  if (slot && type == ColumnType::Double) {
    *static_cast<double*>(slot) = value;
  } else if (slot ? !StoreOther(type, slot, Json(value)) : (_column || _place == Place::Table)) {
    Misfit(Json(value).Write());
  }
  return true;
}

bool TableReader::OnBool(bool value) {
  if (_place == Place::Start) return false;
  if (_skipped > 0) return true;
  if (_place == Place::List && _column->type == ColumnType::BoolList) {
    reinterpret_cast<std::vector<bool>*>(_row + _column->offset)->push_back(value);
    return true;
  }
  ColumnType type{};
  void* slot = Slot(type);
  if (slot ? !StoreOther(type, slot, Json(value)) : (_column || _place == Place::Table))
    Misfit(value ? "true" : "false");
  return true;
}

}  // namespace Brimwork
