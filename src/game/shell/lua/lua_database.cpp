// Lets the row script read what arrives, and merges it column by column.
#include "game/shell/lua/lua_database.h"

#include "framework/core/n_logger.h"

// Keeps server rows whose columns only their script knows. A JSON object is written back to text
// and handed to DatabaseCell.lua, which has to fill the row's Data. KeyText builds the row's key
// from Data, and Modify merges a later update into it by parsing that update as a temporary row.
// The database's own script hears of registering, release and removal.
std::shared_ptr<LuaDatabaseCell> LuaDatabaseCell::Make(std::vector<std::string> allPrimaryKey,
                                                       const std::string& jsonString) {
  const auto cell = std::make_shared<LuaDatabaseCell>();
  cell->_script.Bind(cell.get(), "DatabaseCell.lua");
  cell->_script.Call("ParseFromJsonString", jsonString);
  cell->_allPrimaryKey = std::move(allPrimaryKey);
  return cell;
}

std::string LuaDatabaseCell::KeyText() const {
  std::string key;
  for (size_t i = 0; i < _allPrimaryKey.size(); ++i) {
    const LuaValue part = Data.Get(_allPrimaryKey[i]);
    NLogger::Assert(!IsNil(part), "have no value for primary key: {0}", _allPrimaryKey[i]);
    // The separator goes between columns only: the values 7 and 3 give "7_3", a single column just
    // its text.
    key += TextOf(part) + (i + 1 < _allPrimaryKey.size() ? "_" : "");
  }
  return key;
}

bool LuaDatabaseCell::Modify(const Json& data, int64_t updateTime) {
  if (!data.IsObject()) {
    return false;
  }
  const auto next = Make(_allPrimaryKey, data.Write());
  for (const auto& [name, value] : next->Data.Entries()) {
    const std::string property = TextOf(name);
    // Stamps are kept per column, so updates can arrive out of order: if a was set at 120 and b at
    // 90, an update of 100 that holds both changes only b.
    if (GetPropertyUpdateTimeStamp(property) > updateTime) {
      NLogger::Log("out of time property skipped: {0}", property);
      continue;
    }
    SetPropertyUpdateTimeStamp(property, updateTime);
    Data.Set(name, value);
  }
  return true;
}

std::shared_ptr<LuaDatabase> LuaDatabase::Make(std::string name, std::vector<std::string> primaryKey,
                                               const std::string& luaScriptPath) {
  const auto database = std::make_shared<LuaDatabase>();
  database->_name = std::move(name);
  database->_primaryKey = std::move(primaryKey);
  database->_script.Bind(database.get(), luaScriptPath);
  return database;
}

void LuaDatabase::OnRegister() {
  DatabaseTable::OnRegister();
  _script.Call("OnRegister");
}

void LuaDatabase::OnRemove() {
  const LuaFunction onRemove = Lua().GetFunction("OnRemove");  // Release forgets the script
  DatabaseTable::OnRemove();
  onRemove();
}

void LuaDatabase::Release() {
  _script.Call("OnRelease");
  // Dropped only after OnRelease, which still needs the script's functions.
  _script.Drop();
  DatabaseTable::Release();
}

DatabaseRow LuaDatabase::Parse(const Json& token) {
  return token.IsObject() ? LuaDatabaseCell::Make(_primaryKey, token.Write()) : nullptr;
}
