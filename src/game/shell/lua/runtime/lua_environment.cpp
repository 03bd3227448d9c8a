// Runs chunks and makes tables.
#include "game/shell/lua/runtime/lua_environment.h"

#include "base/json.h"
#include "framework/core/n_logger.h"
#include "game/shell/lua/runtime/lua_sandbox.h"
#include "game/shell/lua/runtime/lua_world.h"

// Builds a world, fills it with the library and the bindings, then runs chunks and makes tables in
// it. Methods that leave values on the Lua stack hold a ClientWork, which puts the stack back when
// they return. Script code goes through LuaWorld::Run, which limits it and logs its errors.
LuaEnvironment::LuaEnvironment(const Limits& limits) : _world(std::make_shared<LuaWorld>(*this, limits)) {
  const LuaWorld::ClientWork work(*_world);
  // Run makes a protected call; a Lua error outside one, such as a lack of memory, would end the
  // program.
  for (const lua_CFunction open : {&LuaSandbox::OpenLibraries, &LuaSandbox::OpenBindings}) {
    lua_pushcfunction(_world->state, open);
    _world->Run(0);
  }
}

LuaEnvironment::~LuaEnvironment() {
  // Tables and functions that outlive this still share the LuaWorld, but find its state null and
  // give nothing.
  _world->Close();
}

void LuaEnvironment::AddLoader(ModuleLoader loader) {
  _world->loaders.push_back(std::move(loader));
}

bool LuaEnvironment::DoString(std::string_view chunk, const std::string& chunkName,
                              const LuaTable& environment) {
  const LuaWorld::ClientWork work(*_world);
  lua_State* state = _world->state;
  if (luaL_loadbufferx(state, chunk.data(), chunk.size(), ("=" + chunkName).c_str(), "t") != LUA_OK) {
    NLogger::Error("[Lua] {0} can't be read: {1}", chunkName, lua_tostring(state, -1));
    return false;
  }
  if (environment) {
    _world->Push(environment);
    // The first upvalue of a loaded chunk is its _ENV, so the table takes the place of the
    // globals.
    lua_setupvalue(state, -2, 1);
  }
  return _world->Run(0);
}

LuaTable LuaEnvironment::NewTable() {
  const LuaWorld::ClientWork work(*_world);
  lua_newtable(_world->state);
  return std::get<LuaTable>(_world->Read(-1));
}

LuaTable LuaEnvironment::Globals() {
  const LuaWorld::ClientWork work(*_world);
  lua_pushglobaltable(_world->state);
  return std::get<LuaTable>(_world->Read(-1));
}

LuaTable LuaEnvironment::NewScope() {
  const LuaWorld::ClientWork work(*_world);
  lua_State* state = _world->state;
  lua_newtable(state);
  lua_newtable(state);
  lua_pushglobaltable(state);
  // Reading a missing name falls through to the globals, while assigning x = 1 stays in the scope.
  lua_setfield(state, -2, "__index");
  lua_setmetatable(state, -2);
  return std::get<LuaTable>(_world->Read(-1));
}

LuaValue LuaEnvironment::ToValue(const Json& json) {
  switch (json.GetType()) {
    case Json::Type::Null:
      return {};
    case Json::Type::Bool:
      return json.AsBool();
    case Json::Type::Integer:
      return json.AsLong();
    case Json::Type::Double:
      return json.AsDouble();
    case Json::Type::Text:
      return json.AsText();
    default:
      break;
  }
  const LuaTable table = NewTable();
  for (const Json::Member& member : json.Members()) {
    table.Set(std::string(member.Key()), ToValue(member.value));
  }
  int64_t place = 0;
  for (const Json& item : json.Items()) {
    // Places count from 1. A null sets nil, so [1, null, 3] fills only places 1 and 3.
    table.Set(++place, ToValue(item));
  }
  return table;
}

void LuaEnvironment::Tick() {
  // References go first, so that the collector's step can already take what they held.
  _world->DropUnused();
  lua_gc(_world->state, LUA_GCSTEP, 1);
}
