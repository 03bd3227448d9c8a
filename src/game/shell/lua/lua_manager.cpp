// Starts the scripts, and tells them of restarts.
#include "game/shell/lua/lua_manager.h"

#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/shell/lua/lua_script_loader.h"

// Keeps one script environment alive between Startup and Release. Initialize stores the
// configuration and registers for ticks; Startup takes the downloaded texts, gives the environment
// its loader and requires the entrance module. Until then Tick and Reset do nothing, and after
// Release they do nothing again.
void LuaManager::Initialize(const std::shared_ptr<BrimObject>& config) {
  TimeUtils::UpdateRecord("LuaManager Initialize");
  // A config of another class casts to null, which Startup treats like an empty script name.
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
  LuaScriptLoader::Reload();  // once: an update waits for the next run of the program, as the modules do
  _luaEnv = std::make_shared<LuaEnvironment>();
  // Must come before DoString, whose require finds the entrance module through this loader.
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
