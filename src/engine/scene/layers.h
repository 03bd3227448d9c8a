// The names of the layers by which cameras choose what they draw.
#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/scene_object.h"

namespace engine {

inline std::optional<int> LayerByName(std::string_view name) {
  if (name == "Default") {
    return SceneObject::LayerDefault;
  }
  return name == "UI" ? std::optional(SceneObject::LayerUI) : std::nullopt;
}

}  // namespace engine
