// The layout groups that nested descriptions need beside rows and columns.
#pragma once

#include "engine/ui/layout_group.h"

namespace Brimwork {

/// Lays its children one over the other, in its middle. Those that can grow fill it.
class StackLayoutGroup : public engine::LayoutGroup {
 public:
  void MeasureLayout(int axis) override;
  void SetLayoutHorizontal() override { Arrange(0); }
  void SetLayoutVertical() override { Arrange(1); }

 private:
  void Arrange(int axis);
};

/// Columns that share its width, and rows as high as the highest child.
class EvenGridLayoutGroup : public engine::LayoutGroup {
 public:
  void MeasureLayout(int axis) override;
  void SetLayoutHorizontal() override { Arrange(0); }
  void SetLayoutVertical() override { Arrange(1); }
  static void Describe(engine::ComponentDescription<EvenGridLayoutGroup>& type);

 private:
  /// How many cells lie along an axis.
  float CellsAlong(int axis) const;
  void Arrange(int axis);

  int _columns = 1;
  float _spacing = 0;
};

}  // namespace Brimwork
