// LuaBinding: the white list of what scripts may use of the client. Each binding names a class and its operations:
//
//   static const LuaBinding binding = LuaBinding("EventManager")
//       .Function("TriggerEvent", [](std::shared_ptr<LuaEvent> event) { EventManager::Instance().TriggerEvent(*event); });
//
// Functions are called as EventManager.TriggerEvent(event); an object's own operations take it first, as
// event:GetEventType() does. Arguments and results are converted by their types.
#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "game/shell/lua/lua_value.h"

using LuaNative = std::function<LuaValue(const std::vector<LuaValue>& arguments)>;

namespace lua_detail {

template <class T>
struct Converter {
  static T From(const LuaValue& value) {
    if constexpr (std::is_same_v<T, LuaValue>) {
      return value;
    } else if constexpr (std::is_same_v<T, bool>) {
      const auto* flag = std::get_if<bool>(&value);
      return flag ? *flag : value.index() != 0;
    } else if constexpr (std::is_arithmetic_v<T>) {
      if (const auto* integer = std::get_if<int64_t>(&value)) {
        return static_cast<T>(*integer);
      }
      if (const auto* number = std::get_if<double>(&value)) {
        return static_cast<T>(*number);
      }
      throw std::invalid_argument("a number is needed");
    } else if constexpr (std::is_enum_v<T>) {
      return static_cast<T>(Converter<int64_t>::From(value));
    } else if constexpr (std::is_same_v<T, std::string>) {
      return TextOf(value);
    } else {
      const auto* held = std::get_if<T>(&value);  // a table or a function
      return held ? *held : T();
    }
  }
};

/// Objects are checked: a script can't hand over one of another class, or one that was destroyed.
template <class T>
struct Converter<std::shared_ptr<T>> {
  static std::shared_ptr<T> From(const LuaValue& value) {
    const auto* held = std::get_if<LuaObject>(&value);
    return held && held->object && held->object->IsAlive() ? std::dynamic_pointer_cast<T>(held->object) : nullptr;
  }
};
template <class T>
struct Converter<T&> {
  static T& From(const LuaValue& value) {
    const auto object = Converter<std::shared_ptr<T>>::From(value);
    return object ? *object : throw std::invalid_argument("an object of another class, or a destroyed one");
  }
};

template <class T>
LuaValue Result(T&& value) {
  using V = std::remove_cvref_t<T>;
  if constexpr (std::is_same_v<V, LuaValue>) {
    return std::forward<T>(value);
  } else if constexpr (std::is_same_v<V, bool>) {
    return LuaValue(std::in_place_type<bool>, value);
  } else if constexpr (std::is_integral_v<V> || std::is_enum_v<V>) {
    return static_cast<int64_t>(value);
  } else if constexpr (std::is_floating_point_v<V>) {
    return static_cast<double>(value);
  } else if constexpr (std::is_constructible_v<std::string, V>) {
    return std::string(std::forward<T>(value));
  } else if constexpr (std::is_convertible_v<V, std::shared_ptr<Managed>>) {
    return value ? LuaValue(LuaObject{std::forward<T>(value)}) : LuaValue();
  } else if constexpr (std::is_pointer_v<V>) {
    return ToLua(value);
  } else {
    return LuaValue(std::forward<T>(value));
  }
}

template <class F, class R, class C, class... A, size_t... I>
LuaNative Wrap(F function, R (C::*)(A...) const, std::index_sequence<I...>) {
  return [function = std::move(function)](const std::vector<LuaValue>& arguments) -> LuaValue {
    static const LuaValue none;
    const auto argument = [&arguments](size_t i) -> const LuaValue& { return i < arguments.size() ? arguments[i] : none; };
    (void)argument;
    using Kept = std::tuple<std::conditional_t<std::is_same_v<A, std::remove_cvref_t<A>&>, A, std::remove_cvref_t<A>>...>;
    Kept values(Converter<std::tuple_element_t<I, Kept>>::From(argument(I))...);
    if constexpr (std::is_void_v<R>) {
      function(std::get<I>(values)...);
      return {};
    } else {
      return Result(function(std::get<I>(values)...));
    }
  };
}

template <class F, class R, class C, class... A>
LuaNative Wrap(F function, R (C::*signature)(A...) const) {
  return Wrap(std::move(function), signature, std::index_sequence_for<A...>());
}

}  // namespace lua_detail

class LuaBinding {
 public:
  /// For a class without objects in scripts' hands.
  explicit LuaBinding(std::string name);
  /// For objects of class T; `base` is the name of another binding whose operations they have too.
  template <class T>
  static LuaBinding Of(std::string name, std::string base = {}) {
    LuaBinding binding(std::move(name));
    binding._entry->base = std::move(base);
    AddType(typeid(T), binding._entry->name, [](const Managed& object) { return dynamic_cast<const T*>(&object) != nullptr; });
    return binding;
  }

  template <class F>
    requires std::is_class_v<F>
  LuaBinding Function(std::string name, F function) const {
    _entry->functions[std::move(name)] = lua_detail::Wrap(std::move(function), &F::operator());
    return *this;
  }
  template <class R, class... A>
  LuaBinding Function(std::string name, R (*function)(A...)) const {
    return Function(std::move(name), [function](A... arguments) { return function(std::move(arguments)...); });
  }
  /// A field that scripts read, as object.name, and may write where there is a setter.
  template <class Get>
  LuaBinding Field(std::string name, Get get) const {
    _entry->getters[std::move(name)] = lua_detail::Wrap(std::move(get), &Get::operator());
    return *this;
  }
  template <class Get, class Set>
  LuaBinding Field(std::string name, Get get, Set set) const {
    _entry->setters[name] = lua_detail::Wrap(std::move(set), &Set::operator());
    return Field(std::move(name), std::move(get));
  }

  struct Entry {
    std::string name;
    std::string base;
    std::map<std::string, LuaNative, std::less<>> functions;
    std::map<std::string, LuaNative, std::less<>> getters;
    std::map<std::string, LuaNative, std::less<>> setters;
  };
  static const std::map<std::string, std::shared_ptr<Entry>>& All();
  /// The binding of an object's class, or of one that it derives from.
  static const Entry* Find(const Managed& object);
  static const Entry* Find(const std::string& name);

 private:
  static void AddType(const std::type_info& type, const std::string& name, bool (*isOne)(const Managed&));
  std::shared_ptr<Entry> _entry;
};
