// Copies objects, and sizes, sorts and looks through what lies below them.
#include "util/scene/object_helpers.h"

#include "engine/effects/particle_system.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "framework/assets/game_object_create_helper.h"
#include "util/scene/scene_behaviours.h"

namespace Utils {

// Copies scene objects and works on the hierarchy below them: scaling particle effects, searching
// by name, and exchanging sprite renderers for images. This overload passes the source's own
// parent to the other one. Repeated scaling relies on a ScaleSaver that the first call leaves on a
// particle system.
engine::SceneObject& DuplicateGameObject(const engine::SceneObject& source) {
  return DuplicateGameObject(source, source.Place().Parent());
}

engine::SceneObject& DuplicateGameObject(const engine::SceneObject& source, engine::Transform* parent) {
  engine::SceneObject& copy = GameObjectCreateHelper::Instantiate(source);
  if (parent != nullptr) {
    copy.SetLayer(parent->Object().Layer(), true);
  }
  // The local values are written after the parent is set, since they are relative to it and would
  // otherwise depend on what SetParent makes of them.
  copy.Place().SetParent(parent, true);
  copy.Place().SetLocalPosition(source.Place().LocalPosition());
  copy.Place().SetLocalScale(source.Place().LocalScale());
  return copy;
}

void SetParticleScaleAndLayer(engine::SceneObject& effect, float scale, int layer) {
  effect.Place().SetLocalScale(engine::Vector3(scale));
  for (engine::ParticleSystem* system : effect.GetAllInChildren<engine::ParticleSystem>()) {
    if (system->scalingMode != engine::ParticleSystem::ScalingMode::Local) {
      continue;
    }
    auto* saver = system->Get<ScaleSaver>();
    if (saver == nullptr) {
      saver = &system->Object().Add<ScaleSaver>();
      // Noted before the first scaling and not changed here afterwards. A system below the effect
      // made at 2 becomes 6 with scale 3, and then 1 with scale 0.5.
      saver->scale = system->Place().LocalScale().x;
    }
    system->Place().SetLocalScale(engine::Vector3(scale * saver->scale));
  }
  SetLayer(effect, layer);
}

engine::SceneObject* FindChild(engine::SceneObject* go, std::string_view name) {
  // An empty name finds nothing, rather than the first nameless object.
  if (go == nullptr || name.empty()) {
    return nullptr;
  }
  if (go->Name() == name) {
    return go;
  }
  for (const auto& child : go->Place().Children()) {
    if (engine::SceneObject* found = FindChild(child.get(), name)) {
      return found;
    }
  }
  return nullptr;
}

void ReplaceSpriteWithImage(engine::SceneObject& go) {
  for (engine::SpriteRenderer* sprite : go.GetAllInChildren<engine::SpriteRenderer>(true)) {
    auto& image = sprite->Object().Add<engine::Image>();
    image.SetSprite(sprite->GetSprite());
    image.raycastTarget = false;
    // The cast needs both enumerations to number their modes alike.
    image.SetImageType(static_cast<engine::Image::ImageType>(sprite->GetDrawMode()));
    auto& canvas = sprite->Object().Add<engine::Canvas>();
    canvas.sortingLayer = sprite->sortingLayer;
    canvas.SetSortingOrder(sprite->sortingOrder);
    // Comes last because the image and the canvas take their values from the sprite renderer.
    engine::Destroy(Ref<engine::Component>(sprite));
  }
}

}  // namespace Utils
