// LuaModule: a module whose work a script does. Only one can be registered at a time, since modules are known
// by their class.
#pragma once

#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "game/shell/lua/lua_script.h"

class LuaModule : public BaseModule {
 public:
  static std::shared_ptr<LuaModule> Make(std::string moduleName, const std::string& luaScriptPath);

  void OnRegister() override { _script.Call("OnRegister"); }
  void OnRemove() override;
  void Release() override { _script.Drop(); }
  const LuaTable& Lua() const { return _script.Table(); }
  const std::string& Name() const { return _moduleName; }

 private:
  std::string _moduleName;
  LuaScript _script;
};
