// How the structs that are generated from the schemas turn into JSON and back.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"

namespace server {

/// Numbers by the id of a table's row: a cost, a reward, an army.
using Amounts = OrderedMap<int64_t, int64_t>;

struct Codec {
  bool (*read)(const Json& json, void* value);
  Json (*write)(const void* value);
};

struct Field {
  std::string_view name;
  size_t offset;
  const Codec* codec;
  bool isSigned = false;  // an argument that may be negative
};

/// Where the members of a generated struct lie. The columns of a database's key come first.
struct Layout {
  std::string_view name;
  std::span<const Field> fields;
  size_t keySize;

  /// The name of the first member that has the wrong type; empty when all fit. Null leaves a member as it is.
  std::string_view Read(const Json& json, void* object) const;
  Json Write(const void* object) const;
};

template <class T>
concept Generated = requires { T::StructLayout(); };

namespace codec {

// Read is false for a value of another type.
bool Read(const Json& json, int64_t& value);
bool Read(const Json& json, double& value);
bool Read(const Json& json, bool& value);
bool Read(const Json& json, std::string& value);
bool Read(const Json& json, Json& value);
bool Read(const Json& json, Amounts& value);
bool ReadKey(std::string_view text, int64_t& key);
bool ReadKey(std::string_view text, std::string& key);
std::string KeyText(int64_t key);
std::string KeyText(const std::string& key);
Json Write(const Amounts& value);

template <class T>
bool Read(const Json& json, T& value);
template <class T>
bool Read(const Json& json, std::optional<T>& value);
template <class T>
bool Read(const Json& json, std::vector<T>& list);
template <class K, class V>
bool Read(const Json& json, OrderedMap<K, V>& map);

template <class T>
Json Write(const T& value);
template <class T>
Json Write(const std::optional<T>& value);
template <class T>
Json Write(const std::vector<T>& list);
template <class K, class V>
Json Write(const OrderedMap<K, V>& map);

template <class T>
bool Read(const Json& json, T& value) {
  if constexpr (std::is_enum_v<T>) {
    value = static_cast<T>(json.AsInt());
    return json.IsInteger();
  } else {
    return json.IsObject() && T::StructLayout().Read(json, &value).empty();
  }
}

template <class T>
bool Read(const Json& json, std::optional<T>& value) {
  return json.IsNull() || Read(json, value.emplace());
}

template <class T>
bool Read(const Json& json, std::vector<T>& list) {
  for (const Json& item : json.Items()) {
    T value{};
    if (!Read(item, value)) {
      return false;
    }
    list.push_back(std::move(value));
  }
  return json.IsArray();
}

template <class K, class V>
bool Read(const Json& json, OrderedMap<K, V>& map) {
  for (const Json::Member& member : json.Members()) {
    K key{};
    if (!ReadKey(member.Key(), key) || !Read(member.value, map[key])) {
      return false;
    }
  }
  return json.IsObject();
}

template <class T>
Json Write(const T& value) {
  if constexpr (std::is_enum_v<T>) {
    return static_cast<int64_t>(value);
  } else if constexpr (Generated<T>) {
    return T::StructLayout().Write(&value);
  } else {
    return value;
  }
}

template <class T>
Json Write(const std::optional<T>& value) {
  return value ? Write(*value) : Json();
}

template <class T>
Json Write(const std::vector<T>& list) {
  Json json = Json::Array();
  for (const T& item : list) {
    json.Add(Write(item));
  }
  return json;
}

template <class K, class V>
Json Write(const OrderedMap<K, V>& map) {
  Json json = Json::Object();
  for (const auto& [key, value] : map) {
    json.Set(KeyText(key), Write(value));
  }
  return json;
}

/// Throws: the server has stored or packed something that its own schemas don't describe.
[[noreturn]] void Misfit(const Json& json);

}  // namespace codec

template <class T>
inline constexpr Codec CodecOf{
    [](const Json& json, void* value) { return codec::Read(json, *static_cast<T*>(value)); },
    [](const void* value) { return codec::Write(*static_cast<const T*>(value)); }};

/// Of a generated struct, or of lists and maps of them and of plain values.
template <class T>
Json ToJson(const T& value) {
  return codec::Write(value);
}

/// For what the server has written itself, such as a job's trace. Null gives the empty value.
template <class T>
T FromJson(const Json& json) {
  T value{};
  if (!json.IsNull() && !codec::Read(json, value)) {
    codec::Misfit(json);
  }
  return value;
}

}  // namespace server
