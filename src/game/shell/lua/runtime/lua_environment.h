// LuaEnvironment: one world of scripts, shut off from files, processes and the machine. It reads text chunks
// only, and ends a script that runs or grows without end.
#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "game/shell/lua/runtime/lua_value.h"

class LuaEnvironment {
 public:
  /// The text of a module by its name, none when the loader doesn't know it.
  using ModuleLoader = std::function<std::optional<std::string>(const std::string& filePath)>;

  struct Limits {
    size_t bytes = 64 << 20;  // of all scripts together
    // For one call from the client:
    int64_t instructions = 200'000'000;
    double seconds = 10;  // of the processor
  };

  LuaEnvironment() : LuaEnvironment(Limits()) {}
  explicit LuaEnvironment(const Limits& limits);
  ~LuaEnvironment();
  LuaEnvironment(const LuaEnvironment&) = delete;
  LuaEnvironment& operator=(const LuaEnvironment&) = delete;

  void AddLoader(ModuleLoader loader);
  /// Runs a text; what it defines goes into the given table, or among the globals. A script error is logged
  /// with the chunk's name. Returns whether it ended well.
  bool DoString(std::string_view chunk, const std::string& chunkName, const LuaTable& environment = {});
  LuaTable NewTable();
  LuaTable Globals();
  /// A table that also sees the globals: what a script of its own defines stays in it.
  LuaTable NewScope();
  /// Objects and lists become tables.
  LuaValue ToValue(const Json& json);
  /// Lets go of what scripts no longer use; once a frame.
  void Tick();

 private:
  std::shared_ptr<LuaWorld> _world;  // references to its values share it
};
