// LuaUIMediator: a window whose work a script does. Its template names the script.
#pragma once

#include <string>

#include "framework/ui/ui_mediator.h"
#include "game/shell/lua/lua_script.h"

/// What a script hands to such a window.
class LuaUIParameter : public UIMediator::UIParameter {
 public:
  explicit LuaUIParameter(LuaValue parameter) : Parameter(std::move(parameter)) {}
  LuaValue Parameter;
};

class LuaUIMediator : public UIMediator {
 public:
  void OnAwake() override;
  void OnBegin() override { _script.Call("Start"); }
  void OnFrame() override { _script.Call("Update"); }
  void OnDestroy() override;

  void OnCreate() override;
  void OnFinalize() override;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnShow() override;
  void OnHide() override;

  static void Describe(engine::ComponentDescription<LuaUIMediator>& type);

 private:
  std::string _luaScriptPath;
  LuaScript _script;
};
