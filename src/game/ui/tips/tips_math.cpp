// The arithmetic of tips placement.
#include "game/ui/tips/tips_math.h"

#include "engine/scene/transform.h"
#include "engine/ui/layout_group.h"
#include "framework/ui/ui_manager.h"
#include "game/ui/widgets/row_groups.h"

namespace TipsMath {

using engine::Rect;
using engine::RectTransform;
using engine::Vector2;

namespace {

// Finds a place for a tip beside a touched rectangle. Positions are upper left corners, measured
// from the window's upper left corner with y upwards, so places further down are negative; a Rect
// starts at its lower left corner instead. Layout tries the sides of the target and, where none
// has room, opens a gap the size of the target between the columns of the tip.
Rect At(Vector2 upperLeft, Vector2 size) {
  return {upperLeft.x, upperLeft.y - size.y, size.x, size.y};
}

/// The box around a rectangle, measured from `origin` in the space of another.
Rect RelativeBounds(const RectTransform& rect, const RectTransform& space, Vector2 origin) {
  // Starts inside out, so that the first corner sets both limits.
  Vector2 min(INFINITY);
  Vector2 max(-INFINITY);
  for (const engine::Vector3& point : rect.WorldCorners()) {
    const Vector2 local = Vector2(space.ToLocal(point)) - origin;
    min = glm::min(min, local);
    max = glm::max(max, local);
  }
  return Rect::MinMax(min.x, min.y, max.x, max.y);
}

/// Measured from the upper left corner of the window, wherever its pivot lies.
Rect BoundsInWindow(const RectTransform& rect, const RectTransform& root) {
  return RelativeBounds(rect, root, {root.GetRect().XMin(), root.GetRect().YMax()});
}

float WidthOf(Columns columns) {
  float width = 0;
  for (const auto& column : columns) {
    width += column->Size().x;
  }
  return width;
}

/// How many columns must lie left of the gap for the rest to fit to the right of it; one when nothing fits.
size_t CountLeftColumns(Columns columns, float gapLeft, Vector2 contentSize) {
  for (size_t count = 1; count <= columns.size(); ++count) {
    Vector2 offset;
    if (!TryCheckOutScreen(At({gapLeft - WidthOf(columns.first(count)), 0}, contentSize), offset)) {
      return count;
    }
  }
  return std::min<size_t>(1, columns.size());
}

/// What to add to the range from `low` to `high` to bring it between two limits.
float ShiftInto(float low, float high, float least, float most) {
  // Within 0 to 1000, the range -30 to 70 gives 30, 950 to 1050 gives -50, and a range inside
  // gives 0. The low end is tested first.
  return low < least ? least - low : std::min(most - high, 0.f);
}

}  // namespace

// Swaps left and right and keeps top or bottom, so the tip meets the target edge to edge.
Side GetRelativeSide(Side side) {
  switch (side) {
    case Side::BottomRight:
      return Side::BottomLeft;
    case Side::TopLeft:
      return Side::TopRight;
    case Side::BottomLeft:
      return Side::BottomRight;
    default:
      return Side::TopLeft;
  }
}

// The way from a corner to the centre: for a size of 100 by 40, TopRight gives (-50, -20).
// Subtracting it from the centre yields the corner.
Vector2 GetBoundsOffsetCenter(const Rect& bounds, Side side) {
  const bool isRight = side == Side::TopRight || side == Side::BottomRight;
  const bool isTop = side == Side::TopRight || side == Side::TopLeft;
  return side < Side::NUM ? bounds.Size() * Vector2(isRight ? -0.5f : 0.5f, isTop ? -0.5f : 0.5f)
                          : Vector2(0);
}

// The way from the given corner to the upper left one: (0, 0) for TopLeft, (-width, 0) for
// TopRight.
Vector2 GetBoundsOffsetSource(const Rect& bounds, Side side) {
  return side < Side::NUM ? GetBoundsOffsetCenter(bounds, side) - GetBoundsOffsetCenter(bounds, Side::TopLeft)
                          : Vector2(0);
}

// Returns the upper left corner of the source when its corner touches that of the target. If the
// target's upper left is (100, -20) and the source is 80 wide, TopLeft against TopRight gives (20,
// -20).
Vector2 GetRelativePosition(const Rect& source, const Rect& target, Side side_target, Side side_source) {
  return target.Center() - GetBoundsOffsetCenter(target, side_target) +
         GetBoundsOffsetSource(source, side_source);
}

Rect GetScreenRect() {
  const Vector2 size = engine::RectOf(*UIManager::Instance().UIRoot())->Size();
  return {size.x / 2, size.y / 2, size.x, size.y};
}

// The result speaks for the width alone. A vertical overflow is reported through offset, which
// callers may correct by shifting.
bool TryCheckOutScreen(const Rect& bounds, Vector2& offset) {
  const Vector2 screen = GetScreenRect().Size();
  offset = {ShiftInto(bounds.XMin(), bounds.XMax(), 0, screen.x),
            ShiftInto(-bounds.YMax(), -bounds.YMin(), 0, screen.y)};  // counted downwards: the top goes first
  return offset.x != 0;
}

bool TryGetOutAreaOffset(const RectTransform& target, const Rect& area, const RectTransform& canvas,
                         Vector2& offset, Rect& bounds) {
  bounds = RelativeBounds(target, canvas, {0, 0});
  // Expects an area centred on the canvas origin: with a width of 400 it runs from -200 to 200,
  // that is from area.x to half the width.
  offset = {ShiftInto(bounds.XMin(), bounds.XMax(), area.x, area.width / 2),
            ShiftInto(bounds.YMin(), bounds.YMax(), area.y, area.height / 2)};
  return offset != Vector2(0);
}

bool TryGetRelativePosition(const Rect& source, const Rect& target, Side side_target, Vector2& position,
                            Vector2& offset) {
  position = GetRelativePosition(source, target, side_target, GetRelativeSide(side_target));
  if (TryCheckOutScreen(At(position, source.Size()), offset)) {
    return false;
  }
  // Here offset.x is 0, so just the height changes. The offset counts downwards, hence the minus:
  // on a screen 1000 high, a tip from -900 to -1100 has offset -100 and moves up to -800.
  position -= offset;
  return true;
}

bool TryGetAnchoredPosition(const Rect& source, const Rect& target, Vector2& position) {
  for (const Side side : {Side::TopRight, Side::BottomRight, Side::TopLeft, Side::BottomLeft}) {
    if (Vector2 offset; TryGetRelativePosition(source, target, side, position, offset)) {
      return true;
    }
  }
  // Even on failure the position is set, to the right of the target; Layout works out the gap from
  // it.
  position = GetRelativePosition(source, target, Side::TopRight, Side::TopLeft);
  return false;
}

void Resize(RectTransform& rect, Vector2 size) {
  rect.SetSize(size);
  // The preferred size has to follow, or a layout group could go by the old one.
  if (auto* wish = rect.Get<engine::LayoutElement>()) {
    wish->preferredSize = size;
    wish->Apply();
  }
}

// Parents must be the columns of content in sibling order, without spacing, since their widths are
// simply added up.
void Layout(const RectTransform& target, const RectTransform& root, RectTransform& content,
            RectTransform& space, Columns parents, int groupId) {
  const Rect touched = BoundsInWindow(target, root);
  // Brings the size up to date before it is measured.
  engine::Layout::RebuildNow(content);
  const Rect shown = BoundsInWindow(content, root);
  Vector2 position;
  if (!TryGetAnchoredPosition(shown, touched, position)) {
    Resize(space, touched.Size());
    engine::Layout::RebuildNow(content);
    // Position.x is the target's right edge and the spacer is as wide as the target, so this is
    // its left edge: 500 - 100 = 400.
    const float gapLeft = position.x - space.Size().x;
    const size_t left = CountLeftColumns(parents, gapLeft, BoundsInWindow(content, root).Size());
    // Puts the spacer behind that many columns, so that the gap lies over the target.
    space.SetSiblingIndex(static_cast<int>(left));
    // The height sets the lower edge on the bottom of the screen: 600 on a screen of 1000 puts the
    // top at -400.
    position = {gapLeft - WidthOf(parents.first(left)), shown.height - GetScreenRect().height};
  }
  content.SetAnchoredPosition(position);
  ColorItemComponent::ReLayOutGroup(groupId);
}

}  // namespace TipsMath
