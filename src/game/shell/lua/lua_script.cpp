// Runs one object's script.
#include "game/shell/lua/lua_script.h"

#include <stdexcept>

#include "game/shell/lua/lua_manager.h"

void LuaScript::Bind(const Managed* self, const std::string& luaScriptPath) {
  const auto environment = LuaManager::Instance().LuaEnv();
  if (!environment) {
    throw std::logic_error("there are no scripts yet for " + luaScriptPath);
  }
  _table = environment->NewScope();
  _table.Set("self", ToLua(self));
  environment->DoString(LuaScriptLoader::LoadLuaString(luaScriptPath), luaScriptPath, _table);
}
