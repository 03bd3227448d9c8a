// LuaWorld: the Lua state behind an environment, with its limits. For the files of this folder only.
//
// Two rules keep it sound:
// - The library leaves a failed call by a jump that skips destructors. So whatever may fail runs inside Run,
// and a
//   client function raises its error only after all its own objects have ended.
// - Memory is limited only while a script's own code runs, never while the client works with the state.
#pragma once

#include <lua.hpp>
#include <memory>
#include <vector>

#include "game/shell/lua/runtime/lua_environment.h"

class LuaWorld : public std::enable_shared_from_this<LuaWorld> {
 public:
  /// The metatable of all client objects, and what each of them is in a script's hands.
  static constexpr const char* ObjectClass = "client object";
  struct ObjectHandle {
    std::weak_ptr<Managed> object;
    std::shared_ptr<Managed> hold;
  };

  /// For as long as the client works with the state, or with the coroutine that has called it: there is room
  /// on the stack, memory isn't limited, and what is left on the stack goes at the end.
  class ClientWork {
   public:
    explicit ClientWork(LuaWorld& world) : ClientWork(world, world.state, 0) {}
    /// `results`: that many values stay.
    ClientWork(LuaWorld& world, lua_State* caller, int results);
    ~ClientWork();
    ClientWork(const ClientWork&) = delete;
    ClientWork& operator=(const ClientWork&) = delete;

   private:
    LuaWorld& _world;
    lua_State* _outer;
    int _top;
    bool _wasLimited;
  };

  LuaWorld(LuaEnvironment& owner, const LuaEnvironment::Limits& limits);
  static LuaWorld& Of(lua_State* state) { return **static_cast<LuaWorld**>(lua_getextraspace(state)); }
  void Close();

  void Push(const LuaValue& value);
  LuaValue Read(int index);
  /// Runs the function that lies below so many arguments, and leaves its first result. False when it has
  /// failed, which is logged with the name of its script.
  bool Run(int arguments);
  /// Counts work against the running script's share, and ends the script when that is used up.
  static void Spend(lua_State* state, int64_t instructions);
  /// Frees the values whose references have ended.
  void DropUnused();

  lua_State* state = nullptr;  // the thread that the client works with now; null once closed
  LuaEnvironment& environment;
  std::vector<LuaEnvironment::ModuleLoader> loaders;

 private:
  friend struct LuaReference::Slot;

  static void* Allocate(void* world, void* old, size_t oldSize, size_t size);
  static void Watch(lua_State* state, lua_Debug*);
  template <class Reference>
  Reference Keep(int index);

  const LuaEnvironment::Limits _limits;
  size_t _usedBytes = 0;
  bool _isLimited = false;
  int _depth = 0;  // calls from the client that are running; they share what follows
  int64_t _instructionsLeft = 0;
  double _deadline = 0;
  std::vector<int> _unused;
};

struct LuaReference::Slot {
  Slot(std::shared_ptr<LuaWorld> owner, int number) : world(std::move(owner)), reference(number) {}
  Slot(const Slot&) = delete;
  Slot& operator=(const Slot&) = delete;
  ~Slot() { world->_unused.push_back(reference); }  // later: this may run inside the collector

  std::shared_ptr<LuaWorld> world;
  int reference;
};
