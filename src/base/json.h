// Json: a small value for everything that arrives or leaves as JSON, and the event parser beneath it.
//
//   Json answer = Json::Parse(text, &problem);     // or Null; `problem` then names line and column
//   int64_t id = answer["param"]["uid"].AsLong();  // what is missing reads as Null, and Null as the fallback
//   Json body = Json::Object({{"op", "Player:Mute"}, {"args", Json::Array({1, 2})}});
//
// Members keep their order, also after removal; a repeated key keeps its first place and its last value;
// equality ignores the order of members. Integers of 64 bits are exact, doubles read back to the bit.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class Json {
 public:
  enum class Type : uint8_t { Null, Bool, Integer, Double, Text, Array, Object };
  struct Member;

  Json() = default;
  Json(std::nullptr_t) {}
  Json(bool value);
  template <class T>
  requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) Json(T value)
      : Json(static_cast<int64_t>(value), 0) {}
  Json(double value);
  Json(std::string_view text);
  Json(const std::string& text) : Json(std::string_view(text)) {}
  Json(const char* text) : Json(std::string_view(text)) {}
  static Json Array(std::initializer_list<Json> items = {});
  static Json Object(std::initializer_list<std::pair<std::string_view, Json>> members = {});

  Json(const Json& other);
  Json(Json&& other) noexcept;
  Json& operator=(const Json& other);
  Json& operator=(Json&& other) noexcept;
  ~Json() { Clear(); }

  /// Reads one value. On failure the result is Null and `problem` says what is wrong and where.
  static Json Parse(std::string_view text, std::string* problem = nullptr);
  std::string Write() const;
  std::string WritePretty() const;

  Type GetType() const;
  bool IsNull() const { return GetType() == Type::Null; }
  bool IsBool() const { return GetType() == Type::Bool; }
  bool IsInteger() const { return GetType() == Type::Integer; }
  bool IsDouble() const { return GetType() == Type::Double; }
  bool IsNumber() const { return IsInteger() || IsDouble(); }
  bool IsText() const { return GetType() == Type::Text; }
  bool IsArray() const { return GetType() == Type::Array; }
  bool IsObject() const { return GetType() == Type::Object; }

  // Lenient reads: a number may stand as a text and the other way round; what doesn't fit gives the fallback.
  bool AsBool(bool fallback = false) const;
  int32_t AsInt(int32_t fallback = 0) const;
  int64_t AsLong(int64_t fallback = 0) const;
  double AsDouble(double fallback = 0) const;
  /// A text as it is, a number or bool as JSON writes it, anything else as the fallback.
  std::string AsText(std::string_view fallback = {}) const;
  /// The characters of a text, nothing for other types. Valid while this value stays where it is.
  std::string_view Text() const;

  /// Number of items or members.
  size_t Size() const;
  bool IsEmpty() const { return Size() == 0; }

  // Arrays. Reading past the end gives Null.
  std::span<const Json> Items() const;
  std::span<Json> Items();
  const Json& operator[](int index) const { return (*this)[static_cast<size_t>(index)]; }
  const Json& operator[](size_t index) const;
  /// Appends to an array; Null becomes an array first.
  Json& Add(Json value);
  void RemoveAt(size_t index);

  // Objects. Reading a missing member gives Null.
  std::span<const Member> Members() const;
  std::span<Member> Members();
  const Json& operator[](std::string_view key) const;
  const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const Json* Find(std::string_view key) const;
  Json* Find(std::string_view key);
  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  /// Adds or replaces a member; Null becomes an object first.
  Json& Set(std::string_view key, Json value);
  bool Remove(std::string_view key);

  friend bool operator==(const Json& a, const Json& b) { return a.Equals(b); }

 private:
  enum class Kind : uint8_t { Null, Bool, Integer, Double, ShortText, LongText, Array, Object };
  struct ObjectData;
  static constexpr size_t ShortLength = 14;

  Json(int64_t value, int);
  bool Equals(const Json& other) const;
  void Clear();
  template <class T>
  T Load() const;
  template <class T>
  void Store(T value, Kind kind);

  // 16 bytes: a short text, or a number or pointer in the first eight.
  alignas(8) char _bytes[ShortLength] = {};
  uint8_t _length = 0;
  Kind _kind = Kind::Null;
};

struct Json::Member {
  Json name;
  Json value;
  std::string_view Key() const { return name.Text(); }
};

/// What a parser tells about a text, in its order. A false answer ends the parse with `Problem()`.
class JsonEvents {
 public:
  virtual ~JsonEvents() = default;
  virtual bool OnObjectBegin() = 0;
  virtual bool OnObjectEnd() = 0;
  virtual bool OnArrayBegin() = 0;
  virtual bool OnArrayEnd() = 0;
  virtual bool OnKey(std::string_view key) = 0;
  virtual bool OnText(std::string_view text) = 0;
  virtual bool OnInteger(int64_t value) = 0;
  virtual bool OnDouble(double value) = 0;
  virtual bool OnBool(bool value) = 0;
  virtual bool OnNull() = 0;
  virtual std::string Problem() const { return "unexpected content"; }
};

/// Walks a text and reports its content. Returns whether it was read whole; otherwise `problem` says what is
/// wrong and in which line and column. Nesting ends at 256 levels; a leading byte-order mark is skipped.
bool ParseJson(std::string_view text, JsonEvents& events, std::string* problem = nullptr);
