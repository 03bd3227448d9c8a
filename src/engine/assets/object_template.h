// An object that is only there to be copied, read from a .prefab file.
#pragma once

#include <memory>

#include "engine/assets/asset.h"
#include "engine/scene/scene_object.h"

namespace engine {

class ObjectTemplate : public Asset {
 public:
  explicit ObjectTemplate(std::shared_ptr<SceneObject> object)
      : Asset(object->Name()), _object(std::move(object)) {}

  const SceneObject& Object() const { return *_object; }

 private:
  std::shared_ptr<SceneObject> _object;
};

/// A copy of the template, as Instantiate makes it.
inline SceneObject& Instantiate(const ObjectTemplate& original, Transform* parent = nullptr) {
  return Instantiate(original.Object(), parent);
}

}  // namespace engine
