// Hands the module's life to its script.
#include "game/shell/lua/lua_module.h"

// Binds the script while making the module, so OnRegister finds its functions; OnRemove calls the
// script before dropping its table.
std::shared_ptr<LuaModule> LuaModule::Make(std::string moduleName, const std::string& luaScriptPath) {
  const auto module = std::make_shared<LuaModule>();
  module->_moduleName = std::move(moduleName);
  module->_script.Bind(module.get(), luaScriptPath);
  return module;
}

void LuaModule::OnRemove() {
  _script.Call("OnRemove");
  _script.Drop();
}
