// The Lua state behind an environment. Rules that keep it sound:
// - The library leaves a call by a jump that skips destructors. So whatever may fail runs inside a protected call,
//   and a client function hands its failure over only after all its own objects have ended.
// - Memory is limited only while a script's own code runs, never while the client works with the state.
#include "game/shell/lua/lua_environment.h"

#include <cstdlib>
#include <cstring>
#include <lua.hpp>

#include "base/json.h"
#include "framework/core/n_logger.h"
#include "game/shell/lua/lua_binding.h"

namespace {

// Runs scripts in a Lua state with limits on memory and running time, and carries values between
// that state and the client. The environment owns the state; tables and functions reach the client
// as numbered registry references, which keep the shared World alive but not the state. Client
// calls into scripts go through LuaBridge::Call, which applies the limits; calls back go through
// CallNative, which lifts the memory limit meanwhile. LuaBinding decides which members a script
// sees. World::state must be the stack in use, so CallNative switches it when a coroutine calls.
struct Memory {
  size_t limit;
  size_t used = 0;
  bool isLimited = false;  // only while a script's own code runs
};

}  // namespace

struct LuaEnvironment::World : std::enable_shared_from_this<World> {
  explicit World(const Limits& limits) : memory{limits.bytes}, instructions(limits.instructions) {}

  // The stack in use: a coroutine's while a client function it called is running, and null once
  // the environment has ended.
  lua_State* state = nullptr;
  Memory memory;
  const int64_t instructions;
  int64_t instructionsLeft = 0;
  int depth = 0;            // calls from the client that are running
  std::vector<ModuleLoader> loaders;
  std::vector<int> unused;  // references whose last copy has ended

  // Lua copies this extra space from the main thread into each new coroutine, so the lookup works
  // from both.
  static World& Of(lua_State* state) { return **static_cast<World**>(lua_getextraspace(state)); }
};

struct LuaReference::Slot {
  Slot(std::shared_ptr<LuaEnvironment::World> owner, int number) : world(std::move(owner)), reference(number) {}
  // Only notes the number: the last copy may end after the state is closed or during a collection,
  // when the registry must not be touched. Keep frees the numbers later.
  ~Slot() { world->unused.push_back(reference); }
  std::shared_ptr<LuaEnvironment::World> world;
  int reference;
};

namespace {

constexpr int InstructionStep = 10'000;
constexpr const char* ObjectClass = "client object";

void* Allocate(void* user, void* old, size_t oldSize, size_t size) {
  Memory& memory = *static_cast<Memory*>(user);
  // For a new block Lua passes the kind of object in oldSize instead of a size, so it counts as 0.
  const size_t before = old ? oldSize : 0;
  if (size == 0) {
    std::free(old);
    memory.used -= before;
    return nullptr;
  }
  // Only growth is refused, since Lua relies on shrinking to succeed. With limit 1000 and used
  // 900, growing a block from 100 to 250 bytes would make 1050 and gets null; Lua then collects
  // garbage, tries again and, if that fails too, raises a memory error.
  if (memory.isLimited && size > before && memory.used + size - before > memory.limit) {
    return nullptr;
  }
  void* block = std::realloc(old, size);
  if (block != nullptr) {
    memory.used += size - before;
  }
  return block;
}

}  // namespace

std::string TextOf(const LuaValue& value) {
  if (const auto* text = std::get_if<std::string>(&value)) {
    return *text;
  }
  if (const auto* integer = std::get_if<int64_t>(&value)) {
    return ToText(*integer);
  }
  if (const auto* number = std::get_if<double>(&value)) {
    return ToText(*number);
  }
  return {};
}

Json ToJson(const LuaValue& value) {
  if (const auto* flag = std::get_if<bool>(&value)) {
    return *flag;
  }
  if (const auto* integer = std::get_if<int64_t>(&value)) {
    return *integer;
  }
  if (const auto* number = std::get_if<double>(&value)) {
    return *number;
  }
  if (const auto* text = std::get_if<std::string>(&value)) {
    return *text;
  }
  Json json;
  if (const auto* table = std::get_if<LuaTable>(&value)) {
    const auto entries = table->Entries();
    // A table is a list if it has entries and all its keys are integers; an empty one becomes an
    // object. {10, 20} becomes [10, 20], while {10, x = 1} becomes an object with the keys "1" and
    // "x".
    const bool isList = !entries.empty() && std::all_of(entries.begin(), entries.end(), [](const auto& entry) {
      return std::holds_alternative<int64_t>(entry.first);
    });
    json = isList ? Json::Array() : Json::Object();
    for (const auto& [key, inner] : entries) {
      if (isList) {
        json.Add(ToJson(inner));
      } else {
        json.Set(TextOf(key), ToJson(inner));
      }
    }
  }
  return json;
}

