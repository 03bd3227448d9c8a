// Items of different sizes.
#include "framework/ui/table_view_ex.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/scene/component_type.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Shows a scrolling list whose items each bring their own size and cell template. Whenever the
// items change, updateCellHomeSize has to run first: it sums the sizes into _starts and sizes the
// content from them. As the content moves, updateCellHome searches _starts for the items within
// the box and hands their range to BindRange. TakeCell serves cells from one pool for each
// template, and ReturnCell retires them. Jumps and alignment read the same _starts through
// GetPosition, so they agree with what is laid out.
REGISTER_COMPONENT(TableViewEx);

void TableViewEx::Describe(engine::ComponentDescription<TableViewEx>& type) {
  type.Base<ScrollingTable>();
  type.Field("cellSources", &TableViewEx::cellSources);
}

void TableViewEx::Bind() {
  if (initialized) {
    return;
  }
  BaseComponent::Bind();
  isRunTime = true;
  if (cellSources.empty()) {
    NLogger::Error("TableView not find cellSource!");
    return;
  }
  // One pool for each template, in the order of cellSources, because TakeCell uses the same number
  // for both.
  allCellList.assign(cellSources.size(), {});
  showGroup = std::max(showGroup, 1.f);
  if (!BindBox()) {
    return;
  }
  // The loop runs over a copy of the child list, which also holds the children while they are
  // destroyed.
  for (const auto& child :
       cellHome ? std::vector(cellHome->Children()) : std::vector<std::shared_ptr<engine::SceneObject>>()) {
    engine::Destroy(Ref<engine::SceneObject>(child.get()));
  }
  BindReference();
}

void TableViewEx::Release() {
  BaseComponent::Release();
  isRunTime = false;
}

// An item that is no TableViewData counts as zero in size. Stretched cells of a vertical table
// take the box's width and keep their own height.
engine::Vector2 TableViewEx::CellSizeAt(int index) const {
  const auto* item = getChild(index).As<TableViewData>();
  const engine::Vector2 size = item ? item->GetSize() : engine::Vector2(0);
  return cellFit == CellFit::Stretch && type == TableType::Vertical ? engine::Vector2(_boxSize.x, size.y)
                                                                    : size;
}

/// Sums the sizes up once, so that a position costs nothing.
void TableViewEx::MeasurePositions() {
  const int axis = AxisOf();
  _starts.assign(1, 0);
  for (int i = 0; i < numChild(); ++i) {
    // Each entry includes the gap behind the item, so there is one entry more than items: heights
    // 100 and 50 with spacing 10 give 0, 110, 170.
    _starts.push_back(_starts.back() + CellSizeAt(i)[axis] + spacing[axis]);
  }
}

float TableViewEx::GetPosition(int index) const {
  // An index outside _starts yields 0. The vertical result is negative because items run
  // downwards, so callers that want a distance take its absolute value.
  const float start =
      index >= 0 && index < static_cast<int>(_starts.size()) ? _starts[static_cast<size_t>(index)] : 0;
  return type == TableType::Horizontal ? start : -start;
}

engine::Vector2 TableViewEx::getChildRect(int index) const {
  if (index < 0 || index >= numChild()) {
    NLogger::Trace("{0} | {1} -------- {2} | {3}", numChild(), index, HandleSlot(), Object().Name());
    return engine::Vector2(0);
  }
  return type == TableType::Horizontal ? engine::Vector2(GetPosition(index), 0)
                                       : engine::Vector2(0, GetPosition(index));
}

void TableViewEx::addChildAt(const DataObject& item, int index) {
  // The index only has to be valid here; an item that is already listed keeps its old place.
  if (index >= 0 && index <= numChild() && IndexOf(item) >= 0) {
    updateChild(item);
  } else {
    ScrollingTable::addChildAt(item, index);
  }
}

void TableViewEx::updateChild(const DataObject& item) {
  // Only items with a bound cell are found; for one that is scrolled out of view nothing happens.
  for (const auto& [index, cell] : link) {
    const auto* component = CellAt(index);
    if (component != nullptr && component->IsUseData(item)) {
      createCell(DataObject(item), *cell);
      return;
    }
  }
}

void TableViewEx::clear(bool resetPos) {
  ReplaceItems({});
  link.clear();
  for (const CellList& pool : allCellList) {
    Deactivate(pool.cellList);
  }
  ResetContent(resetPos);
}

void TableViewEx::UpdateAllData() {
  // Runs over a copy of link, so a cell that changes link while it updates can't break the loop.
  for (const auto& [index, cell] : std::map(link)) {
    if (auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr) {
      component->UpdateData();
    }
  }
}

engine::SceneObject& TableViewEx::TakeCell(int index) {
  const auto* item = getChild(index).As<TableViewData>();
  if (item == nullptr) {
    throw std::logic_error("an item of " + Object().Name() + " is no TableViewData");
  }
  // A negative template index turns into a huge number here, so at() throws for it just as for one
  // that is too large.
  const auto kind = static_cast<size_t>(item->GetTemplateIndex());
  return TakeFreeCell(allCellList.at(kind).cellList, *cellSources.at(kind));
}

void TableViewEx::ReturnCell(engine::SceneObject& cell) {
  if (auto* component = cell.Get<TableViewCellBase>()) {
    component->BackToCache();
  } else {
    cell.SetActive(false);
  }
}

