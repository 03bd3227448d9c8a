// TipsMath: finds room for tips beside the rectangle that was touched.
//
// All rectangles lie in the space of the tips window, whose origin is the upper left corner of the screen: x
// grows to the right, y upwards, so the screen reaches from y = 0 down to minus its height. A position is
// always that of the content's upper left corner.
#pragma once

#include <span>

#include "base/ref.h"
#include "engine/math/vector.h"
#include "engine/rect.h"

namespace engine {
class RectTransform;
}

namespace TipsMath {

enum class Side { TopRight = 0, BottomRight = 1, TopLeft = 2, BottomLeft = 3, NUM = 4 };
using Columns = std::span<const Ref<engine::RectTransform>>;

/// Places `content` beside `target`. Without room on either side the content's columns flow around the
/// target, and `space`, a child of the content, keeps the gap.
void Layout(const engine::RectTransform& target, const engine::RectTransform& root,
            engine::RectTransform& content, engine::RectTransform& space, Columns parents, int groupId);

/// Gives a child of the content a size that the layout keeps.
void Resize(engine::RectTransform& rect, engine::Vector2 size);

/// The first side with room; false, and the position right of the target, when there is none.
bool TryGetAnchoredPosition(const engine::Rect& source, const engine::Rect& target,
                            engine::Vector2& position);
/// One side. The position is moved up or down by `offset` to stay on the screen; only width can be lacking.
bool TryGetRelativePosition(const engine::Rect& source, const engine::Rect& target, Side side_target,
                            engine::Vector2& position, engine::Vector2& offset);
/// Where `source` lies when its one corner is on that corner of `target`.
engine::Vector2 GetRelativePosition(const engine::Rect& source, const engine::Rect& target, Side side_target,
                                    Side side_source);
/// The corner across from it, at the same height.
Side GetRelativeSide(Side side);
/// From a corner to the middle.
engine::Vector2 GetBoundsOffsetCenter(const engine::Rect& bounds, Side side);
/// From a corner to the upper left one.
engine::Vector2 GetBoundsOffsetSource(const engine::Rect& bounds, Side side);

/// True when the rectangle is too far left or right. `offset` is how far it is outside.
bool TryCheckOutScreen(const engine::Rect& bounds, engine::Vector2& offset);
/// Has the size of the screen, in units of the windows.
engine::Rect GetScreenRect();
/// The shift that brings `target` into an area around the origin of `canvas`; false when it is inside.
bool TryGetOutAreaOffset(const engine::RectTransform& target, const engine::Rect& area,
                         const engine::RectTransform& canvas, engine::Vector2& offset, engine::Rect& bounds);

}  // namespace TipsMath
