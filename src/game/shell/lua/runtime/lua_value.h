// What passes between scripts and the client: plain values, the script's tables and functions, and client
// objects.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/managed.h"

class Json;
class LuaFunction;
class LuaTable;
class LuaWorld;

/// A client object in a script's hands.
struct LuaObject {
  std::shared_ptr<Managed> object;
  bool isHeld = true;  // false: the script doesn't keep it alive
};

using LuaValue =
    std::variant<std::monostate, bool, int64_t, double, std::string, LuaTable, LuaFunction, LuaObject>;

/// A value that lives among the scripts; it is let go when the last copy of this reference ends. One that
/// outlives its environment reads as nothing.
class LuaReference {
 public:
  explicit operator bool() const { return _slot != nullptr; }

 protected:
  friend class LuaWorld;
  struct Slot;

  /// Null when there is no value, or no environment any more.
  std::shared_ptr<LuaWorld> World() const;

  std::shared_ptr<Slot> _slot;
};

class LuaTable : public LuaReference {
 public:
  /// The table's own entry, whatever its metatable says.
  LuaValue Get(std::string_view key) const;
  void Set(const LuaValue& key, const LuaValue& value) const;
  /// Appends to a list.
  void Add(const LuaValue& value) const;
  /// None when there is no function of that name.
  LuaFunction GetFunction(std::string_view name) const;
  /// Those of a list come first, in their order.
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

template <class... A>
LuaValue LuaFunction::operator()(const A&... arguments) const {
  return Call({LuaValue(arguments)...});
}

LuaValue ToLua(const Managed* object);

/// Null for any other value, for an object of another class and for a destroyed one.
template <class T>
std::shared_ptr<T> ObjectOf(const LuaValue& value) {
  const auto* held = std::get_if<LuaObject>(&value);
  return held && held->object && held->object->IsAlive() ? std::dynamic_pointer_cast<T>(held->object)
                                                         : nullptr;
}

inline bool IsNil(const LuaValue& value) {
  return std::holds_alternative<std::monostate>(value);
}

/// As scripts have it: everything but nil and false.
bool IsTrue(const LuaValue& value);

/// A text or number as a text, anything else as the empty one.
std::string TextOf(const LuaValue& value);

/// Tables become objects, or arrays when all their keys are numbers. Throws std::invalid_argument for a table
/// that holds itself.
Json ToJson(const LuaValue& value);
