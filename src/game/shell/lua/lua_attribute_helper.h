// LuaAttributeHelper: a behaviour whose work a script does. Its template names the script.
#pragma once

#include <string>

#include "framework/ui/attribute_helper.h"
#include "game/shell/lua/lua_script.h"

class LuaAttributeHelper : public AttributeHelper {
 public:
  void OnAwake() override;
  void OnBegin() override { _script.Call("Start"); }
  void OnFrame() override { _script.Call("Update"); }
  void OnDestroy() override;
  const LuaTable& Lua() const { return _script.Table(); }

  static void Describe(engine::ComponentDescription<LuaAttributeHelper>& type);

 private:
  std::string _luaScriptPath;
  LuaScript _script;
};
