// Parts from templates.
#include "game/ui/ui_component_helper.h"

#include "framework/assets/game_object_create_helper.h"

// Makes the new object before it touches the slot, so a failed creation returns while the old
// children are still in place.
engine::SceneObject* UIComponentHelper::Create(std::string_view path, engine::Transform& parent,
                                               bool replaceChildren) {
  engine::SceneObject* object = GameObjectCreateHelper::CreateUIGameObject(std::string(path));
  if (object == nullptr) {
    return nullptr;
  }
  // Taking the child out of its parent is what lowers ChildCount; without that the loop would not
  // end.
  while (replaceChildren && parent.ChildCount() > 0) {
    const Ref<engine::SceneObject> child = &parent.Child(0).Object();
    child->Place().SetParent(nullptr);  // it is only destroyed at the end of the frame
    engine::Destroy(child);
  }
  object->Place().SetParent(&parent, false);
  object->SetLayer(parent.Object().Layer(), true);
  return object;
}
