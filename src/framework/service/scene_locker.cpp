// One named child for each lock.
#include "framework/service/scene_locker.h"

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

namespace Brimwork {

void SceneLocker::Lock(const std::string& name, Ref<engine::Transform> lockable, engine::Vector3 position,
                       engine::Quaternion rotation, engine::Vector3 scale) {
  // Captures copies, as the marker may come after this call has returned.
  _helper.CreateGameObject(name, [=](engine::SceneObject* marker) {
    if (marker == nullptr) {
      return;
    }
    // Without its object the marker would have no parent and no Unlock could find it, so it goes
    // at once.
    if (!lockable) {
      GameObjectCreateHelper::DestoryGameObject(marker);
      return;
    }
    // Unlock looks the marker up by this name.
    marker->SetName(name);
    engine::Transform& place = marker->Place();
    place.SetParent(lockable.Get(), false);
    place.SetLocalPosition(position);
    place.SetLocalRotation(rotation);
    place.SetLocalScale(scale);
  });
}

void SceneLocker::Unlock(const std::string& name, Ref<engine::Transform> lockable) {
  if (engine::Transform* marker = lockable ? lockable->Find(name) : nullptr) {
    // Detached first, so that a search by name below the object no longer meets it, whenever the
    // destruction takes effect.
    marker->SetParent(nullptr);
    GameObjectCreateHelper::DestoryGameObject(&marker->Object());
  }
}

}  // namespace Brimwork
