// Showing and tinting scene objects.
#include "util/ui/brim_utils.h"

#include "engine/render/scene_renderer.h"

namespace Brimwork::BrimUtils {

// Switches scene objects on or off and tints marked renderers below a root. SetVisible compares
// the object's own flag, so an inactive ancestor does not affect its decision.
void SetVisible(engine::SceneObject& go, bool value) {
  if (go.ActiveSelf() != value) {
    go.SetActive(value);
  }
}

void SetParticleColor(engine::SceneObject& root, engine::Color color) {
  for (auto* renderer : root.GetAllInChildren<engine::SceneRenderer>(true)) {
    if (renderer->Object().Name().starts_with("color_")) {
      renderer->OwnMaterial().SetColor("_TintColor", color);
    }
  }
}

}  // namespace Brimwork::BrimUtils
