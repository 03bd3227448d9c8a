// Hands the behaviour's events to its script.
#include "game/shell/lua/lua_attribute_helper.h"

#include "engine/scene/component_type.h"

// Binds the script that the template names when the behaviour awakes, passes the behaviour's
// events on to it, and drops it at the end.
REGISTER_COMPONENT(LuaAttributeHelper);

void LuaAttributeHelper::Describe(engine::ComponentDescription<LuaAttributeHelper>& type) {
  type.Field("luaScriptPath", &LuaAttributeHelper::_luaScriptPath);
}

void LuaAttributeHelper::OnAwake() {
  AttributeHelper::OnAwake();
  _script.Bind(this, _luaScriptPath);
  _script.Call("Awake");
}

void LuaAttributeHelper::OnDestroy() {
  // Must precede Drop, while the script is still bound.
  _script.Call("OnDestroy");
  _script.Drop();
  AttributeHelper::OnDestroy();
}
