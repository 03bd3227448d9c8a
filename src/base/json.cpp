// The value type: storage, access and equality. json_parser.cpp reads texts, json_writer.cpp writes them.
#include "base/json.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>
#include <limits>
#include <memory>

#include "base/parse_number.h"

namespace {

// Keeps a value as a kind and a few bytes: numbers and short texts lie in the bytes themselves,
// while longer texts, arrays and objects lie on the heap with a pointer in the bytes. Copying an
// array or object normally only counts one more holder in CopyOf. Members that give changeable
// access go through Lent first, which splits off an own copy if there are other holders, so a
// change never shows in them. Const members leave the sharing as it is. Lookups that find nothing
// refer to None, which lets them be chained.
const Json None;

/// Large objects are searched through a table of places, built at the first search.
constexpr size_t IndexedFrom = 16;

uint32_t Hash(std::string_view text) {
  return static_cast<uint32_t>(std::hash<std::string_view>()(text));
}

/// Copies of a value share what it holds until one of them changes. What was lent for changes once is never
/// shared, since a reference into it may still be used.
struct Shared {
  Shared() = default;
  // Copies nothing on purpose: when Lent or CopyOf duplicates the data, the duplicate starts with
  // one holder and isn't lent, whatever the source was.
  Shared(const Shared&) {}

  std::atomic<uint32_t> holders = 1;
  bool isLent = false;
};

struct ArrayData : Shared {
  std::vector<Json> items;
};

template <class Data>
Data* CopyOf(Data* data) {
  // The duplicate goes one level deep by itself; arrays and objects inside are copied as values
  // and may be shared in turn.
  if (data->isLent) {
    return std::make_unique<Data>(*data).release();
  }
  ++data->holders;
  return data;
}

template <class Data>
void Release(Data* data) {
  // A sole holder needn't count down, as nobody else is there who could copy or release the data
  // meanwhile. The unnamed unique_ptr deletes it at the end of the statement.
  if (data->holders == 1 || --data->holders == 0) {
    std::unique_ptr<Data>{data};
  }
}

/// The same for one holder alone, who may change it.
template <class Data>
Data* Lent(Data* data) {
  // The copy is made before the release, since the other holders may let go at the same time and
  // this release may then delete the data.
  if (data->holders > 1) {
    Data* const own = std::make_unique<Data>(*data).release();
    Release(data);
    data = own;
  }
  data->isLent = true;
  return data;
}

}  // namespace

struct Json::ObjectData : Shared {
  std::vector<Member> members;
  mutable std::vector<uint32_t> places;  // open addressing: member number + 1, 0 is free

  static constexpr size_t Missing = std::numeric_limits<size_t>::max();

  // Gives the place in members, or Missing. The table only speeds this up: a key's hash says where
  // to start, and the search goes on from there, round the end if need be, until the key or a free
  // place is met.
  size_t Find(std::string_view key) const {
    if (members.size() < IndexedFrom) {
      for (size_t i = 0; i < members.size(); ++i) {
        if (members[i].Key() == key) {
          return i;
        }
      }
      return Missing;
    }
    BuildIndex();
    for (size_t at = Hash(key) & (places.size() - 1); places[at] != 0; at = (at + 1) & (places.size() - 1)) {
      if (members[places[at] - 1].Key() == key) {
        return places[at] - 1;
      }
    }
    return Missing;
  }

  void Append(std::string_view key, Json value) {
    constexpr size_t Few = 4;
    members.reserve(members.empty() ? Few : 0);
    members.push_back({Json(key), std::move(value)});
    if (!places.empty()) {
      // The table stays at most half full, so that a search is sure to meet a free place and end.
      // Built for 16 members it has 64 places; the 33rd member clears it, and the next search
      // builds one of 256.
      if (members.size() * 2 > places.size()) {
        places.clear();
      } else {
        Place(members.size() - 1);
      }
    }
  }

  void BuildIndex() const {
    if (members.size() < IndexedFrom || !places.empty()) {
      return;
    }
    // The size stays a power of two, because the searches use size - 1 as a bit mask.
    size_t size = IndexedFrom * 4;
    while (size < members.size() * 4) {
      size *= 2;
    }
    places.assign(size, 0);
    for (size_t i = 0; i < members.size(); ++i) {
      Place(i);
    }
  }

