// Starts the scripts and finds their texts.
#include "game/shell/lua/lua_manager.h"

#include "framework/assets/asset_manager.h"
#include "framework/assets/io_utils.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace {

std::string PathOf(std::string module, const std::string& folder) {
  std::replace(module.begin(), module.end(), '.', '/');
  return folder + "/" + module + ".lua";
}

}  // namespace

void LuaManager::Initialize(const std::shared_ptr<BrimObject>& config) {
  TimeUtils::UpdateRecord("LuaManager Initialize");
  _config = std::dynamic_pointer_cast<LuaManagerConfig>(config);
  GameFacade::Instance().AddTicker(this);
}

void LuaManager::Startup() {
  if (!_config || _config->LuaEntranceScript.empty()) {
    NLogger::Log("no entrance script");
    return;
  }
  if (_luaEnv) {
    return;
  }
  _luaEnv = std::make_shared<LuaEnvironment>();
  _luaEnv->AddLoader(&LuaScriptLoader::LoadFromAssetManager);
  NLogger::Log("execute entrance script: {0}", _config->LuaEntranceScript);
  _luaEnv->DoString(Format("require '{0}'", _config->LuaEntranceScript), "chunk");
}

void LuaManager::Reset() {
  if (_luaEnv) {
    TimeUtils::UpdateRecord("LuaManager Reset");
    _luaEnv->DoString("Reset()", "chunk");
  }
}

void LuaManager::Release() {
  TimeUtils::UpdateRecord("LuaManager Release");
  GameFacade::Instance().RemoveTicker(this);
  _luaEnv = nullptr;
}

void LuaManager::Tick(float) {
  if (_luaEnv) {
    _luaEnv->Tick();
  }
}

std::optional<std::string> LuaScriptLoader::LoadFromAssetManager(std::string& filePath) {
  return AssetManager::Instance().LoadTextBytes(PathOf(filePath, "LuaScript"));
}

std::optional<std::string> LuaScriptLoader::LoadFromGameAssets(std::string& filePath) {
  const std::string path = PathOf(filePath, "GameAssets/LuaScript");
  try {
    return IOUtils::ReadGameAsset(path);
  } catch (const std::exception& problem) {
    NLogger::Error("LoadFromStreamingAssetsPath({0}) Exception: {1}", path, problem.what());
    return std::nullopt;
  }
}

std::string LuaScriptLoader::LoadLuaString(const std::string& luaScriptPath) {
  std::string path = luaScriptPath;
  for (size_t at = path.find(".lua"); at != std::string::npos; at = path.find(".lua")) {
    path.erase(at, 4);
  }
  std::string module = path;
  if (std::optional<std::string> text = LoadFromAssetManager(module)) {
    return *text;
  }
  NLogger::Error("Can Not Find Lua Script: {0}", path);
  return {};
}