/// Moves values between the client and the state.
struct LuaBridge {
  using World = LuaEnvironment::World;

  /// The client works with the state: nothing there is limited meanwhile.
  class ClientWork {
   public:
    // The earlier setting is remembered rather than assumed, since these scopes nest and may also
    // start outside a script.
    explicit ClientWork(World& world) : _world(world), _wasLimited(std::exchange(world.memory.isLimited, false)) {}
    ~ClientWork() { _world.memory.isLimited = _wasLimited; }

   private:
    World& _world;
    bool _wasLimited;
  };

  static std::shared_ptr<LuaReference::Slot> Keep(World& world) {  // takes the value on top
    // Here the client is working with the state, so the noted numbers can be given back; luaL_ref
    // may then use them again.
    for (const int reference : std::exchange(world.unused, {})) {
      luaL_unref(world.state, LUA_REGISTRYINDEX, reference);
    }
    return std::make_shared<LuaReference::Slot>(world.shared_from_this(), luaL_ref(world.state, LUA_REGISTRYINDEX));
  }

  template <class Reference>
  static Reference Make(World& world) {
    Reference reference;
    reference._slot = Keep(world);
    return reference;
  }

  static void PushReference(World& world, const LuaReference& reference) {
    // An empty reference becomes nil, and so does one from another environment, whose number would
    // name a different value here. One value is pushed either way, so callers can rely on the
    // stack height.
    if (reference._slot && reference._slot->world.get() == &world) {
      lua_rawgeti(world.state, LUA_REGISTRYINDEX, reference._slot->reference);
    } else {
      lua_pushnil(world.state);
    }
  }

  static void PushObject(World& world, const LuaObject& object) {
    if (!object.object) {
      return lua_pushnil(world.state);
    }
    // The copy is built before the metatable is set, so __gc can't meet a block without an object
    // in it.
    new (lua_newuserdatauv(world.state, sizeof(LuaObject), 0)) LuaObject(object);
    luaL_setmetatable(world.state, ObjectClass);
  }

  static void Push(World& world, const LuaValue& value) {
    lua_State* state = world.state;
    if (const auto* flag = std::get_if<bool>(&value)) {
      lua_pushboolean(state, *flag);
    } else if (const auto* integer = std::get_if<int64_t>(&value)) {
      lua_pushinteger(state, *integer);
    } else if (const auto* number = std::get_if<double>(&value)) {
      lua_pushnumber(state, *number);
    } else if (const auto* text = std::get_if<std::string>(&value)) {
      lua_pushlstring(state, text->data(), text->size());
    } else if (const auto* table = std::get_if<LuaTable>(&value)) {
      PushReference(world, *table);
    } else if (const auto* function = std::get_if<LuaFunction>(&value)) {
      PushReference(world, *function);
    } else if (const auto* object = std::get_if<LuaObject>(&value)) {
      PushObject(world, *object);
    } else {
      lua_pushnil(state);
    }
  }

  // Leaves the stack as it was: tables and functions are pushed a second time because Keep takes
  // its value away. Coroutines, light userdata and userdata of other classes read as nil.
  static LuaValue Read(World& world, int index) {
    lua_State* state = world.state;
    switch (lua_type(state, index)) {
      case LUA_TBOOLEAN:
        return LuaValue(std::in_place_type<bool>, lua_toboolean(state, index) != 0);
      case LUA_TNUMBER:
        return lua_isinteger(state, index) ? LuaValue(static_cast<int64_t>(lua_tointeger(state, index)))
                                           : LuaValue(lua_tonumber(state, index));
      case LUA_TSTRING: {
        size_t length = 0;
        // Only real strings get here. On a number, lua_tolstring would change the value in place,
        // and a key changed that way would confuse the lua_next loop of Entries.
        const char* text = lua_tolstring(state, index, &length);
        return std::string(text, length);
      }
      case LUA_TTABLE:
        lua_pushvalue(state, index);
        return Make<LuaTable>(world);
      case LUA_TFUNCTION:
        lua_pushvalue(state, index);
        return Make<LuaFunction>(world);
      case LUA_TUSERDATA:
        if (const auto* object = static_cast<LuaObject*>(luaL_testudata(state, index, ObjectClass))) {
          return *object;
        }
        return {};
      default:
        return {};
    }
  }

