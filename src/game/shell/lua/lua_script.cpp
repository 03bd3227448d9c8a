// Runs one object's script.
#include "game/shell/lua/lua_script.h"

#include <stdexcept>

#include "game/shell/lua/lua_manager.h"
#include "game/shell/lua/lua_script_loader.h"

void LuaScript::Bind(Managed* self, const std::string& luaScriptPath) {
  const auto environment = LuaManager::Instance().LuaEnv();
  if (!environment) {
    throw std::logic_error("there are no scripts yet for " + luaScriptPath);
  }
  _table = environment->NewScope();
  // Not held: the object holds this table, and neither would ever let the other go.
  _table.Set(std::string("self"), LuaObject{Shared(self), false});
  environment->DoString(LuaScriptLoader::LoadLuaString(luaScriptPath), luaScriptPath, _table);
}
