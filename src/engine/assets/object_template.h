// An object that is only there to be copied, read from a .prefab or a .glb file.
//
// An object of a .prefab may be a model that is refined:
//   {"model": "hunter.glb", "components": [{"type": "Animator", "fields": {"events": {"attack": [...]}}}],
//    "children": [{"name": "jaw", "children": [{"name": "fire", "components": [...]}]}]}
// A component or an object that the model has already, at any depth, gets the settings; others are added.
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

/// Refines an object that is only there to be copied, as a .prefab refines a model.
void RefineTemplate(SceneObject& object, const Json& tree);

/// A copy of the template, as Instantiate makes it.
inline SceneObject& Instantiate(const ObjectTemplate& original, Transform* parent = nullptr) {
  return Instantiate(original.Object(), parent);
}

}  // namespace engine
