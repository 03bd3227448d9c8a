// Rows, columns and grids.
#include "engine/ui/layout_group.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/ui/layout_wishes.h"

namespace engine {

// Works out how much room groups need and where their children go. In a pass, MeasureLayout(0)
// gathers the children and stores the group's widths; once widths are set, the heights follow with
// the same children. Rows and columns share one piece of code, told apart by _mainAxis, while a
// flexible grid derives its rows from the width it was given. LayoutElement supplies wishes to
// this, and ContentSizeFitter applies them to its own rectangle. Settings that go through Change
// mark the group for a new layout; plain fields do not.
REGISTER_COMPONENT(HorizontalLayoutGroup);
REGISTER_COMPONENT(VerticalLayoutGroup);
REGISTER_COMPONENT(GridLayoutGroup);
REGISTER_COMPONENT(LayoutElement);
REGISTER_COMPONENT(ContentSizeFitter);

// Padding is written either as an array in the order left, right, top, bottom or as one number for
// all four sides: 6 means the same as [6, 6, 6, 6].
template <>
struct FieldCodec<Padding> {
  static void Read(const Json& json, Padding& value, TemplateReader&) {
    const auto side = [&json](int index) { return static_cast<float>(json[index].AsDouble()); };
    value = json.IsArray()
                ? Padding{side(0), side(1), side(2), side(3)}
                : Padding{static_cast<float>(json.AsDouble()), static_cast<float>(json.AsDouble()),
                          static_cast<float>(json.AsDouble()), static_cast<float>(json.AsDouble())};
  }
  static void Copy(const Padding& from, Padding& to, const CopyMap&) { to = from; }
};

void LayoutGroup::OnDisable() {
  // Goes past the group's own MarkForRebuild, whose check for an active component would hold the
  // mark back once this one counts as disabled.
  Layout::MarkForRebuild(Rectangle());
}

void LayoutGroup::MarkForRebuild() {
  // A setting changed while the group is off is stored without a mark; OnEnable makes up for it.
  if (IsActiveAndEnabled()) {
    Layout::MarkForRebuild(Rectangle());
  }
}

// The pointers are plain ones and are gathered once per pass, at the widths. Heights and placing
// rely on the same list, so it must not be used before a first measuring.
void LayoutGroup::FindChildren() {
  _children.clear();
  for (const auto& child : Rectangle().Children()) {
    RectTransform* rect = RectOf(*child);
    if (rect == nullptr || !child->ActiveInHierarchy()) {
      continue;
    }
    // Unlike wishes, which count only from enabled components, an ignorer is heard even while it
    // is disabled.
    const bool isIgnored = std::ranges::any_of(child->Components(), [](const auto& component) {
      const auto* ignorer = As<ILayoutIgnorer>(*component);
      return ignorer != nullptr && ignorer->IgnoreLayout();
    });
    if (!isIgnored) {
      _children.push_back(rect);
    }
  }
}

float LayoutGroup::StartOf(int axis, float size) const {
  const int alignment = static_cast<int>(_childAlignment);
  // The remainder picks the column and the quotient the row of the alignment, each as 0, 0.5 or 1.
  // Value 5 gives 1 across and 0.5 down. In a width of 200 with 10 of padding on both sides,
  // something 80 wide has 100 to spare and starts at 60 when centred. If it is too large, the room
  // is negative and it juts out by the same shares.
  const float share = static_cast<float>(axis == 0 ? alignment % 3 : alignment / 3) * 0.5f;
  const float room = Rectangle().Size()[axis] - PaddingOf(axis) - size;
  return PaddingBefore(axis) + room * share;
}

void LayoutGroup::Describe(ComponentDescription<LayoutGroup>& type) {
  type.Property("padding", &LayoutGroup::GetPadding, &LayoutGroup::SetPadding);
  type.Property("childAlignment", &LayoutGroup::ChildAlignment, &LayoutGroup::SetChildAlignment);
}

LayoutGroup::Sizes LinearLayoutGroup::ChildSizes(const RectTransform& child, int axis) const {
  Sizes sizes;
  if (axis == 0 ? childControlWidth : childControlHeight) {
    const Layout::Wishes wishes = Layout::WishesOf(child, axis);
    sizes = {wishes.min, wishes.preferred, wishes.flexible};
  } else {
    // A child whose size is its own affair can't shrink, so its present size is both the least and
    // the preferred one.
    sizes.min = sizes.preferred = child.Size()[axis];
  }
  if (axis == 0 ? childForceExpandWidth : childForceExpandHeight) {
    // Raises a share of 0 to 1 but leaves a larger one: children with 0 and 3 split the rest 1 to
    // 3.
    sizes.flexible = std::max(sizes.flexible, 1.f);
  }
  return sizes;
}

void LinearLayoutGroup::MeasureLayout(int axis) {
  if (axis == 0) {
    FindChildren();
  }
  Sizes total;
  for (const RectTransform* child : Children()) {
    const Sizes sizes = ChildSizes(*child, axis);
    // Along the main axis sizes add up, across it the largest counts. Two children with least
    // widths 30 and 50, a spacing of 10 and 5 of padding on each side make a row at least 100
    // wide; for a column it would be 60.
    if (axis == _mainAxis) {
      const float gap = child == Children().front() ? 0 : _spacing;
      total = {total.min + gap + sizes.min, total.preferred + gap + sizes.preferred,
               total.flexible + sizes.flexible};
    } else {
      total = {std::max(total.min, sizes.min), std::max(total.preferred, sizes.preferred),
               std::max(total.flexible, sizes.flexible)};
    }
  }
  total.min += PaddingOf(axis);
  total.preferred += PaddingOf(axis);
  SetSizes(axis, total);
}

void LinearLayoutGroup::Arrange(int axis) {
  const float inside = Rectangle().Size()[axis] - PaddingOf(axis);
  const bool isControlled = axis == 0 ? childControlWidth : childControlHeight;
  if (axis != _mainAxis) {
    for (RectTransform* child : Children()) {
      const Sizes sizes = ChildSizes(*child, axis);
      // With 100 inside, a child that needs 20 and prefers 60 gets 60, or all 100 if it is
      // flexible. With 40 inside it gets 40, and with 10 it keeps its 20 and juts out. The inner
      // maximum keeps the upper limit from falling below the lower one, which std::clamp requires.
      const float size =
          std::clamp(inside, sizes.min, std::max(sizes.min, sizes.flexible > 0 ? inside : sizes.preferred));
      if (isControlled) {
        Layout::Place(*child, axis, StartOf(axis, size), size);
      } else {
        Layout::Place(*child, axis, StartOf(axis, child->Size()[axis]));
      }
    }
    return;
  }
  // These are the group's own sums from MeasureLayout, not the wishes of a LayoutElement beside
  // it. They include the gaps, which therefore never shrink.
  const float wanted = PreferredSize(axis) - PaddingOf(axis);
  const float least = MinSize(axis) - PaddingOf(axis);
  const float flexible = FlexibleSize(axis);
  // With too little room all children shrink from the preferred to the least size at the same rate.
  const float share = wanted > least ? std::clamp((inside - least) / (wanted - least), 0.f, 1.f) : 1;
  // What one unit of flexibility gets: 260 inside with 200 wanted and 3 units gives 20, so a child
  // with 2 units grows by 40.
  const float extra = flexible > 0 ? std::max(inside - wanted, 0.f) / flexible : 0;
  // Growing children fill the room, which leaves nothing to align. Otherwise they are aligned
  // together, as one block.
  float position =
      extra > 0 ? PaddingBefore(axis) : StartOf(axis, std::clamp(inside, least, std::max(wanted, least)));
  for (RectTransform* child : Children()) {
    const Sizes sizes = ChildSizes(*child, axis);
    const float size = std::lerp(sizes.min, sizes.preferred, share) + extra * sizes.flexible;
    if (isControlled) {
      Layout::Place(*child, axis, position, size);
    } else {
      const float own = child->Size()[axis];
      // An uncontrolled child is centred in its slot: 40 wide in a slot of 60, it starts 10
      // further on. The next position follows from the slot, not from the child.
      Layout::Place(*child, axis, position + (size - own) * 0.5f);
    }
    position += size + _spacing;
  }
}

void LinearLayoutGroup::Describe(ComponentDescription<LinearLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  type.Property("spacing", &LinearLayoutGroup::Spacing, &LinearLayoutGroup::SetSpacing);
  // Writing one of these marks nothing, so whoever changes it later has to mark the rectangle.
  type.Field("childControlWidth", &LinearLayoutGroup::childControlWidth);
  type.Field("childControlHeight", &LinearLayoutGroup::childControlHeight);
  type.Field("childForceExpandWidth", &LinearLayoutGroup::childForceExpandWidth);
  type.Field("childForceExpandHeight", &LinearLayoutGroup::childForceExpandHeight);
}

void HorizontalLayoutGroup::Describe(ComponentDescription<HorizontalLayoutGroup>& type) {
  type.Base<LinearLayoutGroup>();
}
void VerticalLayoutGroup::Describe(ComponentDescription<VerticalLayoutGroup>& type) {
  type.Base<LinearLayoutGroup>();
}

int GridLayoutGroup::Columns(float width) const {
  const int count = static_cast<int>(Children().size());
  switch (_constraint) {
    case Constraint::FixedColumnCount:
      return _constraintCount;
    case Constraint::FixedRowCount:
      // Rounds up: 7 children in 3 rows need 3 columns.
      return std::max(1, (count + _constraintCount - 1) / _constraintCount);
    case Constraint::Flexible:
      break;
  }
  const float pitch = _cellSize.x + _spacing.x;
  // The last column has no gap behind it, so one spacing is added before dividing: cells of 100
  // with gaps of 10 fit three times into 320, as 330 / 110. The small surplus keeps a rounding
  // error from costing a column. Too narrow a width still gets one.
  return pitch > 0 ? std::max(1, static_cast<int>((width - PaddingOf(0) + _spacing.x + 0.001f) / pitch)) : 1;
}

void GridLayoutGroup::MeasureLayout(int axis) {
  if (axis == 0) {
    FindChildren();
  }
  const int count = static_cast<int>(Children().size());
  const auto extent = [&](int cells) {
    return cells > 0 ? PaddingOf(axis) + static_cast<float>(cells) * (_cellSize[axis] + _spacing[axis]) -
                           _spacing[axis]
                     : PaddingOf(axis);
  };
  if (axis == 0) {
    const bool isFree = _constraint == Constraint::Flexible;
    // A free grid would like to be about square, so 7 children ask for 3 columns, but it can do
    // with one. With a fixed count the least and the preferred width are the same.
    const int wanted = isFree ? static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))))
                              : std::min(Columns(0), count);
    SetSizes(0, {extent(isFree ? std::min(count, 1) : wanted), extent(wanted), -1});
  } else {
    // The width is final by the time heights are measured, so the columns counted here are those
    // that get placed.
    const int columns = Columns(Rectangle().Size().x);
    const float height = extent((count + columns - 1) / columns);
    SetSizes(1, {height, height, -1});
  }
}

