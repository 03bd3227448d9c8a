// Everyday work on scene objects.
#pragma once

#include <string_view>

#include "engine/scene/scene_object.h"

namespace Utils {

/// A copy below a parent (the source's own one, if none is given), with the source's local position and
/// scale.
engine::SceneObject& DuplicateGameObject(const engine::SceneObject& source);
engine::SceneObject& DuplicateGameObject(const engine::SceneObject& source, engine::Transform* parent);

/// Sets the layer of an object and of everything below it.
inline void SetLayer(engine::SceneObject& gameObject, int layer) {
  gameObject.SetLayer(layer, true);
}

/// Sizes an effect. Calling it again starts from the size that the effect was made with.
void SetParticleScaleAndLayer(engine::SceneObject& effect, float scale, int layer);

/// The object itself or the first one below it with that name, depth first; null when there is none.
engine::SceneObject* FindChild(engine::SceneObject* go, std::string_view name);

/// Turns the sprites of the scene below an object into images of the interface, drawn in the same order.
void ReplaceSpriteWithImage(engine::SceneObject& go);

}  // namespace Utils
