// Both groups measure their largest child and give each child a cell.
#include "framework/ui/look/even_layouts.h"

#include <algorithm>

#include "engine/scene/component_type.h"

namespace Brimwork {

REGISTER_COMPONENT(StackLayoutGroup);
REGISTER_COMPONENT(EvenGridLayoutGroup);

namespace {

using SizeOfChild = float (*)(const engine::RectTransform&, int axis);

float Largest(const std::vector<engine::RectTransform*>& children, SizeOfChild size, int axis) {
  float largest = 0;
  for (const engine::RectTransform* child : children) {
    largest = std::max(largest, size(*child, axis));
  }
  return largest;
}

void PlaceInCell(engine::RectTransform& child, int axis, float start, float room) {
  const bool fills = engine::Layout::FlexibleSize(child, axis) > 0;
  const float size = fills ? room : std::min(room, engine::Layout::PreferredSize(child, axis));
  engine::Layout::Place(child, axis, start + (room - size) / 2, size);
}

}  // namespace

void StackLayoutGroup::MeasureLayout(int axis) {
  FindChildren();
  SetSizes(axis, {Largest(Children(), &engine::Layout::MinSize, axis) + PaddingOf(axis),
                  Largest(Children(), &engine::Layout::PreferredSize, axis) + PaddingOf(axis),
                  Largest(Children(), &engine::Layout::FlexibleSize, axis)});
}

void StackLayoutGroup::Arrange(int axis) {
  for (engine::RectTransform* child : Children()) {
    PlaceInCell(*child, axis, PaddingBefore(axis), Rectangle().Size()[axis] - PaddingOf(axis));
  }
}

void EvenGridLayoutGroup::Describe(engine::ComponentDescription<EvenGridLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  type.Field("columns", &EvenGridLayoutGroup::_columns);
  type.Field("spacing", &EvenGridLayoutGroup::_spacing);
}

float EvenGridLayoutGroup::CellsAlong(int axis) const {
  const int rows = (static_cast<int>(Children().size()) + _columns - 1) / _columns;
  return static_cast<float>(axis == 0 ? _columns : std::max(rows, 1));
}

void EvenGridLayoutGroup::MeasureLayout(int axis) {
  FindChildren();
  const auto total = [&](SizeOfChild size) {
    return (Largest(Children(), size, axis) + _spacing) * CellsAlong(axis) - _spacing + PaddingOf(axis);
  };
  SetSizes(axis, {total(&engine::Layout::MinSize), total(&engine::Layout::PreferredSize), 0});
}

void EvenGridLayoutGroup::Arrange(int axis) {
  const float size = Rectangle().Size()[axis];
  const float used = axis == 0 ? size : std::min(size, PreferredSize(axis));
  const float pitch = (used - PaddingOf(axis) + _spacing) / CellsAlong(axis);
  int index = 0;
  for (engine::RectTransform* child : Children()) {
    const int cell = axis == 0 ? index % _columns : index / _columns;
    PlaceInCell(*child, axis, PaddingBefore(axis) + static_cast<float>(cell) * pitch, pitch - _spacing);
    ++index;
  }
}

}  // namespace Brimwork