// Places both axes, as SetLayoutHorizontal does nothing.
void GridLayoutGroup::SetLayoutVertical() {
  const int count = static_cast<int>(Children().size());
  // No more columns than children, so that a short single row is aligned by the width it fills.
  // The inner maximum keeps an empty grid from dividing by zero.
  const int columns = std::min(Columns(Rectangle().Size().x), std::max(count, 1));
  const int rows = (count + columns - 1) / columns;
  const Vector2 pitch = _cellSize + _spacing;
  const Vector2 total = Vector2(columns, std::max(rows, 1)) * pitch - _spacing;
  const Vector2 start(StartOf(0, total.x), StartOf(1, total.y));
  for (int i = 0; i < count; ++i) {
    RectTransform& child = *Children()[static_cast<size_t>(i)];
    // With 3 columns, child 4 comes to column 1 of row 1, counted from 0.
    Layout::Place(child, 0, start.x + static_cast<float>(i % columns) * pitch.x, _cellSize.x);
    Layout::Place(child, 1, start.y + static_cast<float>(i / columns) * pitch.y, _cellSize.y);
  }
}

void GridLayoutGroup::Describe(ComponentDescription<GridLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  type.Property("cellSize", &GridLayoutGroup::CellSize, &GridLayoutGroup::SetCellSize);
  type.Property("spacing", &GridLayoutGroup::Spacing, &GridLayoutGroup::SetSpacing);
  type.Field("constraint", &GridLayoutGroup::_constraint);
  type.Field("constraintCount", &GridLayoutGroup::_constraintCount);
}

