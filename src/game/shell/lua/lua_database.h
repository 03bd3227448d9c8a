// LuaDatabase: the replica of a server's data set whose columns only a script knows.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/service/text_keyed_database.h"
#include "game/shell/lua/lua_script.h"

/// A row, which its script keeps as a table of column name to value.
class LuaDatabaseCell : public BaseDatabaseCell {
 public:
  static std::shared_ptr<LuaDatabaseCell> Make(std::vector<std::string> allPrimaryKey,
                                               const std::string& jsonString);

  bool Modify(const Json& data, int64_t updateTime) override;
  void Release() override { _script.Drop(); }
  /// The texts of the key columns, joined by "_".
  std::string KeyText() const override;
  const LuaTable& Lua() const { return _script.Table(); }

  LuaTable Data;

 private:
  std::vector<std::string> _allPrimaryKey;
  LuaScript _script;
};

class LuaDatabase : public BaseDatabase<LuaDatabaseCell> {
 public:
  static std::shared_ptr<LuaDatabase> Make(std::string name, std::vector<std::string> primaryKey,
                                           const std::string& luaScriptPath);

  const std::string& Name() const override { return _name; }
  void OnRegister() override;
  void OnRemove() override;
  void Release() override;
  std::vector<std::shared_ptr<LuaDatabaseCell>> GetAllLuaDatabaseCell() const { return All(); }
  const LuaTable& Lua() const { return _script.Table(); }

 protected:
  DatabaseRow Parse(const Json& token) override;

 private:
  std::string _name;
  std::vector<std::string> _primaryKey;
  LuaScript _script;
};