  void Place(size_t member) const {
    size_t at = Hash(members[member].Key()) & (places.size() - 1);
    while (places[at] != 0) {
      at = (at + 1) & (places.size() - 1);
    }
    places[at] = static_cast<uint32_t>(member + 1);
  }
};

template <class T>
T Json::Load() const {
  T value;
  std::memcpy(&value, _bytes, sizeof value);
  return value;
}

// Overwrites the bytes without freeing what they pointed to, so the value must hold nothing, or
// its old pointer must have been dealt with, as Lent does. Load must later ask for the same type
// that was stored.
template <class T>
void Json::Store(T value, Kind kind) {
  std::memcpy(_bytes, &value, sizeof value);
  _kind = kind;
}

Json::Json(bool value) {
  // Stored as a whole number, so that Bool and Integer can be read by the same Load.
  Store<int64_t>(value, Kind::Bool);
}
Json::Json(int64_t value, int) {
  Store(value, Kind::Integer);
}
Json::Json(double value) {
  Store(value, Kind::Double);
}

Json::Json(std::string_view text) {
  if (text.size() <= ShortLength) {
    // An empty view may have a null pointer, which memcpy must not get even for a length of zero.
    if (!text.empty()) {
      std::memcpy(_bytes, text.data(), text.size());
    }
    _length = static_cast<uint8_t>(text.size());
    _kind = Kind::ShortText;
  } else {
    Store(std::make_unique<std::string>(text).release(), Kind::LongText);
  }
}

Json Json::Array(std::initializer_list<Json> items) {
  Json array;
  array.Store(std::make_unique<ArrayData>().release(), Kind::Array);
  array.Load<ArrayData*>()->items = items;
  return array;
}

Json Json::Object(std::initializer_list<std::pair<std::string_view, Json>> members) {
  Json object;
  object.Store(std::make_unique<ObjectData>().release(), Kind::Object);
  for (const auto& [key, value] : members) {
    object.Set(key, value);
  }
  // Set has marked the object as lent, but none of its references leave this function. Without the
  // reset each copy of the new object would be a full one. Of equal keys the last value wins.
  object.Load<ObjectData*>()->isLent = false;
  return object;
}

Json::Json(const Json& other) {
  switch (other._kind) {
    case Kind::LongText:
      Store(std::make_unique<std::string>(*other.Load<std::string*>()).release(), Kind::LongText);
      break;
    case Kind::Array:
      Store(CopyOf(other.Load<ArrayData*>()), Kind::Array);
      break;
    case Kind::Object:
      if (const ObjectData& data = *other.Load<ObjectData*>(); !data.isLent) {
        data.BuildIndex();  // several threads may search what they share
      }
      Store(CopyOf(other.Load<ObjectData*>()), Kind::Object);
      break;
    default:
      std::memcpy(_bytes, other._bytes, sizeof _bytes);
      _length = other._length;
      _kind = other._kind;
  }
}

Json::Json(Json&& other) noexcept {
  std::memcpy(_bytes, other._bytes, sizeof _bytes);
  _length = other._length;
  // The source becomes Null, so that only one of the two owns the pointer.
  _kind = std::exchange(other._kind, Kind::Null);
}

Json& Json::operator=(const Json& other) {
  return *this = Json(other);  // the copy comes first: `other` may lie inside this value
}

Json& Json::operator=(Json&& other) noexcept {
  if (this != &other) {
    // Taken out before Clear, because the other value may lie inside this one, as when an array is
    // replaced by its own first item.
    Json taken(std::move(other));
    Clear();
    std::memcpy(_bytes, taken._bytes, sizeof _bytes);
    _length = taken._length;
    _kind = std::exchange(taken._kind, Kind::Null);
  }
  return *this;
}

void Json::Clear() {
  switch (_kind) {
    case Kind::LongText:
      std::unique_ptr<std::string>(Load<std::string*>());
      break;
    case Kind::Array:
      Release(Load<ArrayData*>());
      break;
    case Kind::Object:
      Release(Load<ObjectData*>());
      break;
    default:
      break;
  }
  _kind = Kind::Null;
}

