// BrimBehaviour: root of the framework's behaviours that live on scene objects, and the one instance of such
// a class.
#pragma once

#include "base/type_name.h"
#include "engine/scene/component.h"
#include "framework/core/brim_object.h"

namespace Brimwork {

class BrimBehaviour : public engine::Component, public virtual IObject {};

/// The single behaviour of its class, on an object of its own that survives scene changes.
template <class T>
class BehaviourSingleton : public BrimBehaviour {
 public:
  static T& Instance() {
    if (!_instance) {
      engine::SceneObject::Create(TypeName<T>()).template Add<T>();
    }
    return *_instance;
  }

  void Release() override {}
  void OnAwake() override {
    Object().KeepAcrossScenes();
    _instance = static_cast<T*>(this);
  }
  virtual void OnDestory() { _instance = nullptr; }

 private:
  static inline Ref<T> _instance;
};

}  // namespace Brimwork
