// LuaManager: owner of the one environment in which the game's downloaded scripts run.
#pragma once

#include <memory>
#include <string>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"
#include "game/shell/lua/runtime/lua_environment.h"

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
