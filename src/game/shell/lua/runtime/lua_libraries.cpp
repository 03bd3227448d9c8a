// The language's library, cut down to what is safe.
#include <algorithm>
#include <cctype>

#include "engine/log.h"
#include "framework/core/n_logger.h"
#include "game/shell/lua/runtime/lua_sandbox.h"
#include "game/shell/lua/runtime/lua_world.h"

namespace {

/// Closes the places where the library runs a script's code, or a loop of its own, without counting it.
constexpr std::string_view Guards = R"lua(
local spend = ...
local error, pcall, rawget, type = error, pcall, rawget, type
dofile, loadfile, load, collectgarbage, string.dump = nil

-- Nothing is counted while the collector runs.
local setmetatable = setmetatable
function _G.setmetatable(object, meta)
  if type(meta) == "table" and rawget(meta, "__gc") ~= nil then error("scripts can't have finalizers", 2) end
  return setmetatable(object, meta)
end

-- Nor inside the error that ends a script: handlers and closing wait until the stack has unwound.
local function handled(handler, isDone, ...)
  if isDone then return true, ... end
  return false, (handler((...)))
end
function xpcall(work, handler, ...) return handled(handler, pcall(work, ...)) end

local function passed(isDone, ...)
  if isDone then return ... end
  error((...), 0)
end
for _, name in ipairs { "create", "wrap" } do
  local make = coroutine[name]
  coroutine[name] = function(work)
    spend(1000) -- a short one ends before it is first looked at
    return make(function(...) return passed(pcall(work, ...)) end)
  end
end

local rep, move = string.rep, table.move
function string.rep(text, times, ...) spend(times // 16) return rep(text, times, ...) end
function table.move(list, first, last, ...) spend(last + 0.0 - first) return move(list, first, last, ...) end
)lua";

// Guards calls this to charge for library work that runs no instructions: string.rep(text, 1600)
// costs 1600 // 16 = 100. When the allowance is used up, Spend raises an error and doesn't return.
int SpendInstructions(lua_State* state) {
  const lua_Number count = luaL_checknumber(state, 1);
  // The cap comes before the cast, since a double beyond int64_t, such as 1e300, can't be cast.
  // Negative counts and NaN cost nothing.
  LuaWorld::Spend(state, count > 0 ? static_cast<int64_t>(std::min(count, 1e18)) : 0);
  return 0;
}

// "menu.main" passes and "menu/main" doesn't. The unsigned char matters, because isalnum is
// undefined for negative values.
bool IsModuleName(std::string_view name) {
  return std::ranges::all_of(name,
                             [](unsigned char c) { return std::isalnum(c) != 0 || c == '_' || c == '.'; });
}

/// Pushes the text of a module from the first loader that has it, or nil.
void PushModuleText(lua_State* state, const char* name) {
  LuaWorld& world = LuaWorld::Of(state);
  // One result stays on the caller's stack after this ends. Text and work live in this function,
  // so they are gone before RequireModule raises an error, which may jump past destructors.
  const LuaWorld::ClientWork work(world, state, 1);
  std::optional<std::string> text;
  // Loaders are asked in the order they were added, until one gives a text.
  for (size_t i = 0; i < world.loaders.size() && !text; ++i) {
    engine::Guarded(name, [&] { text = world.loaders[i](name); });
  }
  world.Push(text ? LuaValue(*text) : LuaValue());
}

int RequireModule(lua_State* state) {
  constexpr int Name = 1;
  constexpr int Loaded = 2;
  const char* name = luaL_checkstring(state, Name);
  // Further arguments are dropped, so that the table of loaded modules lands at place 2.
  lua_settop(state, Name);
  luaL_getsubtable(state, LUA_REGISTRYINDEX, "loaded modules");
  if (lua_getfield(state, Loaded, name) != LUA_TNIL) {
    return 1;
  }
  // For a refused name the nil from lua_getfield stays on top, and reads below as a module not
  // found.
  if (IsModuleName(name)) {
    PushModuleText(state, name);
  }
  size_t length = 0;
  const char* text = lua_tolstring(state, -1, &length);
  if (text == nullptr) {
    return luaL_error(state, "module '%s' not found", name);
  }
  // The chunk's name is built on the stack, which keeps it from the collector during loading. Mode
  // "t" refuses precompiled chunks.
  if (luaL_loadbufferx(state, text, length, lua_pushfstring(state, "=%s", name), "t") != LUA_OK) {
    return lua_error(state);
  }
  // The module gets its own name as its argument, as with Lua's own require.
  lua_pushvalue(state, Name);
  if (const int result = lua_pcall(state, 1, 1, 0); result != LUA_OK) {
    // Only this error doesn't say by itself where it comes from.
    return result == LUA_ERRMEM ? luaL_error(state, "%s: not enough memory", name) : lua_error(state);
  }
  // A module that returns nothing is stored as true; with nil the next require would run it again.
  if (lua_isnil(state, -1)) {
    lua_pushboolean(state, 1);
  }
  lua_pushvalue(state, -1);
  // Stored only after a good run, so a module that failed is read and run anew at the next
  // require.
  lua_setfield(state, Loaded, name);
  return 1;
}

int PrintToLog(lua_State* state) {
  // Counted before the buffer starts, since the buffer may keep values of its own on the stack.
  const int count = lua_gettop(state);
  luaL_Buffer line;
  luaL_buffinit(state, &line);
  for (int i = 1; i <= count; ++i) {
    // This may run a script's __tostring, so it comes before the ClientWork, which would lift the
    // memory limit.
    luaL_tolstring(state, i, nullptr);
    luaL_addvalue(&line);
    luaL_addstring(&line, i < count ? "\t" : "");
  }
  luaL_pushresult(&line);
  const LuaWorld::ClientWork work(LuaWorld::Of(state), state, 0);
  NLogger::Log(lua_tostring(state, -1));
  return 0;
}

}  // namespace

int LuaSandbox::OpenLibraries(lua_State* state) {
  static constexpr luaL_Reg Libraries[] = {
      {LUA_GNAME, luaopen_base},        {LUA_COLIBNAME, luaopen_coroutine}, {LUA_TABLIBNAME, luaopen_table},
      {LUA_STRLIBNAME, luaopen_string}, {LUA_MATHLIBNAME, luaopen_math},    {LUA_UTF8LIBNAME, luaopen_utf8}};
  for (const luaL_Reg& library : Libraries) {
    // Each library becomes a global; the copy it leaves on the stack is popped below.
    luaL_requiref(state, library.name, library.func, 1);
    lua_pop(state, 1);
  }
  // These come after luaopen_base, whose own print would otherwise replace this one.
  lua_register(state, "require", &RequireModule);
  lua_register(state, "print", &PrintToLog);
  // Guards needs the libraries open, because it keeps their original functions as locals and puts
  // its own in their place. Its chunk name lets Spend skip its lines when it looks for the
  // script's line to report.
  luaL_loadbufferx(state, Guards.data(), Guards.size(), LibraryChunk, "t");
  // Passed as the chunk's only argument and kept in a local there, so it never becomes a global.
  lua_pushcfunction(state, &SpendInstructions);
  lua_call(state, 1, 0);
  return 0;
}