  /// Runs the function below `arguments` values on the stack. The first result, or the error, is on top afterwards.
  static bool Call(World& world, int arguments, const std::string& name) {
    lua_State* state = world.state;
    // Nested calls, from script to client and back to a script, draw on the share of the outermost
    // one, so going through the client gains a script no time.
    if (world.depth++ == 0) {
      world.instructionsLeft = world.instructions;
      lua_sethook(state, &Watch, LUA_MASKCOUNT, InstructionStep);
    }
    const bool wasLimited = std::exchange(world.memory.isLimited, true);
    // Takes the function and its arguments off the stack and leaves one value, which is nil if the
    // function returned nothing.
    const int result = lua_pcall(state, arguments, 1, 0);
    world.memory.isLimited = wasLimited;
    --world.depth;
    if (result != LUA_OK) {
      const char* problem = lua_tostring(state, -1);
      NLogger::Error("[Lua] " + name + ": " + (problem ? problem : "an error without a text"));
    }
    return result == LUA_OK;
  }

  /// Ends a script that has used up its share; from then on every step of it fails, also inside its own pcall.
  static void Watch(lua_State* state, lua_Debug*) {
    World& world = World::Of(state);
    // Counted in whole steps: a share of 25,000 goes to 15,000, 5,000 and -5,000, so the script
    // ends after about 30,000 instructions.
    if ((world.instructionsLeft -= InstructionStep) < 0) {
      lua_sethook(state, &Watch, LUA_MASKCOUNT, 1);
      luaL_error(state, "the script runs too long");
    }
  }

  /// Calls a client function from a script. Returns false with the problem on the stack.
  static bool Invoke(World& world, const LuaNative& native) {
    const ClientWork work(world);
    // An exception must not travel through the library's own frames, so its text goes on the stack
    // for CallNative to raise.
    try {
      std::vector<LuaValue> arguments;
      for (int i = 1, count = lua_gettop(world.state); i <= count; ++i) {
        arguments.push_back(Read(world, i));
      }
      Push(world, native(arguments));
      return true;
    } catch (const std::exception& problem) {
      lua_pushstring(world.state, problem.what());
      return false;
    }
  }

  static int CallNative(lua_State* state) {
    const auto* native = static_cast<const LuaNative*>(lua_touserdata(state, lua_upvalueindex(1)));
    World& world = World::Of(state);
    lua_State* main = std::exchange(world.state, state);  // a script may call from a coroutine of its own
    const bool isDone = Invoke(world, *native);
    // Set back before lua_error, which doesn't return.
    world.state = main;
    return isDone ? 1 : lua_error(state);
  }

  static void PushNative(lua_State* state, const LuaNative& native) {
    lua_pushlightuserdata(state, const_cast<LuaNative*>(&native));  // bindings live as long as the program
    lua_pushcclosure(state, &CallNative, 1);
  }

  template <class Find>
  static const LuaNative* Search(const LuaBinding::Entry* entry, Find find) {
    // Starts at the object's own class and goes up through the named bases, so a member of a
    // derived class hides one of the same name in its base. A null entry, for a class without a
    // binding, finds nothing.
    for (; entry != nullptr; entry = entry->base.empty() ? nullptr : LuaBinding::Find(entry->base)) {
      if (const LuaNative* native = find(*entry)) {
        return native;
      }
    }
    return nullptr;
  }

  static const LuaNative* FindIn(const std::map<std::string, LuaNative, std::less<>>& map, std::string_view name) {
    const auto found = map.find(name);
    return found == map.end() ? nullptr : &found->second;
  }

  static const LuaBinding::Entry* EntryOf(lua_State* state) {
    const auto* object = static_cast<LuaObject*>(luaL_checkudata(state, 1, ObjectClass));
    // There is an object to look at, since PushObject turns an empty one into nil.
    return LuaBinding::Find(*object->object);
  }

  /// object.name: a field's value, or one of the object's operations.
  static int GetMember(lua_State* state) {
    const LuaBinding::Entry* entry = EntryOf(state);
    const char* name = luaL_checkstring(state, 2);
    // The getters of the whole chain come before any function, so a base's getter wins over a
    // derived class's function of the same name.
    if (const LuaNative* getter = Search(entry, [name](const auto& e) { return FindIn(e.getters, name); })) {
      PushNative(state, *getter);
      lua_pushvalue(state, 1);
      lua_call(state, 1, 1);
    } else if (const LuaNative* function = Search(entry, [name](const auto& e) { return FindIn(e.functions, name); })) {
      PushNative(state, *function);
    } else {
      lua_pushnil(state);
    }
    return 1;
  }

