// What passes between scripts and the client: plain values, the script's tables and functions, and client
// objects.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/format.h"
#include "base/managed.h"

class Json;
struct lua_State;
class LuaEnvironment;
struct LuaBridge;
struct LuaObject;
class LuaTable;
class LuaFunction;

/// A value that lives in the script's world; it is let go when the last copy of this reference ends.
class LuaReference {
 public:
  LuaReference() = default;
  explicit operator bool() const { return _slot != nullptr; }

 protected:
  friend class LuaEnvironment;
  friend struct LuaBridge;
  struct Slot;
  std::shared_ptr<Slot> _slot;
};

using LuaValue =
    std::variant<std::monostate, bool, int64_t, double, std::string, LuaTable, LuaFunction, LuaObject>;

class LuaTable : public LuaReference {
 public:
  LuaValue Get(std::string_view key) const;
  void Set(std::string_view key, const LuaValue& value) const;
  /// Appends to a list.
  void Add(const LuaValue& value) const;
  /// A function by its name; none when there is no such function.
  LuaFunction GetFunction(std::string_view name) const;
  std::vector<std::pair<LuaValue, LuaValue>> Entries() const;
};

class LuaFunction : public LuaReference {
 public:
  /// Calls it and gives its first result. Does nothing when there is no function. A script error is logged
  /// with the script's name and gives nothing.
  template <class... A>
  LuaValue operator()(const A&... arguments) const;
  LuaValue Call(const std::vector<LuaValue>& arguments) const;
};

/// A client object in a script's hands.
struct LuaObject {
  std::shared_ptr<Managed> object;
  bool operator==(const LuaObject&) const = default;
};

template <class... A>
LuaValue LuaFunction::operator()(const A&... arguments) const {
  return Call({LuaValue(arguments)...});
}

inline LuaValue ToLua(const Managed* object) {
  return object ? LuaValue(LuaObject{std::const_pointer_cast<Managed>(object->weak_from_this().lock())})
                : LuaValue();
}

template <class T>
std::shared_ptr<T> ObjectOf(const LuaValue& value) {
  const auto* held = std::get_if<LuaObject>(&value);
  return held ? std::dynamic_pointer_cast<T>(held->object) : nullptr;
}

/// Tables become objects, or arrays when all their keys are numbers.
Json ToJson(const LuaValue& value);

/// A text or number as a text, anything else as nothing.
std::string TextOf(const LuaValue& value);
