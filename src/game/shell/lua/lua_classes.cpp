// How scripted modules, tables, databases and requests hand their work to their scripts.
#include "game/shell/lua/lua_classes.h"

#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"
#include "framework/service/config_manager.h"

// Binds a Lua script to each module, table, database and row built here and calls the script's
// functions by name when something happens to the object. Rows travel as JSON text: the database
// writes an incoming token out again, and the row's script has to parse it into Data, which the
// key and later merges then read. Whatever a script still has to hear must be called before its
// Drop. Request arguments take a path of their own, from JSON text through a parsed copy into the
// request.
std::shared_ptr<LuaModule> LuaModule::Make(std::string moduleName, std::string luaScriptPath) {
  const auto module = std::make_shared<LuaModule>();
  module->_moduleName = std::move(moduleName);
  module->_luaScriptPath = std::move(luaScriptPath);
  // The path is read back from the member, because the parameter has been moved from by now.
  module->_script.Bind(module.get(), module->_luaScriptPath);
  return module;
}

void LuaModule::OnRemove() {
  _script.Call("OnRemove");
  _script.Drop();
}

std::shared_ptr<LuaConfig> LuaConfig::Make(std::string name, std::string configFile, std::string luaScriptPath) {
  const auto config = std::make_shared<LuaConfig>();
  config->_name = std::move(name);
  config->_configFile = std::move(configFile);
  config->_luaScriptPath = std::move(luaScriptPath);
  config->_script.Bind(config.get(), config->_luaScriptPath);
  return config;
}

void LuaConfig::OnRemove() {
  const LuaFunction onRemove = Lua().GetFunction("OnRemove");  // Release forgets the script
  Release();
  // This handle is a reference of its own, so it still works after the script is dropped. The
  // script hears Release first and OnRemove last.
  onRemove();
}

void LuaConfig::Release() {
  _script.Call("Release");
  _script.Drop();
}

std::string LuaConfig::GetConfigPath() const { return std::string(ConfigManager::Path) + "/Config/" + _configFile; }
std::string LuaConfig::LoadJsonString() const { return IOUtils::ReadGameAssetAsText(GetConfigPath()); }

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
    const std::string part = TextOf(Data.Get(_allPrimaryKey[i]));
    // Missing means no value, an empty text, or a value without a text, such as true. The key is
    // still joined: with the columns uid and slot, a missing uid and slot 3 give "_3".
    if (part.empty()) {
      NLogger::Error("have no value for primary key: {0}", _allPrimaryKey[i]);
    }
    key += part + (i + 1 < _allPrimaryKey.size() ? "_" : "");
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
    // Only a strictly newer stamp keeps the old value: a column stamped 120 ignores an update of
    // 100 but takes another one of 120. Columns the update doesn't name stay as they are.
    if (GetPropertyUpdateTimeStamp(property) > updateTime) {
      NLogger::Log("out of time property skipped: {0}", property);
      continue;
    }
    SetPropertyUpdateTimeStamp(property, updateTime);
    Data.Set(property, value);
  }
  // Also true when every column was out of time.
  return true;
}

std::shared_ptr<LuaDatabase> LuaDatabase::Make(std::string name, std::vector<std::string> primaryKey,
                                               std::string luaScriptPath) {
  const auto database = std::make_shared<LuaDatabase>();
  database->_name = std::move(name);
  database->_primaryKey = std::move(primaryKey);
  database->_luaScriptPath = std::move(luaScriptPath);
  database->_script.Bind(database.get(), database->_luaScriptPath);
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
  _script.Drop();
  DatabaseTable::Release();
}

DatabaseRow LuaDatabase::Parse(const Json& token) {
  // A token that isn't an object gives no row.
  return token.IsObject() ? LuaDatabaseCell::Make(_primaryKey, token.Write()) : nullptr;
}

void LuaServiceParameter::SetArguments(const std::string& jsonString) {
  std::string problem;
  _args = Json::Parse(jsonString, &problem);
  // A failed parse is only reported; what Parse returned has already replaced the earlier
  // arguments.
  if (!problem.empty()) {
    NLogger::WarnChannel("DataUtils", "Parse {0} fail, reason: {1}", jsonString, problem);
  }
}

void LuaServiceParameter::WriteArguments(Json& arguments) const {
  for (const Json::Member& member : _args.Members()) {
    arguments.Set(member.Key(), member.value);
  }
}
