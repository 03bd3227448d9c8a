// The kit's own scene object.
#include "sdk/pl_component_factory.h"

engine::SceneObject& PLComponentFactory::PelloranGameObject() {
  static Ref<engine::SceneObject> object;
  if (!object) {
    object = &engine::SceneObject::Create(GameObjectName);
    object->KeepAcrossScenes();
  }
  return *object;
}
