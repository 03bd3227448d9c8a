// From the parser's events to the fields of rows.
#include "framework/service/table_reader.h"

#include <algorithm>
#include <charconv>
#include <concepts>
#include <cstring>
#include <utility>

#include "base/json.h"
#include "base/json_parser.h"
#include "framework/core/n_logger.h"
#include "framework/service/column_field.h"

namespace Brimwork {

namespace {

constexpr size_t UsualLength = 4;  // of lists and maps: one allocation instead of three
constexpr int MostMisfits = 20;    // logged of one file; a wrong column is wrong in every row

// Convert(value, field): false, and the field as it was, when the value doesn't fit.

bool Convert(int64_t value, int32_t& field) {
  if (!std::in_range<int32_t>(value)) return false;
  field = static_cast<int32_t>(value);
  return true;
}

[[gnu::always_inline]] inline bool Convert(std::string_view value, std::string& field) noexcept {
  // Made anew in its place: assign() takes the road of a growing text, and a short text is moved by copying.
  std::destroy_at(&field);
  std::construct_at(&field, value);
  return true;
}

template <class T>
bool Convert(T value, T& field) {
  field = value;
  return true;
}

// A value of another kind takes the lenient road of Json: 3.0 serves an int column, "7" a number, 2.5 a text.
// What doesn't fit gives each fallback.

bool ConvertJson(const Json& value, std::string& field) {
  field = value.AsText();
  return true;
}

bool ConvertJson(const Json& value, bool& field) {
  return value.AsBool(false) == value.AsBool(true) && Convert(value.AsBool(), field);
}

bool ConvertJson(const Json& value, double& field) {
  return value.AsDouble(0) == value.AsDouble(1) && Convert(value.AsDouble(), field);
}

template <std::signed_integral T>
bool ConvertJson(const Json& value, T& field) {
  const bool hasFraction = value.IsDouble() && value.AsDouble() != static_cast<double>(value.AsLong());
  return value.AsLong(0) == value.AsLong(1) && !hasFraction && Convert(value.AsLong(), field);
}

template <class V, class T>
bool Convert(V value, T& field) {
  return ConvertJson(Json(value), field);
}

/// Null stands for the default.
template <class T>
bool Convert(std::nullptr_t, T&) {
  return true;
}

bool ConvertKey(std::string_view text, std::string& key) {
  return Convert(text, key);
}

bool ConvertKey(std::string_view text, int32_t& key) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), key);
  return error == std::errc() && end == text.data() + text.size();
}

// Store(value, key, field): the value into a scalar, a list or, under the key, a map.

template <class V, class T>
bool Store(V value, std::string_view, T& scalar) {
  return Convert(value, scalar);
}

/// A misfit keeps its place: some lists belong together item by item.
template <class V, class T>
bool Store(V value, std::string_view, std::vector<T>& list) {
  T item{};
  const bool fits = Convert(value, item);
  if (list.empty()) list.reserve(UsualLength);
  list.push_back(std::move(item));
  return fits;
}

template <class V, class K, class T>
bool Store(V value, std::string_view keyText, OrderedMap<K, T>& map) {
  K key{};
  T item{};
  if (!ConvertKey(keyText, key) || !Convert(value, item)) return false;
  if (map.empty()) map.reserve(UsualLength);
  map[key] = std::move(item);
  return true;
}

/// Whether the first and the last `Length` bytes are equal. A fixed length compiles to plain comparisons.
template <size_t Length>
bool HaveSameEnds(std::string_view a, std::string_view b) {
  const size_t last = a.size() - Length;
  return std::memcmp(a.data(), b.data(), Length) == 0 &&
         std::memcmp(a.data() + last, b.data() + last, Length) == 0;
}

/// Equality for names of 2 to 32 letters, false for all others. Every value of a file comes with such a test,
/// and a call of memcmp costs more than these short names do.
[[gnu::always_inline]] inline bool IsSameShortName(std::string_view a, std::string_view b) {
  const size_t size = a.size();
  if (size != b.size()) return false;
  if (size <= 8) return size >= 4 ? HaveSameEnds<4>(a, b) : size >= 2 && HaveSameEnds<2>(a, b);
  return size <= 16 ? HaveSameEnds<8>(a, b) : size <= 32 && HaveSameEnds<16>(a, b);
}

