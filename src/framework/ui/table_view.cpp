// Rows and columns of equal cells.
#include "framework/ui/table_view.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "framework/core/n_logger.h"
#include "framework/ui/toggle_table_view_cell_base.h"

namespace Brimwork {

// Turns the scroll position into a range of item indexes, and each index into a place in a grid.
// updateCellHomeSize measures the box, fits the cells to it and sizes cellHome; updateCellHome
// then binds the items whose groups reach into the box. These and the focus methods count in
// Pitch(), a cell with its gap and free width, along the axis that AxisOf() gives. Bind has to
// come first, as it measures the template and collects the cells. The map link holds the cell of
// each bound index, while cellList also keeps the free ones.
REGISTER_COMPONENT(TableView);

void TableView::Describe(engine::ComponentDescription<TableView>& type) {
  type.Base<ScrollingTable>();
  type.Field("cellSource", &TableView::cellSource);
  type.Field("inGroupNum", &TableView::inGroupNum);
  type.Field("AutoDisableDrag", &TableView::AutoDisableDrag);
  type.Field("useUIEventListener", &TableView::useUIEventListener);
}

void TableView::Bind() {
  if (initialized) {
    return;
  }
  BaseComponent::Bind();
  isRunTime = true;
  if (!cellSource) {
    NLogger::Error("NewTableView not find cellSource!");
    return;
  }
  // Group() is a divisor in all index calculations, so it must not be zero.
  inGroupNum = std::max(inGroupNum, 1u);
  showGroup = std::max(showGroup, 1.f);
  cellSize = cellSource->Size();
  tracksDrags = useUIEventListener;
  if (!BindBox()) {
    return;
  }
  // Cells that already stand under cellHome are switched off and listed for use. One without a
  // TableViewCellBase is listed too, and only logged.
  for (const auto& child :
       cellHome ? std::vector(cellHome->Children()) : std::vector<std::shared_ptr<engine::SceneObject>>()) {
    child->SetActive(false);
    const engine::Vector3 place = child->Place().LocalPosition();
    child->Place().SetLocalPosition({place.x, place.y, 0});
    cellList.emplace_back(child.get());
    if (child->Get<TableViewCellBase>() == nullptr) {
      NLogger::Log(LogColor{255, 0, 0}, "can't find component TableViewCellBase");
    }
  }
  BindReference();
}

void TableView::Release() {
  BaseComponent::Release();
  clear(true);
  isRunTime = false;
}

bool TableView::remChild(const Condition& condition, const DataObject& data) {
  // Searches from the end and stops at the first match, so of several matching items only the last
  // one goes.
  for (int i = numChild() - 1; i >= 0; --i) {
    if (condition(dataList[static_cast<size_t>(i)], data)) {
      remChildAt(i);
      return true;
    }
  }
  return false;
}

void TableView::updateChild(const Condition& condition, const DataObject& data) {
  for (int i = 0; i < numChild(); ++i) {
    if (condition(dataList[static_cast<size_t>(i)], data)) {
      updateChild(i, data);
    }
  }
}

void TableView::updateChild(const DataObject& item) {
  // Feeds the item again to the first cell that shows it. An item that has no cell is passed over,
  // and dataList stays as it is.
  for (const Ref<engine::SceneObject>& cell : cellList) {
    const auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr;
    if (component != nullptr && component->cellData() && component->IsUseData(item)) {
      createCell(DataObject(item), *cell);
      return;
    }
  }
}

void TableView::clear(bool resetPos) {
  ReplaceItems({});
  // link is emptied before the cells are released, so a Release() that comes back to this list
  // finds no bindings and can't disturb the loop.
  for (const auto& [index, cell] : std::exchange(link, {})) {
    if (auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr) {
      component->Release();
    }
  }
  Deactivate(cellList);
  if (ResetContent(resetPos)) {
    childNumChangedEvt();
  }
}

void TableView::UpdateAllData(bool totally) {
  for (const Ref<engine::SceneObject>& cell : Cells(cellList)) {
    if (auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr) {
      totally ? component->UpdateData() : component->UpdatePartial();
    }
  }
}

void TableView::TickAllData() {
  // Runs over a copy, because OnTick may change the bindings. Free cells get no tick, whereas
  // UpdateAllData goes through the whole cellList.
  for (const auto& [index, cell] : std::map(link)) {
    if (auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr) {
      component->OnTick();
    }
  }
}

void TableView::createCell(const DataObject& item, engine::SceneObject& cell) {
  ScrollingTable::createCell(item, cell);
  if (childCreateCallBack) {
    // The binding knows the index; searching the items would make long lists slower than short ones.
    const auto bound =
        std::ranges::find_if(link, [&cell](const auto& entry) { return entry.second == &cell; });
    childCreateCallBack(cell.Place(), bound != link.end() ? bound->first : IndexOf(item));
  }
}

void TableView::ReturnCell(engine::SceneObject& cell) {
  cell.SetActive(false);
  if (auto* component = cell.Get<TableViewCellBase>()) {
    component->Release();
  }
}

engine::Vector2 TableView::getChildRect(int index) const {
  // With four cells in a group, item 6 has along 1 and across 2: third column, second row of an
  // upright list. Its y is negative because rows go downwards.
  const int along = index / Group();
  const int across = index % Group();
  const auto place =
      type == TableType::Vertical ? engine::Vector2(across, -along) : engine::Vector2(along, -across);
  // Where short content stands in the middle, a line that isn't full does so, too.
  const bool isCentered = AutoDisableDrag && type == TableType::Vertical && numChild() < Group();
  const auto missing = static_cast<float>(isCentered ? Group() - numChild() : 0);
  // Half of _spread puts the cell in the middle of its column. Two items in a centred group of
  // four miss two columns, so they move right by one pitch.
  return Pitch() * place + engine::Vector2((_spread + Pitch().x * missing) / 2, 0);
}

void TableView::FitCellsToBox() {
  if (type != TableType::Vertical) {
    return;
  }
  // A group has one gap fewer than cells, hence the spacing added first and taken off after. A box
  // of 430 with four columns and gaps of 10 gives 440 / 4 - 10 = 100.
  const float column = (_boxSize.x + spacing.x) / static_cast<float>(Group()) - spacing.x;
  if (cellFit == CellFit::Stretch) {
    cellSize.x = std::max(column, 1.f);
  } else if (cellFit == CellFit::Spread) {
    // Cells keep their width here: one of 80 in a column of 100 leaves 20, which Pitch() adds to
    // each step.
    _spread = std::max(column - cellSize.x, 0.f);
  }
}

void TableView::CenterShortContent(float length) {
  const int axis = AxisOf();
  const bool fits = length <= _boxSize[axis];
  (axis == 0 ? _scrollView->horizontal : _scrollView->vertical) = !fits;
  // The margin is added to the stored origin and not to the present position, so repeated calls
  // don't push the box further. Content too long for the box gets margin 0, which puts the box
  // back.
  const float margin = fits ? (_boxSize[axis] - length) / 2 : 0;
  tableViewBox->SetAnchoredPosition(tableViewBoxOrigin +
                                    (axis == 0 ? engine::Vector2(margin, 0) : engine::Vector2(0, -margin)));
}

void TableView::updateCellHomeSize() {
  if (!tableViewBox) {
    return;
  }
  _boxSize = tableViewBox->Size();
  FitCellsToBox();
  const int axis = AxisOf();
  engine::Vector2 cells(static_cast<float>(Group()));
  // Rounds up, so that a last group that isn't full has its room: 10 items in groups of 4 give 13
  // / 4 = 3 groups.
  cells[axis] = static_cast<float>((numChild() + Group() - 1) / Group());
  // No gap follows the last cell. Without items this goes below zero along the axis, which is why
  // the size is limited when it is set.
  const engine::Vector2 size = Pitch() * cells - spacing;
  if (AutoDisableDrag && _scrollView &&
      _scrollView->movementType != engine::ScrollView::MovementType::Unrestricted) {
    CenterShortContent(size[axis]);
  }
  if (!cellHome) {
    cellHome = dynamic_cast<engine::RectTransform*>(tableViewBox->Find("cellHome"));
  }
  if (cellHome) {
    cellHome->SetSize(glm::max(size, engine::Vector2(0)));
  }
  CorrectGlideTarget();
  dirty = true;
}

void TableView::updateCellHome() {
  const int axis = AxisOf();
  const float pitch = Pitch()[axis];
  if (!cellHome || !cellSource || pitch <= 0) {
    return;
  }
  // A list pulled beyond its start counts as not scrolled, or the first index would be negative.
  const float scrolled = std::max(0.f, Scrolled());
  const auto groupAt = [pitch](float distance) { return static_cast<int>(std::floor(distance / pitch)); };
  // The group at the far edge counts even if only part of it shows. Scrolled by 250 in a box of
  // 300, with pitch 100 and groups of 4, groups 2 to 5 are bound, which are items 8 to 23.
  const int end = Group() * (groupAt(scrolled + tableViewBox->Size()[axis]) + 1);
  BindRange(Group() * groupAt(scrolled), std::min(end, numChild()) - 1);
}

bool TableView::HasCellDisplay() const {
  return !link.empty() && cellHome->LocalPosition().x <= Pitch().x * showGroup;
}

engine::Vector3 TableView::getCellHomeTargetPos() const {
  const int axis = AxisOf();
  const float scrolled = Scrolled();
  const float hidden = cellHome->Size()[axis] - tableViewBox->Size()[axis];
  engine::Vector3 target(0);
  // Pulled before its start, or with nothing hidden, the list goes back to zero.
  if (scrolled >= 0 && hidden > 0) {
    // Halves go to the even row.
    const float rounded = std::nearbyint(scrolled / Pitch()[axis]) * Pitch()[axis];
    // At the end the target is the last possible position, even between two rows. An upright list
    // scrolls towards positive y, a sideways one towards negative x.
    target[axis] = (scrolled >= hidden ? hidden : rounded) * (axis == 1 ? 1.f : -1.f);
  }
  return target;
}

int TableView::GetNearestIndex(float reference) const {
  const float home = cellHome->LocalPosition().x;
  // Without bound cells only the side to which the list has moved can tell: left of the start
  // means the last item, otherwise the first.
  if (link.empty()) {
    return home < 0 ? numChild() - 1 : 0;
  }
  const auto distance = [&](const auto& bound) {
    return std::abs(getChildRect(bound.first).x - (reference - home));
  };
  return std::min_element(link.begin(), link.end(),
                          [&](const auto& a, const auto& b) { return distance(a) < distance(b); })
      ->first;
}

/// An upright list gets the item's row to its top, a sideways one the item to its middle.
void TableView::FocusOnData(const DataObject& item) {
  const int index = IndexOf(item);
  if (isOnDrag || index < 0 || !cellHome) {
    return;
  }
  engine::Layout::RebuildMarked();  // a window that is being opened has no sizes yet
  // A box whose size has changed needs new cell and content sizes before positions are taken from
  // them.
  if (tableViewBox->Size() != _boxSize) {
    updateCellHomeSize();
  }
  if (type == TableType::Vertical) {
    cellHome->SetLocalPosition({0, CorrectHomePosition(GetPositionVertical(index)), 0});
    return;
  }
  const float view = tableViewBox->Size().x;
  // A cell of 100 at x 500 in a view of 300 gives 500 - 100 = 400, which leaves 100 free on both
  // sides. The clamp keeps the first and last items from pulling the list past its ends.
  const float centered = getChildRect(index).x + (cellSize.x - view) / 2;
  cellHome->SetLocalPosition({-std::clamp(centered, 0.f, std::max(cellHome->Size().x - view, 0.f)), 0, 0});
}

void TableView::SetDataVisible(const DataObject& item) {
  if (type == TableType::Vertical) {
    FocusOnData(item);
  }
}

void TableView::SetFocusDataConfirmVisible(const DataObject& item) {
  const int index = IndexOf(item);
  if (isOnDrag || index < 0 || !cellHome) {
    return;
  }
  const float position = std::abs(GetPosition(index));
  const float corrected = CorrectHomePosition(position);
  if (corrected != position) {
    GlideTo({0, corrected, 0});
  }
}

float TableView::GetPosition(int index) const {
  // Items of one group share a position: with groups of 4, items 8 to 11 are all two steps along.
  const auto steps = static_cast<float>(index / Group());
  return type == TableType::Horizontal ? steps * Pitch().x : -steps * Pitch().y;
}

float TableView::GetPositionVertical(int index) const {
  return type == TableType::Vertical ? std::abs(GetPosition(index)) : 0;
}

void TableView::MoveToTop() {
  if (_scrollView) {
    _scrollView->SetNormalizedPosition({0, 1});
  }
}

void TableView::MoveToBottom() {
  if (_scrollView) {
    // Movement is stopped first, as a swing still under way could carry the list off again.
    _scrollView->StopMovement();
    _scrollView->SetNormalizedPosition({0, 0});
  }
}

void TableView::MoveToLastPosition() {
  if (_scrollView) {
    _scrollView->StopMovement();
    _scrollView->SetNormalizedPosition(_lastNormalizedPosition);
  }
}

bool TableView::SetTableHeight(float height) {
  if (!tableViewBox) {
    tableViewBox = dynamic_cast<engine::RectTransform*>(Place().Find("TableViewBox"));
    // The origin is taken when the box is found, because CenterShortContent moves the box later
    // and counts from this place.
    tableViewBoxOrigin = tableViewBox ? tableViewBox->AnchoredPosition() : engine::Vector2(0);
  }
  if (tableViewBox) {
    tableViewBox->SetSize({tableViewBox->Size().x, height});
  }
  return static_cast<bool>(tableViewBox);
}

void TableView::SetActiveToggleCell(const std::shared_ptr<ToggleCellData>& data) {
  // The new choice is stored before the old one hears UnSelected(), so a listener that asks
  // already gets the new one. Choosing the same data again leaves it selected, and null just ends
  // the choice.
  const auto before = std::exchange(_activeToggleCellData, data);
  if (before && before != data) {
    before->UnSelected();
  }
}

}  // namespace Brimwork
