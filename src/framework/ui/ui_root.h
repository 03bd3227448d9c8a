// The scene objects that all windows stand on: the UI root with its layers, the blocker and the camera that
// draws them.
#pragma once

#include "engine/scene/scene_object.h"

namespace Brimwork {

/// Makes them once for the whole run. UIManager finds them by their tags and names.
Ref<engine::SceneObject> CreateUIRoot();

}  // namespace Brimwork
