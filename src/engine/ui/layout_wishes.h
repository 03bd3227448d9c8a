// What layout groups ask of each of their children.
#pragma once

#include "engine/scene/transform.h"

namespace engine::Layout {

struct Wishes {
  float min = 0;
  float preferred = 0;
  float flexible = 0;
};

/// MinSize, PreferredSize and FlexibleSize in one go.
Wishes WishesOf(const RectTransform& rect, int axis);

}  // namespace engine::Layout
