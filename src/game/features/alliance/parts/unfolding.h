// What a tap has unfolded is brought into the view around it.
#pragma once

#include "engine/scene/scene_object.h"

/// Scrolls as little as it takes to show the whole part, or its upper end if it is higher than the view.
void ShowUnfolded(const engine::SceneObject& part);
