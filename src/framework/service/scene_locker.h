// SceneLocker: marks objects of the scene as busy, with a copy of a template below them.
#pragma once

#include <string>

#include "engine/math/vector.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/service/service_lockers.h"

namespace engine {
class Transform;
}

namespace Brimwork {

class SceneLocker : public IServiceSceneLocker {
 public:
  /// The marker comes when its template has loaded, unless the object is gone by then.
  void Lock(const std::string& name, Ref<engine::Transform> lockable, engine::Vector3 position,
            engine::Quaternion rotation, engine::Vector3 scale);
  void Unlock(const std::string& name, Ref<engine::Transform> lockable);

 private:
  GameObjectCreateHelper _helper;
};

}  // namespace Brimwork
