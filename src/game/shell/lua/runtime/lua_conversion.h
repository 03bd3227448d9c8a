// Between the values of scripts and the types that client functions take and give.
//
// Numbers, texts and truth values are themselves; tables stand for Json and lists. Objects are checked: a
// script can't hand over one of another class, or one that was destroyed. Any other type travels as a copy in
// a LuaBox.
#pragma once

#include <cmath>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "base/json.h"
#include "base/ref.h"
#include "game/shell/lua/runtime/lua_environment.h"

template <class T>
struct LuaBox : Managed {
  explicit LuaBox(T given) : value(std::move(given)) {}
  T value;
};

namespace lua_conversion {

template <class T, template <class...> class Template>
inline constexpr bool IsA = false;
template <class... A, template <class...> class Template>
inline constexpr bool IsA<Template<A...>, Template> = true;

template <class T>
concept Object = std::is_base_of_v<Managed, T>;

/// What stands in a script's hands for a T.
template <class T>
using Carrier = std::conditional_t<Object<T>, T, LuaBox<T>>;

double NumberFrom(const LuaValue& value);
int64_t IntegerFrom(const LuaValue& value);

template <class T>
const T& Held(const LuaValue& value) {
  const T* held = std::get_if<T>(&value);
  return held ? *held : throw std::invalid_argument("a table or a function is missing");
}

/// The object or the boxed value, which lives as long as the LuaValue does.
template <class T>
T& Referred(const LuaValue& value) {
  const auto object = ObjectOf<Carrier<T>>(value);
  if (!object) {
    throw std::invalid_argument("an object of another class, or a destroyed one");
  }
  if constexpr (Object<T>) {
    return *object;
  } else {
    return object->value;
  }
}

/// An argument for a parameter of type T, or of a reference to one. Throws std::invalid_argument.
template <class T>
decltype(auto) From(const LuaValue& value) {
  if constexpr (std::is_same_v<T, LuaValue>) {
    return (value);
  } else if constexpr (std::is_same_v<T, bool>) {
    return IsTrue(value);
  } else if constexpr (std::is_enum_v<T>) {
    return static_cast<T>(From<std::underlying_type_t<T>>(value));
  } else if constexpr (std::is_integral_v<T>) {
    const int64_t integer = IntegerFrom(value);
    return std::in_range<T>(integer) ? static_cast<T>(integer)
                                     : throw std::invalid_argument("a number out of range");
  } else if constexpr (std::is_floating_point_v<T>) {
    return static_cast<T>(NumberFrom(value));
  } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, std::string_view>) {
    return TextOf(value);
  } else if constexpr (std::is_same_v<T, Json>) {
    return ToJson(value);
  } else if constexpr (std::is_base_of_v<LuaReference, T>) {
    return Held<T>(value);
  } else if constexpr (IsA<T, std::optional>) {
    return IsNil(value) ? T() : T(From<typename T::value_type>(value));
  } else if constexpr (IsA<T, std::vector>) {
    T list;
    for (const auto& [place, item] : Held<LuaTable>(value).Entries()) {
      list.push_back(From<typename T::value_type>(item));
    }
    return list;
  } else if constexpr (IsA<T, std::shared_ptr>) {
    return Shared(&Referred<typename T::element_type>(value));
  } else if constexpr (std::is_pointer_v<T>) {
    return IsNil(value) ? nullptr : &Referred<std::remove_cv_t<std::remove_pointer_t<T>>>(value);
  } else {
    return Referred<T>(value);
  }
}

template <class T>
LuaValue To(LuaEnvironment& environment, const T& value) {
  if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, LuaValue> ||
                std::is_base_of_v<LuaReference, T>) {
    return value;
  } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
    return static_cast<int64_t>(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    return static_cast<double>(value);
  } else if constexpr (std::is_constructible_v<std::string, T>) {
    return std::string(value);
  } else if constexpr (std::is_same_v<T, Json>) {
    return environment.ToValue(value);
  } else if constexpr (IsA<T, std::vector>) {
    const LuaTable list = environment.NewTable();
    for (const auto& item : value) {
      list.Add(To(environment, item));
    }
    return list;
  } else if constexpr (IsA<T, std::optional> || IsA<T, std::shared_ptr> || IsA<T, Ref> ||
                       std::is_pointer_v<T>) {
    return value ? To(environment, *value) : LuaValue();
  } else if constexpr (Object<T>) {
    return ToLua(&value);
  } else {
    return LuaObject{std::make_shared<LuaBox<T>>(value)};
  }
}

}  // namespace lua_conversion
