// Runs a fixed script, and logs what it finds.
#include "game/shell/development/null_reference_component.h"

#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/system/application.h"
#include "game/shell/lua/runtime/lua_environment.h"

// Starts a Lua environment that lives only for this one call, defines a global function in it, and
// logs the name of the scene object that the function returns.
REGISTER_COMPONENT(NullReferenceComponent);

void NullReferenceComponent::OnBegin() {
  if (!engine::Application::IsDevelopmentBuild()) {
    return;
  }
  LuaEnvironment lua;
  const LuaTable scope = lua.NewScope();
  scope.Set(std::string("self"), ToLua(this));
  lua.DoString(R"(
      function GetObject()
        Debug.Log("TestAttributeHelper:Start")
        return GameObject.Find("Main Camera")
      end
      GetObject())",
               "chunk");
  // The chunk has already called the function once and dropped the result; this fetches it for a
  // second call, whose result is kept.
  const LuaFunction test = lua.Globals().GetFunction("GetObject");
  // Anything but a scene object logs nothing.
  if (const auto found = ObjectOf<engine::SceneObject>(test())) {
    engine::Log(engine::LogKind::Message, found->Name());
  }
}