/// A row or a record while it is filled.
struct OpenObject {
  char* start = nullptr;
  std::span<const Column> columns;
  const Column* column = nullptr;    // the one named last; null when the class has no such column
  const Column* expected = nullptr;  // files name the columns mostly in order

  OpenObject() = default;
  OpenObject(void* object, std::span<const Column> columns)
      : start(static_cast<char*>(object)), columns(columns), expected(columns.data()) {}

  [[gnu::always_inline]] bool Expects(std::string_view name) const {
    return expected != std::to_address(columns.end()) && IsSameShortName(expected->name, name);
  }
  char* Field() const { return start + column->offset; }
};

/// The usual events, a column in its order and a value of its column's type, are taken in a few instructions
/// inside the parser's own loops; everything else stays out of line.
class TableReader final : public JsonEvents {
 public:
  TableReader(std::string_view source, const RowLayout& layout, const std::function<ConfigRow*()>& newRow)
      : _source(source), _layout(layout), _newRow(newRow) {}

  bool OnObjectBegin() override;
  bool OnObjectEnd() override { return Close(); }
  bool OnArrayBegin() override;
  bool OnArrayEnd() override { return Close(); }
  [[gnu::always_inline]] bool OnKey(std::string_view key) override {
    return _place == Place::Row && _row.Expects(key) ? Choose(_row, *_row.expected) : OnOtherKey(key);
  }
  bool OnText(std::string_view text) override { return TakeAs<ColumnType::String, std::string>(text); }
  bool OnInteger(int64_t value) override { return TakeAs<ColumnType::Int, int32_t>(value); }
  bool OnDouble(double value) override { return TakeAs<ColumnType::Double, double>(value); }
  bool OnBool(bool value) override { return Take(value); }
  bool OnNull() override { return Take(nullptr); }
  std::string Problem() const override { return "expected an array of rows"; }

 private:
  enum class Place { Start, Table, Row, List, Map, Records, Record, Skipped };

  template <ColumnType Usual, class T, class V>
  bool TakeAs(V value) {
    return (_target && _targetType == Usual && Convert(value, FieldAs<T>(_target))) || Take(value);
  }
  template <class V>
  [[gnu::noinline]] bool Take(V value) {
    if (_target == nullptr) return Stray(Json(value));
    if (!VisitField(_targetType, _target, [&](auto& field) { return Store(value, _key, field); })) {
      Misfit(Json(value).Write());
    }
    return true;
  }

  void Aim(const OpenObject& object) {
    _target = object.Field();
    _targetType = object.column->type;
  }
  bool Choose(OpenObject& object, const Column& column) {
    object.column = &column;
    object.expected = &column + 1;
    Aim(object);
    if (!IsScalar(column.type)) _target = nullptr;
    return true;
  }
  [[gnu::noinline]] bool OnOtherKey(std::string_view key);
  bool Enter(Place place) {
    _place = place;
    _target = nullptr;
    if (place == Place::List || place == Place::Map) Aim(_row);
    return true;
  }
  bool IsAt(bool (*isKind)(ColumnType)) const {
    return _place == Place::Row && _row.column && isKind(_row.column->type);
  }
  bool BeginRow();
  bool BeginRecord(void* record);
  bool Close();
  bool Skip(std::string_view what);
  bool Stray(const Json& value);
  bool IsWanted() const;
  void Misfit(std::string_view what);
  std::string Where() const;

  const std::string_view _source;
  const RowLayout& _layout;
  const std::function<ConfigRow*()>& _newRow;

  Place _place = Place::Start;
  char* _target = nullptr;  // the field that takes the next scalar; null when none does
  ColumnType _targetType{};
  OpenObject _row;
  OpenObject _record;
  std::string _key;  // of a map's entry

  Place _placeOfSkipped = Place::Start;
  int _skippedDepth = 0;

  const ConfigRow* _lastRow = nullptr;
  size_t _rowCount = 0;
  int _misfits = 0;
};

