// Layout groups place the active children of their rectangle in a row, a column or a grid. LayoutElement and
// ContentSizeFitter say how large a widget is to be.
#pragma once

#include <optional>
#include <vector>

#include "engine/text/text_generator.h"
#include "engine/ui/layout.h"

namespace engine {

struct Padding {
  float left = 0;
  float right = 0;
  float top = 0;
  float bottom = 0;
  bool operator==(const Padding&) const = default;
};

class LayoutGroup : public SizeWatcher, public ILayoutElement, public ILayoutGroup {
 public:
  const Padding& GetPadding() const { return _padding; }
  void SetPadding(const Padding& padding) { Change(_padding, padding); }
  /// Where the children lie when there is room left.
  TextAnchor ChildAlignment() const { return _childAlignment; }
  void SetChildAlignment(TextAnchor alignment) { Change(_childAlignment, alignment); }

  float MinSize(int axis) const override { return _sizes[axis].min; }
  float PreferredSize(int axis) const override { return _sizes[axis].preferred; }
  float FlexibleSize(int axis) const override { return _sizes[axis].flexible; }

  void OnEnable() override { MarkForRebuild(); }
  void OnDisable() override;
  static void Describe(ComponentDescription<LayoutGroup>& type);

 protected:
  struct Sizes {
    float min = 0;
    float preferred = 0;
    float flexible = 0;
  };

  template <class T>
  void Change(T& setting, T value) {
    if (!(setting == value)) {
      setting = value;
      MarkForRebuild();
    }
  }
  void MarkForRebuild();
  RectTransform& Rectangle() const { return static_cast<RectTransform&>(Component::Place()); }
  /// The children that take part.
  const std::vector<RectTransform*>& Children() const { return _children; }
  void FindChildren();
  void SetSizes(int axis, const Sizes& sizes) { _sizes[axis] = sizes; }
  float PaddingBefore(int axis) const { return axis == 0 ? _padding.left : _padding.top; }
  float PaddingOf(int axis) const {
    return axis == 0 ? _padding.left + _padding.right : _padding.top + _padding.bottom;
  }
  /// Where something of that size starts, from the left or upper edge.
  float StartOf(int axis, float size) const;

 private:
  Padding _padding;
  TextAnchor _childAlignment = TextAnchor::UpperLeft;
  std::vector<RectTransform*> _children;
  Sizes _sizes[2];
};

/// A row or a column.
class LinearLayoutGroup : public LayoutGroup {
 public:
  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing) { Change(_spacing, spacing); }
  /// Whether the group sets the children's sizes to those that they ask for.
  bool childControlWidth = true;
  bool childControlHeight = true;
  /// Whether the children share what is left over, even if they don't ask for it.
  bool childForceExpandWidth = false;
  bool childForceExpandHeight = false;

  void MeasureLayout(int axis) override;
  void SetLayoutHorizontal() override { Arrange(0); }
  void SetLayoutVertical() override { Arrange(1); }
  static void Describe(ComponentDescription<LinearLayoutGroup>& type);

 protected:
  explicit LinearLayoutGroup(int mainAxis) : _mainAxis(mainAxis) {}

 private:
  Sizes ChildSizes(const RectTransform& child, int axis) const;
  void Arrange(int axis);

  int _mainAxis;
  float _spacing = 0;
};

class HorizontalLayoutGroup : public LinearLayoutGroup {
 public:
  HorizontalLayoutGroup() : LinearLayoutGroup(0) {}
  static void Describe(ComponentDescription<HorizontalLayoutGroup>& type);
};

class VerticalLayoutGroup : public LinearLayoutGroup {
 public:
  VerticalLayoutGroup() : LinearLayoutGroup(1) {}
  static void Describe(ComponentDescription<VerticalLayoutGroup>& type);
};

/// Cells of one size, row by row.
class GridLayoutGroup : public LayoutGroup {
 public:
  enum class Constraint { Flexible, FixedColumnCount, FixedRowCount };

  const Vector2& CellSize() const { return _cellSize; }
  void SetCellSize(const Vector2& size) { Change(_cellSize, size); }
  const Vector2& Spacing() const { return _spacing; }
  void SetSpacing(const Vector2& spacing) { Change(_spacing, spacing); }

  void MeasureLayout(int axis) override;
  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override;
  static void Describe(ComponentDescription<GridLayoutGroup>& type);

 private:
  int Columns(float width) const;

  Vector2 _cellSize{100};
  Vector2 _spacing{0};
  Constraint _constraint = Constraint::Flexible;
  int _constraintCount = 2;
};

/// Wishes that go before those of the other components on the object. Negative values mean no opinion.
class LayoutElement : public Component, public ILayoutElement, public ILayoutIgnorer {
 public:
  Vector2 minSize{-1};
  Vector2 preferredSize{-1};
  Vector2 flexibleSize{-1};
  bool ignoreLayout = false;
  int layoutPriority = 1;

  /// To be called after a change.
  void Apply();

  float MinSize(int axis) const override { return minSize[axis]; }
  float PreferredSize(int axis) const override { return preferredSize[axis]; }
  float FlexibleSize(int axis) const override { return flexibleSize[axis]; }
  int LayoutPriority() const override { return layoutPriority; }
  bool IgnoreLayout() const override { return ignoreLayout; }

  void OnEnable() override { Apply(); }
  void OnDisable() override { Apply(); }
  static void Describe(ComponentDescription<LayoutElement>& type);
};

/// Makes a rectangle as large as its own content asks for.
class ContentSizeFitter : public SizeWatcher, public ILayoutSelfController {
 public:
  enum class FitMode { Unconstrained, MinSize, PreferredSize };
  FitMode horizontalFit = FitMode::Unconstrained;
  FitMode verticalFit = FitMode::Unconstrained;

  void SetLayoutHorizontal() override { Fit(0, horizontalFit); }
  void SetLayoutVertical() override { Fit(1, verticalFit); }

  void OnEnable() override { Layout::MarkForRebuild(static_cast<RectTransform&>(Place())); }
  static void Describe(ComponentDescription<ContentSizeFitter>& type);

 private:
  void Fit(int axis, FitMode mode);
};

}  // namespace engine
