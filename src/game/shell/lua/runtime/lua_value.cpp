// Reads and writes the scripts' tables, and calls their functions.
#include "game/shell/lua/runtime/lua_value.h"

#include <algorithm>
#include <stdexcept>

#include "base/format.h"
#include "base/json.h"
#include "game/shell/lua/runtime/lua_world.h"

namespace {

// Converts script values to Json, texts and truth values, and carries out what LuaTable and
// LuaFunction offer. Each access asks World() whether the environment still lives, opens a
// ClientWork, pushes the reference and works on the stack from there. Results are read into C++
// values before the ClientWork clears the stack. Table access is raw and runs no script code; only
// Call does, through LuaWorld::Run.
constexpr int DeepestTable = 64;

Json JsonOfValue(const LuaValue& value, int depth);

Json JsonOfTable(const LuaTable& table, int depth) {
  // The outermost table has depth 0, so 65 nested tables pass and the next one throws.
  if (depth > DeepestTable) {
    throw std::invalid_argument("the table holds itself");
  }
  const auto entries = table.Entries();
  // Entries come sorted and their keys differ, so when all are positive and the last is at most
  // the count, they run from 1 without a gap. Keys 1, 2, 3 make a list; keys 1 and 3 don't, as 3 >
  // 2, and become the members "1" and "3". An empty table becomes an object.
  const bool isList = !entries.empty() && std::ranges::all_of(entries, [](const auto& entry) {
    return std::holds_alternative<int64_t>(entry.first) && std::get<int64_t>(entry.first) > 0;
  }) && std::get<int64_t>(entries.back().first) <= std::ssize(entries);
  Json json = isList ? Json::Array() : Json::Object();
  for (const auto& [key, inner] : entries) {
    if (isList) {
      json.Add(JsonOfValue(inner, depth + 1));
    } else {
      // A key that is neither text nor number, such as true, becomes the empty text.
      json.Set(TextOf(key), JsonOfValue(inner, depth + 1));
    }
  }
  return json;
}

Json JsonOfValue(const LuaValue& value, int depth) {
  return std::visit(
      [depth]<class T>(const T& held) -> Json {
        if constexpr (std::is_same_v<T, LuaTable>) {
          return JsonOfTable(held, depth);
        } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
          return held;
        } else {
          // Nil, functions and client objects have no counterpart and give a default Json.
          return {};
        }
      },
      value);
}

}  // namespace

LuaValue ToLua(const Managed* object) {
  // An object that no shared_ptr owns gives a LuaObject with a null pointer, which Push turns into
  // nil.
  return object ? LuaValue(LuaObject{std::const_pointer_cast<Managed>(object->weak_from_this().lock())})
                : LuaValue();
}

bool IsTrue(const LuaValue& value) {
  const auto* flag = std::get_if<bool>(&value);
  // Zero and the empty text are true, unlike in C++.
  return flag ? *flag : !IsNil(value);
}

std::string TextOf(const LuaValue& value) {
  if (const auto* integer = std::get_if<int64_t>(&value)) {
    return ToText(*integer);
  }
  if (const auto* number = std::get_if<double>(&value)) {
    return ToText(*number);
  }
  const auto* text = std::get_if<std::string>(&value);
  return text ? *text : std::string();
}

Json ToJson(const LuaValue& value) {
  return JsonOfValue(value, 0);
}

std::shared_ptr<LuaWorld> LuaReference::World() const {
  // Close leaves the state null. The caller holds the returned pointer, which keeps the world
  // alive through its work.
  return _slot && _slot->world->state != nullptr ? _slot->world : nullptr;
}

LuaValue LuaTable::Get(std::string_view key) const {
  const auto world = World();
  if (!world) {
    return {};
  }
  const LuaWorld::ClientWork work(*world);
  world->Push(*this);
  lua_pushlstring(world->state, key.data(), key.size());
  // For a table from NewScope this finds only what the scope itself defines, not the globals
  // behind it.
  lua_rawget(world->state, -2);
  return world->Read(-1);
}

LuaFunction LuaTable::GetFunction(std::string_view name) const {
  const LuaValue value = Get(name);
  const auto* function = std::get_if<LuaFunction>(&value);
  return function ? *function : LuaFunction();
}

void LuaTable::Set(const LuaValue& key, const LuaValue& value) const {
  // Lua raises an error for a nil key, and nothing here would catch it. A nil value removes the
  // entry.
  if (const auto world = World(); world && !IsNil(key)) {
    const LuaWorld::ClientWork work(*world);
    world->Push(*this);
    world->Push(key);
    world->Push(value);
    lua_rawset(world->state, -3);
  }
}

void LuaTable::Add(const LuaValue& value) const {
  if (const auto world = World()) {
    const LuaWorld::ClientWork work(*world);
    world->Push(*this);
    world->Push(value);
    // A list of three gets its new item at place 4. Adding nil doesn't lengthen it, so the next
    // Add takes the same place.
    lua_rawseti(world->state, -2, static_cast<lua_Integer>(lua_rawlen(world->state, -2)) + 1);
  }
}

std::vector<std::pair<LuaValue, LuaValue>> LuaTable::Entries() const {
  std::vector<std::pair<LuaValue, LuaValue>> entries;
  if (const auto world = World()) {
    const LuaWorld::ClientWork work(*world);
    world->Push(*this);
    // lua_next needs the previous key unchanged on the stack, so only the value is popped. Read
    // must not convert a number key to text in place, and it asks for text only where the value is
    // one.
    for (lua_pushnil(world->state); lua_next(world->state, -2) != 0; lua_pop(world->state, 1)) {
      entries.emplace_back(world->Read(-2), world->Read(-1));
    }
  }
  // Integer keys go up in order; all others share INT64_MAX and follow as lua_next gave them: "b",
  // 2, 1 becomes 1, 2, "b".
  std::ranges::stable_sort(entries, {}, [](const auto& entry) {
    const auto* place = std::get_if<int64_t>(&entry.first);
    return place ? *place : INT64_MAX;
  });
  return entries;
}

LuaValue LuaFunction::Call(const std::vector<LuaValue>& arguments) const {
  const auto world = World();
  if (!world) {
    return {};
  }
  const LuaWorld::ClientWork work(*world);
  world->Push(*this);
  for (const LuaValue& argument : arguments) {
    world->Push(argument);
  }
  // The result is read before work ends and resets the stack.
  return world->Run(static_cast<int>(arguments.size())) ? world->Read(-1) : LuaValue();
}