  static int SetMember(lua_State* state) {
    const LuaBinding::Entry* entry = EntryOf(state);
    const char* name = luaL_checkstring(state, 2);
    const LuaNative* setter = Search(entry, [name](const auto& e) { return FindIn(e.setters, name); });
    if (setter == nullptr) {
      return luaL_error(state, "%s can't be set", name);
    }
    PushNative(state, *setter);
    lua_pushvalue(state, 1);
    lua_pushvalue(state, 3);
    lua_call(state, 2, 0);
    return 0;
  }

  // Each push of an object makes a new userdata, so equality has to compare the client objects
  // behind the two.
  static int AreSame(lua_State* state) {
    const auto* a = static_cast<LuaObject*>(luaL_testudata(state, 1, ObjectClass));
    const auto* b = static_cast<LuaObject*>(luaL_testudata(state, 2, ObjectClass));
    lua_pushboolean(state, a && b && a->object == b->object);
    return 1;
  }

  static int Forget(lua_State* state) {
    static_cast<LuaObject*>(luaL_checkudata(state, 1, ObjectClass))->~LuaObject();
    return 0;
  }

  /// The text of a module, from the first loader that has it; pushes the text and returns whether one had.
  static bool Find(World& world, const char* name) {
    const ClientWork work(world);
    for (const auto& loader : world.loaders) {
      std::string path = name;
      if (const std::optional<std::string> text = loader(path)) {
        lua_pushlstring(world.state, text->data(), text->size());
        return true;
      }
    }
    return false;
  }

