// LuaConfig: a configuration table that keeps its rows in its script.
#pragma once

#include <memory>
#include <string>

#include "framework/core/brim_object.h"
#include "framework/service/config_base.h"
#include "game/shell/lua/lua_script.h"

/// The row class of scripted tables. Their rows stay in the script, so asking for an id is a fault of the
/// caller.
class LuaConfigCell : public IConfigCell {
 public:
  int32_t GetInteralId() const override;
  const std::string& GetId() const override;
};

class LuaConfig : public BrimObject, public IConfig {
 public:
  static std::shared_ptr<LuaConfig> Make(std::string name, std::string configFile,
                                         const std::string& luaScriptPath);

  const std::string& Name() const override { return _name; }
  void OnRegister() override { _script.Call("OnRegister"); }
  void OnRemove() override;
  void Release() override;
  LuaConfigCell* FindCell(int32_t) const override { return nullptr; }
  LuaConfigCell* FindCell(const std::string&) const override { return nullptr; }
  std::string GetConfigPath() const;
  /// The text of the table's file, for the script to read.
  std::string LoadJsonString() const;
  const LuaTable& Lua() const { return _script.Table(); }

 private:
  std::string _name;
  std::string _configFile;
  LuaScript _script;
};
