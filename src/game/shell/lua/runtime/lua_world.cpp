// Moves values between the client and the state, and watches what scripts use up.
#include "game/shell/lua/runtime/lua_world.h"

#include <cstdlib>
#include <ctime>
#include <new>
#include <utility>

#include "framework/core/n_logger.h"
#include "game/shell/lua/runtime/lua_sandbox.h"

namespace {

// Carries values over the Lua stack and meters instructions, processor time and memory. Run fills
// the allowance at the outermost call; Lua then calls Watch after each such step, and Spend raises
// an error once nothing is left. Allocate refuses growth beyond the limit while a script runs.
// ClientWork marks the stretches where C++ works on the stack: it picks the state, lifts the
// memory limit and restores the height. Tables and functions are held by numbers in Lua's
// registry, which Keep takes and DropUnused gives back.
constexpr int WatchStep = 1000;  // instructions

/// Unlike the time of day it stands still while the device is busy with others, or asleep.
double ProcessorSeconds() {
  timespec now{};
  // The clock belongs to the thread, so a deadline means something only on the thread that set it.
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

}  // namespace

// A script may call from a coroutine with a stack of its own, so that state becomes the world's
// until this ends. The memory limit is off meanwhile, because its error could strike C++ code that
// no protected call surrounds. The height to restore is today's plus the results to keep.
LuaWorld::ClientWork::ClientWork(LuaWorld& world, lua_State* caller, int results)
    : _world(world),
      _outer(std::exchange(world.state, caller)),
      _top(lua_gettop(caller) + results),
      _wasLimited(std::exchange(world._isLimited, false)) {
  lua_checkstack(caller, LUA_MINSTACK);
}

LuaWorld::ClientWork::~ClientWork() {
  // Trims the state used so far and puts the outer one back; a missing result is filled with nil.
  // Nested ones must end in reverse order.
  lua_settop(std::exchange(_world.state, _outer), _top);
  _world._isLimited = _wasLimited;
}

LuaWorld::LuaWorld(LuaEnvironment& owner, const LuaEnvironment::Limits& limits)
    : environment(owner), _limits(limits) {
  state = lua_newstate(&Allocate, this);
  if (state == nullptr) {
    throw std::bad_alloc();
  }
  *static_cast<LuaWorld**>(lua_getextraspace(state)) = this;
  lua_sethook(state, &Watch, LUA_MASKCOUNT, WatchStep);  // coroutines inherit both
}

void LuaWorld::Close() {
  // The state is null before closing starts. Closing runs ForgetObject, which may destroy client
  // objects, and tables or functions they hold must no longer reach the state.
  lua_close(std::exchange(state, nullptr));
}

void* LuaWorld::Allocate(void* user, void* old, size_t oldSize, size_t size) {
  LuaWorld& world = *static_cast<LuaWorld*>(user);
  // For a new block Lua passes a kind of value in oldSize, not a size, so it must not be counted.
  const size_t before = old ? oldSize : 0;
  if (size == 0) {
    std::free(old);
    world._usedBytes -= before;
    return nullptr;
  }
  // Only growth is refused, as Lua relies on shrinking to succeed. Growing a block from 40 to 60
  // bytes counts as 20. After a null Lua collects garbage, tries again and then raises a memory
  // error.
  if (world._isLimited && size > before && world._usedBytes + (size - before) > world._limits.bytes) {
    return nullptr;
  }
  void* block = std::realloc(old, size);
  if (block != nullptr) {
    world._usedBytes = world._usedBytes - before + size;
  }
  return block;
}

void LuaWorld::Watch(lua_State* state, lua_Debug*) {
  // The hook count is what has run since the last look: WatchStep as a rule, 1 after Spend has
  // shortened it.
  Spend(state, lua_gethookcount(state));
  // Few instructions may ask the client or the library for much.
  if (ProcessorSeconds() > Of(state)._deadline) {
    // No allowance is greater than INT64_MAX, so this always raises the error.
    Spend(state, INT64_MAX);
  }
  // Reached only while allowance is left. It restores the long step on a state that an earlier,
  // ended script left at 1.
  lua_sethook(state, &Watch, LUA_MASKCOUNT, WatchStep);
}

void LuaWorld::Spend(lua_State* state, int64_t instructions) {
  int64_t& left = Of(state)._instructionsLeft;
  // Spending exactly what is left already ends the script.
  if (instructions < left) {
    left -= instructions;
    return;
  }
  // Stays zero until Run starts a new outermost call, so coroutines with their own hooks fail at
  // their next look too.
  left = 0;
  // Every further step fails, also behind the script's own pcall.
  lua_sethook(state, &Watch, LUA_MASKCOUNT, 1);
  lua_Debug place;
  // Goes outward from the innermost function to the first line of a script. C functions have no
  // line, and the library's own Lua code is passed over. luaL_error doesn't return, so the first
  // match ends the search.
  for (int level = 0; lua_getstack(state, level, &place) != 0; ++level) {
    lua_getinfo(state, "Sl", &place);
    if (place.currentline > 0 && std::string_view(place.source) != LuaSandbox::LibraryChunk) {
      luaL_error(state, "%s:%d: the script runs too long", place.short_src, place.currentline);
    }
  }
  luaL_error(state, "the script runs too long");
}

bool LuaWorld::Run(int arguments) {
  lua_Debug function;
  // lua_getinfo takes this copy off the stack. The name is fetched now because the call consumes
  // the function itself.
  lua_pushvalue(state, -arguments - 1);
  lua_getinfo(state, ">S", &function);
  // A script that calls the client, which calls a script again, goes on with the same allowance;
  // refilling it there would let scripts run without end.
  if (_depth++ == 0) {
    _instructionsLeft = _limits.instructions;
    _deadline = ProcessorSeconds() + _limits.seconds;
  }
  const bool wasLimited = std::exchange(_isLimited, true);
  // Leaves one value either way, the result or the error, for the caller's ClientWork to clear.
  const bool isDone = lua_pcall(state, arguments, 1, 0) == LUA_OK;
  _isLimited = wasLimited;
  --_depth;
  if (!isDone) {
    const char* problem = lua_tostring(state, -1);
    NLogger::Error("[Lua] {0} failed: {1}", std::string(function.short_src),
                   problem ? problem : "an error without a text");
  }
  return isDone;
}

void LuaWorld::DropUnused() {
  for (const int reference : std::exchange(_unused, {})) {
    luaL_unref(state, LUA_REGISTRYINDEX, reference);
  }
}

// The registry entry keeps the value from the collector. Unused places are given back first, so
// that luaL_ref can take them again. luaL_ref pops what it stores, hence the copy.
// shared_from_this needs a shared_ptr that owns the world, so this can't run in the constructor.
template <class Reference>
Reference LuaWorld::Keep(int index) {
  DropUnused();
  lua_pushvalue(state, index);
  Reference reference;
  reference._slot =
      std::make_shared<LuaReference::Slot>(shared_from_this(), luaL_ref(state, LUA_REGISTRYINDEX));
  return reference;
}

// Pushes exactly one value in every case, which callers count on for their stack places; what
// can't be passed becomes nil.
void LuaWorld::Push(const LuaValue& value) {
  std::visit(
      [this]<class T>(const T& held) {
        if constexpr (std::is_same_v<T, bool>) {
          return lua_pushboolean(state, held);
        } else if constexpr (std::is_same_v<T, int64_t>) {
          return lua_pushinteger(state, held);
        } else if constexpr (std::is_same_v<T, double>) {
          return lua_pushnumber(state, held);
        } else if constexpr (std::is_same_v<T, std::string>) {
          return static_cast<void>(lua_pushlstring(state, held.data(), held.size()));
        } else if constexpr (std::is_base_of_v<LuaReference, T>) {
          // A registry number means something only in its own state, so a reference from another
          // environment becomes nil.
          if (held._slot && held._slot->world.get() == this) {
            return static_cast<void>(lua_rawgeti(state, LUA_REGISTRYINDEX, held._slot->reference));
          }
        } else if constexpr (std::is_same_v<T, LuaObject>) {
          if (held.object) {
            // The handle watches the object, and also owns it when isHeld is true. It is built
            // before the metatable is set, because from then on the collector may run ForgetObject
            // on it.
            std::construct_at(static_cast<ObjectHandle*>(lua_newuserdatauv(state, sizeof(ObjectHandle), 0)),
                              ObjectHandle{held.object, held.isHeld ? held.object : nullptr});
            return luaL_setmetatable(state, ObjectClass);
          }
        }
        lua_pushnil(state);
      },
      value);
}

LuaValue LuaWorld::Read(int index) {
  switch (lua_type(state, index)) {
    case LUA_TBOOLEAN:
      return lua_toboolean(state, index) != 0;
    case LUA_TNUMBER:
      // Lua's two kinds stay apart: 3 is read as int64_t, 3.0 as double.
      return lua_isinteger(state, index) ? LuaValue(static_cast<int64_t>(lua_tointeger(state, index)))
                                         : LuaValue(lua_tonumber(state, index));
    case LUA_TSTRING:
      // The length is given, so a text with zero bytes inside comes through whole.
      return std::string(lua_tostring(state, index), lua_rawlen(state, index));
    case LUA_TTABLE:
      return Keep<LuaTable>(index);
    case LUA_TFUNCTION:
      return Keep<LuaFunction>(index);
    default:
      const auto* handle = static_cast<ObjectHandle*>(luaL_testudata(state, index, ObjectClass));
      // Coroutines, foreign userdata and destroyed objects read as nil. The locked pointer lives
      // until ToLua has taken its own.
      return handle ? ToLua(handle->object.lock().get()) : LuaValue();
  }
}
