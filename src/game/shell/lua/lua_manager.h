// LuaManager: owner of the one environment in which the game's downloaded scripts run.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"
#include "game/shell/lua/lua_environment.h"

class LuaManagerConfig : public BrimObject {
 public:
  std::string LuaEntranceScript;  // the module that runs first
};

class LuaManager : public Singleton<LuaManager>, public IManager, public ITicker {
 public:
  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  /// Makes the environment and runs the entrance script, once in a run of the game.
  void Startup();
  /// Calls the scripts' own "Reset".
  void Reset() override;
  void Release() override;
  void Tick(float delta) override;

  /// None before Startup.
  const std::shared_ptr<LuaEnvironment>& LuaEnv() const { return _luaEnv; }

 private:
  std::shared_ptr<LuaManagerConfig> _config;
  std::shared_ptr<LuaEnvironment> _luaEnv;
};

/// Finds scripts by module name: "ui.login" is the file ui/login.lua below the scripts' folder.
class LuaScriptLoader {
 public:
  static std::optional<std::string> LoadFromAssetManager(std::string& filePath);
  static std::optional<std::string> LoadFromGameAssets(std::string& filePath);
  /// The text of a script that an object names; empty, with an error in the log, when there is none.
  static std::string LoadLuaString(const std::string& luaScriptPath);
};
