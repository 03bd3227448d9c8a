// How scripts call the client: the functions of the white list, and the members of objects.
#include "game/shell/lua/runtime/lua_binding.h"
#include "game/shell/lua/runtime/lua_sandbox.h"
#include "game/shell/lua/runtime/lua_world.h"

namespace {

/// Leaves the result, or the problem and returns false. No exception gets into the library.
bool InvokeNative(lua_State* state, const LuaNative& native) {
  LuaWorld& world = LuaWorld::Of(state);
  // Keeps one value above the arguments: the result, or the text of the problem.
  const LuaWorld::ClientWork work(world, state, 1);
  try {
    std::vector<LuaValue> arguments;
    // The whole stack counts as arguments, so a caller must first remove what the native isn't to
    // see.
    for (int i = 1, count = lua_gettop(state); i <= count; ++i) {
      arguments.push_back(world.Read(i));
    }
    world.Push(native(world.environment, arguments));
    return true;
  } catch (const std::exception& problem) {
    lua_pushstring(state, problem.what());
    return false;
  }
}

int CallNative(lua_State* state, const LuaNative& native) {
  // The error is raised only here, after InvokeNative has returned: luaL_error may jump past
  // destructors, and the argument vector and the ClientWork need theirs.
  return InvokeNative(state, native) ? 1 : luaL_error(state, "%s", lua_tostring(state, -1));
}

void PushNative(lua_State* state, const LuaNative& native) {
  // The closure holds only the address and reads it back at each call, so a binding must not move
  // either.
  lua_pushlightuserdata(state, const_cast<LuaNative*>(&native));  // bindings live as long as the program
  lua_pushcclosure(
      state,
      [](lua_State* caller) {
        return CallNative(caller,
                          *static_cast<const LuaNative*>(lua_touserdata(caller, lua_upvalueindex(1))));
      },
      1);
}

LuaWorld::ObjectHandle* HandleAt(lua_State* state, int index) {
  // Null for anything that doesn't have the metatable of ObjectClass, so plain values and tables
  // can be asked too.
  return static_cast<LuaWorld::ObjectHandle*>(luaL_testudata(state, index, LuaWorld::ObjectClass));
}

/// A member of the object at that place; null when it has none of the name.
const LuaNative* MemberAt(lua_State* state, int index, LuaBinding::Kind kind, std::string_view name) {
  const LuaWorld::ObjectHandle* handle = HandleAt(state, index);
  // A destroyed object has no members: reading one then gives nil, and setting one raises an
  // error.
  const auto object = handle ? handle->object.lock() : nullptr;
  return object ? LuaBinding::FindMember(*object, kind, name) : nullptr;
}

int GetObjectMember(lua_State* state) {
  const char* name = luaL_checkstring(state, 2);
  // Getters come before functions and run at once, with the object and the name as arguments. A
  // function is only handed over, and the script's call brings its arguments.
  if (const LuaNative* getter = MemberAt(state, 1, LuaBinding::Getters, name)) {
    return CallNative(state, *getter);
  }
  const LuaNative* function = MemberAt(state, 1, LuaBinding::Functions, name);
  function ? PushNative(state, *function) : lua_pushnil(state);
  return 1;
}

int SetObjectMember(lua_State* state) {
  const char* name = luaL_checkstring(state, 2);
  const LuaNative* setter = MemberAt(state, 1, LuaBinding::Setters, name);
  if (setter == nullptr) {
    return luaL_error(state, "%s can't be set", name);
  }
  // The stack holds object, name and value; without the name the setter gets the object and the
  // value.
  lua_remove(state, 2);
  return CallNative(state, *setter);
}

/// A binding offers an operator as a function with the name of its metamethod; either operand may have it.
int ApplyOperator(lua_State* state) {
  const char* name = lua_tostring(state, lua_upvalueindex(1));
  // The left operand is asked first. In 2 * v the number has no handle, so v supplies __mul, which
  // still gets 2 and v in that order.
  for (const int operand : {1, 2}) {
    if (const LuaNative* function = MemberAt(state, operand, LuaBinding::Functions, name)) {
      return CallNative(state, *function);
    }
  }
  return luaL_error(state, "the object has no %s", name);
}

int AreObjectsEqual(lua_State* state) {
  if (const LuaNative* function = MemberAt(state, 1, LuaBinding::Functions, "__eq")) {
    return CallNative(state, *function);
  }
  // Push makes a new userdata each time, so one object can stand behind two handles; the objects
  // are compared, not the handles. Handles of destroyed objects both give null and count as equal.
  const auto* a = HandleAt(state, 1);
  const auto* b = HandleAt(state, 2);
  lua_pushboolean(state, a && b && a->object.lock() == b->object.lock());
  return 1;
}

// Lua frees the userdata's memory but knows nothing of C++ destructors. Emptying the handle is
// what lets go of the object.
int ForgetObject(lua_State* state) {
  *HandleAt(state, 1) = {};
  return 0;
}

void DefineObjectClass(lua_State* state) {
  static constexpr luaL_Reg Members[] = {{"__index", &GetObjectMember},
                                         {"__newindex", &SetObjectMember},
                                         {"__eq", &AreObjectsEqual},
                                         {"__gc", &ForgetObject},
                                         {nullptr, nullptr}};
  // Push looks this metatable up by name, so it has to exist before the first object reaches a
  // script.
  luaL_newmetatable(state, LuaWorld::ObjectClass);
  luaL_setfuncs(state, Members, 0);
  for (const char* name : {"__add", "__sub", "__mul", "__div", "__unm"}) {
    // The one C function serves all five operators and learns from this upvalue which was used.
    lua_pushstring(state, name);
    lua_pushcclosure(state, &ApplyOperator, 1);
    lua_setfield(state, -2, name);
  }
  // With false here getmetatable gives false and setmetatable raises an error, so scripts can't
  // call __gc themselves. ForgetObject relies on that, as it doesn't check its argument.
  lua_pushboolean(state, 0);
  lua_setfield(state, -2, "__metatable");  // scripts can't reach it
}

}  // namespace

int LuaSandbox::OpenBindings(lua_State* state) {
  DefineObjectClass(state);
  for (const auto& [name, entry] : LuaBinding::All()) {
    lua_newtable(state);
    // Only functions go into the class table; getters and setters are reached through an object.
    for (const auto& [operation, native] : entry.members[LuaBinding::Functions]) {
      PushNative(state, native);
      lua_setfield(state, -2, operation.c_str());
    }
    lua_setglobal(state, name.c_str());
  }
  return 0;
}
