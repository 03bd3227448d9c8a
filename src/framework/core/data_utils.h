// DataUtils: between JSON and the game's own values. What doesn't fit gives a default and a warning, never a
// stop.
//
//   auto versions = DataUtils::FromJson<OrderedMap<std::string, std::string>>(text);
//
// A record joins in with `void ReadJson(const Json& token)`, and `Json ToJson() const` to be written.
#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"

namespace Brimwork {

namespace data_detail {

// Converts between JSON tokens and C++ values through Codec<T>, which is chosen at compile time
// and nests for lists, maps and pointers. A codec throws through Refuse when a token doesn't fit;
// DataUtils::Read catches that and turns it into a text, and its callers decide whether to warn
// and what to return. IDataParser lets a manager swap the parsing step, while the conversion to a
// type stays with DataUtils.
template <class T>
struct Codec;

[[noreturn]] void Refuse(const Json& token, std::string_view wanted);

}  // namespace data_detail

class DataUtils {
 public:
  static constexpr std::string_view CHANNEL = "DataUtils";

  template <class T>
  static T FromJson(std::string_view json) {
    T value{};
    std::string problem;
    const Json token = Json::Parse(json, &problem);
    if (problem.empty()) {
      // Runs only on a text that parsed, so the first problem is the one reported.
      problem = Read(token, value);
    }
    if (!problem.empty()) {
      WarnParse(json, problem);
      // A fresh value, since a codec may have filled part of the other one before it threw.
      return T{};
    }
    return value;
  }

  /// Fills the members that the text has; the others keep their values.
  template <class T>
  static void UpdateObject(std::string_view json, T& target) {
    std::string problem;
    const Json token = Json::Parse(json, &problem);
    if (problem.empty()) {
      // Works on target itself: when a codec throws midway, what it has written so far stays.
      problem = Read(token, target);
    }
    if (!problem.empty()) {
      Warn(problem);
    }
  }

  template <class T>
  static T ToObject(const Json& token) {
    T value{};
    const std::string problem = Read(token, value);
    if (!problem.empty()) {
      Warn(problem);
      return T{};
    }
    return value;
  }

  /// False, with T's default and no log line, when the token is nothing of the kind.
  template <class T>
  static bool TryParse(const Json& token, T& result) {
    // Cleared first, because a record's ReadJson may leave alone the members that the token lacks.
    result = T{};
    if (!Read(token, result).empty()) {
      result = T{};
      return false;
    }
    return true;
  }

  template <class T>
  static Json FromObject(const T& data) {
    // Exceptions pass through here; ToJson catches them and returns an empty text.
    return data_detail::Codec<T>::Write(data);
  }

  template <class T>
  static std::string ToJson(const T& data) {
    try {
      return FromObject(data).Write();
    } catch (const std::exception& problem) {
      Warn(problem.what());
      return "";
    }
  }

 private:
  /// What was wrong; empty when all was well.
  template <class T>
  static std::string Read(const Json& token, T& value) {
    try {
      // A record's ReadJson can reject its token in the same way as the codecs, by throwing a
      // std::exception.
      data_detail::Codec<T>::Read(token, value);
      return "";
    } catch (const std::exception& problem) {
      return problem.what();
    }
  }

  static void Warn(const std::string& problem);
  static void WarnParse(std::string_view json, const std::string& problem);
};

/// The parser that managers take in their configuration.
class IDataParser {
 public:
  virtual ~IDataParser() = default;
  /// Null, with a warning, for a text that is no JSON.
  virtual Json Parse(std::string_view source) = 0;
  virtual std::string ToJson(const Json& data) = 0;

