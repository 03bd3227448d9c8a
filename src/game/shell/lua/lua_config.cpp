// Hands the table's life, and its file, to its script.
#include "game/shell/lua/lua_config.h"

#include <stdexcept>

#include "engine/assets/asset_path.h"
#include "framework/assets/io_utils.h"
#include "framework/service/config_manager.h"

// Lets a script own a configuration table: the client object names the table, reads its file as
// text and calls the script on registering, release and removal. Its rows don't become client
// cells, so lookups give null and the id getters throw.
int32_t LuaConfigCell::GetInteralId() const {
  throw std::logic_error("LuaConfigCell.GetInteralId is not implemented");
}

const std::string& LuaConfigCell::GetId() const {
  throw std::logic_error("LuaConfigCell.GetId is not implemented");
}

std::shared_ptr<LuaConfig> LuaConfig::Make(std::string name, std::string configFile,
                                           const std::string& luaScriptPath) {
  const auto config = std::make_shared<LuaConfig>();
  config->_name = std::move(name);
  config->_configFile = std::move(configFile);
  config->_script.Bind(config.get(), luaScriptPath);
  return config;
}

void LuaConfig::OnRemove() {
  const LuaFunction onRemove = Lua().GetFunction("OnRemove");  // Release forgets the script
  // The script hears of the release first, then of the removal through the function fetched above.
  Release();
  onRemove();
}

void LuaConfig::Release() {
  _script.Call("Release");
  _script.Drop();
}

std::string LuaConfig::GetConfigPath() const {
  return std::string(ConfigManager::Path) + "/Config/" + _configFile;
}

std::string LuaConfig::LoadJsonString() const {
  // A name that fails the check gives an empty text, and no file is read.
  return engine::IsPlainFileName(_configFile) ? IOUtils::ReadGameAssetAsText(GetConfigPath()) : "";
}
