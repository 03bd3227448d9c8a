// Both groups measure their largest child and give each child a cell.
#include "framework/ui/look/even_layouts.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/layout_wishes.h"

namespace Brimwork {

// Both groups ask for room according to their largest child and then centre every child in a cell
// of its own. MeasureLayout collects the children and reports the sizes for one axis; Arrange
// later divides the rectangle actually granted on that axis. Only measuring calls FindChildren,
// and Arrange goes through Children() as it stands, so measuring has to come first.
REGISTER_COMPONENT(StackLayoutGroup);
REGISTER_COMPONENT(EvenGridLayoutGroup);

namespace {

// Takes the three maxima separately, so the result may join the wishes of several children.
// Without children it is a default Wishes.
engine::Layout::Wishes Largest(const std::vector<engine::RectTransform*>& children, int axis) {
  engine::Layout::Wishes largest;
  for (const engine::RectTransform* child : children) {
    const engine::Layout::Wishes wishes = engine::Layout::WishesOf(*child, axis);
    largest = {std::max(largest.min, wishes.min), std::max(largest.preferred, wishes.preferred),
               std::max(largest.flexible, wishes.flexible)};
  }
  return largest;
}

void PlaceInCell(engine::RectTransform& child, int axis, float start, float room) {
  const engine::Layout::Wishes wishes = engine::Layout::WishesOf(child, axis);
  // In a room of 100, a child that prefers 60 and can't grow gets 60 and starts at 20; one that
  // can grow gets all 100.
  const float size = wishes.flexible > 0 ? room : std::min(room, wishes.preferred);
  engine::Layout::Place(child, axis, start + (room - size) / 2, size);
}

}  // namespace

void StackLayoutGroup::MeasureLayout(int axis) {
  FindChildren();
  const engine::Layout::Wishes largest = Largest(Children(), axis);
  SetSizes(axis, {largest.min + PaddingOf(axis), largest.preferred + PaddingOf(axis), largest.flexible});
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
  // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows. Needs _columns to be at least 1.
  const int rows = (static_cast<int>(Children().size()) + _columns - 1) / _columns;
  // At least one row, as Arrange divides by this number.
  return static_cast<float>(axis == 0 ? _columns : std::max(rows, 1));
}

void EvenGridLayoutGroup::MeasureLayout(int axis) {
  FindChildren();
  const engine::Layout::Wishes largest = Largest(Children(), axis);
  const auto total = [&](float cell) {
    // There is one gap fewer than cells: 3 cells of 50 with a spacing of 10 need 60 * 3 - 10 =
    // 170, plus the padding.
    return (cell + _spacing) * CellsAlong(axis) - _spacing + PaddingOf(axis);
  };
  SetSizes(axis, {total(largest.min), total(largest.preferred), 0});
}

void EvenGridLayoutGroup::Arrange(int axis) {
  const float size = Rectangle().Size()[axis];
  // Columns spread over the whole width, but rows don't grow beyond the preferred height; what is
  // left stays free after the last one.
  const float used = axis == 0 ? size : std::min(size, PreferredSize(axis));
  // Turns the sum in MeasureLayout round: (170 + 10) / 3 is a pitch of 60, which leaves cells of
  // 50.
  const float pitch = (used - PaddingOf(axis) + _spacing) / CellsAlong(axis);
  int index = 0;
  for (engine::RectTransform* child : Children()) {
    const int cell = axis == 0 ? index % _columns : index / _columns;
    PlaceInCell(*child, axis, PaddingBefore(axis) + static_cast<float>(cell) * pitch, pitch - _spacing);
    ++index;
  }
}

}  // namespace Brimwork
