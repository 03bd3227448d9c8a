// Hands the window's events to its script.
#include "game/shell/lua/lua_ui_mediator.h"

#include "engine/scene/component_type.h"

// Forwards the window's events to functions of its script. OnAwake binds the script that the
// template's luaScriptPath field names, so it must run before the other events can reach a
// function. OnDestroy drops the table, after which calls do nothing.
REGISTER_COMPONENT(LuaUIMediator);

void LuaUIMediator::Describe(engine::ComponentDescription<LuaUIMediator>& type) {
  type.Field("luaScriptPath", &LuaUIMediator::_luaScriptPath);
}

void LuaUIMediator::OnAwake() {
  UIMediator::OnAwake();
  _script.Bind(this, _luaScriptPath);
  _script.Call("Awake");
}

void LuaUIMediator::OnDestroy() {
  // The script hears of the end while its table still exists and before the base class cleans up.
  _script.Call("OnDestroy");
  _script.Drop();
  UIMediator::OnDestroy();
}

void LuaUIMediator::OnCreate() {
  UIMediator::OnCreate();
  _script.Call("OnCreate");
}

void LuaUIMediator::OnFinalize() {
  UIMediator::OnFinalize();
  _script.Call("OnFinalize");
}

void LuaUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // A parameter of another class, or none, reaches the script as nil.
  const auto own = std::dynamic_pointer_cast<LuaUIParameter>(parameter);
  _script.Call("OnOpen", ToLua(own.get()));
}

void LuaUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _script.Call("OnClose");
}

void LuaUIMediator::OnShow() {
  UIMediator::OnShow();
  _script.Call("OnShow");
}

void LuaUIMediator::OnHide() {
  UIMediator::OnHide();
  _script.Call("OnHide");
}
