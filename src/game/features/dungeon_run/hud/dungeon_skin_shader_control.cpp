// Fades one property of a skin's material.
#include "game/features/dungeon_run/hud/dungeon_skin_shader_control.h"

#include "engine/animation/tween.h"
#include "engine/render/scene_renderer.h"

// Runs a tween on one float property for each target's renderer, with the ends and the duration
// taken from the component's described fields.
REGISTER_COMPONENT(DungeonSkinShaderControl);

void DungeonSkinShaderControl::Describe(engine::ComponentDescription<DungeonSkinShaderControl>& type) {
  type.Field("targets", &DungeonSkinShaderControl::targets);
  type.Field("propertyName", &DungeonSkinShaderControl::propertyName);
  type.Field("from", &DungeonSkinShaderControl::_from);
  type.Field("to", &DungeonSkinShaderControl::_to);
  type.Field("duraton", &DungeonSkinShaderControl::_duraton);
}

void DungeonSkinShaderControl::Fade(float from, float to) {
  for (const Ref<engine::SceneObject>& target : targets) {
    // Empty targets and those without a renderer are skipped; the others still fade.
    if (auto* renderer = target ? target->Get<engine::SceneRenderer>() : nullptr) {
      engine::TweenValue(renderer, from, to, _duraton,
                         [renderer = Ref(renderer), name = propertyName](float value) {
                           renderer->OwnMaterial().SetFloat(name, value);
                         });
    }
  }
}
