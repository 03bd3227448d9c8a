// The arithmetic of tips placement.
#include "game/ui/tips_math.h"

#include <algorithm>

#include "engine/scene/transform.h"
#include "engine/ui/layout_group.h"
#include "framework/ui/ui_manager.h"
#include "game/ui/row_groups.h"

namespace TipsMath {

using engine::Rect;
using engine::RectTransform;
using engine::Vector2;

namespace {

// Finds the place of the tips from the touched rectangle and the screen. Layout drives the work:
// it measures both boxes with RelativeBounds, then lets TryGetAnchoredPosition try the sides of
// the target one by one. Too little height is met by a vertical shift, while too little width
// rejects a side. When all sides are rejected, Layout splits the columns around the target and
// moves the spacer between them.
Vector2 Corner(const Rect& rect, Side side) {
  const bool isRight = side == Side::TopRight || side == Side::BottomRight;
  const bool isTop = side == Side::TopRight || side == Side::TopLeft;
  return {isRight ? rect.XMax() : rect.XMin(), isTop ? rect.YMax() : rect.YMin()};
}

Rect At(Vector2 upperLeft, Vector2 size) {
  return {upperLeft.x, upperLeft.y - size.y, size.x, size.y};
}

}  // namespace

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

// The place of the source cancels out, so its size alone counts. For a source 200 wide whose top
// right corner goes onto a target corner at x = 250, the left edge comes to 250 - 200 = 50.
Vector2 GetRelativePosition(const Rect& source, const Rect& target, Side side_target, Side side_source) {
  return Corner(target, side_target) + Corner(source, Side::TopLeft) - Corner(source, side_source);
}

bool TryCheckOutScreen(const Rect& bounds, Vector2 screen, Vector2& offset) {
  offset = {0, 0};
  if (bounds.XMin() < 0) {
    offset.x = -bounds.XMin();
  } else if (bounds.XMax() > screen.x) {
    offset.x = screen.x - bounds.XMax();
  }
  // Above the screen the vertical part is positive, below it negative, so subtracting it brings
  // the box back. On a screen 800 high a box reaching down to -850 gives -50, and subtracting that
  // lifts it by 50.
  if (bounds.YMax() > 0) {
    offset.y = bounds.YMax();
  } else if (bounds.YMin() < -screen.y) {
    offset.y = bounds.YMin() + screen.y;
  }
  return offset.x != 0;
}

bool TryGetRelativePosition(const Rect& source, const Rect& target, Vector2 screen, Side side_target,
                            Vector2& position) {
  position = GetRelativePosition(source, target, side_target, GetRelativeSide(side_target));
  Vector2 offset;
  if (TryCheckOutScreen(At(position, source.Size()), screen, offset)) {
    return false;
  }
  // The horizontal part is 0 here, so this shifts the box up or down and leaves its side of the
  // target alone.
  position -= offset;
  return true;
}

bool TryGetAnchoredPosition(const Rect& source, const Rect& target, Vector2 screen, Vector2& position) {
  for (const Side side : {Side::TopRight, Side::BottomRight, Side::TopLeft, Side::BottomLeft}) {
    if (TryGetRelativePosition(source, target, screen, side, position)) {
      return true;
    }
  }
  // Each try has overwritten the position, so the one Layout starts its fallback from is worked
  // out again.
  position = GetRelativePosition(source, target, Side::TopRight, Side::TopLeft);
  return false;
}

Vector2 GetScreenSize() {
  return engine::RectOf(*UIManager::Instance().UIRoot())->Size();
}

Rect RelativeBounds(const RectTransform& root, const RectTransform& rect) {
  const Rect& area = root.GetRect();
  const Vector2 corner(area.XMin(), area.YMax());  // wherever the pivot of the root lies
  Vector2 min(INFINITY);
  Vector2 max(-INFINITY);
  for (const engine::Vector3& point : rect.WorldCorners()) {
    const Vector2 local = Vector2(root.ToLocal(point)) - corner;
    min = glm::min(min, local);
    max = glm::max(max, local);
  }
  return Rect::MinMax(min.x, min.y, max.x, max.y);
}

void Layout(const RectTransform& target, const RectTransform& root, RectTransform& content,
            RectTransform& space, const std::vector<RectTransform*>& parents, int groupId) {
  const Vector2 screen = GetScreenSize();
  const Rect touched = RelativeBounds(root, target);
  engine::Layout::RebuildNow(content);
  Rect shown = RelativeBounds(root, content);
  Vector2 position;
  if (!TryGetAnchoredPosition(shown, touched, screen, position)) {
    // Puts the lower edge of the content on that of the screen: 600 high on a screen of 800 gives
    // a top of -200.
    position.y = shown.height - screen.y;
    space.SetSize(touched.Size());
    if (auto* wish = space.Get<engine::LayoutElement>()) {
      wish->preferredSize = touched.Size();
      wish->Apply();
    }
    engine::Layout::RebuildNow(content);
    shown = RelativeBounds(root, content);
    // The gap now starts where the target starts, as if no column were to its left.
    position.x -= space.Size().x;

    // One column after the other moves to the left of the target, until the rest fits to the right of it.
    const float start = position.x;
    size_t columns = 0;
    bool isFitting = false;
    // With a target from 500 to 600, two columns of 300 and a screen 1000 wide, the start is 500.
    // Moving one column gives 200, the content ends at 900 and fits, so the gap becomes child 1.
    while (!isFitting && columns < parents.size()) {
      position.x -= parents[columns++]->Size().x;
      Vector2 offset;
      isFitting = !TryCheckOutScreen(At(position, shown.Size()), screen, offset);
    }
    if (!isFitting && !parents.empty()) {
      columns = 1;
      position.x = start - parents[0]->Size().x;
    }
    space.SetSiblingIndex(static_cast<int>(columns));
  }
  content.SetAnchoredPosition(position);
  ColorItemComponent::ReLayOutGroup(groupId);
}

}  // namespace TipsMath