void TableViewEx::updateCellHomeSize() {
  if (!tableViewBox) {
    return;
  }
  // _boxSize may still be the old one at this point. That does no harm, as only the width of
  // stretched cells depends on it, and a vertical table sums heights.
  MeasurePositions();
  _boxSize = tableViewBox->Size();
  const int axis = AxisOf();
  engine::Vector2 size(0);
  if (numChild() > 0) {
    // The last entry includes a gap with no item behind it: 170 with spacing 10 makes content of
    // 160.
    size[axis] = _starts.back() - spacing[axis];
    size[1 - axis] = cellSources.front() ? cellSources.front()->Size()[1 - axis] : 0;
  }
  if (cellHome) {
    cellHome->SetSize(glm::max(size, engine::Vector2(0)));
  }
  CorrectGlideTarget();
  dirty = true;
}

int TableViewEx::GetMinIndex(float distance) const {
  // Entry i is now the end of item i. With _starts of 0, 110, 170 a distance of 110 gives item 0,
  // 111 gives item 1, and 200 falls back to 0. The search needs _starts to ascend.
  const std::span<const float> farEdges = std::span(_starts).subspan(1);
  const auto reaching = std::ranges::lower_bound(farEdges, distance);
  return reaching == farEdges.end() ? 0 : static_cast<int>(reaching - farEdges.begin());
}

void TableViewEx::updateCellHome() {
  if (!cellHome || cellSources.empty()) {
    return;
  }
  const float scrolled = std::max(0.f, Scrolled());
  // Finds the first start behind the box's far edge; the item before it is the last one to show.
  // The end entry in _starts can push this past the items, hence the min. Without items the range
  // is 0 to -1, which is empty.
  const auto beyond = std::ranges::upper_bound(_starts, scrolled + tableViewBox->Size()[AxisOf()]);
  BindRange(GetMinIndex(scrolled), std::min(static_cast<int>(beyond - _starts.begin()), numChild()) - 1);
}

bool TableViewEx::HasCellDisplay() const {
  return !link.empty() && cellHome->LocalPosition().x <= tableViewBox->Size().x;
}

engine::Vector3 TableViewEx::getCellHomeTargetPos() const {
  const int axis = AxisOf();
  const float hidden = cellHome->Size()[axis] - tableViewBox->Size()[axis];
  // Content that is pulled before its start, or that fits into the box, settles at 0.
  const float scrolled = Scrolled() < 0 || hidden <= 0 ? 0 : Scrolled();
  engine::Vector3 target(0);
  if (scrolled >= hidden) {
    target[axis] = hidden;
  } else {
    // Picks the start of the nearest bound item, but no further than the content reaches. With
    // starts 0 and 110 and 60 hidden, a vertical table scrolled to 58 is nearer to 110 and settles
    // at 60.
    const float start = std::abs(GetPosition(GetNearestData(scrolled)));
    target[axis] = axis == 1 ? CorrectHomePosition(start) : start;
  }
  target[axis] = std::max(target[axis], 0.f) * (axis == 1 ? 1.f : -1.f);
  return target;
}

int TableViewEx::GetNearestData(float position) const {
  const auto distance = [&](const auto& bound) {
    return std::abs(std::abs(GetPosition(bound.first)) - position);
  };
  // Looks at bound cells only. On a tie the lower index wins, as link is sorted by index; without
  // cells the result is -1.
  const auto nearest = std::min_element(
      link.begin(), link.end(), [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
  return nearest == link.end() ? -1 : nearest->first;
}

int TableViewEx::GetNearestIndex(float reference) const {
  return GetNearestData(reference - cellHome->LocalPosition().x);
}

void TableViewEx::SetCurIndex(int index) {
  if (automaticAlignmentPos) {
    ScrollingTable::SetCurIndex(index);
  } else if (type == TableType::Vertical && cellHome) {
    GlideTo({0, CorrectHomePosition(std::abs(GetPosition(index))), 0});
  }
}

void TableViewEx::SetFocusDataConfirmVisible(const DataObject& item) {
  const int index = IndexOf(item);
  if (isOnDrag || index < 0 || !cellHome) {
    return;
  }
  // The scroll at which the item's lower edge meets that of the box: start 110, height 50 and box
  // 100 give 60. Content that is already there or further stays put.
  const float position = std::abs(GetPosition(index)) - tableViewBox->Size().y + CellSizeAt(index).y;
  if (position > cellHome->LocalPosition().y) {
    GlideTo({0, CorrectHomePosition(position), 0});
  }
}

TableViewEx::DataAdjacentState TableViewEx::GetDataAdjacentState(const DataObject& item,
                                                                 const DataObject& other) const {
  const int index = IndexOf(item);
  const int otherIndex = IndexOf(other);
  if (index < 0 || index == otherIndex) {
    return DataAdjacentState::notHaveData;
  }
  if (otherIndex < index) {
    // An absent other item has index -1, which equals index - 1 for the first item. Without the
    // check it would count as before; so it is notAdjacentBefore.
    return otherIndex >= 0 && otherIndex == index - 1 ? DataAdjacentState::before
                                                      : DataAdjacentState::notAdjacentBefore;
  }
  return otherIndex == index + 1 ? DataAdjacentState::after : DataAdjacentState::notAdjacnetAfter;
}

}  // namespace Brimwork
