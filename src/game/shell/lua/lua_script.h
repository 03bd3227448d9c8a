// LuaScript: the script behind one client object. It sees all globals; what it defines stays its own.
#pragma once

#include <string>

#include "game/shell/lua/runtime/lua_value.h"

class LuaScript {
 public:
  /// Runs the script with the object as its "self". Needs the environment of the LuaManager.
  void Bind(Managed* self, const std::string& luaScriptPath);
  /// Calls one of the script's functions; does nothing when it has no such function or was dropped.
  template <class... A>
  LuaValue Call(std::string_view function, const A&... arguments) const {
    return _table.GetFunction(function)(arguments...);
  }
  const LuaTable& Table() const { return _table; }
  void Drop() { _table = {}; }

 private:
  LuaTable _table;
};
