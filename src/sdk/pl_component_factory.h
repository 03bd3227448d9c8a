// PLComponentFactory: the publisher's kit keeps its behaviours on one scene object of its own.
#pragma once

#include "engine/scene/scene_object.h"

class PLComponentFactory {
 public:
  static constexpr const char* GameObjectName = "EnginePelloranSDKPlugin";

  enum class IfNotExist { AddNew = 0, ReturnNull = 1 };

  /// Made when it is first asked for, and again after somebody has destroyed it.
  static engine::SceneObject& PelloranGameObject();

  template <class T>
  static T& AddComponent() {
    return PelloranGameObject().Add<T>();
  }
  template <class T>
  static T* GetComponent(IfNotExist ifNotExist) {
    T* found = PelloranGameObject().Get<T>();
    return found || ifNotExist == IfNotExist::ReturnNull ? found : &AddComponent<T>();
  }
};
