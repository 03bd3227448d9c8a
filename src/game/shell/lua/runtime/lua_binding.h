// LuaBinding: the white list of what scripts may use of the client. Each binding names a class and its
// members:
//
//   const LuaBinding event = LuaBinding::Of<LuaEvent>("LuaEvent")
//                                .Function("New", [](std::string type) { ... })
//                                .Function("GetEventType", &LuaEvent::GetEventType)
//                                .Field("Parameter", &LuaEvent::Parameter);
//   local event = LuaEvent.New("won")   -- in a script; then event:GetEventType(), event.Parameter
//
// Arguments and results are converted by their types (lua_conversion.h).
#pragma once

#include <array>
#include <functional>
#include <map>
#include <span>
#include <string>

#include "game/shell/lua/runtime/lua_conversion.h"

using LuaNative = std::function<LuaValue(LuaEnvironment& caller, std::span<const LuaValue> arguments)>;

class LuaBinding {
 public:
  enum Kind { Functions, Getters, Setters };

  /// For a class without objects in scripts' hands.
  explicit LuaBinding(const std::string& name) : _entry(&Entries()[name]) {}

  /// For objects or values of class T; `base` names another binding whose members they have too.
  template <class T>
  static LuaBinding Of(const std::string& name, const std::string& base = {}) {
    LuaBinding binding(name);
    binding._entry->base = base.empty() ? nullptr : &Entries()[base];
    binding._entry->isOne = [](const Managed& object) {
      return dynamic_cast<const lua_conversion::Carrier<T>*>(&object) != nullptr;
    };
    return binding;
  }

  /// A lambda, a function, or a method, which takes its object first.
  template <class F>
  LuaBinding Function(const std::string& name, F function) const {
    return Add(Functions, name, Wrap(function));
  }

  /// A method of the single instance of its class, which scripts call without an object.
  template <class R, class C, class... A>
  LuaBinding OfInstance(const std::string& name, R (C::*method)(A...)) const {
    return Function(name, [method](A... arguments) -> R { return (C::Instance().*method)(arguments...); });
  }
  template <class R, class C, class... A>
  LuaBinding OfInstance(const std::string& name, R (C::*method)(A...) const) const {
    return Function(name, [method](A... arguments) -> R { return (C::Instance().*method)(arguments...); });
  }

  /// What scripts read as object.name.
  template <class Get>
  LuaBinding Property(const std::string& name, Get get) const {
    return Add(Getters, name, Wrap(get));
  }
  /// And may write.
  template <class Get, class Set>
  LuaBinding Property(const std::string& name, Get get, Set set) const {
    return Add(Setters, name, Wrap(set)).Property(name, get);
  }
  template <class M, class C>
  LuaBinding Field(const std::string& name, M C::*field) const {
    return Property(
        name, [field](const C& self) { return self.*field; },
        [field](C& self, const M& value) { self.*field = value; });
  }

  struct Entry {
    const Entry* base = nullptr;
    bool (*isOne)(const Managed&) = nullptr;
    std::array<std::map<std::string, LuaNative, std::less<>>, 3> members;  // by kind
  };
  static const std::map<std::string, Entry>& All() { return Entries(); }
  /// From the binding that is nearest to the object's class, or from its bases; null when none has it.
  static const LuaNative* FindMember(const Managed& object, Kind kind, std::string_view name);

 private:
  static std::map<std::string, Entry>& Entries();
  LuaBinding Add(Kind kind, const std::string& name, LuaNative native) const;
  /// Nil where the script has left one out.
  static const LuaValue& Argument(std::span<const LuaValue> arguments, size_t place);

  template <class R, class... A, class F, size_t... I>
  static LuaNative Convert(F function, std::index_sequence<I...>) {
    return
        [function](LuaEnvironment& caller, [[maybe_unused]] std::span<const LuaValue> arguments) -> LuaValue {
          using lua_conversion::From;
          if constexpr (std::is_void_v<R>) {
            std::invoke(function, From<std::remove_cvref_t<A>>(Argument(arguments, I))...);
            return {};
          } else {
            return lua_conversion::To(
                caller, std::invoke(function, From<std::remove_cvref_t<A>>(Argument(arguments, I))...));
          }
        };
  }

  template <class R, class... A>
  static LuaNative Wrap(R (*function)(A...)) {
    return Convert<R, A...>(function, std::index_sequence_for<A...>());
  }
  template <class R, class C, class... A>
  static LuaNative Wrap(R (C::*method)(A...)) {
    return Convert<R, C, A...>(method, std::index_sequence_for<C, A...>());
  }
  template <class R, class C, class... A>
  static LuaNative Wrap(R (C::*method)(A...) const) {
    return Convert<R, C, A...>(method, std::index_sequence_for<C, A...>());
  }
  template <class F>
  requires std::is_class_v<F>
  static LuaNative Wrap(F lambda) {
    return [lambda]<class R, class... A>(R (F::*)(A...) const) {
      return Convert<R, A...>(lambda, std::index_sequence_for<A...>());
    }(&F::operator());
  }

  Entry* _entry;
};
