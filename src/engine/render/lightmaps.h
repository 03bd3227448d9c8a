// The baked light of the scene: textures to which renderers refer by their place in the list.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/texture.h"

namespace engine {

struct Lightmap {
  std::shared_ptr<Texture> direction;
  std::shared_ptr<Texture> color;
};

/// The list of the present scene. The renderer draws without light, so it is kept for those who read it.
inline std::vector<Lightmap>& SceneLightmaps() {
  static std::vector<Lightmap> lightmaps;
  return lightmaps;
}

}  // namespace engine
