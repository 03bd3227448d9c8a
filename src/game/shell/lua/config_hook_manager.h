// ConfigHookManager: lets a downloaded script answer for rows that configuration tables lack.
//
// The script names the tables with HotfixList(), separated by ";". Its HookStringAction(table, id) and
// HookIntAction(table, internalId) return the columns of the row as a table, or nil.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <variant>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/service/config_base.h"
#include "game/shell/lua/lua_script.h"

class ConfigHookManager : public Singleton<ConfigHookManager>, public IManager {
 public:
  void Initialize(const std::shared_ptr<BrimObject>&) override {}
  void Reset() override { _script.Drop(); }
  /// Runs the hook script and hooks the tables that it names. Scripts themselves call this.
  void StartUp();
  void RegistHook(IConfig& config);

  IConfigCell* WhenNoStringConfigFind(const std::string& name, const std::string& id);
  IConfigCell* WhenNoIntConfigFind(const std::string& name, int32_t internalId);
  /// Logs the item that the script supplies for number 0, if any.
  void Test();

 private:
  using RowId = std::variant<std::string, int64_t>;

  /// The script is asked until it has supplied the row once.
  IConfigCell* Supply(const LuaFunction& hook, const std::string& name, const RowId& id);

  static constexpr const char* _luaScriptPath = "Hook/ConfigHook.lua";

  LuaScript _script;
  LuaFunction hookStringAction;
  LuaFunction hookIntAction;
  std::map<std::pair<std::string, RowId>, std::unique_ptr<ConfigRow>> _rows;  // callers keep pointers to them
};
