// Parts from templates.
#include "game/ui/ui_component_helper.h"

#include "framework/assets/game_object_create_helper.h"

engine::SceneObject* UIComponentHelper::Create(std::string_view path) {
  return GameObjectCreateHelper::CreateUIGameObject(std::string(path));
}

void UIComponentHelper::Place(engine::SceneObject& object, engine::Transform& parent, bool replaceChildren) {
  while (replaceChildren && parent.ChildCount() > 0) {
    const Ref<engine::SceneObject> child = &parent.Child(0).Object();
    child->Place().SetParent(nullptr);
    engine::Destroy(child);
  }
  object.Place().SetParent(&parent, false);
  object.SetLayer(parent.Object().Layer(), true);
}