Json::Type Json::GetType() const {
  switch (_kind) {
    case Kind::Null:
      return Type::Null;
    case Kind::Bool:
      return Type::Bool;
    case Kind::Integer:
      return Type::Integer;
    case Kind::Double:
      return Type::Double;
    case Kind::ShortText:
    case Kind::LongText:
      return Type::Text;
    case Kind::Array:
      return Type::Array;
    case Kind::Object:
      return Type::Object;
  }
  return Type::Null;
}

namespace {

/// The integer that a double stands for, if it is one and fits.
bool ToInteger(double value, int64_t& result) {
  // The upper bound is excluded: 2^63 is a double but no int64_t, and casting it would be
  // undefined. NaN fails the first comparison, the infinities fail the bounds.
  if (value != std::floor(value) || value < -9223372036854775808.0 || value >= 9223372036854775808.0) {
    return false;
  }
  result = static_cast<int64_t>(value);
  return true;
}

}  // namespace

bool Json::AsBool(bool fallback) const {
  switch (GetType()) {
    case Type::Bool:
    case Type::Integer:
      return Load<int64_t>() != 0;
    case Type::Double:
      return Load<double>() != 0;
    case Type::Text:
      return Text() == "true" || (Text() != "false" && AsLong(fallback) != 0);
    default:
      return fallback;
  }
}

int64_t Json::AsLong(int64_t fallback) const {
  int64_t result = 0;
  switch (GetType()) {
    case Type::Bool:
    case Type::Integer:
      return Load<int64_t>();
    case Type::Double:
      return ToInteger(std::trunc(Load<double>()), result) ? result : fallback;
    case Type::Text:
      // Tried as a whole number first, since a double would turn 9007199254740993 into
      // 9007199254740992. A text such as 3.9 comes to the second attempt and gives 3.
      if (const auto whole = ReadNumber<int64_t>(Text())) {
        return *whole;
      }
      if (const auto number = ReadNumber<double>(Text()); number && ToInteger(std::trunc(*number), result)) {
        return result;
      }
      return fallback;
    default:
      return fallback;
  }
}

int32_t Json::AsInt(int32_t fallback) const {
  const int64_t value = AsLong(fallback);
  // What doesn't survive the cast is out of range: 4294967297 would become 1, so the fallback is
  // given instead.
  return value == static_cast<int32_t>(value) ? static_cast<int32_t>(value) : fallback;
}

double Json::AsDouble(double fallback) const {
  switch (GetType()) {
    case Type::Bool:
    case Type::Integer:
      return static_cast<double>(Load<int64_t>());
    case Type::Double:
      return Load<double>();
    case Type::Text:
      return ReadNumber<double>(Text()).value_or(fallback);
    default:
      return fallback;
  }
}

std::string Json::AsText(std::string_view fallback) const {
  switch (GetType()) {
    case Type::Text:
      return std::string(Text());
    case Type::Bool:
    case Type::Integer:
    case Type::Double:
      return Write();
    default:
      return std::string(fallback);
  }
}

// The view points into this value or its heap text, so it must not be used after the value has
// changed, moved or gone.
std::string_view Json::Text() const {
  switch (_kind) {
    case Kind::ShortText:
      return {_bytes, _length};
    case Kind::LongText:
      return *Load<std::string*>();
    default:
      return {};
  }
}

size_t Json::Size() const {
  return _kind == Kind::Object ? Members().size() : Items().size();
}

std::span<const Json> Json::Items() const {
  return _kind == Kind::Array ? std::span<const Json>(Load<ArrayData*>()->items) : std::span<const Json>();
}

std::span<Json> Json::Items() {
  if (_kind != Kind::Array) {
    return {};
  }
  // Happens even if the caller only reads: from here on the array is lent, and each later copy
  // duplicates it. The pointer is stored again because Lent may have made a new array.
  Store(Lent(Load<ArrayData*>()), Kind::Array);
  return Load<ArrayData*>()->items;
}

const Json& Json::operator[](size_t index) const {
  const auto items = Items();
  return index < items.size() ? items[index] : None;
}

