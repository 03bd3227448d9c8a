// Compiling the listed programs.
#include "engine/render/shader_variants.h"

#include "engine/render/renderer.h"

namespace engine {

// Compiles each listed program through the current renderer; without one nothing is compiled, yet
// the list counts as warmed up and IsWarmedUp returns true.
void ShaderVariants::WarmUp() {
  _isWarmedUp = true;
  if (Renderer* renderer = Renderer::Current()) {
    for (const Variant& variant : _variants) {
      renderer->Prepare(variant.shader, variant.hasAlphaTexture, variant.dissolves);
    }
    for (const SolidVariant& variant : _solids) {
      renderer->PrepareSolid(variant.isSkinned, variant.hasTexture, variant.dissolves);
    }
  }
}

}  // namespace engine
