// The layout pass: controllers place their children by the sizes that these ask for.
//
// Once a frame, before meshes are made, every rectangle that was marked is laid out with all around it that
// depends on it: widths from the leaves up, then widths given from the top down, then the same with heights.
#pragma once

#include "engine/scene/transform.h"

namespace engine {

/// Tells how large a widget must, would like to and could be. Negative values mean no opinion.
struct ILayoutElement {
  virtual ~ILayoutElement() = default;
  /// Called before the sizes of an axis are asked for: 0 widths, 1 heights.
  virtual void MeasureLayout(int /*axis*/) {}
  virtual float MinSize(int /*axis*/) const { return 0; }
  virtual float PreferredSize(int /*axis*/) const { return 0; }
  /// Share of the room that is left over.
  virtual float FlexibleSize(int /*axis*/) const { return -1; }
  /// Of several components on one object the highest priority with an opinion decides.
  virtual int LayoutPriority() const { return 0; }
};

/// Sets sizes and places during the pass, widths first.
struct ILayoutController {
  virtual ~ILayoutController() = default;
  virtual void SetLayoutHorizontal() = 0;
  virtual void SetLayoutVertical() = 0;
};

/// Controls its children, so that their wishes concern it.
struct ILayoutGroup : ILayoutController {};

/// Controls its own rectangle.
struct ILayoutSelfController : ILayoutController {};

struct ILayoutIgnorer {
  virtual ~ILayoutIgnorer() = default;
  virtual bool IgnoreLayout() const = 0;
};

/// Has its object laid out when the size of the rectangle has changed. The size is looked at before and after
/// a layout: between all the changes of one, the same rectangles would be worked out again and again.
class SizeWatcher : public Component {
 public:
  void OnRectChanged() override;
  void CheckSize();

 private:
  Vector2 _knownSize{-1};
  bool _isNoted = false;
};

namespace Layout {

/// Lays out, in the next pass, whatever depends on this rectangle.
void MarkForRebuild(RectTransform& rect);
/// Lays out this rectangle and everything below it at once.
void RebuildNow(RectTransform& rect);
/// Runs the pass of this frame now.
void RebuildMarked();

/// Sizes that the components of a rectangle's object ask for; at least 0.
float MinSize(const RectTransform& rect, int axis);
float PreferredSize(const RectTransform& rect, int axis);
float FlexibleSize(const RectTransform& rect, int axis);

/// Puts a child at a distance from the parent's left (axis 0) or upper (1) edge and gives it a size.
void Place(RectTransform& child, int axis, float position, float size);
/// The same without changing the size.
void Place(RectTransform& child, int axis, float position);

}  // namespace Layout
}  // namespace engine
