// For scripts: the objects of the scene and their components.
#include "engine/assets/object_template.h"
#include "engine/effects/particle_system.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/transform.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "game/shell/lua/lua_routine.h"
#include "game/shell/lua/runtime/lua_binding.h"

namespace {

using engine::Component;
using engine::ParticleSystem;
using engine::SceneObject;
using engine::SceneRenderer;
using engine::Transform;

/// By the name that templates give its class.
Component* ComponentNamed(const SceneObject& object, const std::string& type) {
  // The name must match exactly, and the first match in the object's order wins. Asking for a base
  // such as "Renderer" doesn't find a component whose own type name is different.
  for (const auto& component : object.Components()) {
    if (component->Type().Name() == type) {
      return component.get();
    }
  }
  return nullptr;
}

/// A copy of an object, or of a template that was loaded.
SceneObject& CopyOf(const LuaValue& original, Transform* parent) {
  // ObjectOf gives null when the value isn't a template. It is then taken as a reference to an
  // object in the scene, so one script function serves both.
  const auto loaded = ObjectOf<engine::ObjectTemplate>(original);
  return engine::Instantiate(loaded ? loaded->Object() : lua_conversion::Referred<SceneObject>(original),
                             parent);
}

// activeSelf and activeInHierarchy are only read; a script changes the state with SetActive.
// Destroy wraps the object in a Ref, the form in which it is handed to the engine.
const LuaBinding gameObject =
    LuaBinding::Of<SceneObject>("GameObject")
        .Function("New", &SceneObject::Create)
        .Function("Find", &engine::FindActive)
        .Function("FindWithTag", &engine::FindByTag)
        .Function("Instantiate", &CopyOf)
        .Function("Destroy", [](SceneObject& self) { engine::Destroy(Ref<SceneObject>(&self)); })
        .Function("SetActive", &SceneObject::SetActive)
        .Function("GetComponent", &ComponentNamed)
        .Property("name", &SceneObject::Name, &SceneObject::SetName)
        .Property("tag", &SceneObject::Tag, &SceneObject::SetTag)
        .Property("activeSelf", &SceneObject::ActiveSelf)
        .Property("activeInHierarchy", &SceneObject::ActiveInHierarchy)
        .Property("transform", &SceneObject::Place);

// GetComponent searches the object that this component belongs to, so a script can get from one
// component to its neighbours. Coroutines started here belong to this component, and
// StopAllCoroutines is called on it, not on CoroutineManager. Types bound below name this one as
// their base, directly or through another.
const LuaBinding component =
    LuaBinding::Of<Component>("Component")
        .Function("GetComponent", [](Component& self,
                                     const std::string& type) { return ComponentNamed(self.Object(), type); })
        .Function("StartCoroutine",
                  [](Component& self, const LuaTable& enumerator) {
                    return self.StartRoutine(LuaRoutine(enumerator));
                  })
        .Function("StopCoroutine", &Component::StopRoutine)
        .Function("StopAllCoroutines", &Component::StopAllRoutines)
        .Property("gameObject", &Component::Object)
        .Property("transform", &Component::Place)
        .Property("enabled", &Component::IsEnabled, &Component::SetEnabled);

// Positions, rotations and scales reach scripts as copies. Changing x of a position that was read
// doesn't move the object: the script has to assign the whole vector back to the property.
const LuaBinding transform =
    LuaBinding::Of<Transform>("Transform", "Component")
        .Function("Find", &Transform::Find)
        .Function("GetChild",
                  [](Transform& self, size_t place) {
                    // Places count from 0. With two children, 0 and 1 give a child and 2 gives
                    // null, without Child being asked for a place that doesn't exist.
                    return place < self.ChildCount() ? &self.Child(place) : nullptr;
                  })
        .Function("SetParent",
                  [](Transform& self, Transform* parent, std::optional<bool> keepWorld) {
                    // When keepWorld is left out it counts as true, so a script must pass false
                    // explicitly to get the other behaviour.
                    self.SetParent(parent, keepWorld.value_or(true));
                  })
        .Function("SetSiblingIndex", &Transform::SetSiblingIndex)
        .Property("parent", &Transform::Parent)
        .Property("childCount", &Transform::ChildCount)
        .Property("position", &Transform::Position, &Transform::SetPosition)
        .Property("rotation", &Transform::Rotation, &Transform::SetRotation)
        .Property("localPosition", &Transform::LocalPosition, &Transform::SetLocalPosition)
        .Property("localRotation", &Transform::LocalRotation, &Transform::SetLocalRotation)
        .Property("localScale", &Transform::LocalScale, &Transform::SetLocalScale);

// Only sortingOrder is bound as a field. bounds and isVisible are answers worked out by the
// renderer and have no setter.
const LuaBinding renderer = LuaBinding::Of<SceneRenderer>("Renderer", "Component")
                                .Field("sortingOrder", &SceneRenderer::sortingOrder)
                                .Property("bounds", &SceneRenderer::WorldBounds)
                                .Property("isVisible", &SceneRenderer::IsVisible);

// The getter for bones returns by value, so a script that changes the list it got doesn't change
// the mesh. rootBone can be assigned, and the pointer is stored as given.
const LuaBinding skinnedMesh =
    LuaBinding::Of<engine::SkinnedMeshRenderer>("SkinnedMeshRenderer", "Renderer")
        .Property("bones", [](const engine::SkinnedMeshRenderer& self) { return self.bones; })
        .Property(
            "rootBone", [](const engine::SkinnedMeshRenderer& self) { return self.rootBone; },
            [](engine::SkinnedMeshRenderer& self, Transform* bone) { self.rootBone = bone; });

// The lambdas fix the calls to the forms without arguments, so scripts can't pass options to Play,
// Stop or Clear.
const LuaBinding particles = LuaBinding::Of<ParticleSystem>("ParticleSystem", "Renderer")
                                 .Function("Play", [](ParticleSystem& self) { self.Play(); })
                                 .Function("Stop", [](ParticleSystem& self) { self.Stop(); })
                                 .Function("Clear", [](ParticleSystem& self) { self.Clear(); })
                                 .Property("isPlaying", &ParticleSystem::IsPlaying)
                                 .Property("particleCount", &ParticleSystem::ParticleCount);

// The colour is bound once here, and Text names Graphic as its base. It is read as a copy, so
// changing one channel means assigning the whole colour back.
const LuaBinding graphic = LuaBinding::Of<engine::Graphic>("Graphic", "Component")
                               .Property("color", &engine::Graphic::GetColor, &engine::Graphic::SetColor);

const LuaBinding text = LuaBinding::Of<engine::Text>("Text", "Graphic")
                            .Property("text", &engine::Text::GetText, &engine::Text::SetText);

// OnClick adds a handler and replaces none: calling it twice with one function makes that function
// run twice for each click. No function for removing a handler is bound here.
const LuaBinding button = LuaBinding::Of<engine::Button>("Button", "Component")
                              .Function("OnClick", [](engine::Button& self, const LuaFunction& function) {
                                // The function is captured by copy because the parameter is a
                                // reference that may not outlive this call, while the button keeps
                                // the handler for later clicks. It is called without arguments.
                                self.onClick.Add([function] { function(); });
                              });

}  // namespace