Json& Json::Add(Json value) {
  if (_kind == Kind::Null) {
    *this = Array();
  }
  if (_kind != Kind::Array) {
    throw std::logic_error("Json: Add on a value that is no array");
  }
  Store(Lent(Load<ArrayData*>()), Kind::Array);
  // The reference holds only until the array grows or shrinks again, which may move its items.
  return Load<ArrayData*>()->items.emplace_back(std::move(value));
}

void Json::RemoveAt(size_t index) {
  // The changeable Items is called here, which splits the array from other holders; without that
  // the erase below would show in their values too.
  if (index < Items().size()) {
    auto& items = Load<ArrayData*>()->items;
    items.erase(items.begin() + static_cast<std::ptrdiff_t>(index));
  }
}

std::span<const Json::Member> Json::Members() const {
  return _kind == Kind::Object ? std::span<const Member>(Load<ObjectData*>()->members)
                               : std::span<const Member>();
}

std::span<Json::Member> Json::Members() {
  if (_kind != Kind::Object) {
    return {};
  }
  Store(Lent(Load<ObjectData*>()), Kind::Object);
  return Load<ObjectData*>()->members;
}

const Json* Json::Find(std::string_view key) const {
  if (_kind != Kind::Object) {
    return nullptr;
  }
  const ObjectData& data = *Load<ObjectData*>();
  const size_t place = data.Find(key);
  return place == ObjectData::Missing ? nullptr : &data.members[place].value;
}

Json* Json::Find(std::string_view key) {
  // Must come before the data is loaded, since it may put an own copy in place of the shared
  // object. Even a search without a result does this.
  const std::span<Member> members = Members();
  const size_t place = members.empty() ? ObjectData::Missing : Load<ObjectData*>()->Find(key);
  return place == ObjectData::Missing ? nullptr : &members[place].value;
}

const Json& Json::operator[](std::string_view key) const {
  const Json* found = Find(key);
  return found ? *found : None;
}

Json& Json::Set(std::string_view key, Json value) {
  if (_kind == Kind::Null) {
    *this = Object();
  }
  if (_kind != Kind::Object) {
    throw std::logic_error("Json: Set on a value that is no object");
  }
  // A known key keeps its place among the members. If the key is new, this search has still made
  // the object this value's own, so Append below touches no other holder.
  if (Json* found = Find(key)) {
    return *found = std::move(value);
  }
  ObjectData& data = *Load<ObjectData*>();
  data.Append(key, std::move(value));
  return data.members.back().value;
}

bool Json::Remove(std::string_view key) {
  if (Find(key) == nullptr) {
    return false;
  }
  ObjectData& data = *Load<ObjectData*>();
  const size_t place = data.Find(key);
  data.members.erase(data.members.begin() + static_cast<std::ptrdiff_t>(place));
  // The members behind the erased one have moved down by one, so the numbers in the table are
  // wrong now; the next search that needs it builds it anew.
  data.places.clear();
  return true;
}

bool Json::Equals(const Json& other) const {
  if (GetType() != other.GetType()) {
    // Both comparisons are needed: 9007199254740993 and 9007199254740992.0 are equal as doubles
    // but not as integers, while 1 and 1.5 are equal only once the fraction is cut off.
    return IsNumber() && other.IsNumber() && AsDouble() == other.AsDouble() && AsLong() == other.AsLong();
  }
  switch (GetType()) {
    case Type::Null:
      return true;
    case Type::Bool:
    case Type::Integer:
      return Load<int64_t>() == other.Load<int64_t>();
    case Type::Double:
      return Load<double>() == other.Load<double>();
    case Type::Text:
      return Text() == other.Text();
    case Type::Array:
      return Load<ArrayData*>()->items == other.Load<ArrayData*>()->items;
    case Type::Object:
      break;
  }
  if (Members().size() != other.Members().size()) {
    return false;
  }
  // The order of members doesn't matter here, unlike that of array items. One direction is enough,
  // as the sizes are equal and Set adds no key twice.
  for (const Member& member : Members()) {
    const Json* found = other.Find(member.Key());
    if (found == nullptr || !member.value.Equals(*found)) {
      return false;
    }
  }
  return true;
}