void LayoutElement::Apply() {
  // Marks without asking whether the component is active, because OnDisable comes here too and the
  // layout then has to do without these wishes.
  Layout::MarkForRebuild(static_cast<RectTransform&>(Place()));
}

void LayoutElement::Describe(ComponentDescription<LayoutElement>& type) {
  type.Field("minSize", &LayoutElement::minSize);
  type.Field("preferredSize", &LayoutElement::preferredSize);
  type.Field("flexibleSize", &LayoutElement::flexibleSize);
  type.Field("ignoreLayout", &LayoutElement::ignoreLayout);
  type.Field("layoutPriority", &LayoutElement::layoutPriority);
}

void ContentSizeFitter::Fit(int axis, FitMode mode) {
  if (mode == FitMode::Unconstrained) {
    return;
  }
  auto& rect = static_cast<RectTransform&>(Place());
  Vector2 size = rect.Size();
  // Asks all components of the object, so a group beside the fitter counts with what it has just
  // measured. As a self controller the fitter goes before that group, which then shares out the
  // new size.
  size[axis] = mode == FitMode::MinSize ? Layout::MinSize(rect, axis) : Layout::PreferredSize(rect, axis);
  if (size != rect.Size()) {
    rect.SetSize(size);
  }
}

void ContentSizeFitter::Describe(ComponentDescription<ContentSizeFitter>& type) {
  type.Field("horizontalFit", &ContentSizeFitter::horizontalFit);
  type.Field("verticalFit", &ContentSizeFitter::verticalFit);
}

}  // namespace engine
