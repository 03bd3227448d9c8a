// Hands the events of windows and behaviours to their scripts.
#include "game/shell/lua/lua_ui_mediator.h"

#include "engine/scene/component_type.h"

REGISTER_COMPONENT(LuaUIMediator);
REGISTER_COMPONENT(LuaAttributeHelper);

void LuaUIMediator::Describe(engine::ComponentDescription<LuaUIMediator>& type) {
  type.Field("luaScriptPath", &LuaUIMediator::_luaScriptPath);
}

void LuaUIMediator::OnAwake() {
  UIMediator::OnAwake();
  _script.Bind(this, _luaScriptPath);
  _script.Call("Awake");
}

void LuaUIMediator::OnDestroy() {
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
  const auto own = std::dynamic_pointer_cast<LuaUIParameter>(parameter);
  _script.Call("OnOpen", ToLua(own.get()));
}

void LuaUIMediator::OnClose(const std::shared_ptr<UIParameter>&) { _script.Call("OnClose"); }

void LuaUIMediator::OnShow() {
  UIMediator::OnShow();
  _script.Call("OnShow");
}

void LuaUIMediator::OnHide() {
  UIMediator::OnHide();
  _script.Call("OnHide");
}

void LuaAttributeHelper::Describe(engine::ComponentDescription<LuaAttributeHelper>& type) {
  type.Field("luaScriptPath", &LuaAttributeHelper::_luaScriptPath);
}

void LuaAttributeHelper::OnAwake() {
  AttributeHelper::OnAwake();
  _script.Bind(this, _luaScriptPath);
  _script.Call("Awake");
}

void LuaAttributeHelper::OnDestroy() {
  _script.Call("OnDestroy");
  _script.Drop();
  AttributeHelper::OnDestroy();
}