  template <class T>
  T FromJson(std::string_view source) {
    const Json token = Parse(source);
    // Null stands for a failed parse as well as for the JSON text null; neither gets a warning
    // from ToObject.
    return token.IsNull() ? T{} : DataUtils::ToObject<T>(token);
  }
};

class DataParser : public IDataParser {
 public:
  Json Parse(std::string_view source) override { return DataUtils::FromJson<Json>(source); }
  std::string ToJson(const Json& data) override { return data.Write(); }
};

namespace data_detail {

template <class T>
struct Codec {
  static void Read(const Json& token, T& value) {
    if constexpr (std::is_same_v<T, Json>) {
      // This branch and the one for bool come before the integral one, which would also match
      // bool.
      value = token;
    } else if constexpr (std::is_same_v<T, bool>) {
      // Asked twice with opposite defaults: a token that holds no truth value hands back each
      // default, so the answers differ.
      value = token.AsBool(false);
      if (value != token.AsBool(true)) {
        Refuse(token, "a truth value");
      }
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
      // The defaults 0 and 1 expose a token without a number, and the cast there and back exposes
      // a value that is too large: 300 for a uint8_t becomes 44 and is refused. An enum is checked
      // for range only, not for whether the number has a name.
      const int64_t number = token.AsLong(0);
      if (number != token.AsLong(1) || static_cast<int64_t>(static_cast<T>(number)) != number) {
        Refuse(token, "a whole number that fits");
      }
      value = static_cast<T>(number);
    } else if constexpr (std::is_floating_point_v<T>) {
      const double number = token.AsDouble(0);
      if (number != token.AsDouble(1)) {
        Refuse(token, "a number");
      }
      value = static_cast<T>(number);
    } else if constexpr (std::is_same_v<T, std::string>) {
      if (token.IsArray() || token.IsObject()) {
        Refuse(token, "a text");
      }
      value = token.AsText();
    } else {
      if (!token.IsObject()) {
        Refuse(token, "an object");
      }
      // Record types need a ReadJson member; a type without one fails to compile here.
      value.ReadJson(token);
    }
  }

  static Json Write(const T& value) {
    if constexpr (std::is_enum_v<T>) {
      return Json(static_cast<int64_t>(value));
    } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string> ||
                         std::is_same_v<T, Json>) {
      return Json(value);
    } else {
      return value.ToJson();
    }
  }
};

template <class T>
struct Codec<std::vector<T>> {
  static void Read(const Json& token, std::vector<T>& value) {
    if (!token.IsArray()) {
      Refuse(token, "a list");
    }
    // Old items are dropped, so each item is read into a default value.
    value.assign(token.Size(), T());
    for (size_t i = 0; i < value.size(); ++i) {
      Codec<T>::Read(token[i], value[i]);
    }
  }
  static Json Write(const std::vector<T>& value) {
    Json list = Json::Array();
    for (const T& item : value) {
      list.Add(Codec<T>::Write(item));
    }
    return list;
  }
};

/// Keys that are numbers stand as texts in JSON.
template <class K, class T>
struct Codec<OrderedMap<K, T>> {
  static void Read(const Json& token, OrderedMap<K, T>& value) {
    if (!token.IsObject()) {
      Refuse(token, "an object");
    }
    value.clear();
    for (const Json::Member& member : token.Members()) {
      K key{};
      // The name is handed over as a text token, so turning "12" into an int key is left to the
      // integer codec.
      Codec<K>::Read(member.name, key);
      // A repeated key is read into the same slot again.
      Codec<T>::Read(member.value, value[key]);
    }
  }
  static Json Write(const OrderedMap<K, T>& value) {
    Json object = Json::Object();
    for (const auto& [key, item] : value) {
      object.Set(Codec<K>::Write(key).AsText(), Codec<T>::Write(item));
    }
    return object;
  }
};

template <class T>
struct Codec<std::shared_ptr<T>> {
  static void Read(const Json& token, std::shared_ptr<T>& value) {
    value = nullptr;
    if (!token.IsNull()) {
      // A new object, so other holders of the old pointer keep their value unchanged.
      value = std::make_shared<T>();
      Codec<T>::Read(token, *value);
    }
  }
  static Json Write(const std::shared_ptr<T>& value) { return value ? Codec<T>::Write(*value) : Json(); }
};

}  // namespace data_detail

}  // namespace Brimwork
