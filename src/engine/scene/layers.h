// The names of the layers by which cameras choose what they draw.
#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/scene_object.h"

namespace engine {

/// Models in windows. Only the cameras of a stage draw it.
inline constexpr int LayerUI3D = 8;
/// What the kingdom map draws over its land, with a camera of its own.
inline constexpr int LayerMarch = 9;

inline std::optional<int> LayerByName(std::string_view name) {
  constexpr std::pair<std::string_view, int> Layers[] = {{"Default", SceneObject::LayerDefault},
                                                         {"UI", SceneObject::LayerUI},
                                                         {"UI3D", LayerUI3D},
                                                         {"March", LayerMarch}};
  for (const auto& [known, layer] : Layers) {
    if (known == name) {
      return layer;
    }
  }
  return std::nullopt;
}

}  // namespace engine