  static int Require(lua_State* state) {
    const char* name = luaL_checkstring(state, 1);
    // Fixes the places the code below relies on: the name at 1 and the table of loaded modules at
    // 2.
    lua_settop(state, 1);
    luaL_getsubtable(state, LUA_REGISTRYINDEX, LUA_LOADED_TABLE);
    if (lua_getfield(state, 2, name) != LUA_TNIL) {
      return 1;
    }
    const std::string_view letters(name);
    // Letters, digits, underscores and dots only: "ui.shop" goes on to the loaders, while
    // "ui/shop" is reported as not found without asking them.
    const bool isPlain = letters.find_first_not_of(
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_.") == std::string_view::npos;
    if (!isPlain || !Find(World::Of(state), name)) {
      return luaL_error(state, "module '%s' not found", name);
    }
    size_t length = 0;
    const char* text = lua_tolstring(state, -1, &length);
    if (luaL_loadbufferx(state, text, length, name, "t") != LUA_OK) {
      return lua_error(state);
    }
    lua_pushvalue(state, 1);
    lua_call(state, 1, 1);
    // A module that returns nothing is stored as true, so the next require finds it and doesn't
    // run it again.
    if (lua_isnil(state, -1)) {
      lua_pushboolean(state, 1);
    }
    lua_pushvalue(state, -1);
    lua_setfield(state, 2, name);
    return 1;
  }

  static int Print(lua_State* state) {
    luaL_Buffer line;
    luaL_buffinit(state, &line);
    for (int i = 1, count = lua_gettop(state); i <= count; ++i) {
      luaL_tolstring(state, i, nullptr);
      luaL_addvalue(&line);
      luaL_addstring(&line, i < count ? "\t" : "");
    }
    luaL_pushresult(&line);
    Report(World::Of(state), lua_tostring(state, -1));
    return 0;
  }
  // A function of its own, so that no client object lives in Print, where a script's __tostring
  // may raise an error.
  static void Report(World& world, const char* line) {
    const ClientWork work(world);
    NLogger::Log(line);
  }

  /// The library's safe parts, and the classes of the white list as global tables.
  static int Open(lua_State* state) {
    static constexpr luaL_Reg Libraries[] = {{LUA_GNAME, luaopen_base},
                                             {LUA_COLIBNAME, luaopen_coroutine},
                                             {LUA_TABLIBNAME, luaopen_table},
                                             {LUA_STRLIBNAME, luaopen_string},
                                             {LUA_MATHLIBNAME, luaopen_math},
                                             {LUA_UTF8LIBNAME, luaopen_utf8}};
    for (const luaL_Reg& library : Libraries) {
      luaL_requiref(state, library.name, library.func, 1);
      lua_pop(state, 1);
    }
    // These come with the base library, so they can be taken away only after it is opened. The
    // first three would load code without going through Require and its loaders.
    for (const char* name : {"dofile", "loadfile", "load", "collectgarbage"}) {
      lua_pushnil(state);
      lua_setglobal(state, name);
    }
    lua_getglobal(state, LUA_STRLIBNAME);
    lua_pushnil(state);
    lua_setfield(state, -2, "dump");
    lua_register(state, "require", &Require);
    lua_register(state, "print", &Print);

    luaL_newmetatable(state, ObjectClass);
    static constexpr luaL_Reg Members[] = {
        {"__index", &GetMember}, {"__newindex", &SetMember}, {"__eq", &AreSame}, {"__gc", &Forget}, {nullptr, nullptr}};
    luaL_setfuncs(state, Members, 0);
    lua_pushboolean(state, 0);
    lua_setfield(state, -2, "__metatable");  // scripts can't reach it

    // Makes an operation callable through its class too, as Class.operation(...). A table holds
    // only the class's own functions; those of a base are in the base's table.
    for (const auto& [name, entry] : LuaBinding::All()) {
      lua_newtable(state);
      for (const auto& [operation, native] : entry->functions) {
        PushNative(state, native);
        lua_setfield(state, -2, operation.c_str());
      }
      lua_setglobal(state, name.c_str());
    }
    return 0;
  }
};

LuaEnvironment::LuaEnvironment(Limits limits) : _world(std::make_shared<World>(limits)) {
  World& world = *_world;
  // The state keeps this address for its allocator, so World must not move; it stays in place on
  // the heap under a shared pointer.
  world.state = lua_newstate(&Allocate, &world.memory);
  if (world.state == nullptr) {
    throw std::bad_alloc();
  }
  *static_cast<World**>(lua_getextraspace(world.state)) = &world;
  lua_pushcfunction(world.state, &LuaBridge::Open);
  if (lua_pcall(world.state, 0, 0, 0) != LUA_OK) {
    throw std::runtime_error(lua_tostring(world.state, -1));
  }
}

LuaEnvironment::~LuaEnvironment() {
  // The state is null before closing begins, so when __gc ends the remaining objects, whatever
  // they ask of a table or function does nothing.
  lua_close(std::exchange(_world->state, nullptr));  // references that outlive it read as nothing
}

void LuaEnvironment::AddLoader(ModuleLoader loader) { _world->loaders.push_back(std::move(loader)); }

bool LuaEnvironment::DoString(std::string_view chunk, const std::string& chunkName, const LuaTable& environment) {
  lua_State* state = _world->state;
  const int top = lua_gettop(state);
  bool isDone = false;
  if (luaL_loadbufferx(state, chunk.data(), chunk.size(), chunkName.c_str(), "t") != LUA_OK) {
    NLogger::Error("[Lua] " + chunkName + ": " + lua_tostring(state, -1));
  } else {
    if (environment) {
      LuaBridge::PushReference(*_world, environment);
      // The first upvalue of a loaded chunk is _ENV, the table its global names live in. Without
      // an environment that stays the shared globals.
      lua_setupvalue(state, -2, 1);
    }
    isDone = LuaBridge::Call(*_world, 0, chunkName);
  }
  lua_settop(state, top);
  return isDone;
}

LuaTable LuaEnvironment::NewTable() {
  lua_newtable(_world->state);
  return LuaBridge::Make<LuaTable>(*_world);
}

LuaTable LuaEnvironment::Globals() {
  lua_pushglobaltable(_world->state);
  return LuaBridge::Make<LuaTable>(*_world);
}

// Reads fall back to the globals while writes stay in the new table: two scripts with a scope each
// can both use print, and both set x without touching the other's.
LuaTable LuaEnvironment::NewScope() {
  lua_State* state = _world->state;
  lua_newtable(state);
  lua_newtable(state);
  lua_pushglobaltable(state);
  lua_setfield(state, -2, "__index");
  lua_setmetatable(state, -2);
  return LuaBridge::Make<LuaTable>(*_world);
}

LuaValue LuaEnvironment::ToValue(const Json& json) {
  switch (json.GetType()) {
    case Json::Type::Null:
      return {};
    case Json::Type::Bool:
      return LuaValue(std::in_place_type<bool>, json.AsBool());
    case Json::Type::Integer:
      return json.AsLong();
    case Json::Type::Double:
      return json.AsDouble();
    case Json::Type::Text:
      return json.AsText();
    default:
      break;
  }
  // Objects fill the table by key, arrays from 1 upward. Null leaves nothing behind: [1, null, 3]
  // becomes 1 and 3 at places 1 and 2, since Add appends after the current length.
  const LuaTable table = NewTable();
  for (const Json::Member& member : json.Members()) {
    table.Set(member.Key(), ToValue(member.value));
  }
  for (const Json& item : json.Items()) {
    table.Add(ToValue(item));
  }
  return table;
}

void LuaEnvironment::Tick() { lua_gc(_world->state, LUA_GCSTEP, 1); }

LuaValue LuaTable::Get(std::string_view key) const {
  if (!_slot || _slot->world->state == nullptr) {
    return {};
  }
  LuaEnvironment::World& world = *_slot->world;
  LuaBridge::PushReference(world, *this);
  lua_pushlstring(world.state, key.data(), key.size());
  // A raw read, which doesn't follow metatables: asking a scope for a name that only the globals
  // have gives nil.
  lua_rawget(world.state, -2);
  LuaValue value = LuaBridge::Read(world, lua_gettop(world.state));
  lua_pop(world.state, 2);
  return value;
}

LuaFunction LuaTable::GetFunction(std::string_view name) const {
  const LuaValue value = Get(name);
  const auto* function = std::get_if<LuaFunction>(&value);
  // A missing name, or a value of another kind, gives an empty function; its Call does nothing and
  // returns nil.
  return function ? *function : LuaFunction();
}

void LuaTable::Set(std::string_view key, const LuaValue& value) const {
  if (_slot && _slot->world->state != nullptr) {
    LuaEnvironment::World& world = *_slot->world;
    LuaBridge::PushReference(world, *this);
    lua_pushlstring(world.state, key.data(), key.size());
    LuaBridge::Push(world, value);
    // Raw as well, and a nil value removes the key. Key and value leave the stack here, so only
    // the table is left to pop.
    lua_rawset(world.state, -3);
    lua_pop(world.state, 1);
  }
}

void LuaTable::Add(const LuaValue& value) const {
  if (_slot && _slot->world->state != nullptr) {
    LuaEnvironment::World& world = *_slot->world;
    LuaBridge::PushReference(world, *this);
    LuaBridge::Push(world, value);
    lua_rawseti(world.state, -2, static_cast<lua_Integer>(lua_rawlen(world.state, -2)) + 1);
    lua_pop(world.state, 1);
  }
}

std::vector<std::pair<LuaValue, LuaValue>> LuaTable::Entries() const {
  std::vector<std::pair<LuaValue, LuaValue>> entries;
  if (_slot && _slot->world->state != nullptr) {
    LuaEnvironment::World& world = *_slot->world;
    lua_State* state = world.state;
    LuaBridge::PushReference(world, *this);
    const int table = lua_gettop(state);
    // lua_next takes the last key and pushes the next key with its value, so each round drops only
    // the value. The result is a copy, which lets callers change the table while they go through
    // it; the order is Lua's own.
    for (lua_pushnil(state); lua_next(state, table) != 0; lua_settop(state, table + 1)) {
      entries.emplace_back(LuaBridge::Read(world, table + 1), LuaBridge::Read(world, table + 2));
    }
    lua_settop(state, table - 1);
  }
  return entries;
}

LuaValue LuaFunction::Call(const std::vector<LuaValue>& arguments) const {
  if (!_slot || _slot->world->state == nullptr) {
    return {};
  }
  const auto keep = _slot;  // the script may make the client forget this very function
  LuaEnvironment::World& world = *keep->world;
  // Pushing the arguments isn't limited even when a script's call led here; LuaBridge::Call turns
  // the limit on just for the script.
  const LuaBridge::ClientWork work(world);
  LuaBridge::PushReference(world, *this);
  for (const LuaValue& argument : arguments) {
    LuaBridge::Push(world, argument);
  }
  const bool isDone = LuaBridge::Call(world, static_cast<int>(arguments.size()), "a callback");
  LuaValue result = isDone ? LuaBridge::Read(world, lua_gettop(world.state)) : LuaValue();
  // A failed call leaves its error on the stack, so there is one value to take off in both cases.
  lua_pop(world.state, 1);
  return result;
}