bool TableReader::OnObjectBegin() {
  if (_place == Place::Start) return false;
  if (_place == Place::Table) return BeginRow();
  if (_place == Place::Records) return BeginRecord(_row.column->record->append(_row.Field()));
  if (IsAt(IsMap)) return Enter(Place::Map);
  if (IsAt([](ColumnType type) { return type == ColumnType::Record; })) return BeginRecord(_row.Field());
  return Skip("an object");
}

bool TableReader::OnArrayBegin() {
  if (_place == Place::Start) return Enter(Place::Table);
  if (IsAt(IsList)) return Enter(Place::List);
  if (IsAt([](ColumnType type) { return type == ColumnType::RecordList; })) return Enter(Place::Records);
  return Skip("an array");
}

bool TableReader::OnOtherKey(std::string_view key) {
  if (_place == Place::Map) _key.assign(key);
  if (_place != Place::Row && _place != Place::Record) return true;
  OpenObject& object = _place == Place::Row ? _row : _record;
  if (object.Expects(key)) return Choose(object, *object.expected);
  const auto found = std::ranges::find(object.columns, key, &Column::name);
  if (found != object.columns.end()) return Choose(object, *found);
  object.column = nullptr;
  _target = nullptr;
  return true;
}

bool TableReader::BeginRow() {
  ConfigRow* row = _newRow();
  _row = OpenObject(row, _layout.columns);
  _lastRow = row;
  ++_rowCount;
  return Enter(Place::Row);
}

bool TableReader::BeginRecord(void* record) {
  _record = OpenObject(record, _row.column->record->columns);
  return Enter(Place::Record);
}

bool TableReader::Close() {
  switch (_place) {
    case Place::Skipped:
      return --_skippedDepth > 0 || Enter(_placeOfSkipped);
    case Place::Table:
    case Place::Row:
      return Enter(Place::Table);
    case Place::Record:
      return Enter(_row.column->type == ColumnType::RecordList ? Place::Records : Place::Row);
    default:
      return Enter(Place::Row);
  }
}

/// An object or an array that has no place.
bool TableReader::Skip(std::string_view what) {
  if (_skippedDepth++ > 0) return true;
  if (IsWanted()) Misfit(what);
  if (_place == Place::List) Take(nullptr);
  _placeOfSkipped = _place;
  return Enter(Place::Skipped);
}

/// A scalar that has no place.
bool TableReader::Stray(const Json& value) {
  if (_place == Place::Start) return false;
  if (IsWanted() && (!value.IsNull() || _place == Place::Table)) Misfit(value.Write());
  return true;
}

/// Columns that the class lacks are passed over in silence: newer files may have more.
bool TableReader::IsWanted() const {
  if (_place == Place::Row) return _row.column != nullptr;
  if (_place == Place::Record) return _record.column != nullptr;
  return _place != Place::Skipped;
}

void TableReader::Misfit(std::string_view what) {
  if (++_misfits <= MostMisfits)
    NLogger::Error("{0}: {1}: can't take {2}", _source, Where(), what.substr(0, 100));
  if (_misfits == MostMisfits + 1) NLogger::Error("{0}: further values don't fit either", _source);
}

std::string TableReader::Where() const {
  if (_place == Place::Table) return _rowCount == 0 ? "the first row" : Format("after row {0}", _rowCount);
  std::string where = Format("row {0}", _rowCount);
  if (!_lastRow->Id.empty()) where += " (" + _lastRow->Id + ")";
  where.append(", ").append(_row.column->name);
  if (_place == Place::Record) where.append(".").append(_record.column->name);
  if (_place == Place::Map) where += "[" + _key.substr(0, 100) + "]";
  return where;
}

}  // namespace

bool ReadTable(std::string_view text, std::string_view source, const RowLayout& layout,
               const std::function<ConfigRow*()>& newRow) {
  TableReader reader(source, layout, newRow);
  std::string problem;
  const bool isRead = JsonParser::Parse(text, reader, &problem);
  if (!isRead) NLogger::Warn("{0}: {1}", source, problem);
  return isRead;
}

}  // namespace Brimwork
