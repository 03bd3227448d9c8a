// TipsMath: finds room for tips beside the rectangle that was touched.
//
// All rectangles lie in the space of the tips window, whose origin is the upper left corner of the screen: x
// grows to the right, y upwards, so the screen reaches from y = 0 down to minus its height. A position is
// always that of the content's upper left corner.
#pragma once

#include <vector>

#include "engine/math/vector.h"
#include "engine/rect.h"

namespace engine {
class RectTransform;
}

namespace TipsMath {

enum class Side { TopRight = 0, BottomRight = 1, TopLeft = 2, BottomLeft = 3, NUM = 4 };

/// Places `content` beside `target`. Without room on either side the content's columns flow around the
/// target, and `space`, a child of the content, keeps the gap.
void Layout(const engine::RectTransform& target, const engine::RectTransform& root,
            engine::RectTransform& content, engine::RectTransform& space,
            const std::vector<engine::RectTransform*>& parents, int groupId);

/// The first side with room; false, and the position right of the target, when there is none.
bool TryGetAnchoredPosition(const engine::Rect& source, const engine::Rect& target, engine::Vector2 screen,
                            engine::Vector2& position);
/// One side. The position is moved up or down to stay on the screen; only width can be lacking.
bool TryGetRelativePosition(const engine::Rect& source, const engine::Rect& target, engine::Vector2 screen,
                            Side side_target, engine::Vector2& position);
/// Where `source` lies when its one corner is on that corner of `target`.
engine::Vector2 GetRelativePosition(const engine::Rect& source, const engine::Rect& target, Side side_target,
                                    Side side_source);
Side GetRelativeSide(Side side);

/// True when the rectangle is too far left or right. `offset` is how far it is outside.
bool TryCheckOutScreen(const engine::Rect& bounds, engine::Vector2 screen, engine::Vector2& offset);
/// Size of the screen in units of the windows.
engine::Vector2 GetScreenSize();

/// The box around a rectangle in the space of another.
engine::Rect RelativeBounds(const engine::RectTransform& root, const engine::RectTransform& rect);

}  // namespace TipsMath
