// ConfigHookManager: lets a downloaded script answer for rows that configuration tables lack.
//
// The script's functions HookStringAction(table, id) and HookIntAction(table, id) return the columns of the row as a
// table, or nil.
#pragma once

#include <map>
#include <memory>
#include <string>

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
  void Test();

 private:
  IConfigCell* Keep(const std::string& name, const std::string& id, const LuaValue& columns);

  LuaScript _script;
  LuaFunction _hookStringAction;
  LuaFunction _hookIntAction;
  std::map<std::pair<std::string, std::string>, std::unique_ptr<ConfigRow>> _rows;  // callers keep pointers to them
};
